#include "games/vehicles/car_matching/car_matching.h"

#include "core/cars/tray.h"
#include "core/motion/rolling.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/collider.h"
#include "engine/palette.h"

namespace car_matching {

namespace {

constexpr float farAway = 20;  // out of any view

CarMatchingGame& game() { return *CarMatchingGame::instance; }

void letDriver(const DecoratedCar& car, const char* state) { car.object().child("Driver")->get<Animator>()->playAnew(state); }

void letRoll(const DecoratedCar& car, bool isRolling) {
    for (auto& wheel : car.object().allBelow<Rolling>()) wheel->setOn(isRolling);
}

void paintLike(DecoratedCar& car, const Design& design) {
    auto& box = *game().box;
    if (design.texColor >= 0) car.paintColour(box.colours.at(design.texColor));
    if (design.texPattern >= 0) car.paintPattern(tileOf(box.patterns.at(design.texPattern), box.patternTile));
    if (design.texGlitter >= 0) car.paintPattern(tileOf(box.glitters.at(design.texGlitter), box.glitterTile));
}

/// The row of paints that a design needs, and its place there.
std::pair<PaintBox::Section, int> paintOf(const Design& design) {
    if (design.texColor >= 0) return {PaintBox::colour, design.texColor};
    if (design.texPattern >= 0) return {PaintBox::pattern, design.texPattern};
    return {PaintBox::glitter, design.texGlitter};
}

/// All but its stickers.
void dressLike(DecoratedCar& car, const Design& design) {
    paintLike(car, design);
    car.setProps(std::max(0, design.propsId));
    car.setWheel(design.wheelId);
}

}  // namespace

// ---- The cars

void BoardCar::started() {
    if (!showData) return paintColour(colour("milk-light"));
    dressLike(*this, look);
    loadStickers(look);
}

void BoardCar::loadStickers(const Design& design) {
    for (auto& one : design.stickerDatas) addSticker(one.spriteId, one.position)->order = one.sortingOrder;
}

void OwnCar::created() {
    constexpr int brush = 34;
    DecoratedCar::created();
    paintColour(colour("milk-light"));
    paper = letPaint();
    paper->eraserSize = brush;
    paper->get<Collider>()->setOn(false);
    stickerArea = letStick();
    stickerArea->get<Collider>()->setOn(false);
    brushStart = createObject("BrushStart", &object());
    brushStart->setLocalPosition({-1.5f, 1});
    brushEnd = createObject("BrushEnd", &object());
    brushEnd->setLocalPosition({1.5f, 1});
}

void OwnCar::showRest(const Texture& body) {
    constexpr Vec2 halfStroke{0.9f, 0};
    Vec2 rest = paper->barestPlace([&](int x, int y) {
        Pixel mine = paper->seenTexture.at(x, y);
        return mine.a > 0 && mine != body.at(x, y);
    });
    brushStart->setPosition(rest - halfStroke);
    brushEnd->setPosition(rest + halfStroke);
}

float OwnCar::shareLike(const Texture& body) const {
    int counted = 0, alike = 0;
    auto mine = paper->seenTexture.pixels(), wanted = body.pixels();
    for (size_t i = 0; i < mine.size(); i++) {
        if (mine[i].a == 0) continue;
        counted++;
        alike += mine[i] == wanted[i];
    }
    return static_cast<float>(alike) / static_cast<float>(std::max(1, counted));
}

void OwnCar::saveDesign() const {
    auto& box = *game().box;
    auto taken = [&](int section) { return box.openRow == section ? box.paintId : -1; };
    Design made{.texColor = taken(PaintBox::colour),
                .texPattern = taken(PaintBox::pattern),
                .texGlitter = taken(PaintBox::glitter),
                .propsId = selectedPropsId > 0 ? selectedPropsId : -1,
                .wheelId = selectedWheelId};
    auto& all = CarDecorations::instance->stickerPictures;
    for (auto& one : stickerParent->allBelow<Sticker>()) {
        auto sprite = one->get<Sprite>();
        int id = static_cast<int>(std::ranges::find(all, sprite->picture) - all.begin());
        made.stickerDatas.push_back({id, sprite->order, one->object().localPosition()});
    }
    DesignFiles::saveFile(DesignFiles::folder(), made, carId);
}

void OwnCar::wearDesign() {
    auto& design = look;
    if (!DesignFiles::readFile(DesignFiles::folder(), carId, design)) return;
    resetData();
    for (auto& old : stickerParent->allBelow<Topping>()) old->destroy();
    dressLike(*this, design);
    paintLike(*game().twin, design);
    for (auto& one : design.stickerDatas) {
        auto sticker = copy(game().sticker, stickerParent)->get<Sticker>();
        auto sprite = sticker->get<Sprite>();
        sprite->picture = CarDecorations::instance->stickerPictures.at(one.spriteId);
        sprite->masked = Masked::inside;
        sprite->order = one.sortingOrder;
        sticker->object().setLocalPosition(one.position);
        sticker->isDropped = true;
    }
}

void OwnCar::addPlaces() {
    for (auto& one : look.stickerDatas) {
        auto place = addSticker(one.spriteId, one.position);
        place->colour.a = 0;
        place->object().add<StickerPlace>();
    }
}

// ---- Stickers

bool Sticker::fits(const StickerPlace& place) const {
    return !place.isFilled && !isPlaced && get<Sprite>()->picture == place.get<Sprite>()->picture;
}

void Sticker::letGo() {
    constexpr float near = 0.8f;
    for (auto& place : findAll<StickerPlace>())
        if (fits(*place) && distance(place->position(), position()) < near) {
            place->isFilled = isPlaced = true;
            stickTo(game().car->stickerArea);
            get<Collider>()->setOn(false);
            motion::finishAll(this);
            play(game().whooshSound);
            move(this, place->position(), 0.3f).then([this] {
                copyAt(objectTemplate("core/effects/success"), position());
                game().checkMatch();
            });
            return;
        }
    stayOrFall();
}

/// A tap has brought it onto the car, and soon the hand shows where it belongs.
void Sticker::landed() {
    stayOrFall();
    game().help->hurry();
}

/// What arrives when the car has all its stickers is too much.
void Sticker::stayOrFall() { game().hasMatched ? fall() : Topping::letGo(); }

// ---- The list

void CarMatchingGame::started() {
    beginGame();
    auto& all = *CarDecorations::instance;
    fillTray(*this, trays[props], card, all.props, [this](int id) { chooseProp(id); });
    fillTray(*this, trays[wheels], card, all.wheelPictures, [this](int id) { chooseWheel(id); });
    for (auto& picture : all.stickerPictures) copy(stickerCard, trays[stickers])->get<Sprite>()->picture = picture;
    letWork(false);
}

std::string CarMatchingGame::mistakeInScene() const {
    if (allCars.size() != films.size()) return "each car needs its place in the list";
    return trays.size() == done ? "" : "paint, props, wheels and stickers need a tray each";
}

void CarMatchingGame::choose(int index) {
    if (!list->isShown()) return;  // another finger was quicker
    playClick();
    film = index;
    run(play());
}

void CarMatchingGame::chooseCar() {
    playClick();
    stopRoutines();
    hush(motorSound);
    clearCars();
    letWork(false);
    curtain->play("closed");
    beam->hide();
    motion::stopAll(board);
    board->setLocalScale(1);
    listButton->hide();
    list->show();
}

void CarMatchingGame::clearCars() {
    isPlayable = isLooking = false;
    if (car) car->destroy();
    if (twin) twin->destroy();
    car = nullptr;
    twin = nullptr;
}

// ---- One car after another

Routine CarMatchingGame::play() {
    list->hide();
    while (true) {
        listButton->show();
        co_await arrive();
        for (level = painting; level < done; level++) {
            if (!isAsked()) continue;
            hasMatched = false;
            co_await reveal();
            openTray();
            co_await until([this] { return hasMatched; });
            letWork(false);
            playRight();
            letDriver(*car, "drive_happy");
            copyAt(objectTemplate("core/effects/success"), car->position() + Vec2{0, 1.6f});
            co_await seconds(0.8f);
        }
        listButton->hide();  // the car is finished
        ::play(completeSound, {.overlaps = true});
        if (++roundCount == gameRound) co_return gameOver({car}, driveOff(4));
        co_await leave();
        film = (film + 1) % static_cast<int>(films.size());
    }
}

Routine CarMatchingGame::arrive() {
    clearCars();
    selectedProp = selectedWheel = -1;
    for (int row : {props, wheels}) mark(trays[row], -1);
    car = copy(allCars.at(film), carPlace)->add<OwnCar>();
    car->look = films.at(film)->look;
    car->carId = films[film]->carId;
    twin = copy(allCars.at(film), twinPlace)->add<BoardCar>();
    car->paper->onStrokeEnd.listen(this, &CarMatchingGame::checkMatch);
    box->serve({car->paper});

    Vec2 place = carPlace->position();
    car->setPosition(place - Vec2{farAway, 0});
    letRoll(*car, true);
    ::play(motorSound, {.loops = true});
    co_await move(car, place, 2.2f).ease(Ease::sineOut);
    hush(motorSound);
    letRoll(*car, false);
    ::play(carHorn);
    letDriver(*car, "drive_wave");
    co_await seconds(1);
}

/// The light goes on, and the twin puts on what comes next. Then the curtain falls.
Routine CarMatchingGame::reveal() {
    ::play(projectorSound);
    beam->show();
    curtain->play("open");
    co_await scaleTo(board, 1.08f, 0.5f).ease(Ease::backOut);
    auto& design = car->look;
    if (level == painting) paintLike(*twin, design);
    if (level == props) twin->setProps(design.propsId);
    if (level == wheels) twin->setWheel(design.wheelId);
    if (level == stickers) twin->loadStickers(design);
    copyAt(objectTemplate("core/effects/success"), twin->position() + Vec2{0, 1.3f});
    ::play(chimeSound);
    letDriver(*twin, "drive_happy");
    co_await jump(twin, twin->position(), 0.4f, 2, 0.8f);
    co_await seconds(0.4f);
    curtain->play("closed");
    co_await scaleTo(board, 1, 0.4f);
    beam->hide();
}

Routine CarMatchingGame::leave() {
    copyAt(objectTemplate("core/effects/confetti"), {0, 5.4f});
    curtain->play("open");
    letDriver(*car, "drive_happy");
    letDriver(*twin, "drive_happy");
    for (int hop = 0; hop < 2; hop++) {
        ::play(carHorn, {.overlaps = true});
        jump(twin, twin->position(), 0.5f, 1, 0.5f);
        co_await jump(car, car->position(), 0.5f, 1, 0.5f);
    }
    curtain->play("closed");
    co_await driveOff(2);
}

Routine CarMatchingGame::driveOff(float time) {
    letRoll(*car, true);
    ::play(motorSound, {.loops = true});
    co_await moveBy(car, {farAway, 0}, time).ease(Ease::sineIn);
    hush(motorSound);
}

bool CarMatchingGame::isAsked() const {
    if (level == props) return car->look.propsId > 0;
    return level != stickers || !car->look.stickerDatas.empty();
}

void CarMatchingGame::openTray() {
    for (int i = 0; i < static_cast<int>(trays.size()); i++) trays[i]->setShown(i == level);
    letWork(true);
    if (level == painting) box->selectColourSection(paintOf(car->look).first);
    if (level == stickers) car->addPlaces();
}

void CarMatchingGame::letWork(bool canWork) {
    constexpr float below = -2.8f;
    motion::stopAll(tray);
    moveLocal(tray, {0, canWork ? 0 : below}, 0.3f);
    isPlayable = canWork;
    if (!car) return;
    car->paper->get<Collider>()->setOn(canWork && level == painting);
    car->stickerArea->get<Collider>()->setOn((canWork || isLooking) && level == stickers);  // who looks can still move them
}

// ---- What the child chooses

void CarMatchingGame::mark(Ref<Object> row, int id) {
    for (int i = 0; Object * one : row->children()) one->child("Chosen")->setShown(i++ == id);
}

/// The driver shakes its head at what its twin does not have.
void CarMatchingGame::changePart(Ref<Object> row, int id) {
    mark(row, id);
    ::play(partSound, {.overlaps = true});
    motion::finishAll(car);
    shake(car, {0, 0.3f}, 0.2f);
    checkMatch();
    if (!hasMatched) letDriver(*car, "drive_no");
}

void CarMatchingGame::chooseProp(int id) {
    if (!isPlayable) return;
    selectedProp = id + 1;
    car->setProps(selectedProp);
    changePart(trays[props], id);
}

void CarMatchingGame::chooseWheel(int id) {
    if (!isPlayable) return;
    selectedWheel = id;
    car->setWheel(id);
    changePart(trays[wheels], id);
}

bool CarMatchingGame::isMatched() const {
    constexpr float enough = 0.9f;  // of the body
    auto& design = car->look;
    if (level == painting) return car->shareLike(twin->colouringArea->picture.texture()) > enough;
    if (level == props) return selectedProp == design.propsId;
    if (level == wheels) return selectedWheel == design.wheelId;
    return std::ranges::all_of(findAll<StickerPlace>(), [](auto& place) { return place->isFilled; });
}

void CarMatchingGame::checkMatch() {
    if (!isPlayable || hasMatched) return;
    hasMatched = isMatched();
    if (hasMatched && level == painting) car->paper->setPixels(twin->colouringArea->picture.texture());
    if (hasMatched && level == stickers)
        for (auto& one : findAll<Sticker>())
            if (one->isDropped && !one->isPlaced) one->fall();
}

void CarMatchingGame::showHintBoard() {
    if (!isPlayable && !isLooking) return;
    isLooking = !isLooking;
    ::play(boingSound);
    curtain->play(isLooking ? "open" : "closed");
    letDriver(*twin, "drive_wave");
    letWork(!isLooking);
    checkMatch();  // a sticker may have found its place meanwhile
}

HelpingHand::Move CarMatchingGame::nextMove() {
    if (list->isShown()) return {films.at(0)->object().parent()};
    if (isLooking) return {board};
    if (!isPlayable || hasMatched) return {};
    if (level == painting) return nextStroke();
    if (level == props) return {trays[props]->child(static_cast<size_t>(car->look.propsId - 1))};
    if (level == wheels) return {trays[wheels]->child(static_cast<size_t>(car->look.wheelId))};
    return nextSticker();
}

/// First the right paint.
HelpingHand::Move CarMatchingGame::nextStroke() const {
    auto [row, pan] = paintOf(car->look);
    if (box->openRow != row || box->paintId != pan) return {box->colourSections[row]->child(static_cast<size_t>(pan))};
    constexpr int nowAndThen = 30;  // frames
    if (!help->isShown() && frameCount() % nowAndThen == 0) car->showRest(twin->colouringArea->picture.texture());
    return {car->brushStart, car->brushEnd};
}

/// First what lies on the car already, unless it is covered.
HelpingHand::Move CarMatchingGame::nextSticker() const {
    auto places = findAll<StickerPlace>();
    for (auto& one : findAll<Sticker>())
        for (auto& place : places)
            if (one->isDropped && one->fits(*place) && touchableAt(one->position()) == &one->object()) return {one, place};
    for (auto& place : places)
        if (!place->isFilled) return {trays[stickers]->child(static_cast<size_t>(place->get<CarSticker>()->spriteId)), place};
    return {};
}

}  // namespace car_matching
