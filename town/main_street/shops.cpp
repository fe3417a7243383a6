#include "town/main_street/shops.h"

#include "core/world/balloons/balloon.h"
namespace main_street {

// ---- The scale

WeightMachine::WeightMachine() {
    takes = "Food";
    pile = Pile::refused;
}
void WeightMachine::came(Movable&) {
    weightText->text = std::to_string(randomInt(10, 90));
    World::soundFrom("bell", position());
}
void WeightMachine::left(Movable&) { weightText->text = "00"; }

// ---- The school bag

void SchoolBag::showBook() {
    if (bookPlace) bookPlace->setShown(load().empty() && !spot());
}

// ---- Presents

void GiftBoxMaker::started() {
    after(0.1f, [this] { make(4); });
}

void GiftBoxMaker::make(int count) {
    Vec2 middle = giftBoxOnScreen->position();
    for (int i = 0; i < count; i++) {
        auto box = copyAt(randomOf(giftBoxTemplates), middle + Vec2{(static_cast<float>(i) - (count - 1) / 2.f) * 0.46f, 0});
        box->get<Movable>()->putInto(*giftBoxOnScreen);
    }
}

void GiftBoxMaker::answer() {
    if (gameSeconds() < readyAt) return punchScale(&object(), Vec2{0.03f, -0.03f}, 0.3f), void();
    readyAt = gameSeconds() + 5;
    get<Animator>()->play("work");
    scaleTo(machineLid, Vec2{1, 0.2f}, 0.3f).then([this] { bringOut(); });
    scaleTo(machineLid, Vec2{1, 1}, 0.3f).after(0.8f);
}

void GiftBoxMaker::bringOut() {
    auto waiting = giftBoxOnScreen->content();
    auto box = randomOf(waiting);
    box->lieAt(boxOutPlace->position());
    presents.add(box);
    box->letGo(World::speedOf(Vec2{randomInt(0, 2) ? 0.4f : -0.4f, 0.5f} * static_cast<float>(randomInt(15, 25))));
    World::soundFrom(glassSound, position());
    if (waiting.size() <= 2) make(3);
}

// ---- Balloons

void BalloonMaker::started() {
    after(0.1f, &BalloonMaker::createBalloon);
    nozzle->onLeft.add(this, [this] {
        nozzle->open(false);
        after(5, &BalloonMaker::createBalloon);
    });
}

void BalloonMaker::createBalloon() {
    if (nozzle->first()) return;
    tenths = empty;
    nozzle->open(false);
    auto balloon = copyAt(randomOf(balloons), nozzle->position())->get<Movable>();
    balloon->putInto(*nozzle);
    balloon->setOwnSize(tenths / 10.f);
}

void BalloonMaker::answer() {
    World::soundFrom(airBlow, position());
    swing(handle, -24);
    swing(gasMeter, -80);
    blow();
}

/// There and back, from rest again however hasty the child is.
void BalloonMaker::swing(Ref<Object> part, float degrees) {
    motion::stopAll(part);
    part->setLocalTurn(0);
    turnTo(part, degrees, 0.3f).loops(2, Loop::backAndForth);
}

void BalloonMaker::blow() {
    auto balloon = nozzle->first();
    if (!balloon) return;
    if (tenths >= full) return dynamic_cast<FloatingBalloon&>(*balloon).blastBalloon();
    tenths++;
    number((tenths - 1) / 10.f, tenths / 10.f, 0.4f, [balloon](float size) {
        if (balloon) balloon->setOwnSize(size);  // a hasty child has burst it
    });
    if (tenths == full) nozzle->open(true);
}

}  // namespace main_street
