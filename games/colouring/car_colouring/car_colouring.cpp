#include "games/colouring/car_colouring/car_colouring.h"

#include "core/drag/onlooker.h"
#include "core/hint_hand/standstill.h"
#include "core/scene_components/screen.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/camera.h"
#include "engine/collider.h"
#include "engine/while.h"

namespace car_colouring {

Vec2 roomInYard() {
    constexpr float most = 13.8f;
    Vec2 seen = PageSheet::seen();
    return {std::min(most, seen.x), seen.y};
}

void CarColouringGame::created() {
    box->onTool.listen(this, [this] {
        if (work != nothing) letWork(painting);
    });
    for (auto& picture : stickers) copy(sticker, stickerRow)->get<Sprite>()->picture = picture;
    pages.insert(pages.begin(), {.card = blank});
    for (auto& page : pages) PageCard::add(pageCard, pageCards, page)->onTap.listen(this, [this, page] { openPage(page); });
}

void CarColouringGame::started() {
    beginGame();
    showTools(false);
    onNewShape.listen(this, &CarColouringGame::fitToScreen);
}

/// On a folded phone no end of a car, and no sticker, lies under the tools.
void CarColouringGame::fitToScreen() {
    savePanel->seen = car ? roomInYard() : PageSheet::seen();
    if (isOnPage()) holdStickers();
    if (car && !course) car->object().setLocalScale(car->sizeInYard());
    if (!course) return;
    course->fillView();
    if (wayBack->isShown()) awaitRoad();
}

std::string CarColouringGame::mistakeInScene() const {
    for (auto& one : courses)
        if (one->object().allBelow<CarColouringStar>().size() > starPlaces.size())
            return "a course has more stars than the end can show";
    return "";
}

// ---- A car comes

void CarColouringGame::takeCar(int id) {
    if (car) return;
    menu->hide();
    constexpr Vec2 outside{-18, 0};
    car = copyAt(cars.at(id), carPlace->position() + outside, carPlace->parent())->get<Car>();
    car->object().setLocalScale(car->sizeInYard());
    letPaint(false);
    box->serve(areas());
    savePanel->seen = roomInYard();
    run(arrive());
}

Routine CarColouringGame::arrive() {
    car->setDriving(true);
    co_await move(car, carPlace->position(), 1.5f).ease(Ease::sineOut);
    car->setDriving(false);
    car->cheer("drive_wave");
    play(randomOf(arrivalSounds));
    beginToPaint();
    box->disappearDrawer();  // it would lie on the car
    letPaint(false);
    co_await seconds(0.5f);
    letPaint(work == painting && !isCovered);
    co_await seconds(1.5f);
    showPlay(true);
}

// ---- Pages

void CarColouringGame::openPage(const ColouringPage& page) {
    menu->hide();
    yard->hide();
    sheet->object().show();
    sheet->lay(page);
    holdStickers();
    pageArrows->show();
    box->serve(areas());
    savePanel->seen = PageSheet::seen();
    beginToPaint();
}

/// What is let go under the tools falls.
void CarColouringGame::holdStickers() {
    sheet->canvas->get<Box>()->size = PageSheet::seen();
    sheet->canvas->get<ToppingGround>()->holder = sheet->stickers();
}

void CarColouringGame::turnPage(bool isBack) {
    if (!isTurning) run(turn(isBack));
}

Routine CarColouringGame::turn(bool isBack) {
    While turning(isTurning);
    box->disappearDrawer();
    letPaint(false);
    letStickersMove(false);
    co_await sheet->turnPage(sheet->beside(pages, isBack), isBack);
    holdStickers();
    turning.end();
    letWork(work);
}

void CarColouringGame::goToMenu() {
    if (!canLeavePaint()) return;
    SoundManager::instance->stopSounds();
    stopRoutines();
    letWork(nothing);
    showTools(false);
    if (car) {
        car->destroy();
        car = nullptr;
    } else {
        sheet->putAway();
        sheet->object().hide();
        pageArrows->hide();
        yard->show();
    }
    menu->show();
}

// ---- Tools

/// The hand shows once a visit how that is done, and then only to a child that stands still.
void CarColouringGame::beginToPaint() {
    showTools(true);
    letWork(painting);
    box->selectColourSection(PaintBox::colour);
    if (!std::exchange(isTutorialComplete, true)) help->hurry();
}

std::vector<Ref<PaintSurface>> CarColouringGame::areas() const {
    if (car) return car->areas();
    return {sheet->canvas};
}

void CarColouringGame::letPaint(bool isAllowed) {
    for (auto& area : areas()) area->setOn(isAllowed);
}

/// One that still flies lands at once, before anything changes below it. One that falls is out of reach.
void CarColouringGame::letStickersMove(bool isAllowed) {
    for (auto& one : findAll<StickerOnCar>()) {
        if (one->flightGoal) motion::finishAll(one);
        if (one->isDropped || !isAllowed) one->get<Collider>()->setOn(isAllowed);
    }
}

void CarColouringGame::letWork(Work what) {
    work = what;
    letPaint(what == painting);
    letStickersMove(what == sticking);
    for (auto& rider : findAll<Onlooker>())
        rider->get<Collider>()->setOn(what != nothing);  // on the way they would hold the road
    stickerRow->setShown(what == sticking);
    stickerTool->setShown(what == sticking);
    if (what == sticking) box->putAway();
}

void CarColouringGame::showTools(bool isShown) {
    constexpr float below = -11, time = 0.5f;
    motion::stopAll(palette);
    moveLocal(palette, {0, isShown ? 0 : below}, time);
    if (!isShown) showPlay(false);
}

/// It comes down from above the screen, and leaves there.
void CarColouringGame::showPlay(bool isShown) {
    constexpr Vec2 above{0, 3};
    auto place = playButton->parent();
    motion::stopAll(place);
    if (!isShown) return void(moveLocal(place, above, 0.5f).then([this] { playButton->hide(); }));
    play(moveSound);
    place->setLocalPosition(above);
    playButton->show();
    moveLocal(place, {}, 0.5f).ease(Ease::backOut);
}

void CarColouringGame::openStickers() {
    if (work != nothing) letWork(sticking);
}

/// For the pictures. After them the child paints on, also if stickers lay out.
void CarColouringGame::putToolsAside() {
    box->disappearDrawer();
    box->layWandDown();
    if (work != sticking) return;
    letWork(painting);
    box->bringBack();
}

void CarColouringGame::takePhoto() {
    if (!canLeavePaint()) return;
    putToolsAside();
    savePanel->takePhoto();
}

void CarColouringGame::showGallery() {
    if (!canLeavePaint()) return;
    putToolsAside();
    PictureGallery::instance->show();
}

/// What lies over car or page keeps the paint from it, until the finger has left the button that closes it. Then stickers can be
/// moved, too, until the child takes a tool; one in its hand keeps the paint away as well.
void CarColouringGame::frame() {
    bool isOpen = savePanel->isOpen() || PictureGallery::instance->wall->isShown() || dustbin->isShown();
    if (work == nothing || isOpen == isCovered || (!isOpen && (isFingerAtWork() || isPointerReleased()))) return;
    isCovered = isOpen;
    letPaint(work == painting && !isOpen);
    if (!isOpen) letStickersMove(true);
}

// ---- To the course

void CarColouringGame::driveOff() {
    if (work == nothing) return;
    playClick();
    letWork(nothing);
    box->disappearDrawer();
    showTools(false);
    starCount = 0;
    course = copyAt(randomOf(courses), coursePlace->position())->get<Course>();
    course->fillView();
    run(driveToCourse());
}

Vec2 CarColouringGame::startOfCourse() const {
    return coursePlace->position() + startPlace->localPosition() * Vec2{course->width, 1};
}

float CarColouringGame::sizeOnCourse() const { return 0.54f + 0.5f * (course->width - 1); }

/// It grows smaller on its way, and the view goes along.
Routine CarColouringGame::driveToCourse() {
    constexpr float time = 2.2f;
    car->setDriving(true);
    car->cheer();
    move(mainCamera(), coursePlace->position(), time).ease(Ease::sineInOut);
    scaleTo(car, sizeOnCourse(), time).ease(Ease::sineInOut);
    co_await move(car, startOfCourse(), time).ease(Ease::sineInOut);
    play(randomOf(arrivalSounds));
    car->get<Collider>()->setOn(true);
    wayBack->show();
    awaitRoad();
}

/// Where it starts on this screen, whatever it was doing.
void CarColouringGame::awaitRoad() {
    hideWay();
    car->get<DrawnRoad>()->standStill();
    car->setPosition(startOfCourse());
    car->object().setLocalScale(sizeOnCourse());
    showWay(0.5f);
}

void CarColouringGame::showWay(float delay) {
    hint.stop();
    hint = after(delay, [this] {
        if (!course) return;
        std::vector<Vec2> points{car->position()};
        for (Object* one : course->way->children()) points.push_back(one->position());
        points.push_back(course->garage->position());
        wayHand->followLine(points);
    });
}

void CarColouringGame::hideWay() {
    hint.stop();
    wayHand->end();
}

void CarColouringGame::goBackToPaint() {
    playClick();
    hideWay();
    wayBack->hide();
    car->get<DrawnRoad>()->standStill();
    car->get<Collider>()->setOn(false);
    run(driveBack());
}

Routine CarColouringGame::driveBack() {
    constexpr float time = 2;
    car->object().setFlip(0, 180);
    car->setDriving(true);
    move(mainCamera(), Vec2{}, time).ease(Ease::sineInOut);
    scaleTo(car, car->sizeInYard(), time).ease(Ease::sineInOut);
    co_await move(car, carPlace->position(), time).ease(Ease::sineInOut);
    car->object().setFlip(0, 0);
    car->setDriving(false);
    course->destroy();
    course = nullptr;
    fitToScreen();
    showTools(true);
    letWork(painting);
    letStickersMove(true);
    box->bringBack();
    co_await seconds(1);
    showPlay(true);
}

// ---- The end

void CarColouringGame::starCaught(Vec2 place) {
    starCount++;
    copyAt(objectTemplate("core/effects/success"), place);
    play(starSound, {.overlaps = true});
}

void CarColouringGame::arriveHome() {
    wayBack->hide();
    car->get<Collider>()->setOn(false);
    run(celebrate());
}

/// They come to both sides of the car, and are large where a long screen has room beside it.
void CarColouringGame::gatherCows() {
    constexpr Vec2 places[] = {{-5.3f, -4.6f}, {5.3f, -4.6f}, {0, -4.9f}};
    constexpr int behindCar = -60;  // and before the card
    size_t i = 0;
    for (auto& cow : course->object().allBelow<Cow>()) {
        Vec2 place = places[i++ % std::size(places)];
        float room = place.x == 0 ? 1 : course->width;
        moveToLayer(cow, Layer("UIDown"));
        shiftOrder(cow, behindCar);
        jump(cow, mainCamera()->position() + place * Vec2{room, 1}, 1, 2, 0.8f);
        scaleTo(cow, 0.66f * room, 0.8f);
    }
}

/// It is home: all cows get up and dance. Then the car itself stands in the middle, as large as there is room.
Routine CarColouringGame::celebrate() {
    constexpr float large = 0.84f;
    constexpr Vec2 place{0, -2.3f};
    play(AudioClip("moo"));
    for (auto& cow : course->object().allBelow<Cow>()) cow->get<Animator>()->play("dance");
    co_await seconds(1.1f);
    for (auto& place : starPlaces) place->child(size_t(0))->hide();
    play(completeSound);
    popUp->show();
    copyAt(objectTemplate("core/effects/confetti"), mainCamera()->position() + Vec2{0, 5.4f});
    moveToLayer(car, Layer("UIDown"));
    car->setPosition(mainCamera()->position() + place);
    car->object().setLocalScale(0);
    car->cheer();
    scaleTo(car, large, 0.5f).ease(Ease::backOut);
    gatherCows();
    co_await seconds(0.6f);
    for (int i = 0; i < starCount; i++) {
        co_await seconds(0.45f);
        play(prizeSound, {.overlaps = true});
        auto won = starPlaces.at(i)->child(size_t(0));
        won->show();
        punchScale(won, {0.5f, 0.5f}, 0.4f);
        car->cheer();
    }
    co_await seconds(0.5f);
    gameOver();
}

HelpingHand::Move CarColouringGame::nextMove() {
    if (menu->isShown()) return {HelpingHand::firstInView(carButtons->children())};
    if (work == nothing || isCovered) return {};
    if (work == painting && std::ranges::none_of(areas(), [](auto& area) { return area->hasPainted; }))
        return {brushStart, brushEnd};
    return {playButton->isShown() ? playButton : nullptr};
}

}  // namespace car_colouring
