#include "world/example/picnic/picnic.h"

#include "world/region_test.h"

namespace picnic {

struct Orchard : Region {
    Orchard() : Region("Picnic", "Orchard") {}
};

TEST_F(Orchard, WhatIsCookedComesOutAsSomethingElse) {
    game.drag(thing("Corn"), thing("Pot"));
    game.waitFor([&] { return !thing("Corn"); });
}

TEST_F(Orchard, HoldsWhateverAChildDoes) {
    playAtRandom(300);
    takeEverybodyOut();
}

}  // namespace picnic
