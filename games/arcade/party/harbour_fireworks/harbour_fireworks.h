#pragma once
#include "core/game_frame/mini_game_manager.h"
#include "core/pet/pet.h"
#include "games/arcade/party/rockets.h"

namespace harbour_fireworks {

/// Rockets rise from the boats of a harbour, and the child bursts them with all its fingers for as long as it likes. The chosen
/// pet looks on.
class HarbourFireworks : public MiniGameManager {
public:
    MANAGER(HarbourFireworks, MiniGameManager, launcher, boats, petTemplate, petPlace, shore)
    Ref<RocketLauncher> launcher;
    std::vector<Ref<Object>> boats;
    Ref<Object> petTemplate, petPlace, shore;
    Ref<Pet> pet;

    void started() override;
    void frame() override { burstLate(); }

protected:
    HelpingHand::Move nextMove() override;

private:
    void launch();
    void admire(Ref<Rocket> rocket);
    void mirror(const Rocket& rocket);
    void burstLate();
};

}  // namespace harbour_fireworks
