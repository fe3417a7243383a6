#include "town/paint_garage/paint_garage.h"

#include "core/world/world.h"

namespace paint_garage {

void RotateGodownLock::started() { showInside(); }

void RotateGodownLock::dragged() {
    float before = turned();
    Crank::dragged();
    float way = (before - turned()) * (maxYPos - minYPos) / 330;
    if (way == 0) return;
    Vec2 from = door->localPosition(), to{from.x, std::clamp(from.y + way, minYPos, maxYPos)};
    door->setLocalPosition(to);
    if (std::floor(before / 30) != std::floor(turned() / 30)) World::soundFrom(wheel_sound, position());
    if (to.y == from.y) return;
    showInside();
    if (to.y == minYPos) shut();
    if (from.y == minYPos) opened();
}

void RotateGodownLock::showInside() {
    bool isOpen = door->localPosition().y > (minYPos + maxYPos) / 2;
    for (auto& spot : opens)
        if (spot->isOpen != isOpen) spot->open(isOpen);
}

void RotateCarGarageLock::shut() {
    whiteCar->restore();
    bubbles->play();
    shake(door, {0.06f, 0.04f}, 1.2f);
    World::soundFrom(AudioClip("bubbles-rise"), position());
}

void RotateCarGarageLock::opened() { car->play("blinking"); }

}  // namespace paint_garage
