/*
 * Launches one rocket a side on a repeating call and gives a point to the rocket's own side
 * whenever a burst is reported, whoever caused it. Rockets marked as the computer's explode on
 * contact with its light, so its score grows by the same path as a child's.
 */
#include "games/arcade/party/fireworks/fireworks.h"

namespace fireworks {

// ---- The computer

void ComputerLight::beAwake(bool isAwake) {
    ComputerSense::beAwake(isAwake);
    fade(light, isAwake ? 1 : 0, 0.3f);
}

void ComputerLight::contactBegan(Collider& other) {
    if (auto rocket = other.get<Rocket>(); rocket && rocket->isComputers) rocket->explode();
}

// ---- The game

void FireworksParty::started() {
    PartyManager::started();
    Rocket::onBurst.listen(this, [this](Ref<Rocket> rocket) { addPoint(rocket->side); });
}

void FireworksParty::beginPlay() {
    if (isAgainstComputer) computerLight->show();
    every(0.25f, 1.5f, &FireworksParty::launchBoth);
}

/// Those that no friend hides.
std::vector<Ref<Object>> FireworksParty::toTouch(int side) const {
    std::vector<Ref<Object>> rockets;
    // Half the size of a box around the origin: x measures the distance from the centre line on
    // either side, and y keeps to -3 to 3.
    Vec2 inSight{besideFriend(side), 3};
    for (auto& rocket : findAll<Rocket>())
        if (rocket->side == side && !rocket->burst && Rect{inSight * -1, inSight}.holds(rocket->position()))
            rockets.push_back(rocket);
    return rockets;
}

void FireworksParty::launchBoth() {
    for (int side : {0, 1}) launch(side);
}

void FireworksParty::launch(int side) {
    float outwards = side == 0 ? -1 : 1, width = partyField(side).size().x;
    float corner = side == 0 ? 2.6f : 1.4f;  // none flies behind the back button
    // With a field 8 wide, the left rocket starts between x -1.1 and -6.8 and ends between -1.5
    // and -5.4.
    Vec2 start{outwards * randomFloat(1.1f, width - 1.2f), -5.4f}, end{outwards * randomFloat(1.5f, width - corner), 6.5f};
    launcher->launch(side, start, end)->isComputers = isComputer(side);
}

}  // namespace fireworks
