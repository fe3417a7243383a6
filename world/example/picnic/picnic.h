#pragma once
#include "world/machine.h"
#include "world/world.h"

namespace picnic {

/// Runs the world and keeps where everything is.
class Picnic : public World {
public:
    MANAGER(Picnic, World)
};

/// Cooks what is put into it and throws it out with a puff.
class CookingPot : public Machine {
public:
    COMPONENT(CookingPot, Machine)
    CookingPot();

protected:
    void done(Ref<Movable> food) override;
};

}  // namespace picnic
