#include "town/paint_garage/paint_garage.h"

#include "world/world.h"

namespace paint_garage {

void GarageWheel::shut() {
    whiteCar->restore();
    bubbles->play();
    shake(door, {0.06f, 0.04f}, 1.2f);
    World::soundFrom(AudioClip("bubbles-rise"), position());
}

void GarageWheel::opened() { car->play("blinking"); }

}  // namespace paint_garage
