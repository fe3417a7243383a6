#pragma once
#include "engine/animator.h"
#include "engine/collider.h"
#include "games/arcade/party/computer_sense.h"
#include "games/arcade/party/party_manager.h"

namespace hippo {

class RopeItem;

/// A side's hippo. It snaps at whatever hangs above it.
class SnappingHippo : public Component {
public:
    COMPONENT(SnappingHippo, Component, side)
    int side = 0;
    Ref<Animator> animator;
    Ref<Collider> collider;

    void started() override;
    void pressed() override;
    /// At the nearest thing, or at the one that was touched.
    void snap(Ref<RopeItem> wanted = nullptr);
    bool isBelow(const RopeItem& item) const;

private:
    float awayFrom(const RopeItem& item) const;
    Ref<RopeItem> itemAbove() const;
    Routine swallow(Ref<RopeItem> item);
    void play(const std::string& state);
    void wake() { collider->setOn(true); }
};

/// Something that glides past a hippo on the rope: food, or what no hippo should eat.
class RopeItem : public Component {
public:
    COMPONENT(RopeItem, Component, reaction, foodSound, isFood, side)
    std::string reaction = "hippo_food";  ///< what the hippo does when it has swallowed this
    AudioClip foodSound;
    bool isFood = true;
    int side = 0;

    /// Comes out of nothing where it is, and shrinks away again at the end.
    void glideTo(float x);
    void pressed() override;
    /// Leaves the rope.
    void letGo();
    bool isOnRope() const { return get<Collider>()->isOn(); }

private:
    void flickAway();
};

/// Lets the computer's hippo snap at what comes by while it is awake.
class ComputerHippo : public ComputerSense {
public:
    COMPONENT(ComputerHippo, ComputerSense, hippo)
    Ref<SnappingHippo> hippo;

    void contactBegan(Collider& other) override;
};

/// Food and other things glide past two hippos, to the left. The first one that has eaten enough food wins.
class HippoParty : public PartyManager {
public:
    MANAGER(HippoParty, PartyManager, items, hippos, water, sensor, uhOhSound, chewSound, eatenSound, snapSound)
    std::vector<Ref<Object>> items;
    std::vector<Ref<SnappingHippo>> hippos;  ///< one a side
    std::vector<Ref<Object>> water;
    Ref<Object> sensor;
    AudioClip uhOhSound, chewSound, eatenSound, snapSound;

protected:
    int goal() const override { return 10; }
    void beginPlay() override;
    void endPlay() override;
    std::vector<Ref<Object>> toTouch(int side) const override;

private:
    Routine sendItems(int side);
    RoutineHandle sending[2];
};

}  // namespace hippo
