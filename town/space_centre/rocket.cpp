#include "town/space_centre/rocket.h"

#include "engine/animator.h"
#include "engine/figure.h"
#include "world/creature.h"
#include "world/world.h"

namespace space_centre {

Routine Battery::missing(Vec2 speed) {
    auto platform = findFirst<RocketPlatform>();
    bool isGiven = platform && platform->isAskedAt(middle()) && platform->rack->freeCell();
    return isGiven ? flyInto(platform->rack) : Movable::missing(speed);
}

/// The others slide together meanwhile.
Routine Battery::flyInto(Ref<BatteryRack> rack) {
    co_await run(fly(rack->freeCell()->position(), 8));
    if (auto cell = rack->freeCell()) co_return putInto(*cell);
    letGo();
}

void SolarPanel::wink() { get<Animator>()->play("wink"); }

// ---- The rack

void BatteryRack::started() {
    for (auto& cell : cells) {
        cell->onCame.add(this, [this] { changed(); });
        cell->onLeft.add(this, [this] { changed(); });
        isTaken.push_back(bool(cell->first()));
    }
    showCount();
}

std::vector<Ref<Movable>> BatteryRack::battery() const {
    std::vector<Ref<Movable>> all;
    for (auto& cell : cells)
        if (auto one = cell->first()) all.push_back(one);
    return all;
}

Ref<Spot> BatteryRack::freeCell() const {
    auto free = std::ranges::find_if(cells, [](auto& cell) { return !cell->first(); });
    return free == cells.end() ? nullptr : *free;
}

void BatteryRack::showCount() {
    batteryCount->text = std::to_string(battery().size());
    countBoard->colour = isEnough() ? green : red;
}

void BatteryRack::changed() {
    showCount();
    after(0, &BatteryRack::follow);
}

/// A battery that has only taken another one's place moves nothing.
void BatteryRack::follow() {
    for (size_t i = 0; i < cells.size(); i++) {
        bool isNow = bool(cells[i]->first());
        if (isNow == isTaken[i]) continue;
        isTaken[i] = isNow;
        after(0.5f, [this, i, isNow] { isNow ? moveUp(i) : closeGap(i); });
    }
}

/// To the next one; the last one stays where the child has put it.
void BatteryRack::moveUp(size_t cell) {
    for (size_t next = cell + 1; next < cells.size(); next++)
        if (cells[next]->first()) return slide(cell, next - 1);
}

/// All before it move on by one cell.
void BatteryRack::closeGap(size_t cell) {
    for (size_t i = cell; i > 0; i--) slide(i - 1, i);
}

void BatteryRack::slide(size_t from, size_t to) {
    auto one = cells[from]->first();
    if (!one || cells[to]->first()) return;
    Vec2 start = one->position();
    one->putInto(*cells[to]);
    one->setPosition(start);
    moveLocal(one, {}, 0.25f);
    isTaken[from] = false;
    isTaken[to] = true;
}

void BatteryRack::spendOn(Ref<Object> to) { run(spend(to)); }

Routine BatteryRack::spend(Ref<Object> to) {
    for (int i = 0; i < needed; i++) {
        auto all = battery();
        if (all.empty()) co_return;
        auto seen = copyLooks(all[0], this);
        seen->setPosition(all[0]->position());
        moveToLayer(seen, Layer("layerondrag"));
        all[0]->destroy();
        jump(seen, to->position(), 1, 1, 0.6f).then([seen] { seen->destroy(); });
        co_await seconds(0.5f);
    }
}

// ---- Rockets

PilotSeat::PilotSeat() {
    takes = "Creature";
    pose = Pose::sit;
    size = 0.8f;
}

/// Once he sits, as long legs take more room.
void PilotSeat::came(Movable&) {
    raise();
    after(0.3f, &PilotSeat::raise);
}

void PilotSeat::raise() {
    auto pilot = first();
    if (!pilot) return;
    Vec2 face = pilot->get<Figure>()->point("face") + Vec2{0, 0.5f * pilot->object().scale().y};
    pilot->setPosition(pilot->position() + position() - face);
}

bool PilotSeat::tapped(Movable& pilot) {
    if (auto creature = pilot.get<Creature>()) {
        creature->does("excited");
        creature->say("laugh");
    }
    if (auto platform = object().getAbove<RocketPlatform>()) platform->start();
    return true;
}

void Rocket::setFlying(bool isFlying) {
    fire->setShown(isFlying);
    seat->open(!isFlying);
}

void RocketPlatform::started() { after(0, &RocketPlatform::park); }

/// Once the town is as it was left: whoever sits in a rocket is not left above the clouds.
void RocketPlatform::park() {
    shuffle(rockets);
    std::ranges::stable_partition(rockets, [](auto& one) { return bool(one->pilot()); });
    for (auto& one : rockets) one->setPosition(above->position());
    current = rockets[0];
    current->setPosition(stand->position());
}

bool RocketPlatform::isAskedAt(Vec2 place) const {
    return (current && boundsOf(current->object()).holds(place)) || (wish->isShown() && boundsOf(*wish).holds(place));
}

void RocketPlatform::heard(const AudioClip& clip) { World::soundFrom(clip, position()); }

void RocketPlatform::start() {
    if (isBusy())
        for (auto& lamp : lamps) punchScale(lamp->parent(), {0.2f, 0.2f}, 0.3f);
    if (isBusy() || !current) return;
    if (rack->isEnough()) {
        flight = run(launch());
        return;
    }
    heard("uh-oh");
    current->get<Animator>()->play("rumble");
    solarPanel->wink();
    stopCalls();
    wish->show();
    wish->setLocalScale(0);
    scaleTo(wish, 1, 0.4f).ease(Ease::backOut);
    after(3, [this] { scaleTo(wish, 0, 0.3f).then([this] { wish->hide(); }); });
}

Routine RocketPlatform::launch() {
    auto leaving = current;
    leaving->setFlying(true);
    leaving->get<Animator>()->play("tap");
    heard("rocket");
    rack->spendOn(leaving);
    for (auto& lamp : lamps) {
        lamp->show();
        heard("click");
        co_await seconds(0.5f);
    }
    co_await move(leaving, above->position(), 5).ease(Ease::cubicIn);
    for (auto& lamp : lamps) lamp->hide();

    std::vector<Ref<Rocket>> others;
    for (auto& one : rockets)
        if (one != leaving) others.push_back(one);
    current = randomOf(others);
    if (auto pilot = leaving->pilot()) pilot->putInto(*current->seat);
    leaving->setFlying(false);
    leaving->get<Animator>()->play("idle");
    current->setFlying(true);
    co_await move(current, stand->position(), 3);
    current->setFlying(false);
    current->get<Animator>()->play("landed");
}

}  // namespace space_centre
