#pragma once
#include "core/scene_components/taps.h"
#include "world/grower.h"
#include "world/reaches.h"

namespace mud_garden {

/// Rises out of the mud again and again, and bursts by itself or under the finger.
class MudBubble : public SceneTap {
public:
    COMPONENT(MudBubble, SceneTap, bursting, rising, popping)
    Ref<Object> bursting;
    AudioClip rising = "mud-blub", popping = "mud-pop";
    void started() override;

protected:
    void answer() override;

private:
    Routine rise();
    void burst();
    Vec2 home;
};

/// A bud that opens at the first watering. From the third on, flowers to pick grow beside it.
class FlowerBed : public SceneTap {
public:
    COMPONENT(FlowerBed, SceneTap, places)
    std::vector<Ref<Grower>> places;
    void beginWater();
    void endWater();
    bool isOpen() const { return hasOpened; }

protected:
    void answer() override;

private:
    void open();
    void grow();
    int waterings = 0;  ///< that have ended
    bool isWet = false, hasOpened = false;
};

/// Waters the flower beds that it is held over, and the pets, who like a shower.
class WateringCan : public Reaches {
public:
    COMPONENT(WateringCan, Reaches)

protected:
    void touches(Object& thing) override;
    void leaves(Object& thing) override;
};

/// Goes round from place to place, on foot or in the air. A tap hurries it for three seconds, or, where its hurry is 0, lets it
/// stop and hide for so long.
class Rover : public SceneTap {
public:
    COMPONENT(Rover, SceneTap, way, pace, hurry, does, sound)
    std::vector<Vec2> way;  ///< beside its parent, as its own place is
    float pace = 1, hurry = 0;
    std::string does = "tap";
    AudioClip sound = "squeak";
    void started() override;
    void frame() override;
    std::string mistakeInScene() const override { return way.size() < 2 ? "it needs two places to go to and fro" : ""; }

protected:
    void answer() override;

private:
    size_t goal = 0;
    float speed = 0;
    Vec2 motion;  ///< each second
};

/// Comes flying from high above and sits down. Tapped, it flies off, and comes back to the same place.
class Visitor : public SceneTap {
public:
    COMPONENT(Visitor, SceneTap, from, to)
    Vec2 from, to;  ///< out of view, where it comes from and flies off to; as seen from where it sits
    void started() override;

protected:
    void answer() override { run(leave()); }

private:
    Routine come(float pause);
    Routine leave();
    void fly(float side);
    Vec2 seat;
};

}  // namespace mud_garden
