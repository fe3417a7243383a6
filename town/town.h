#pragma once
#include "world/grower.h"

namespace town {

/// A present: a toy is in it.
class GiftBox : public Surprise {
public:
    COMPONENT(GiftBox, Surprise)
};

/// Pays for tickets and other wonders.
class Coin : public Movable {
public:
    COMPONENT(Coin, Movable)
};

}  // namespace town
