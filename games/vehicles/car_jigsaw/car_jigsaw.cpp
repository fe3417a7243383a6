#include "games/vehicles/car_jigsaw/car_jigsaw.h"

#include "core/drag/drag.h"
#include "core/motion/journey.h"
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
    isHeld = game().isSearching;
    if (!isHeld) return;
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
    Texture silhouette = resultSprite->picture.texture().copy();
    for (Pixel& pixel : silhouette.paint()) pixel = {255, 255, 255, pixel.a};
    resultSprite->picture = Picture::from(silhouette);
    resultSprite->colour = {0.12f, 0.08f, 0.2f, 1};
    scatter();
}

void CarCutter::clear() {
    removePieces();
    resultSprite->hide();
}

Ref<Object> CarCutter::placeOf(Ref<Object> piece) const {
    for (size_t i = 0; i < pieces.size(); i++)
        if (Ref<Object>(pieces[i]) == piece) return cells[i];
    return nullptr;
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
    copyAt(game().leaveParticle, position() + Vec2{0, 1});
    leave();
}

void HidingPlace::leave() {
    if (std::exchange(isLeaving, true)) return;
    scaleTo(this, 0, 0.5f).then([this] { hide(); });
}

void HidingPlace::comeBack() {
    isLeaving = false;
    object().setLocalScale(defaultScale);
    show();
}

// ---- The story

void CarJigsawGame::started() {
    beginGame();
    daraDefaultScale = daraCharacter->localScale();
    shuffle(allCar);
    every(3, 2.5f, [this] { giggle(); });
    run(carMovement());
}

/// One of the places that hide a piece gives itself away.
void CarJigsawGame::giggle() {
    if (!isSearching) return;
    std::vector<Ref<HidingPlace>> hiding;
    for (auto& item : hiddenItem)
        if (item->object().isShown() && item->hides()) hiding.push_back(item);
    if (!hiding.empty()) hiding[static_cast<size_t>(randomInt(0, static_cast<int>(hiding.size())))]->giggle();
}

void CarJigsawGame::sit(bool isIn) {
    daraCharacter->setParent(isIn ? carMain->characterPlace : Ref<Object>());
    shiftOrder(daraCharacter, isIn ? -inFront : inFront);
    if (isIn) {
        daraCharacter->setLocalPosition({0, 0});
        daraCharacter->setLocalScale(1);
    }
    daraAnimator->play(isIn ? "drive" : "idle");
}

Routine CarJigsawGame::drive(float to, float seconds) {
    play(carMain->carSound, {.loops = true});
    co_await move(carMain, Vec2{to, carMain->position().y}, seconds).ease(Ease::sineOut);
    hush(carMain->carSound);
}

Routine CarJigsawGame::carMovement() {
    matchCount = 0;
    carMain = allCar.at(static_cast<size_t>(carCount));
    carMain->setPosition({-outside, carMain->position().y});
    carMain->show();
    sit(true);
    co_await drive(0, 1.2f);
    sit(false);
    play(moveSound);
    scaleTo(daraCharacter, daraDefaultScale, 0.6f);
    co_await jump(daraCharacter, daraPlace->position(), 1.2f, 1, 0.6f);
    daraAnimator->play("mimihi");
    play(daraHiSound);
    co_await seconds(1);
    co_await fallApart();
    play(moveSound);
    daraAnimator->play("dara_walking_car_jigsaw");
    co_await move(daraCharacter, daraPlace->position(), 0.8f).ease(Ease::linear);
    play(daraSadSound);
    daraAnimator->play("dara_sad_car_jigsaw");
    isSearching = true;
    if (carCount == 0) help->hurry();
}

/// She runs out of the picture while the storm takes the car apart.
Routine CarJigsawGame::fallApart() {
    constexpr float beside = 2;
    storm->object().show();
    storm->speed = 2.1f;
    storm->play("storm");
    play(stormSound);
    play(daraEscape, {.delay = 0.3f});
    daraAnimator->play("dara_scared_and_run");
    co_await seconds(0.5f);
    co_await move(daraCharacter, {mainCamera()->view().max.x + beside, daraPlace->position().y}, 0.7f).ease(Ease::quadIn);
    co_await CarCutter::instance->blowApart(carMain);
}

void CarJigsawGame::placed(Ref<Object>) {
    play(rightSound);
    if (++matchCount == 4) run(matchComplete());
}

Routine CarJigsawGame::matchComplete() {
    isSearching = false;
    play(completeSound);
    carMain->show();
    CarCutter::instance->clear();
    daraAnimator->play("dara_jigsaw_happy");
    play(daraHappySound);
    co_await seconds(0.7f);
    daraAnimator->play("dara_walking_car_jigsaw");
    play(moveSound);
    scaleTo(daraCharacter, carMain->characterPlace->scale(), 0.5f);
    co_await jump(daraCharacter, carMain->characterPlace->position(), 1.2f, 1, 0.5f);
    sit(true);
    co_await drive(outside, 1.1f);
    sit(false);
    carMain->hide();
    run(++carCount < totalCount ? resetGame() : parade());
}

/// All that the child has mended come back, one behind the other, as large as the road has room for.
Routine CarJigsawGame::parade() {
    constexpr float roomForOne = 7.9f, besides = 0.8f;
    float size = std::min((mainCamera()->view().size().x - besides) / (roomForOne * static_cast<float>(totalCount)), 1.f);
    for (auto& item : hiddenItem) item->leave();
    carMain = allCar[0];
    sit(true);
    play(completeSound);
    for (int i = 0; i < totalCount; i++) {
        auto& car = allCar[static_cast<size_t>(i)];
        if (i > 0) copy(drivers.at(static_cast<size_t>(i - 1)), car->characterPlace)->setLocalPosition({});
        float place = roomForOne * size * static_cast<float>(1 - i);
        car->object().setLocalScale(car->object().localScale() * size);
        car->setPosition({place - outside, car->position().y});
        car->show();
        move(car, {place, car->position().y}, 1.8f).ease(Ease::quadOut);
    }
    play(carMain->carSound);
    co_await seconds(1.8f);
    copyAt(objectTemplate("core/effects/confetti"), {0, 5.4f});
    play(daraHappySound);
    for (int i = 0; i < totalCount; i++) {
        auto& car = allCar[static_cast<size_t>(i)];
        play(AudioClip("horn"), {.overlaps = true});
        jump(car, car->position(), 0.5f, 1, 0.4f);
        co_await seconds(0.45f);
    }
    gameOver();
}

/// A wave sweeps over the scene, and behind it all is as before.
Routine CarJigsawGame::resetGame() {
    play(sceneResetSound);
    co_await moveBy(wave, Vec2{0, 12}, 0.6f);
    get<Journey>()->getOn(static_cast<float>(carCount) / static_cast<float>(totalCount));
    for (auto& item : hiddenItem) item->comeBack();
    run(carMovement());
    co_await moveBy(wave, Vec2{0, -12}, 1);
}

HelpingHand::Move CarJigsawGame::nextMove() {
    if (!isSearching) return {};
    for (auto& piece : findAll<CarPiece>()) {
        if (piece->isDropped) continue;
        for (auto& item : hiddenItem)
            if (item->partPlace == piece->startPlace && item->object().isShown()) return {item};
        return {piece, CarCutter::instance->placeOf(piece)};
    }
    return {};
}

}  // namespace car_jigsaw
