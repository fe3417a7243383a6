#pragma once
#include "core/people/maker_visit.h"
#include "core/world/grower.h"
#include "core/world/machine.h"
#include "core/world/world.h"

namespace town {

/// The town, from the fire station to the space centre.
class CityGameManager : public World {
public:
    MANAGER(CityGameManager, World)
    bool& visit() const override { return TownVisit::isFromCityGame; }
};

// ---- Things that several regions have

/// A toy, which can be held in a hand and spared again.
class Toy : public Handheld {
public:
    COMPONENT(Toy, Handheld)
};

class GiftBox : public Surprise {
public:
    COMPONENT(GiftBox, Surprise)
};

/// Rises when it is let go, and bursts when it is tapped.
class FloatingBalloon : public Movable {
public:
    COMPONENT(FloatingBalloon, Movable)
    FloatingBalloon() { missed = Missed::rises; }
    void blastBalloon();

protected:
    void tapped() override { blastBalloon(); }
};

/// Pays for tickets and other wonders.
class Coin : public Movable {
public:
    COMPONENT(Coin, Movable)
};

// ---- Places that several regions have

/// Bakes what is put into it, and keeps it until it is taken out.
SPOT(CakeBakingMachine, Machine, takes = "Food", change = Conversion::hot, throwsOut = false);

SPOT(Chair, Spot, pose = Pose::sit);
/// A seat in all that drives, flies, sails or turns.
SPOT(Seat, Spot, takes = "Creature", pose = Pose::sit, size = 0.8f);
SPOT(SwingSeat, Spot, takes = "Creature", pose = Pose::sit, size = 0.8f);
SPOT(Plate, Spot, takes = "Food");
SPOT(GarageShelf, Spot, takes = "Food, SprayCan");
SPOT(Branch, Spot, refuses = "Person");

/// Behind a door. While it is shut nobody is drawn there, and his pictures take no memory.
class Door : public Spot {
public:
    COMPONENT(Door, Spot)
    Door() { size = 0.7f; }
    float sizeOf(const Movable& thing) const override;  ///< only people and animals get smaller

protected:
    void opened() override;

private:
    void showContent();
};
SPOT(Window, Door);

}  // namespace town
