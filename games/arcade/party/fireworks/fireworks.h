#pragma once
#include "core/motion/move_object.h"
#include "engine/particles.h"
#include "games/arcade/party/party_manager.h"

namespace fireworks {

/// A rocket on its way up. The child bursts it with a touch; it counts for the side that it rises on.
class RocketController : public Component {
public:
    COMPONENT(RocketController, Component, blastPrefab, blastColor, isSpecial, rocketId, isComputer)
    Ref<Object> blastPrefab;
    Colour blastColor;
    bool isSpecial = false;
    int rocketId = 0;         ///< the side
    bool isComputer = false;  ///< not for the child's finger

    void pressed() override;
    void FireWorkBlast();
};

/// The computer's light in the sky: while it is on, the computer's rockets burst in it.
class FireCrackerAi : public Component {
public:
    COMPONENT(FireCrackerAi, Component, light)
    Ref<Visual> light;
    Ref<Collider> aiCollider;
    float tapSpeed = 2;  ///< seconds that it is on, and off

    void started() override;
    void contactBegan(Collider& other) override;

private:
    Routine blink();
};

/// Rockets rise on both halves. The first side to burst twenty of its own wins.
class FireworksGameManager : public PartyManager {
public:
    MANAGER(FireworksGameManager, PartyManager, maxRocketCount, aiSensor, rocketSprites, trailColors, fireworks, specialBlast,
            gradient, rocketPrefab, fireworksHolder, yPoint, rocketBlast, rocketLaunch)
    int maxRocketCount = 20;
    Ref<Object> aiSensor;
    std::vector<Picture> rocketSprites;  ///< five in warm colours for the left side, five in cool ones for the right
    std::vector<Colour> trailColors;     ///< of their trails and bursts
    std::vector<Ref<Object>> fireworks;  ///< their bursts
    Ref<Object> specialBlast;
    std::vector<Colour> gradient;  ///< the special rocket's trail
    Ref<Object> rocketPrefab, fireworksHolder;
    float yPoint = -5.4f;  ///< where rockets start
    int layerOrder = 1;    ///< later rockets fly in front
    std::vector<AudioClip> rocketBlast, rocketLaunch;

    void RocketSpawn(int sideIndex);

protected:
    int goal() const override { return maxRocketCount; }
    void beginPlay() override;
    void endPlay() override { stopCalls(&FireworksGameManager::GenerateRockets); }

private:
    void GenerateRockets();
    void paint(RocketController& rocket, int kind);
};

}  // namespace fireworks
