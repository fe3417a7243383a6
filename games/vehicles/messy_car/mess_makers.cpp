/*
 * Throws, shoots, strikes and stamps dirt onto a car, each maker in its own act(). makeMess()
 * takes the place and the part to be hit and runs play(), which holds the game's busy flag around
 * act(), so that one mess is made at a time. Each act() brings something to the place and then
 * calls splash(), which leaves the spot, the sound, the driver's reaction and the marks on the
 * floor. `target` links the two ends: makeMess() sets it, and splash() reads it much later.
 */
#include "games/vehicles/messy_car/mess_makers.h"

#include "core/sound_manager/sound_manager.h"
#include "core/toppings/pile.h"
#include "engine/camera.h"
#include "engine/collider.h"
#include "engine/while.h"
#include "games/vehicles/messy_car/messy_car.h"

namespace messy_car {

/// What nobody sees any more would only slow the game down for who cannot get enough of it.
static void removeHidden(const Object& spots) {
    constexpr size_t enough = 60;
    // A copy, as destroying spots changes the list of children while the indices must go on
    // fitting.
    auto pile = spots.children();
    for (size_t i : hiddenInPile(pile, enough)) pile[i]->destroy();
}

// ---- What all have in common

void MessMaker::makeMess(Vec2 place, Ref<Object> part) {
    if (MessyCarGame::instance->isBusy) return;
    target = part;
    playClick();
    run(play(place));
}

Routine MessMaker::play(Vec2 place) {
    auto& game = *MessyCarGame::instance;
    While making(game.isBusy);
    // Raised once for the whole act, so that this mess lies over the earlier ones.
    game.topMess++;
    if (auto figure = object().getBelow<Figure>()) figure->lookAt(place);
    co_await act(place);
    // Ends the busy time before messMade() is called, not only when the routine is left.
    making.end();
    game.messMade();
}

void MessMaker::enter() {
    // A growth still under way is finished first. Otherwise its size at that moment would be taken
    // for the full one, and the maker would stay too small.
    motion::finishAll(this);
    Vec2 size = object().localScale();
    object().setLocalScale(size * 0.5f);
    scaleTo(this, size, 0.3f).ease(Ease::backOut);
}

void MessMaker::perform() {
    if (animator) animator->play(acting);
    ::play(actionSound, {.overlaps = true, .delay = soundDelay});
}

void MessMaker::splash(Vec2 place, float turn) {
    auto& game = *MessyCarGame::instance;
    removeHidden(*Car::messOn(target));
    auto spot = copyAt(nextSplash(), place);
    spot->setTurn(turn);
    if (auto face = spot->child("Upright")) face->setTurn(0);
    shiftOrder(spot, game.topMess);
    spot->setParent(Car::messOn(target));
    // Read only now, as a local scale belongs to the parent that the spot has got just above.
    Vec2 size = spot->localScale();
    spot->setLocalScale(size * 0.3f);
    scaleTo(spot, size, 0.25f).ease(Ease::backOut);

    if (blast) copyAt(blast, place);
    ::play(splatSound, {.overlaps = true});
    game.car->driver->play(driverFeels);
    if (target == game.car->face) game.car->after(1, &Car::wipeFace);
    if (floorMark)
        for (int i = 0; i < floorMarks; i++) markFloor(dripsAt(place));
}

void MessMaker::markFloor(Vec2 place) {
    auto& game = *MessyCarGame::instance;
    removeHidden(*game.floor);
    auto mark = copyAt(floorMark, place, game.floor);
    mark->get<Sprite>()->picture = randomOf(floorPictures);
    Vec2 size = mark->localScale();
    mark->setLocalScale(0);
    scaleTo(mark, size, 0.3f).after(0.2f);
}

// ---- Throwing

Routine Thrower::act(Vec2 place) {
    perform();
    if (windUp > 0) co_await seconds(windUp);
    launched();
    missile->setPosition(handPlace->position());
    missile->show();
    co_await move(missile, place, flight).ease(Ease::linear);
    missile->hide();
    isTurned ? splash(place) : splash(place, 0);
    landed();
    if (rest > 0) co_await seconds(rest);
}

Routine Crow::act(Vec2 place) {
    drip->hide();
    after(0.7f, [this] { drip->show(); });
    // Not a coroutine itself: it starts the timer and hands on the routine of Thrower, so `drip`
    // comes back after 0.7 seconds however long the throw takes.
    return Thrower::act(place);
}

/// It turns towards what it fires at.
Routine Dragon::act(Vec2 place) {
    auto turning = handPlace->parent();
    // At a turn of 0 it faces left: the angle to a target straight to the left is 180, and 180 -
    // 180 changes nothing. Thrower::act() reads the hand's position after this turn, so the
    // missile starts from where the hand is then.
    co_await turnTo(turning, (place - handPlace->position()).angle() - 180, 0.1f);
    co_await Thrower::act(place);
    co_await turnTo(turning, 0, 0.1f);
}

void Slingshot::loadNext() {
    // One number for the picture and the blast, so the two lists must have the same order and
    // length.
    balloonNumber = randomInt(0, static_cast<int>(balloonPictures.size()));
    balloon->get<Sprite>()->picture = missile->get<Sprite>()->picture = balloonPictures.at(balloonNumber);
    blast = blasts.at(balloonNumber);
    load(true);
}

void Slingshot::launched() {
    load(false);
    turnBy(missile, -200, flight);
}

void Slingshot::load(bool isLoaded) {
    balloon->setShown(isLoaded);
    idleRope->setShown(isLoaded);
    frontRope->setShown(!isLoaded);
}

// ---- Shooting

Routine Shooter::act(Vec2 place) {
    float angle = (place - muzzle->position()).angle();
    co_await turnTo(gun, angle - 180, turnTime);
    perform();
    // Measured again, as the turn of the gun can have moved the muzzle.
    Vec2 way = place - muzzle->position();
    jet->setPosition(muzzle->position());
    jet->setTurn(way.angle());
    jet->setLocalScale(Vec2{0, 1});
    jet->show();
    // The jet is one unit long at scale 1. The maker's own scale comes on top and is divided out:
    // a way of 6 at scale 2 needs 3.
    co_await scaleTo(jet, Vec2{way.length() / object().scale().x, 1}, splashTime).ease(Ease::quadIn);
    liesAlong ? splash(place, angle) : splash(place);
    co_await scaleTo(jet, Vec2{jet->localScale().x, 0}, 0.15f);
    jet->hide();
    // With a rest of 1 the gun starts back after 0.75 seconds and arrives at 0.85, just when the
    // wait below ends. A rest under 0.25 would give a negative delay.
    turnTo(gun, 0, 0.1f).after(rest - 0.25f);
    co_await seconds(rest - 0.15f);
}

// ---- Striking

Routine Striker::act(Vec2 place) {
    Vec2 home = position();
    perform();
    if (delay > 0) co_await seconds(delay);
    // `reach` is how far from the hit place the maker itself has to be when it strikes.
    co_await move(this, place + reach, strikeTime);
    auto car = MessyCarGame::instance->car;
    punchScale(car, {0, -0.15f}, 0.4f);
    co_await seconds(0.3f);
    splash(place);
    if (stay > 0) co_await seconds(stay);
    co_await move(this, home, strikeTime);
    if (rest > 0) co_await seconds(rest);
}

void SpringHammer::stretch(float length) {
    constexpr float drawnLength = 3;
    // The spring is drawn 3 long, so a length of 6 stretches it to twice its size and puts the
    // head 6 above its foot.
    spring->setLocalScale({1, length / drawnLength});
    head->setLocalPosition(spring->localPosition() + Vec2{0, length});
}

Routine SpringHammer::act(Vec2 place) {
    constexpr float headSize = 0.9f;
    Vec2 way = place - spring->position();
    auto arm = spring->parent();
    co_await turnTo(arm, way.angle() - 90, 0.1f);
    // The head takes up the last 0.9: at scale 1, a place 3.9 away needs a spring of 3.
    float length = way.length() / object().scale().x - headSize;
    co_await number(restLength, length, 0.05f, [this](float now) { stretch(now); });
    perform();
    punchScale(MessyCarGame::instance->car, {0, -0.1f}, 0.4f);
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
    // The upper end is left out of the draw, so the 1 lets `fallsTo` itself come up. The maker
    // moves along and stands `offset` beside the place.
    auto place = static_cast<float>(randomInt(fallsFrom, fallsTo + 1));
    object().setPosition({place + offset, position().y});
    // A motion left over from before would pull against the new fall.
    motion::stopAll(fallen);
    fallen->setPosition({place, 8});
    fallen->show();
    move(fallen, {place, position().y + radius}, 0.25f).then([this] {
        ::play(AudioClip("land"), {.overlaps = true});
        punchScale(fallen, {0.2f, -0.25f}, 0.4f);
    });
}

Routine Stamper::act(Vec2 place) {
    perform();
    co_await seconds(0.3f);
    Vec2 from = fallen->position() + Vec2{0, 0.5f};
    fallen->hide();
    copyAt(dust, from);
    shake(mainCamera(), {0.15f, 0.25f}, 0.3f);
    pieces->setPosition(from);
    pieces->setTurn((place - from).angle());
    pieces->show();
    co_await move(pieces, place, 0.3f).ease(Ease::linear);
    pieces->hide();
    splash(place);
    if (nextAfter > 0) co_await seconds(nextAfter);
    drop();
    co_await seconds(rest);
}

Routine Rhino::act(Vec2 place) {
    perform();
    co_await seconds(0.35f);
    // The fallen thing itself flies at the car here, and drop() then lets it come down from the
    // sky again.
    co_await jump(fallen, place, 1, 1, 0.25f).ease(Ease::linear);
    fallen->hide();
    splash(place);
    drop();
    co_await seconds(rest);
}

void MessTap::pressed() {
    auto car = MessyCarGame::instance->car;
    Vec2 place;
    // Drawn again until the point lies on the body. The body's collider must therefore reach into
    // this box, or the loop has no end.
    do place = car->position() + Vec2{randomFloat(-2, 2), randomFloat(1, 1.6f)};
    while (!car->body->get<Collider>()->holds(place));
    parent->makeMess(place, car->body);
}

}  // namespace messy_car
