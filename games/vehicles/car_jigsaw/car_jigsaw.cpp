#include "games/vehicles/car_jigsaw/car_jigsaw.h"

#include "core/drag/drag.h"
#include "core/helpers/small_hands.h"
#include "core/motion/journey.h"
#include "core/scene_components/screen.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/camera.h"
#include "engine/touch.h"

namespace car_jigsaw {

namespace {
constexpr int inFront = 250;
constexpr float outside = 20;
CarJigsawGame& game() { return *CarJigsawGame::instance; }
}  // namespace

// ---- Pieces

void CarPiece::pressed() {
    if (!game().isSearching) return;
    playClick();
    takeUp(inFront);
    Drag::onHeld(this);
}

void CarPiece::dragged() {
    if (isHeld()) followFinger();
}

void CarPiece::released() {
    if (!isHeld()) return;
    if (isTouchLost()) return glideBack(0.5f);
    if (isOnlyTapped()) return hopBack();
    if (findPlace()) {
        Drag::onAccepted(this);
        return game().placed();
    }
    play(game().wrongSound);
    Drag::onRefused(this);
    glideBack(0.5f);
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
    resultSprite->colour = {0, 0, 0, 1};
    scatter();
}

void CarCutter::clear() {
    removePieces();
    resultSprite->hide();
}

// ---- Hiding places

bool HidingPlace::hides() const {
    for (auto& piece : findAll<CarPiece>())
        if (!piece->isDropped && piece->startPlace == partPlace) return true;
    return false;
}

void HidingPlace::giggle() { shakeTurn(this, 5, 0.6f); }

void HidingPlace::pressed() {
    play(sound, {.overlaps = true});
    if (isLeaving) return;
    if (!game().isSearching) return giggle();
    copyAt(game().puff, position() + Vec2{0, 1});
    isLeaving = true;
    ownSize = object().localScale();
    scaleTo(this, 0, 0.5f).then([this] { hide(); });
}

void HidingPlace::comeBack() {
    if (!std::exchange(isLeaving, false)) return;
    object().setLocalScale(ownSize);
    show();
}

// ---- The story

void CarJigsawGame::started() {
    beginGame();
    daraSize = dara->object().localScale();
    every(3, 2.5f, [this] { giggle(); });
    onNewShape.listen(this, [this] {
        if (isSearching) dara->setPosition(daraPlace->position());
    });
    run(comeAndBreak());
}

/// One of the places that hide a piece gives itself away.
void CarJigsawGame::giggle() {
    if (!isSearching) return;
    std::vector<Ref<HidingPlace>> hiding;
    for (auto& item : hidingPlaces)
        if (item->object().isShown() && item->hides()) hiding.push_back(item);
    if (!hiding.empty()) randomOf(hiding)->giggle();
}

void CarJigsawGame::sit(bool isIn) {
    dara->object().setParent(isIn ? car->characterPlace : Ref<Object>());
    shiftOrder(dara, isIn ? -inFront : inFront);
    if (isIn) {
        dara->object().setLocalPosition({0, 0});
        dara->object().setLocalScale(1);
    }
    dara->play(isIn ? "drive" : "idle");
}

Routine CarJigsawGame::drive(float to, float seconds, Ease ease) {
    play(car->carSound, {.loops = true});
    co_await move(car, Vec2{to, car->position().y}, seconds).ease(ease);
    hush(car->carSound);
}

Routine CarJigsawGame::comeAndBreak() {
    dropCount = 0;
    car = randomOf(allCars);
    car->setPosition({-outside, car->position().y});
    car->show();
    sit(true);
    co_await drive(0, 1.2f);
    sit(false);
    play(moveSound);
    scaleTo(dara, daraSize, 0.6f);
    co_await jump(dara, daraPlace->position(), 1.2f, 1, 0.6f);
    dara->play("wave");
    play(helloSound);
    co_await seconds(1);
    co_await fallApart();
    play(moveSound);
    dara->play("walk");
    co_await move(dara, daraPlace->position(), 0.8f).ease(Ease::linear);
    play(sadSound);
    dara->play("sad");
    isSearching = true;
    if (roundCount == 0) help->hurry();
}

/// She runs out of the picture while the storm takes the car apart.
Routine CarJigsawGame::fallApart() {
    constexpr float beside = 2;
    storm->object().show();
    storm->speed = 2.1f;
    storm->play("storm");
    play(stormSound);
    play(scaredSound, {.delay = 0.3f});
    dara->play("run_away_scared");
    co_await seconds(0.5f);
    co_await move(dara, {mainCamera()->view().max.x + beside, daraPlace->position().y}, 0.7f).ease(Ease::quadIn);
    co_await CarCutter::instance->blowApart(car);
}

void CarJigsawGame::placed() {
    play(rightSound);
    if (++dropCount == 4) run(driveOn());
}

Routine CarJigsawGame::driveOn() {
    isSearching = false;
    play(completeSound);
    car->show();
    CarCutter::instance->clear();
    dara->play("happy");
    play(happySound);
    co_await seconds(0.7f);
    dara->play("walk");
    play(moveSound);
    scaleTo(dara, car->characterPlace->scale(), 0.5f);
    co_await jump(dara, car->characterPlace->position(), 1.2f, 1, 0.5f);
    sit(true);
    if (++roundCount == gameRound) co_return gameOver({car}, drive(outside, 3, Ease::quadIn));
    co_await drive(outside, 1.1f);
    sit(false);
    car->hide();
    run(washAway());
}

/// A wave sweeps over the scene, and behind it all is as before.
Routine CarJigsawGame::washAway() {
    play(waveSound);
    co_await moveBy(wave, Vec2{0, 12}, 0.6f);
    get<Journey>()->getOn(static_cast<float>(roundCount) / static_cast<float>(gameRound));
    for (auto& item : hidingPlaces) item->comeBack();
    co_await moveBy(wave, Vec2{0, -12}, 1);
    run(comeAndBreak());
}

HelpingHand::Move CarJigsawGame::nextMove() {
    if (!isSearching) return {};
    auto next = CarCutter::instance->nextPiece();
    for (auto& item : hidingPlaces)
        if (item->partPlace == next.thing->get<CarPiece>()->startPlace && item->object().isShown()) return {item};
    return next;
}

}  // namespace car_jigsaw
