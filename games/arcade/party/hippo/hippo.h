#pragma once
#include "engine/animator.h"
#include "engine/collider.h"
#include "games/arcade/party/party_manager.h"

namespace hippo {

class HippoGameItemMove;

/// A side's hippo. It snaps at whatever hangs above it.
class HippoGamePlayerControl : public Component {
public:
    COMPONENT(HippoGamePlayerControl, Component, hippoId, reach)
    int hippoId = 0;     ///< the side
    float reach = 1.1f;  ///< how far to the left and right it can snap
    Ref<Animator> hippoAnimator;
    Ref<Collider> playerCollider;

    void started() override;
    void pressed() override;
    void OnHippoTouch();
    bool isBelow(const HippoGameItemMove& item) const { return awayFrom(item) < reach; }

private:
    float awayFrom(const HippoGameItemMove& item) const;
    Ref<HippoGameItemMove> itemAbove() const;
    Routine AnimationDelay(Ref<HippoGameItemMove> item);
    void play(const std::string& state);
    void ColliDerOn() { playerCollider->setOn(true); }
};

/// Something that glides past a hippo on the rope: food, or what no hippo should eat.
class HippoGameItemMove : public Component {
public:
    COMPONENT(HippoGameItemMove, Component, animationName, FoodSound, isFood, itemIndex)
    std::string animationName = "hippo_food";  ///< what the hippo does when it has swallowed this
    AudioClip FoodSound;
    bool isFood = true;
    int itemIndex = 0;       ///< the side
    bool stopTouch = false;  ///< the computer's

    void glideTo(float x);
    void pressed() override;
    /// Leaves the rope.
    void letGo();
    bool isOnRope() const { return get<Collider>()->isOn(); }

private:
    void FoodMove();
};

/// Lets the computer's hippo snap at what comes by while it is awake.
class HippoGameAi : public Component {
public:
    COMPONENT(HippoGameAi, Component, tapSpeed, computer)
    float tapSpeed = 2;  ///< seconds awake, and dozing
    Ref<HippoGamePlayerControl> computer;

    void started() override { run(AiFunctionality()); }
    void contactBegan(Collider& other) override;

private:
    Routine AiFunctionality();
};

/// Food and other things glide past two hippos. The first one that has eaten enough food wins.
class HippoGameMangerTwoPlayer : public PartyManager {
public:
    MANAGER(HippoGameMangerTwoPlayer, PartyManager, itemprefab, Hippo, water, aiSensor, ropeHeight, maxCount, uhosound,
            hippoChewSound, afterChewSound, allFoodSOund)
    std::vector<Ref<Object>> itemprefab;
    std::vector<Ref<HippoGamePlayerControl>> Hippo;  ///< one a side
    std::vector<Ref<Object>> water;
    Ref<Object> aiSensor;
    float ropeHeight = 1.35f;  ///< where things hang; they glide to the left
    int maxCount = 10;
    AudioClip uhosound, hippoChewSound, afterChewSound, allFoodSOund;

protected:
    int goal() const override { return maxCount; }
    void beginPlay() override;
    void endPlay() override;
    std::vector<Ref<Object>> toTouch() const override;

private:
    Routine ItemDelay(int side);
    RoutineHandle itemDelays[2];
};

}  // namespace hippo
