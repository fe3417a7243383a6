#include "town/paint_garage/paint_garage.h"

#include "core/world/world.h"

namespace paint_garage {

void DoorWheel::started() { showInside(); }

void DoorWheel::tapped() {
    speed = door->localPosition().y < maxYPos - 0.01f ? -7.f : 7.f;
    run(coast());
}

void DoorWheel::stepped(float degrees) {
    float way = -degrees * (maxYPos - minYPos) / 330;
    if (way == 0) return;
    Vec2 from = door->localPosition(), to{from.x, std::clamp(from.y + way, minYPos, maxYPos)};
    door->setLocalPosition(to);
    if (std::floor((turned() - degrees) / 30) != std::floor(turned() / 30)) World::soundFrom(wheelSound, position());
    if (to.y == from.y) return;
    showInside();
    if (to.y == minYPos) shut();
    if (from.y == minYPos) opened();
}

void DoorWheel::showInside() {
    bool isOpen = door->localPosition().y > (minYPos + maxYPos) / 2;
    for (auto& spot : opens)
        if (spot->isOpen != isOpen) spot->open(isOpen);
}

void GarageWheel::shut() {
    whiteCar->restore();
    bubbles->play();
    shake(door, {0.06f, 0.04f}, 1.2f);
    World::soundFrom(AudioClip("bubbles-rise"), position());
}

void GarageWheel::opened() { car->play("blinking"); }

}  // namespace paint_garage
