#pragma once
#include "core/people/maker_visit.h"
#include "core/world/figure_list.h"
#include "core/world/grower.h"
#include "core/world/machine.h"
#include "core/world/world.h"

namespace town {

/// The town, from the fire station to the space centre.
class CitiGameManager : public World {
public:
    MANAGER(CitiGameManager, World)
    void created() override;
    void started() override;
};

/// The child's own people, on their way into the town and back.
class ChracterMakerCharcterLoad : public FigureList {
public:
    COMPONENT(ChracterMakerCharcterLoad, FigureList)

protected:
    bool& flag() const override { return ConstantCityGame::isFromCityGame; }
};

// ---- Things that several regions have

/// A toy, which can be held in a hand and spared again.
class CityGameToy : public Tools {
public:
    COMPONENT(CityGameToy, Tools)
};

class CitiGameGiftBox : public Surprise {
public:
    COMPONENT(CitiGameGiftBox, Surprise)
};

/// Rises when it is let go, and bursts when it is tapped.
class CitiGameBallon : public Movable {
public:
    COMPONENT(CitiGameBallon, Movable)
    CitiGameBallon() { missed = Missed::rises; }
    void BlastBallon();

protected:
    void tapped() override { BlastBallon(); }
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
SPOT(DropPointOnCar, Spot, takes = "Creature", pose = Pose::sit, size = 0.8f);
SPOT(DropPointOnSwings, Spot, takes = "Creature", pose = Pose::sit, size = 0.8f);
SPOT(DropPointOnPlate, Spot, takes = "Food");
SPOT(DropPointOnGarage, Spot, takes = "Food, SprayCan");
SPOT(DropPointOnTree, Spot, refuses = "Person");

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
