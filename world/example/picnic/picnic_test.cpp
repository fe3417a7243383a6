#include "world/example/picnic/picnic.h"

#include "engine/files.h"
#include "world/creature.h"
#include "world/region_play.h"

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

/// Some disks have no name for a moment where a file is being replaced.
TEST_F(Orchard, IsFoundAgainByItsLastCopyAlone) {
    game.drag(thing("Corn"), thing("Pot"));
    game.waitFor([&] { return !thing("Corn"); });
    openScene("AppleBaskets");
    game.wait(0.1f);
    finishWriting();
    std::filesystem::rename(dataFolder() / "picnic.json", dataFolder() / "picnic.json.last");
    openScene("Picnic");
    game.wait(0.1f);
    EXPECT_FALSE(findObject("Orchard")->child("Corn"));
}

TEST_F(Orchard, JoyAndSorrowPass) {
    seedRandom(5);
    game.wait(1);
    std::vector<Ref<Creature>> all;
    for (int i = 0; i < 16; i++) {
        all.push_back(copyAt(objectTemplate(i % 2 ? "world/person" : "world/animal"), Vec2{i - 8.f, -2.5f})->get<Creature>());
        all.back()->letGo();
    }
    auto count = [&](const char* action) {
        return std::ranges::count_if(all, [&](auto& one) { return one->template get<Animator>()->state().ends_with(action); });
    };
    game.wait(1);
    EXPECT_GT(count("dance"), 0);
    game.wait(4);
    EXPECT_EQ(count("dance"), 0);
    for (auto& one : all) one->eat(*copyAt(objectTemplate("world/food/carrot"), one->position())->get<Movable>());
    game.wait(2);
    EXPECT_GT(count("sad"), 0);
    game.wait(3);
    EXPECT_EQ(count("sad"), 0);
}

}  // namespace picnic
