#pragma once
#include "core/world/machine.h"
#include "core/world/world.h"

namespace town {

/// The town, from the fire station to the space centre.
class CitiGameManager : public World {
public:
    MANAGER(CitiGameManager, World, waterDroplet, mudDroplet)
    Ref<Object> waterDroplet, mudDroplet;  ///< splashes where something falls into a pond or into mud
    void started() override;
};

/// Rises where nobody holds it.
class CitiGameBallon : public Movable {
public:
    COMPONENT(CitiGameBallon, Movable)
    CitiGameBallon() { missed = Missed::rises; }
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
SPOT(DropPointOnStage, Spot, does = "singing1");
SPOT(Door, Spot, size = 0.7f);
SPOT(Window, Spot, size = 0.7f);

}  // namespace town
