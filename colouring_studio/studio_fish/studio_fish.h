#pragma once
#include "colouring_studio/lanes/lane_game.h"
#include "engine/camera.h"

namespace colouring_studio {

/// The fish that the child has coloured. Good biscuits make it grow, others make it shrink.
class PlayerFish : public LanePlayer {
public:
    COMPONENT(PlayerFish, LanePlayer, yuck, burp)
    AudioClip yuck;
    Ref<Object> burp;  ///< a template: bubbles out of its mouth
    Event<Ref<Object>> onFishFed;

    void contactBegan(Collider& other) override;

protected:
    float wayDown() const override { return 3; }

private:
    void grow(float by);
};

/// A sea in which a tea party has sunk. The fish eats what is left of it, and swims home into the pot.
class FishGame : public LaneGame {
public:
    MANAGER(FishGame, LaneGame, biscuits, cave, crumbs, camera, homeLights, welcome)
    std::vector<Ref<Object>> biscuits;  ///< templates; the first one is the good one
    Ref<Object> cave;
    Ref<Object> crumbs;
    Ref<Camera> camera;
    std::vector<Ref<Object>> homeLights;  ///< the windows that it swims past inside
    AudioClip welcome;
    std::vector<Ref<Object>> spawnedBiscuits;
    Ref<PlayerFish> playerFish;

    GameCategory gameCategory() const override { return GameCategory::underwater; }
    void removeBiscuit(Ref<Object> biscuit);

protected:
    void initialize() override;
    void onResume() override;
    void sendThings() override;
    void moveThings() override;
    void goHome() override;

private:
    Routine lightUp();
};

}  // namespace colouring_studio
