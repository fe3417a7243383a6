#include "games/colouring/car_colouring/car_colouring.h"

#include "core/ads/ad_manager.h"
#include "core/game_manager/game_manager.h"
#include "core/hint_hand/standstill.h"
#include "core/scene_components/screen.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/camera.h"
#include "engine/collider.h"
#include "games/colouring/riding.h"

namespace car_colouring {

Vec2 roomInYard() {
    constexpr float tools = 4.1f, most = 13.8f, height = 7.8f;
    return {std::min(most, screenWidth() / screenHeight * 10 - tools), height};
}

void Sponge::frame() {
    if (isFingerAtWork()) setPosition(pointer().position());
}

void SceneManagerCarColouring::created() {
    box->onTool.listen(this, [this] {
        if (isInYard()) letWork(painting);
    });
    savePanel->seen = roomInYard();
    for (auto& picture : stickers) copy(sticker, stickerTab)->get<Sprite>()->picture = picture;
}

void SceneManagerCarColouring::started() {
    enterWithMusic();
    showTools(false);
}

std::string SceneManagerCarColouring::mistakeInScene() const {
    for (auto& course : courses)
        if (course->object().allBelow<CarColouringStar>().size() > star.size())
            return "a course has more stars than the end can show";
    return "";
}

// ---- A car comes

void SceneManagerCarColouring::instantiateCar(int id) {
    if (carObject) return;
    AdManager::instance->showBanner();
    imageSelectMenu->hide();
    constexpr Vec2 outside{-18, 0};
    carObject = copyAt(allCarPrefabs.at(id), carPlace->position() + outside, carPlace->parent())->get<Car>();
    carObject->object().setLocalScale(carObject->sizeInYard());
    carObject->letPaint(false);
    box->serve(carObject->areas());
    laterTools->putAway();
    run(arrive());
}

Routine SceneManagerCarColouring::arrive() {
    carObject->setDriving(true);
    co_await move(carObject, carPlace->position(), 1.5f).ease(Ease::sineOut);
    carObject->setDriving(false);
    carObject->cheer("drive_wave");
    play(randomOf(breakSound));
    showTools(true);
    box->selectColourSection(PaintBox::colour);
    box->disappearDrawer();  // it would lie on the car
    carObject->letPaint(false);
    co_await seconds(0.5f);
    carObject->letPaint(work == painting && !isCovered);
    help->hurry();
    co_await seconds(1.5f);
    showPlay(true);
}

void SceneManagerCarColouring::goToSubGameMenu() {
    if (!isInYard()) return;
    SoundManager::instance->stopAllSfxAndButtonSound();
    AdManager::instance->hideBanner();
    stopRoutines();
    letWork(nothing);
    showTools(false);
    letLandPass(false);
    rainbow->hide();
    carObject->destroy();
    carObject = nullptr;
    imageSelectMenu->show();
}

void SceneManagerCarColouring::getOn() {
    constexpr float rising = 0.9f;
    letLandPass(carObject->areWheelsFull());
    if (rainbow->isShown() || !carObject->isFull(carObject->carBodyColouringArea)) return;
    Vec2 place = rainbow->localPosition();
    rainbow->setLocalPosition(place - Vec2{0, 6});
    rainbow->show();
    moveLocal(rainbow, place, rising).ease(Ease::backOut);
}

void SceneManagerCarColouring::letLandPass(bool isPassing) {
    for (auto& row : land) row->setOn(isPassing);
    carObject->particleEffect->setShown(isPassing);
}

// ---- Tools

void SceneManagerCarColouring::letWork(Work what) {
    work = what;
    carObject->letPaint(what == painting);
    carObject->letMoveStickers(what == sticking);
    stickerTab->setShown(what == sticking);
    stickerTool->setShown(what == sticking);
    if (what == sticking) box->putAway();
}

void SceneManagerCarColouring::showTools(bool isShown) {
    constexpr float below = -11, time = 0.5f;
    motion::stopAll(colouringPalette);
    moveLocal(colouringPalette, {0, isShown ? 0 : below}, time);
    if (!isShown) showPlay(false);
}

/// It comes down from above the screen, and leaves there.
void SceneManagerCarColouring::showPlay(bool isShown) {
    constexpr Vec2 above{0, 3};
    auto place = playButton->parent();
    motion::stopAll(place);
    if (!isShown) return void(moveLocal(place, above, 0.5f).then([this] { playButton->hide(); }));
    play(moveSound);
    place->setLocalPosition(above);
    playButton->show();
    moveLocal(place, {}, 0.5f).ease(Ease::backOut);
}

void SceneManagerCarColouring::stickerSelection() {
    if (isInYard()) letWork(sticking);
}

void SceneManagerCarColouring::cameraClick() { savePanel->cameraClick(); }

void SceneManagerCarColouring::showGallery() { PictureGallery::instance->show(); }

/// What lies over the car keeps the paint from it, until the finger has left the button that closes it.
void SceneManagerCarColouring::frame() {
    bool isOpen = savePanel->isOpen() || PictureGallery::instance->wall->isShown();
    if (!carObject || isOpen == isCovered || (!isOpen && isFingerAtWork())) return;
    isCovered = isOpen;
    carObject->letPaint(work == painting && !isOpen);
}

// ---- To the course

void SceneManagerCarColouring::carPlayButtonClick() {
    if (work == nothing) return;
    SoundManager::instance->playButtonSound();
    letWork(nothing);
    showTools(false);
    starCount = 0;
    letLandPass(false);
    carObject->turnWheels(false);
    course = copyAt(randomOf(courses), coursePlace->position())->get<Course>();
    run(lineDrawCarSpawn());
}

/// It grows smaller on its way, and the view goes along.
Routine SceneManagerCarColouring::lineDrawCarSpawn() {
    constexpr float time = 2.2f;
    float small = isLongScreen() ? 0.72f : 0.5f, view = isLongScreen() ? 0.8f : 1;
    carObject->setDriving(true);
    carObject->cheer();
    move(mainCamera(), coursePlace->position(), time).ease(Ease::sineInOut);
    scaleTo(mainCamera(), view, time).ease(Ease::sineInOut);
    scaleTo(carObject, small, time).ease(Ease::sineInOut);
    co_await move(carObject, startPlace->position(), time).ease(Ease::sineInOut);
    carObject->setDriving(false);
    play(randomOf(breakSound));
    carObject->get<Collider>()->setOn(true);
    carMovePanel->show();
    showWay(0.5f);
}

void SceneManagerCarColouring::showWay(float delay) {
    hint.stop();
    hint = after(delay, [this] {
        if (!course) return;
        std::vector<Vec2> points{carObject->position()};
        for (Object* one : course->way->children()) points.push_back(one->position());
        points.push_back(course->garage->position());
        tutorialHand->doMoveAlongPath(points);
    });
}

void SceneManagerCarColouring::hideWay() {
    hint.stop();
    tutorialHand->killExistingAnimation();
}

void SceneManagerCarColouring::onLineRendererPanelBackButtonClick() {
    SoundManager::instance->playButtonSound();
    hideWay();
    carMovePanel->hide();
    carObject->get<DrawnRoad>()->stopCarCoroutine();
    carObject->get<Collider>()->setOn(false);
    run(driveBack());
}

Routine SceneManagerCarColouring::driveBack() {
    constexpr float time = 2;
    carObject->object().setFlip(0, 180);
    carObject->setDriving(true);
    if (carObject->mud) carObject->mud->destroy();
    move(mainCamera(), Vec2{}, time).ease(Ease::sineInOut);
    scaleTo(mainCamera(), 1, time).ease(Ease::sineInOut);
    scaleTo(carObject, carObject->sizeInYard(), time).ease(Ease::sineInOut);
    co_await move(carObject, carPlace->position(), time).ease(Ease::sineInOut);
    carObject->object().setFlip(0, 0);
    carObject->setDriving(false);
    course->destroy();
    course = nullptr;
    if (carObject->areWheelsFull()) {
        carObject->turnWheels(true);
        letLandPass(true);
    }
    showTools(true);
    box->selectColourSection(box->openRow);
    box->disappearDrawer();
    co_await seconds(1);
    showPlay(true);
}

// ---- The end

void SceneManagerCarColouring::carCollidedStar(Vec2 place) {
    starCount++;
    copyAt(GameManager::instance->particleEffect, place);
    play(dragRightSound, {.overlaps = true});
}

void SceneManagerCarColouring::gameEnd() {
    carMovePanel->hide();
    carObject->get<Collider>()->setOn(false);
    run(starAppear());
}

/// It is home, and all cows get up. In the garage the car is washed, and shines in the child's colours. Then the cows get on,
/// and the child sends all of them off.
Routine SceneManagerCarColouring::starAppear() {
    play(AudioClip("moo"));
    for (auto& cow : course->object().allBelow<Cow>()) cow->get<Animator>()->play("dance");
    co_await seconds(0.7f);
    co_await driveIntoWash();
    co_await wash();
    co_await showStars();
    co_await takeCowsAlong();
    co_await driveOff();
    gameOver();
}

Routine SceneManagerCarColouring::driveIntoWash() {
    constexpr float entering = 0.4f, driving = 0.8f, share = 0.9f;
    constexpr Vec2 below{0, -10}, outside{-15, -3.7f}, place{0, -3.7f};
    for (auto& one : star) one->child(size_t(0))->hide();
    popUpObject->show();
    Vec2 end = popUpObject->position();
    popUpObject->setPosition(end + below);
    play(AudioClip("whoosh"));
    co_await move(popUpObject, end, entering).ease(Ease::sineOut);
    Vec2 view = coursePlace->position();
    mainCamera()->setPosition(view);
    mainCamera()->object().setLocalScale(1);
    moveToLayer(carObject, Layer("UIDown"));
    carObject->get<DrawnRoad>()->remove();
    carObject->getMuddy();
    carObject->object().setLocalScale(share * carObject->sizeInYard());
    carObject->setPosition(view + outside);
    for (auto& cow : course->object().allBelow<Cow>()) {
        constexpr float farthest = 7.7f;
        constexpr int beforeCar = 500;
        float size = isLongScreen() ? 1 : 0.66f, aside = std::min(screenWidth() / screenHeight * 5 - 1.8f * size, farthest);
        bool isLeft = cows.empty();
        cows.push_back(cow);
        moveToLayer(cow, Layer("UIDown"));
        shiftOrder(cow, beforeCar);
        cow->setPosition(view + Vec2{isLeft ? -aside : aside, isLongScreen() ? -4.1f : -4.6f});
        cow->object().setLocalScale(size);
        cow->object().setFlip(0, isLeft ? 0 : 180);
        cow->get<Animator>()->play("dance");
        cow->remove();  // it sleeps no more
    }
    carObject->setDriving(true);
    co_await move(carObject, view + place, driving).ease(Ease::sineOut);
    carObject->setDriving(false);
}

/// The finger rubs off the mud with the sponge. Then water comes down, and takes all foam along.
Routine SceneManagerCarColouring::wash() {
    auto mud = carObject->mud;
    sponge->object().show();
    mud->rubWith(&sponge->object());
    mud->onMove.listen(this, [this](Vec2 place) { leaveLather(place); });
    help->hurry();
    co_await until([mud] { return mud->isClean(); });
    sponge->object().hide();
    Rect body = carObject->carBodyColouringArea->get<Sprite>()->bounds();
    play(AudioClip("splash"));
    for (float share : {0.1f, 0.35f, 0.6f, 0.85f})
        copyAt(objectTemplate("core/effects/splash"), body.min + body.size() * Vec2{share, 0.8f}, popUpObject);
    for (auto& one : foam) {
        constexpr float falling = 0.6f;
        moveBy(one, Vec2{0, -2}, falling).ease(Ease::sineIn);
        scaleTo(one, 0, falling).then([one] { one->destroy(); });
    }
    mud->hide();
    carObject->cheer();
    play(AudioClip("horn"), {.overlaps = true});
    co_await jump(carObject, carObject->position(), 0.8f, 2, 0.9f);
}

void SceneManagerCarColouring::leaveLather(Vec2 place) {
    constexpr float apart = 1;
    constexpr size_t most = 24;
    auto isNear = [place](auto& one) { return distance(one->position(), place) < apart; };
    if (foam.size() >= most || std::ranges::any_of(foam, isNear)) return;
    foam.push_back(copyAt(lather, place));
    copyAt(objectTemplate("core/effects/soap_bubble"), place);
}

Routine SceneManagerCarColouring::showStars() {
    play(completeSound);
    copyAt(objectTemplate("core/effects/confetti"), mainCamera()->position() + Vec2{0, 5.4f});
    for (int i = 0; i < starCount; i++) {
        co_await seconds(0.25f);
        play(starAppearSound, {.overlaps = true});
        auto won = star.at(i)->child(size_t(0));
        won->show();
        punchScale(won, {0.5f, 0.5f}, 0.4f);
    }
}

/// Each cow waits beside the car, and gets onto its roof when the child touches it.
Routine SceneManagerCarColouring::takeCowsAlong() {
    auto getOn = [this](Ref<Object> cow) { run(climb(cow, riders++)); };
    auto boarding = run(touchEach->go(cows, getOn));
    co_await boarding;
    co_await seconds(0.8f);
}

Routine SceneManagerCarColouring::climb(Ref<Object> cow, int number) {
    constexpr float size = 0.56f;
    Vec2 seat = carObject->object().world().inverse()(carObject->roof(carObject->seats.at(static_cast<size_t>(number))));
    co_await ride(cow, carObject, seat, size);
}

/// The child sends the car off. It leaves the garage, and comes flying into the yard where it was painted.
Routine SceneManagerCarColouring::driveOff() {
    constexpr float out = 20, outside = 14, share = 0.84f;
    auto waiting = run(touchEach->go({&carObject->object()}, [](Ref<Object>) {}));
    co_await waiting;
    play(AudioClip("horn"));
    carObject->setDriving(true);
    carObject->cheer("drive_giggle");
    co_await moveBy(carObject, {out, 0}, 0.7f).ease(Ease::sineIn);
    mainCamera()->setPosition({});
    carObject->setPosition(carPlace->position() - Vec2{outside, 0});
    carObject->object().setLocalScale(share * carObject->sizeInYard());
    popUpObject->hide();
    roadside->show();
    letLandPass(true);
    play(AudioClip("whoosh"));
    co_await jump(carObject, carPlace->position(), 2, 1, 0.9f);
    co_await leapHome();
    carObject->cheer();
    copyAt(objectTemplate("core/effects/confetti"), Vec2{0, 5.4f});
    play(AudioClip("moo"), {.overlaps = true});
    co_await seconds(1.8f);
}

/// Through the evening. At each touch the car leaps, and the cows fly up from its roof. Without any it leaps now and then.
Routine SceneManagerCarColouring::leapHome() {
    constexpr int enough = 5;
    constexpr float patience = 2.5f, leaping = 0.8f, height = 1.3f;
    carObject->turnWheels(true);
    isLeaping = true;
    help->hurry();
    for (int leap = 1; leap <= enough; leap++) {
        co_await nextTouch(patience);
        play(AudioClip(leap % 2 ? "horn" : "moo"), {.overlaps = true});
        carObject->cheer("drive_giggle");
        evening->getOn(static_cast<float>(leap) / enough);
        copyAt(objectTemplate("core/effects/success"), carObject->position() + Vec2{0, 0.5f});
        for (auto& cow : cows) {
            Vec2 seat = cow->localPosition();
            moveLocal(cow, seat + Vec2{0, 1}, leaping / 2).ease(Ease::quadOut);
            moveLocal(cow, seat, leaping / 2).ease(Ease::quadIn).after(leaping / 2);
            turnBy(cow, 360, leaping);
        }
        co_await jump(carObject, carPlace->position(), height, 1, leaping);
        punchScale(carObject, {0.08f, -0.1f}, 0.4f);
    }
    isLeaping = false;
}

HelpingHand::Move SceneManagerCarColouring::nextMove() {
    if (!touchEach->waiting().empty()) return {touchEach->waiting().front()};
    if (isLeaping) return {&carObject->object()};
    if (carObject && carObject->mud && sponge->object().isShown())
        return {&sponge->object(), muddy.at(carObject->mud->barestPlace())};
    if (imageSelectMenu->isShown()) return {imageSelectMenu->child("Cars")->child(size_t(0))};
    if (work != painting || isCovered) return {};
    if (!carObject->isPainted()) return {brushStart, brushEnd};
    return {playButton->isShown() ? playButton : nullptr};
}

}  // namespace car_colouring
