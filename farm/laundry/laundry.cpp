/*
 * Runs the washer and the wind of the laundry. A tap toggles the washer's door, a garment that is
 * let in starts the machine, and it is wet when the machine is done. The wind plays its gust first
 * and a second later sends what hangs on the pegs to the branches.
 */
#include "farm/laundry/laundry.h"

#include "farm/clothing.h"
#include "world/world.h"

namespace laundry {

// ---- The washer

Washer::Washer() {
    takes = "Clothing";
    change = Conversion::none;
    pile = Pile::refused;
    seconds = 4.75f;
    sound = "washer-runs";
    size = 0.75f;
}

void Washer::toggleDoor() {
    if (isBusy()) return;
    open(!isOpen);
    animator()->play(isOpen ? "open" : "shut");
    World::soundFrom("door", position());
}

void Washer::came(Movable& garment) {
    Machine::came(garment);
    if (!isBusy()) return;
    animator()->play("wash");
    World::soundFrom("door", position());
}

void Washer::done(Ref<Movable> garment) {
    garment->get<farm::Clothing>()->setWet(true);
    World::soundFrom("door", position());
    World::soundFrom("splash", position());
    World::effectAt(objectTemplate("core/effects/splash"), position() + Vec2{0, 0.4f});
}

void WasherTap::answer() {
    World::soundFrom("boing-low", position());
    washer->toggleDoor();
}

// ---- The wind

void Wind::blow() {
    line->play("gust");
    streaks->play();
    leaves->play();
    World::soundFrom("flutter", position());
    after(1, &Wind::takeOff);
}

void Wind::takeOff() {
    // Each peg then uses the branch of its own index, so that no two garments get the same entry.
    // This needs at least as many branches as pegs.
    shuffle(branches);
    for (size_t i = 0; i < pegs.size(); i++)
        if (auto garment = pegs[i]->first()) garment->get<farm::Clothing>()->blowTo(branches[i]->position());
}

}  // namespace laundry
