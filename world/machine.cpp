#include "world/machine.h"

#include "world/world.h"

namespace {

const std::vector<Ref<Object>>& listOf(const Changeable& what, Conversion change) {
    static const std::vector<Ref<Object>> none;
    switch (change) {
        case Conversion::none:
            return none;
        case Conversion::hot:
            return what.hot;
        case Conversion::cold:
            return what.cold;
        case Conversion::juice:
            return what.juice;
        case Conversion::colour:
            return what.colour;
        case Conversion::clothing:
            return what.clothing;
    }
    return none;
}

}  // namespace

Ref<Movable> convert(Movable& thing, Conversion change, const std::vector<Ref<Object>>& others) {
    auto what = thing.get<Changeable>();
    auto& own = what ? listOf(*what, change) : others;
    auto& all = own.empty() ? others : own;
    return all.empty() ? Ref<Movable>(&thing) : thing.become(randomOf(all));
}

std::string Machine::mistakeInScene() const {
    auto mistake = mistakeInTemplates(object(), {&gives});
    return mistake.empty() ? Spot::mistakeInScene() : mistake;
}

void Machine::came(Movable& thing) {
    bool isDue = begins == Begins::atOnce || (begins == Begins::whenShut && door && !door->isOpen);
    if (isDue && made != &thing) begin();
}

void Machine::opened() {
    auto thing = isOpen || isAtWork || begins != Begins::whenShut ? nullptr : first();
    if (thing && thing != made) begin();
}

bool Machine::tapped(Movable&) {
    bool shuts = begins == Begins::whenShut && door && door->isOpen;
    if (shuts) door->setOpen(false);
    return shuts;
}

/// Right before it, it would look as if it lay inside.
void Machine::refused(Movable& thing) {
    if (door && !door->isOpen) door->rattle();
    if (isFor(thing)) thing.throwOut({-3, 3});
}

void Machine::begin() {
    if (World::instance && World::instance->isQuiet()) {
        // What the last visit left undone: it may still become something, or has to be thrown out.
        auto what = first() ? first()->get<Changeable>() : nullptr;
        if (throwsOut || (what && !listOf(*what, change).empty()))
            after(1, [this] {
                if (first() && !isAtWork) begin();
            });
        return;
    }
    working.stop();
    working = run(job());
}

/// What it has made is forgotten as soon as it is gone, and may come once more; a tap puts it back at once. Robbed in the middle
/// of its work, it takes the next thing.
void Machine::left(Movable&) {
    after(0, [this] {
        if (first() != made) made = nullptr;
    });
    if (first() || !isAtWork) return;
    working.stop();
    setAtWork(false);
}

Ref<Animator> Machine::animator() const {
    auto found = object().getAbove<Animator>();
    return found && found->knows("work") ? found : nullptr;
}

/// A door before it can be opened and shut meanwhile.
void Machine::setAtWork(bool works) {
    isAtWork = works;
    if (door) door->keepShut(works);
    open(isOpen);
    auto animator = this->animator();
    if (works) {
        if (animator) animator->play("work");
        if (sound) World::loop(sound, object());
    } else {
        if (animator) animator->reset();
        World::endLoop(sound, object());
    }
}

Routine Machine::job() {
    setAtWork(true);
    co_await ::seconds(seconds);
    auto thing = first();
    made = thing;
    setAtWork(false);
    if (!thing) co_return;
    thing = convert(*thing, change, thing->get<Food>() ? gives : std::vector<Ref<Object>>{});
    made = thing;
    if (throwsOut && door) {
        door->setOpen(true);
        co_await ::seconds(door->seconds);
        if (!thing || thing->spot() != this) co_return;
    }
    if (throwsOut) pushOut(*thing);
    done(thing);
}
