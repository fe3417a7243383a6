#pragma once
#include "world/grower.h"

namespace town {

/// Pays for tickets and other wonders.
class Coin : public Movable {
public:
    COMPONENT(Coin, Movable)
};

}  // namespace town
