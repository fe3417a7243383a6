#pragma once
#include "colouring_studio/lanes/lane_game.h"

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
    MANAGER(FishGame, LaneGame, biscuits, cave, biscuitsPos1, biscuitsPos2, charPos1, charPos2, biscuitSpeed, fishSpeed,
            feedParticle, fishIntervalTime, biscuitsIntervalTime, mainCamera, homeLights, welcome)
    std::vector<Ref<Object>> biscuits;  ///< templates; the first one is the good one
    Ref<Object> cave;
    Ref<Object> biscuitsPos1, biscuitsPos2;  ///< where they come from, one for each lane
    Ref<Object> charPos1, charPos2;
    float biscuitSpeed = 3;  ///< units a second
    float fishSpeed = 10;    ///< seconds in which others cross the view
    Ref<Object> feedParticle;
    float fishIntervalTime = 9, biscuitsIntervalTime = 4.5f;
    Ref<Object> mainCamera;
    std::vector<Ref<Object>> homeLights;  ///< the windows that it swims past inside
    AudioClip welcome;
    std::vector<Ref<Object>> spawnedBiscuits;
    Ref<PlayerFish> playerFish;

    colouring_studio::GameCategory gameCategory() const override { return colouring_studio::GameCategory::Underwater; }
    void removeBiscuit(Ref<Object> biscuit);

protected:
    void initialize() override;
    void onResume() override;
    Visits visits() const override { return {{charPos1, charPos2}, fishSpeed, fishIntervalTime, "Swim"}; }
    float thingsInterval() const override { return biscuitsIntervalTime; }
    void sendThings() override;
    void moveThings() override;
    void goHome() override { playerToCave(); }

private:
    void playerToCave();
    Routine lightUp();
};

}  // namespace colouring_studio
