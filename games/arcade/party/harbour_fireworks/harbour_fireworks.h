#pragma once
#include "core/game_frame/mini_game_manager.h"
#include "core/hint_hand/standstill.h"
#include "core/pet/pet.h"
#include "games/arcade/party/rockets.h"

namespace harbour_fireworks {

/// Rockets rise from the boats of a harbour, and the child bursts them with all its fingers for as long as it likes. The chosen
/// pet looks on.
class HarbourFireworks : public MiniGameManager {
public:
    MANAGER(HarbourFireworks, MiniGameManager, launcher, boats, petTemplate, petPlace, shore, pointer)
    Ref<RocketLauncher> launcher;
    std::vector<Ref<Object>> boats;
    Ref<Object> petTemplate, petPlace, shore;
    Ref<Object> pointer;  ///< the hand that comes to a rocket when nobody plays
    Ref<Pet> pet;

    void started() override;
    void frame() override;

private:
    void launch();
    void admire(Ref<Rocket> rocket);
    void mirror(const Rocket& rocket);
    void burstLate();
    Standstill standstill;
    Ref<Rocket> shown;
};

}  // namespace harbour_fireworks
