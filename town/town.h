#pragma once
#include "core/world/grower.h"
#include "core/world/machine.h"
#include "core/world/places.h"
#include "core/world/world.h"

namespace town {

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

/// Pays for tickets and other wonders.
class Coin : public Movable {
public:
    COMPONENT(Coin, Movable)
};

// ---- Places that several regions have

/// Bakes what is put into it, and keeps it until it is taken out.
SPOT(CakeBakingMachine, Machine, takes = "Food", change = Conversion::hot, throwsOut = false);
SPOT(GarageShelf, Spot, takes = "Food, SprayCan");

}  // namespace town
