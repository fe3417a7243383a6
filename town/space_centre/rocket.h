#pragma once
#include "core/scene_components/taps.h"
#include "engine/text.h"
#include "world/grower.h"

namespace space_centre {

class BatteryRack;

/// Drives rockets. Let go over the rocket itself, which wishes for it, it flies on into the rack.
class Battery : public Movable {
public:
    COMPONENT(Battery, Movable)

protected:
    Routine missing(Vec2 speed) override;

private:
    Routine flyInto(Ref<BatteryRack> rack);
};

/// Each visit begins with a full rack.
class BatteryCell : public Spot {
public:
    COMPONENT(BatteryCell, Spot)
    BatteryCell() { takes = "Battery"; }
    bool keepsMade() const override { return false; }
};

/// Hands a new battery to the finger that presses it.
class SolarPanel : public Giver {
public:
    COMPONENT(SolarPanel, Giver)
    SolarPanel() { intoFinger = true; }
    /// Somebody should get some batteries here.
    void wink();
};

/// The rack. A battery that comes slides up to the next one, and where one is taken out those before it move on. Its board counts
/// them: green if there are enough for a flight.
class BatteryRack : public Component {
public:
    COMPONENT(BatteryRack, Component, cells, batteryCount, countBoard, green, red)
    std::vector<Ref<Spot>> cells;  ///< from the top down
    Ref<Text> batteryCount;
    Ref<Sprite> countBoard;
    Colour green, red;
    static constexpr int needed = 4;

    std::vector<Ref<Movable>> battery() const;  ///< all that are in it
    bool isEnough() const { return battery().size() >= needed; }
    Ref<Spot> freeCell() const;  ///< none if it is full
    /// As many as a flight takes fly there, one after the other.
    void spendOn(Ref<Object> to);
    void started() override;

private:
    void showCount();
    void changed();
    void follow();
    void moveUp(size_t cell);
    void closeGap(size_t cell);
    void slide(size_t from, size_t to);
    Routine spend(Ref<Object> to);
    std::vector<bool> isTaken;  ///< each cell, as far as the others have followed that
};

/// His face is in the window. A tap on him starts the rocket, too.
class PilotSeat : public Spot {
public:
    COMPONENT(PilotSeat, Spot)
    PilotSeat();
    bool tapped(Movable& pilot) override;

protected:
    void came(Movable& pilot) override;

private:
    void raise();
};

/// A rocket, on the platform or above the clouds.
class Rocket : public Component {
public:
    COMPONENT(Rocket, Component, seat, fire)
    Ref<Spot> seat;
    Ref<Object> fire;
    Ref<Movable> pilot() const { return seat->first(); }
    void setFlying(bool isFlying);
};

/// With four batteries in the rack a tap sends its rocket up. Another one comes down and brings the pilot back. With fewer it
/// wishes for one.
class RocketPlatform : public SceneTap {
public:
    COMPONENT(RocketPlatform, SceneTap, rack, solarPanel, rockets, stand, above, lamps, wish)
    Ref<BatteryRack> rack;
    Ref<SolarPanel> solarPanel;
    std::vector<Ref<Rocket>> rockets;
    Ref<Object> stand, above;
    std::vector<Ref<Object>> lamps;
    Ref<Object> wish;     ///< a battery in a thought bubble
    Ref<Rocket> current;  ///< on the platform, or on its way

    bool isBusy() const { return flight.isRunning(); }
    /// Whether a place is over its rocket, or the bubble in which that thinks of a battery.
    bool isAskedAt(Vec2 place) const;
    void start();
    void started() override;

protected:
    void answer() override { start(); }

private:
    void park();
    Routine launch();
    void heard(const AudioClip& clip);
    RoutineHandle flight;
};

}  // namespace space_centre
