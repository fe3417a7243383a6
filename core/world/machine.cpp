/*
 * Turns things into others after a time of work. A thing that comes starts the routine work(),
 * which waits, converts what lies first in the spot and may push it out; taking the thing away
 * stops the routine. isAtWork also makes the spot busy, so it has to be reset on both ways out.
 */
#include "core/world/machine.h"

#include "core/world/world.h"
#include "engine/animator.h"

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
    // The thing's own list goes before the machine's; with both empty the same thing is handed
    // back unchanged.
    auto& all = own.empty() ? others : own;
    return all.empty() ? Ref<Movable>(&thing) : thing.become(randomOf(all));
}

std::string Machine::mistakeInScene() const {
    auto mistake = mistakeInTemplates(object(), {&gives});
    return mistake.empty() ? Spot::mistakeInScene() : mistake;
}

void Machine::came(Movable& thing) {
    // A finished thing put back is not worked on again, nor does work start while the world is
    // quiet, as when saved things are put into their spots.
    if (made == &thing || (World::instance && World::instance->isQuiet())) return;
    job.stop();
    job = run(work());
}

/// Robbed in the middle of its work, it takes the next thing.
void Machine::left(Movable&) {
    if (first() || !isAtWork) return;
    // A stopped routine does not get to its own setAtWork(false), so that is done here; otherwise
    // the machine would stay busy and its sound go on.
    job.stop();
    setAtWork(false);
}

/// A door before it can be opened and shut meanwhile.
void Machine::setAtWork(bool works) {
    isAtWork = works;
    open(isOpen);
    auto animator = get<Animator>();
    if (works) {
        if (animator) animator->play("work");
        if (sound) World::loop(sound, object());
    } else {
        if (animator) animator->reset();
        World::endLoop(sound, object());
    }
}

Routine Machine::work() {
    setAtWork(true);
    // The colons reach the global function, which the member of the same name hides.
    co_await ::seconds(seconds);
    setAtWork(false);
    auto thing = first();
    if (!thing) co_return;
    thing = convert(*thing, change, gives);
    made = thing;
    if (throwsOut) pushOut(*thing);
    done(thing);
}
