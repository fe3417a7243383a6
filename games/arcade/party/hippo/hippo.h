#pragma once
#include "engine/animator.h"
#include "engine/collider.h"
#include "games/arcade/party/party_manager.h"

namespace hippo {

class RopeItem;

/// A side's hippo. It snaps at whatever hangs above it.
class SnappingHippo : public Component {
public:
    COMPONENT(SnappingHippo, Component, hippoId, reach)
    int hippoId = 0;     ///< the side
    float reach = 1.1f;  ///< how far to the left and right it can snap
    Ref<Animator> hippoAnimator;
    Ref<Collider> playerCollider;

    void started() override;
    void pressed() override;
    void onHippoTouch();
    bool isBelow(const RopeItem& item) const { return awayFrom(item) < reach; }

private:
    float awayFrom(const RopeItem& item) const;
    Ref<RopeItem> itemAbove() const;
    Routine animationDelay(Ref<RopeItem> item);
    void play(const std::string& state);
    void colliderOn() { playerCollider->setOn(true); }
};

/// Something that glides past a hippo on the rope: food, or what no hippo should eat.
class RopeItem : public Component {
public:
    COMPONENT(RopeItem, Component, animationName, foodSound, isFood, itemIndex)
    std::string animationName = "hippo_food";  ///< what the hippo does when it has swallowed this
    AudioClip foodSound;
    bool isFood = true;
    int itemIndex = 0;       ///< the side
    bool stopTouch = false;  ///< the computer's

    void glideTo(float x);
    void pressed() override;
    /// Leaves the rope.
    void letGo();
    bool isOnRope() const { return get<Collider>()->isOn(); }

private:
    void foodMove();
};

/// Lets the computer's hippo snap at what comes by while it is awake.
class HippoGameAi : public Component {
public:
    COMPONENT(HippoGameAi, Component, tapSpeed, computer)
    float tapSpeed = 2;  ///< seconds awake, and dozing
    Ref<SnappingHippo> computer;

    void started() override { run(aiFunctionality()); }
    void contactBegan(Collider& other) override;

private:
    Routine aiFunctionality();
};

/// Food and other things glide past two hippos. The first one that has eaten enough food wins.
class HippoParty : public PartyManager {
public:
    MANAGER(HippoParty, PartyManager, itemTemplates, hippoPlayers, water, aiSensor, ropeHeight, maxCount, uhOhSound,
            hippoChewSound, afterChewSound, allFoodSound)
    std::vector<Ref<Object>> itemTemplates;
    std::vector<Ref<SnappingHippo>> hippoPlayers;  ///< one a side
    std::vector<Ref<Object>> water;
    Ref<Object> aiSensor;
    float ropeHeight = 1.35f;  ///< where things hang; they glide to the left
    int maxCount = 10;
    AudioClip uhOhSound, hippoChewSound, afterChewSound, allFoodSound;

protected:
    int goal() const override { return maxCount; }
    void beginPlay() override;
    void endPlay() override;
    std::vector<Ref<Object>> toTouch() const override;

private:
    Routine itemDelay(int side);
    RoutineHandle itemDelays[2];
};

}  // namespace hippo
