#include "games/vehicles/car_jigsaw/car_jigsaw.h"

#include "core/drag/drag.h"
#include "core/motion/journey.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/camera.h"
#include "engine/figure.h"
#include "engine/group.h"
#include "engine/touch.h"

namespace car_jigsaw {

namespace {
constexpr int inFront = 250;
constexpr float outside = 20;
SceneManagerCarJigsaw& game() { return *SceneManagerCarJigsaw::instance; }
}  // namespace

// ---- Pieces

void CarPiece::pressed() {
    if (!game().isSearching) return;
    if (ice) return crackIce();
    isHeld = true;
    if (whirl) std::exchange(whirl, nullptr)->destroy();
    SoundManager::instance->playButtonSound();
    takeUp(inFront);
    Drag::onHeld(this);
}

void CarPiece::dragged() {
    if (isHeld) followFinger();
}

void CarPiece::released() {
    if (!std::exchange(isHeld, false)) return;
    if (isTouchLost()) return glideBack(0.5f);
    if (findPlace()) {
        Drag::onAccepted(this);
        return game().placed(this);
    }
    play(game().wrongSound);
    Drag::onRefused(this);
    glideBack(0.5f);
}

void CarPiece::rideOn(Ref<Object> whirlwind) {
    whirl = copy(whirlwind, this);
    defaultRotation = 0;
    turnTo(this, 0, 0.3f);
}

void CarPiece::frame() {
    constexpr float aside = 0.8f, quickness = 1.3f;
    if (!whirl || motion::isAnyRunning(this)) return;
    age += frameSeconds();
    setPosition(defaultPos->position() + Vec2{aside * std::sin(quickness * age), 0});
}

void CarPiece::freeze(Ref<Object> block) { ice = copy(block, this); }

/// The first touch cracks it, the second one sets the piece free.
void CarPiece::crackIce() {
    play(game().iceSound, {.overlaps = true});
    copyAt(game().shards, position());
    punchScale(this, {0.1f, 0.1f}, 0.3f);
    auto crack = ice->child("Crack");
    crack->isShown() ? std::exchange(ice, nullptr)->destroy() : crack->show();
}

void CarCutter::aimAt(const Object& car) {
    Vec2 middle = boundsOf(car).middle();
    cam->setPosition(middle);
    resultSprite->setPosition(middle);
}

Routine CarCutter::blowApart(Ref<Object> car) {
    aimAt(*car);
    resultSprite->colour = Colour();
    co_await cutPhotograph();
    car->hide();
    leaveShadow();
    scatter();
}

/// Where the car stood, its whole shape stays in one soft tone.
void CarCutter::leaveShadow() {
    constexpr Pixel tone{78, 70, 134, 255};
    Texture shape = resultSprite->picture.texture().copy();
    for (auto& pixel : shape.paint()) pixel = {tone.r, tone.g, tone.b, pixel.a};
    shape.changed();
    resultSprite->picture = Picture::from(shape);
    resultSprite->colour.a = 0.8f;
}

void CarCutter::clear() {
    removePieces();
    resultSprite->hide();
}

Ref<Object> CarCutter::placeOf(Ref<Object> piece) const {
    for (size_t i = 0; i < listOfDragImage.size(); i++)
        if (Ref<Object>(listOfDragImage[i]) == piece) return listOfCropImage[i];
    return nullptr;
}

// ---- Hiding places

bool HidingPlace::hides() const {
    for (auto& piece : findAll<CarPiece>())
        if (!piece->isDropped && piece->defaultPos == partPos) return true;
    return false;
}

void HidingPlace::giggle() { shakeTurn(this, 5, 0.6f); }

void HidingPlace::pressed() {
    play(sound, {.overlaps = true});
    if (isLeaving) return;
    if (!game().isSearching) return giggle();
    copyAt(game().leaveParticle, position() + Vec2{0, 1});
    leave();
}

void HidingPlace::leave() {
    if (std::exchange(isLeaving, true)) return;
    scaleTo(this, 0, 0.5f).then([this] { hide(); });
}

void HidingPlace::comeBack() {
    if (!std::exchange(isLeaving, false)) return;
    motion::stopAll(this);
    show();
    scaleTo(this, defaultScale, 0.5f).ease(Ease::backOut);
}

void HidingPlace::moveTo(size_t land) {
    if (land > 0 && land <= elsewhere.size()) get<Sprite>()->picture = elsewhere[land - 1];
}

// ---- The story

void SceneManagerCarJigsaw::started() {
    beginGame();
    daraDefaultScale = daraCharacter->localScale();
    shuffle(allCar);
    every(3, 2.5f, [this] { giggle(); });
    run(carMovement());
}

/// One of the places that hide a piece gives itself away.
void SceneManagerCarJigsaw::giggle() {
    if (!isSearching) return;
    std::vector<Ref<HidingPlace>> hiding;
    for (auto& item : hiddenItem)
        if (item->object().isShown() && item->hides()) hiding.push_back(item);
    if (!hiding.empty()) hiding[static_cast<size_t>(randomInt(0, static_cast<int>(hiding.size())))]->giggle();
}

void SceneManagerCarJigsaw::sit(bool isIn) {
    daraCharacter->setParent(isIn ? carMain->characterPos : Ref<Object>());
    shiftOrder(daraCharacter, isIn ? -inFront : inFront);
    if (isIn) {
        daraCharacter->setLocalPosition({0, 0});
        daraCharacter->setLocalScale(1);
    }
    daraAnimator->play(isIn ? "drive" : "idle");
}

Routine SceneManagerCarJigsaw::drive(float to, float seconds) {
    play(carMain->carSound, {.loops = true});
    co_await move(carMain, Vec2{to, carMain->position().y}, seconds).ease(Ease::sineOut);
    hush(carMain->carSound);
}

Routine SceneManagerCarJigsaw::carMovement() {
    matchCount = 0;
    carMain = allCar.at(static_cast<size_t>(carCount));
    constexpr float inView = -6.5f;  // nobody waits for the first one
    carMain->setPosition({carCount == 0 ? inView : -outside, carMain->position().y});
    carMain->show();
    sit(true);
    co_await drive(0, 1.2f);
    sit(false);
    play(moveSound);
    scaleTo(daraCharacter, daraDefaultScale, 0.6f);
    jump(daraCharacter, daraPos->position(), 1.2f, 1, 0.6f);
    co_await fallApart();
    isSearching = true;
    if (carCount == 0) help->hurry();
    play(daraSadSound);
    daraAnimator->play("dara_sad_car_jigsaw");
}

/// The first car meets a storm, the others what their land has in store.
Routine SceneManagerCarJigsaw::fallApart() {
    daraAnimator->play("dara_scared_and_run");
    if (carCount == 0) {
        stormAnimator->object().show();
        stormAnimator->speed = 1.7f;
        stormAnimator->play("storm");
        play(stormSound);
        play(daraEscape, {.delay = 0.3f});
        co_await seconds(1.6f);
    } else {
        play(daraEscape);
        co_await runInto(mishaps.at(static_cast<size_t>(carCount - 1) % mishaps.size()));
    }
    co_await CarCutter::instance->blowApart(carMain);
    for (auto& piece : findAll<CarPiece>()) {
        if (carCount == 1) piece->rideOn(whirl);
        if (carCount == 2) piece->freeze(ice);
    }
}

/// It comes from the right and is off to the left, while the pieces still fly.
Routine SceneManagerCarJigsaw::runInto(Ref<Object> mishap) {
    constexpr float time = 0.9f;
    float height = mishap->position().y;
    mishap->setPosition({outside, height});
    mishap->show();
    play(stormSound);
    shakeTurn(carMain, 8, time);
    co_await move(mishap, Vec2{0, height}, time).ease(Ease::linear);
    carMain->object().setTurn(0);
    copyAt(leaveParticle, carMain->position() + Vec2{0, 1});
    move(mishap, Vec2{-outside, height}, time).ease(Ease::linear).then([mishap] { mishap->hide(); });
}

void SceneManagerCarJigsaw::placed(Ref<Object>) {
    play(rightSound);
    if (++matchCount == 4) run(matchComplete());
}

Routine SceneManagerCarJigsaw::matchComplete() {
    isSearching = false;
    play(completeSound);
    carMain->show();
    CarCutter::instance->clear();
    for (auto& item : hiddenItem) item->comeBack();
    daraAnimator->play("dara_jigsaw_happy");
    play(daraHappySound);
    co_await seconds(0.7f);
    daraAnimator->play("dara_walking_car_jigsaw");
    play(moveSound);
    scaleTo(daraCharacter, carMain->characterPos->scale(), 0.5f);
    co_await jump(daraCharacter, carMain->characterPos->position(), 1.2f, 1, 0.5f);
    sit(true);
    constexpr float halfCar = 4;
    co_await drive(mainCamera()->view().size().x / 2 + halfCar, 0.8f);
    sit(false);
    carMain->hide();
    run(++carCount < totalCount ? resetGame() : parade());
}

/// All that the child has mended come back, one behind the other, as large as the road has room for.
Routine SceneManagerCarJigsaw::parade() {
    constexpr float roomForOne = 7.9f, besides = 0.8f;
    float size = std::min((mainCamera()->view().size().x - besides) / (roomForOne * static_cast<float>(totalCount)), 1.f);
    for (auto& item : hiddenItem) item->leave();
    carMain = allCar[0];
    sit(true);
    play(completeSound);
    for (int i = 0; i < totalCount; i++) {
        auto& car = allCar[static_cast<size_t>(i)];
        if (i > 0) copy(drivers.at(static_cast<size_t>(i - 1)), car->characterPos)->setLocalPosition({});
        float place = roomForOne * size * static_cast<float>(1 - i);
        car->object().setLocalScale(car->object().localScale() * size);
        auto load = car->bed->child(0);
        constexpr float roomAbove = 3.7f;  // the highest roof
        load->setLocalScale(std::min(1.f, roomAbove / boundsOf(*load).size().y));
        car->setPosition({place - outside, car->position().y});
        car->show();
        move(car, {place, car->position().y}, 1.8f).ease(Ease::quadOut);
    }
    play(carMain->carSound);
    co_await seconds(1.8f);
    play(daraHappySound);
    land = lands.size() - 1;
    std::vector<Ref<Object>> cars;
    for (int i = 0; i < totalCount; i++) cars.push_back(allCar[static_cast<size_t>(i)]);
    help->hurry();
    co_await get<TouchEach>()->go(cars, [this](auto car) { driveOn(car); });
    co_await seconds(1.3f);
    circleMaskForGameEndTransition->setPosition(allCar[1]->characterPos->getBelow<Figure>()->point("mouth"));
    gameOver();
}

/// Each load hops onto the car behind, and that of the last one to the front.
void SceneManagerCarJigsaw::passLoadsOn() {
    std::vector<Ref<Object>> loads;
    for (int i = 0; i < totalCount; i++) loads.push_back(allCar[static_cast<size_t>(i)]->bed->child(0));
    for (size_t i = 0; i < loads.size(); i++) {
        auto& bed = allCar[(i + 1) % loads.size()]->bed;
        loads[i]->setParent(bed);
        jump(loads[i], bed->position(), 1.1f, 1, 0.7f);
    }
    play(AudioClip("boing"), {.overlaps = true});
}

/// Each car that is touched hoots and gives its load away, and they all drive back into the land before; from the first one they
/// are home.
void SceneManagerCarJigsaw::driveOn(Ref<Object> car) {
    constexpr float wide = 26, time = 1.3f;
    play(AudioClip("horn"), {.overlaps = true});
    passLoadsOn();
    punchScale(car, {0.08f, -0.12f}, 0.5f);
    if (land == 0) {
        copyAt(objectTemplate("core/effects/confetti"), {0, 5.4f});
        return play(completeSound);
    }
    auto left = lands[land], next = lands[land - 1];
    land--;
    motion::finishAll(left);
    next->show();
    next->get<Group>()->colour.a = 1;
    next->setPosition({wide, 0});
    move(left, Vec2{-wide, 0}, time).ease(Ease::sineInOut).then([left] { left->hide(); });
    move(next, Vec2{}, time).ease(Ease::sineInOut);
    for (int i = 0; i < totalCount; i++)
        for (auto& wheel : allCar[static_cast<size_t>(i)]->object().allBelow<Rolling>())
            turnBy(wheel, -1080, time).ease(Ease::sineInOut);
}

/// A wave sweeps over the scene, and behind it all is as before.
Routine SceneManagerCarJigsaw::resetGame() {
    play(sceneResetSound);
    co_await moveBy(wave, Vec2{0, 12}, 0.6f);
    get<Journey>()->getOn(static_cast<float>(carCount) / static_cast<float>(totalCount));
    for (auto& item : hiddenItem) item->moveTo(static_cast<size_t>(carCount));
    run(carMovement());
    co_await moveBy(wave, Vec2{0, -12}, 1);
}

HelpingHand::Move SceneManagerCarJigsaw::nextMove() {
    if (auto& cars = get<TouchEach>()->waiting(); !cars.empty()) return {cars.front()};
    if (!isSearching) return {};
    for (auto& piece : findAll<CarPiece>()) {
        if (piece->isDropped) continue;
        for (auto& item : hiddenItem)
            if (item->partPos == piece->defaultPos && item->object().isShown()) return {item};
        if (piece->isFrozen()) return {piece};
        return {piece, CarCutter::instance->placeOf(piece)};
    }
    return {};
}

}  // namespace car_jigsaw
