#include "games/vehicles/messy_car/mess_makers.h"

#include "core/sound_manager/sound_manager.h"
#include "engine/camera.h"
#include "games/vehicles/messy_car/messy_car.h"

namespace messy_car {

// ---- What all have in common

void MessMaker::makeMess(Vec2 place, Ref<Object> part) {
    if (std::exchange(MessyCarGame::instance->isActionPlaying, true)) return;
    splashParent = part;
    SoundManager::instance->playButtonSound(0);
    run(play(place));
}

Routine MessMaker::play(Vec2 place) {
    auto& game = *MessyCarGame::instance;
    game.splashCounter++;
    if (auto figure = object().getBelow<Figure>()) figure->lookAt(place);
    co_await act(place);
    game.isActionPlaying = false;
    game.messMade();
}

void MessMaker::enter() {
    motion::finishAll(this);
    Vec2 size = object().localScale();
    object().setLocalScale(size * 0.5f);
    scaleTo(this, size, 0.3f).ease(Ease::backOut);
}

void MessMaker::perform() {
    if (animator) animator->play(animName);
    ::play(actionAudio, {.overlaps = true, .delay = soundDelay});
}

void MessMaker::splash(Vec2 place, float turn) {
    auto& game = *MessyCarGame::instance;
    auto spot = copyAt(nextSplash(), place);
    spot->setTurn(turn);
    if (auto face = spot->child("Upright")) face->setTurn(0);
    shiftOrder(spot, game.splashCounter);
    spot->setParent(Car::messOn(splashParent));
    Vec2 size = spot->localScale();
    spot->setLocalScale(size * 0.3f);
    scaleTo(spot, size, 0.25f).ease(Ease::backOut);

    if (blastTemplate) copyAt(blastTemplate, place);
    ::play(splatAudio, {.overlaps = true});
    game.selectedCar->driver->play(driverFeels);
    if (splashParent == game.selectedCar->face) game.selectedCar->after(1, &Car::wipeFace);
    if (floorSplashTemplate)
        for (int i = 0; i < floorMarks; i++) spawnFloorSplash(place.x);
}

void MessMaker::spawnFloorSplash(float x) {
    auto& game = *MessyCarGame::instance;
    auto mark = copyAt(floorSplashTemplate, {x, randomFloat(-2.54f, -1.43f)}, game.floorSplashParent);
    mark->get<Sprite>()->picture = randomOf(splashPictures);
    Vec2 size = mark->localScale();
    mark->setLocalScale(0);
    scaleTo(mark, size, 0.3f).after(0.2f);
}

// ---- Throwing

Routine Thrower::act(Vec2 place) {
    perform();
    if (windUp > 0) co_await seconds(windUp);
    launched();
    throwTemplate->setPosition(handPlace->position());
    throwTemplate->show();
    co_await move(throwTemplate, place, flight).ease(Ease::linear);
    throwTemplate->hide();
    isTurned ? splash(place) : splash(place, 0);
    landed();
    if (rest > 0) co_await seconds(rest);
}

void Slingshot::createNewBalloon() {
    randomNoBalloon = randomInt(0, static_cast<int>(balloonPictures.size()));
    balloon->get<Sprite>()->picture = throwTemplate->get<Sprite>()->picture = balloonPictures.at(randomNoBalloon);
    load(true);
}

void Slingshot::launched() {
    load(false);
    turnBy(throwTemplate, -200, flight);
}

void Slingshot::load(bool isLoaded) {
    balloon->setShown(isLoaded);
    idleRope->setShown(isLoaded);
    frontRope->setShown(!isLoaded);
}

// ---- Shooting

Routine Shooter::act(Vec2 place) {
    float angle = (place - muzzle->position()).angle();
    co_await turnTo(mainGun, angle - 180, turnTime);
    perform();
    Vec2 way = place - muzzle->position();
    jet->setPosition(muzzle->position());
    jet->setTurn(way.angle());
    jet->setLocalScale(Vec2{0, 1});
    jet->show();
    co_await scaleTo(jet, Vec2{way.length() / object().scale().x, 1}, splashTime).ease(Ease::quadIn);
    liesAlong ? splash(place, angle) : splash(place);
    co_await scaleTo(jet, Vec2{jet->localScale().x, 0}, 0.15f);
    jet->hide();
    turnTo(mainGun, 0, 0.1f).after(rest - 0.25f);
    co_await seconds(rest - 0.15f);
}

// ---- Striking

Routine Striker::act(Vec2 place) {
    Vec2 home = position();
    perform();
    if (delay > 0) co_await seconds(delay);
    co_await move(this, place + reach, strikeTime);
    auto car = MessyCarGame::instance->selectedCar;
    punchScale(car, {0, -0.15f}, 0.4f);
    co_await seconds(0.3f);
    splash(place);
    if (stay > 0) co_await seconds(stay);
    co_await move(this, home, strikeTime);
    if (rest > 0) co_await seconds(rest);
}

void SpringHammer::stretch(float length) {
    constexpr float drawnLength = 3;
    spring->setLocalScale({1, length / drawnLength});
    mainHammer->setLocalPosition(spring->localPosition() + Vec2{0, length});
}

Routine SpringHammer::act(Vec2 place) {
    constexpr float headSize = 0.9f;
    Vec2 way = place - spring->position();
    auto arm = spring->parent();
    co_await turnTo(arm, way.angle() - 90, 0.1f);
    float length = way.length() / object().scale().x - headSize;
    co_await number(restLength, length, 0.05f, [this](float now) { stretch(now); });
    perform();
    punchScale(MessyCarGame::instance->selectedCar, {0, -0.1f}, 0.4f);
    co_await seconds(0.2f);
    splash(place);
    co_await seconds(0.3f);
    co_await number(length, restLength, 0.1f, [this](float now) { stretch(now); });
    co_await turnTo(arm, restTurn, 0.1f);
}

// ---- Smashing what has fallen from the sky

void Smasher::enter() {
    MessMaker::enter();
    drop();
}

void Smasher::drop() {
    auto place = static_cast<float>(randomInt(fallsFrom, fallsTo + 1));
    object().setPosition({place + offset, position().y});
    fallingObject->setPosition({place, 8});
    fallingObject->show();
    move(fallingObject, {place, position().y + radius}, 0.25f).then([this] {
        ::play(fallAudio, {.overlaps = true});
        punchScale(fallingObject, {0.2f, -0.25f}, 0.4f);
    });
}

Routine Stamper::act(Vec2 place) {
    perform();
    co_await seconds(0.3f);
    Vec2 from = fallingObject->position() + Vec2{0, 0.5f};
    fallingObject->hide();
    copyAt(particle, from);
    shake(mainCamera(), {0.15f, 0.25f}, 0.3f);
    stretchSmash->setPosition(from);
    stretchSmash->setTurn((place - from).angle());
    stretchSmash->show();
    co_await move(stretchSmash, place, 0.3f).ease(Ease::linear);
    stretchSmash->hide();
    splash(place);
    if (nextAfter > 0) co_await seconds(nextAfter);
    drop();
    co_await seconds(rest);
}

Routine Rhino::act(Vec2 place) {
    perform();
    co_await seconds(0.35f);
    co_await jump(fallingObject, place, 1, 1, 0.25f).ease(Ease::linear);
    fallingObject->hide();
    splash(place);
    drop();
    co_await seconds(rest);
}

void MessTap::pressed() {
    auto car = MessyCarGame::instance->selectedCar;
    parent->makeMess(car->position() + Vec2{randomFloat(-2, 2), randomFloat(1, 1.6f)}, car->body);
}

}  // namespace messy_car
