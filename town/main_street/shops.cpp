#include "town/main_street/shops.h"

#include "world/world.h"

namespace main_street {

// ---- Sweets

Routine CandyMouth::bringOut(Ref<Movable> sweet) {
    Vec2 full = sweet->object().localScale();
    sweet->object().setLocalScale(0);
    co_await seconds(0.5f);
    scaleTo(sweet, full, 1);
    co_await moveLocal(sweet, {0, rise}, 1);
    if (!sweet || sweet->spot() != this) co_return;
    push = {randomFloat(3, 9), 10};  // not all onto one place
    pushOut(*sweet);
}

CakeBakingMachine::CakeBakingMachine() {
    takes = "Food";
    change = Conversion::none;
    throwsOut = false;
}

void CandyPillar::pressed() {
    HoldProp::pressed();
    if (isWorking()) World::soundFrom(note, position());
}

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
    after(0.1f, [this] {
        if (glass->content().empty()) fill();  // else they wait since the last visit
    });
}

/// One grows at each of the four places that is free.
void GiftBoxMaker::fill() {
    constexpr float width = 0.42f;  // of a box that waits
    auto waiting = glass->content();
    for (float aside : {-1.5f, -0.5f, 0.5f, 1.5f}) {
        Vec2 place = glass->position() + Vec2{aside * width, 0};
        if (std::ranges::any_of(waiting, [&](auto& box) { return distance(box->position(), place) < width / 2; })) continue;
        auto box = copyAt(randomOf(giftBoxTemplates), place)->get<Movable>();
        box->putInto(*glass);
        Vec2 full = box->object().localScale();
        box->object().setLocalScale(0);
        scaleTo(box, full, 0.2f);
    }
}

void GiftBoxMaker::answer() {
    if (gameSeconds() < readyAt) return showBusy(*this);
    readyAt = gameSeconds() + 5;
    get<Animator>()->play("work");
    scaleTo(lid, Vec2{1, 0.2f}, 0.3f).then([this] {
        bringOut();
        scaleTo(lid, Vec2{1, 1}, 0.3f).after(0.2f);
    });
}

void GiftBoxMaker::bringOut() {
    auto waiting = glass->content();
    auto box = randomOf(waiting);
    box->lieAt(out->position());
    presents.add(box);
    box->throwOut(World::speedOf({World::openSide(position()) * 8, 10}));
    World::soundFrom("slide-out", position());
    if (waiting.size() <= 2) fill();
}

// ---- Balloons

void BalloonMaker::started() {
    after(0.1f, &BalloonMaker::createBalloon);
    nozzle->onLeft.add(this, [this] { after(5, &BalloonMaker::createBalloon); });
}

void BalloonMaker::createBalloon() {
    if (auto last = nozzle->first()) {  // of the last visit
        tenths = std::min(full - 1, static_cast<int>(std::lround(last->ownSize() * 10)));
        return;
    }
    tenths = empty;
    auto balloon = flown.make(randomOf(balloons), nozzle->position());
    balloon->putInto(*nozzle);
    balloon->setOwnSize(tenths / 10.f);
}

void BalloonMaker::answer() {
    if (!isTap()) return;  // also not a pull where the view cannot go along
    if (std::exchange(isPumping, true)) return showBusy(*this);
    World::soundFrom("inflate", position());
    turnTo(handle, -24, 0.3f).loops(2, Loop::backAndForth).then([this] { isPumping = false; });
    turnTo(gasMeter, -80, 0.3f).loops(2, Loop::backAndForth);
    blow();
}

void BalloonMaker::blow() {
    auto balloon = nozzle->first();
    if (!balloon || tenths == full) return;
    tenths++;
    auto blown = number((tenths - 1) / 10.f, tenths / 10.f, 0.4f, [balloon](float size) { balloon->setOwnSize(size); });
    if (tenths == full) blown.then([this, balloon] { nozzle->pushOut(*balloon); });
}

}  // namespace main_street
