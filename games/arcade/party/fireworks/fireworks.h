#pragma once
#include "games/arcade/party/computer_sense.h"
#include "games/arcade/party/party_manager.h"
#include "games/arcade/party/rockets.h"

namespace fireworks {

/// The computer's light in the sky: while it is on, the computer's rockets burst in it.
class ComputerLight : public ComputerSense {
public:
    COMPONENT(ComputerLight, ComputerSense, light)
    Ref<Visual> light;

    void created() override { pause = randomFloat(2, 5); }
    void contactBegan(Collider& other) override;

protected:
    void beAwake(bool isAwake) override;
};

/// Rockets rise on both halves. The first side to burst twenty of its own wins.
class FireworksParty : public PartyManager {
public:
    MANAGER(FireworksParty, PartyManager, computerLight, launcher)
    Ref<Object> computerLight;
    Ref<RocketLauncher> launcher;

    void started() override;

protected:
    int goal() const override { return 20; }
    void beginPlay() override;
    void endPlay() override { stopCalls(&FireworksParty::launchBoth); }
    std::vector<Ref<Object>> toTouch(int side) const override;

private:
    void launchBoth();
    void launch(int side);
};

}  // namespace fireworks
