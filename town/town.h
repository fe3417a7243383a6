#pragma once
#include "world/grower.h"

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

}  // namespace town
