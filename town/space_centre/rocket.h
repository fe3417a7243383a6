#pragma once
#include "core/scene_components/taps.h"
#include "core/world/grower.h"
#include "engine/text.h"

namespace space_centre {

/// Drives rockets.
class BatteryItems : public Movable {
public:
    COMPONENT(BatteryItems, Movable)
};
SPOT(DropOnBatteryCell, Spot, takes = "BatteryItems");

/// Hands a new battery to the finger that presses it.
class SolarBatteryController : public Giver {
public:
    COMPONENT(SolarBatteryController, Giver)
    SolarBatteryController() { intoFinger = true; }
    /// Somebody should get some batteries here.
    void wink();
};

/// The rack. Its batteries slide together, and its board counts them: green if there are enough for a flight.
class BatteryController : public Component {
public:
    COMPONENT(BatteryController, Component, batteryDropPos, batteryCount, countBoard, green, red)
    std::vector<Ref<Spot>> batteryDropPos;  ///< its cells; the last one is the lowest
    Ref<Text> batteryCount;
    Ref<Sprite> countBoard;
    Colour green, red;
    static constexpr int needed = 4;

    std::vector<Ref<Movable>> battery() const;  ///< all that are in it
    bool isEnough() const { return battery().size() >= needed; }
    /// As many as a flight takes fly there, one after the other.
    void RemoveBattery(Ref<Object> to);
    void started() override;

private:
    void changed();
    void slide();
    Routine spend(Ref<Object> to);
};

SPOT(DropOnRocket, Spot, takes = "Creature", pose = Pose::sit, size = 0.8f);

/// A rocket, on the platform or above the clouds.
class SpaceRocketMove : public Component {
public:
    COMPONENT(SpaceRocketMove, Component, dropOnRocket, fire)
    Ref<Spot> dropOnRocket;
    Ref<Object> fire;
    Ref<Movable> pilot() const { return dropOnRocket->first(); }
    void setFlying(bool isFlying);
};

/// With four batteries in the rack a tap sends its rocket up. Another one comes down and brings the pilot back.
class RocketPlatformController : public SceneTap {
public:
    COMPONENT(RocketPlatformController, SceneTap, batteryController, solarPanel, rocketList, rocketDownPos, rocketUpPos,
              glowLight, rocketFlyTime, flotingLightSound, rocketLaunch, hungry)
    Ref<BatteryController> batteryController;
    Ref<SolarBatteryController> solarPanel;
    std::vector<Ref<SpaceRocketMove>> rocketList;
    Ref<Object> rocketDownPos, rocketUpPos;
    std::vector<Ref<Object>> glowLight;
    float rocketFlyTime = 0.5f;  ///< from one lamp to the next
    AudioClip flotingLightSound = "click", rocketLaunch = "rocket", hungry = "uh-oh";
    Ref<SpaceRocketMove> lastUsedRocket;  ///< on the platform, or on its way

    bool isBusy() const { return flight.isRunning(); }
    void started() override;
    void pressed() override { Movable::pressRider(object()); }

protected:
    void answer() override;

private:
    void park();
    Routine launch();
    void heard(const AudioClip& clip);
    RoutineHandle flight;
};

}  // namespace space_centre
