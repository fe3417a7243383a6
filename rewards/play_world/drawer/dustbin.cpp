#include "rewards/play_world/drawer/dustbin.h"

#include <nlohmann/json.hpp>

#include "engine/collider.h"
#include "engine/figure.h"
#include "engine/sprite.h"
#include "engine/touch.h"
#include "engine/while.h"
#include "rewards/play_world/drawer/drawer.h"
#include "rewards/play_world/play_world.h"
#include "world/creature.h"
#include "world/world.h"

namespace play_world {

namespace {

/// Who somebody is, or what a thing is drawn as, whatever its size and colours.
std::string kindOf(const Object& thing) {
    if (auto figure = thing.get<Figure>()) return figure->figureName();
    auto sprite = thing.getBelow<Sprite>(true);
    std::string picture = sprite ? sprite->picture.name() : "";
    return picture.substr(0, picture.find(' '));
}

bool isInDrawer(const Object& thing) {
    return std::ranges::any_of(Catalogue::lists(), [&](auto list) {
        return std::ranges::any_of(*list, [&](auto& entry) { return kindOf(*entry.thing) == kindOf(thing); });
    });
}

/// Without the guest's chair, or without whoever thinks of him, the birthday would never begin again.
bool isForBirthday(const Movable& thing) {
    return std::ranges::any_of(findAll<GuestThought>(true), [&](auto& one) {
        return one->object().template getAbove<Movable>() == &thing || (one->chair && one->chair->holder() == &thing);
    });
}

/// What nothing can take the place of is there again at the next visit.
bool staysAway(const Movable& thing) { return isInDrawer(thing.object()) && !isForBirthday(thing); }

}  // namespace

Dustbin::Dustbin() { room = 99; }

void Dustbin::started() {
    Spot::started();
    homePlace = body->localPosition();
}

/// It takes what it has made small, and nothing else.
bool Dustbin::wants(const Movable& thing) const { return isOver && carried == &thing && Spot::wants(thing); }

void Dustbin::frame() {
    auto& ids = ObjectFinder::instance();
    for (int id : std::exchange(missing, {}))
        if (auto thing = ids.objectWith(id)) thing->get<Movable>()->destroy();  // what lies on it falls off

    auto now = Movable::inFinger();
    if (now != carried) open(false);
    carried = now;
    if (bool(carried) != isDown && !isEating) show(bool(carried));
    bool isHere = get<Collider>()->holds(pointer().position());
    wasElsewhere = carried && (wasElsewhere || !isHere);
    open(isDown && isHere && wasElsewhere);
}

void Dustbin::show(bool isShown) {
    isDown = isShown;
    motion::stopAll(body);
    moveLocal(body, isShown ? homePlace + hangsAt : homePlace, isShown ? 0.4f : 0.3f)
        .ease(isShown ? Ease::backOut : Ease::quadIn);
}

void Dustbin::open(bool toOpen) {
    if (isOver == toOpen) return;
    isOver = toOpen;
    object().group = toOpen ? "UI" : "";  // nobody behind it takes anything
    turnTo(lid, toOpen ? 50 : 0, 0.2f);
    if (!carried || !carried->isCarried()) return;
    float size = carried->ownSize() * (toOpen ? 0.5f : 1.2f);
    scaleTo(carried, {std::copysign(size, carried->object().localScale().x), size}, 0.2f);
    World::soundFrom(toOpen ? "pop" : "boing-small", position());
}

void Dustbin::came(Movable& thing) { run(swallow(&thing)); }

/// It hops in, and the bin is glad.
Routine Dustbin::swallow(Ref<Movable> thing) {
    While eating(isEating);
    for (auto& rider : thing->object().allBelow<Creature>())
        if (rider != thing) rider->throwOut({World::openSide(position()) * 2, 2});
    forget(*thing);
    thing->get<Collider>()->setOn(false);
    Vec2 size = thing->object().localScale();
    thing->object().setLocalScale(size * 0.5f);
    thing->object().setLocalPosition({0, 1.1f});
    World::soundFrom("gulp", position());
    moveLocal(thing, {0, 2}, 0.2f).ease(Ease::quadOut);
    co_await seconds(0.2f);
    if (thing) moveLocal(thing, {0, 0.4f}, 0.2f).ease(Ease::quadIn);
    if (thing) scaleTo(thing, 0, 0.22f);
    co_await seconds(0.22f);
    if (thing) thing->object().destroy();
    punchScale(body, {0.15f, -0.15f}, 0.4f);
    co_await seconds(0.4f);
}

void Dustbin::forget(Movable& thing) {
    for (auto& one : thing.object().allBelow<Movable>(true))
        if (int id = ObjectFinder::instance().idOf(&one->object()); id && !one->isMadeInPlay() && staysAway(*one))
            thrownAway.push_back(id);
}

Json Dustbin::captureState() const { return thrownAway; }

/// At the end of loading: others may still lie on what is gone.
void Dustbin::restoreState(const Json& state) {
    thrownAway = state.get<std::vector<int>>();
    std::erase_if(thrownAway, [](int id) {
        auto object = ObjectFinder::instance().objectWith(id);
        auto thing = object ? object->get<Movable>() : nullptr;
        return thing && !staysAway(*thing);  // older houses had lost it
    });
    missing = thrownAway;
}

}  // namespace play_world
