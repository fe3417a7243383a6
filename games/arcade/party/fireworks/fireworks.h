#pragma once
#include "games/arcade/party/party_manager.h"
#include "games/arcade/party/rockets.h"

namespace fireworks {

/// The computer's light in the sky: while it is on, the computer's rockets burst in it.
class ComputerLight : public Component {
public:
    COMPONENT(ComputerLight, Component, light)
    Ref<Visual> light;
    Ref<Collider> aiCollider;
    float tapSpeed = 2;  ///< seconds that it is on, and off

    void started() override;
    void contactBegan(Collider& other) override;

private:
    Routine blink();
};

/// Rockets rise on both halves. The first side to burst twenty of its own wins.
class FireworksParty : public PartyManager {
public:
    MANAGER(FireworksParty, PartyManager, maxRocketCount, aiSensor, launcher, yPoint)
    int maxRocketCount = 20;
    Ref<Object> aiSensor;
    Ref<RocketLauncher> launcher;
    float yPoint = -5.4f;  ///< where rockets start

    void started() override;
    void rocketSpawn(int sideIndex);

protected:
    int goal() const override { return maxRocketCount; }
    void beginPlay() override;
    void endPlay() override { stopCalls(&FireworksParty::generateRockets); }
    std::vector<Ref<Object>> toTouch() const override;

private:
    void generateRockets();
};

}  // namespace fireworks
