#include "farm/laundry/laundry.h"

#include "core/world/region_test.h"
#include "core/world/world.h"
#include "engine/original.h"
#include "engine/sprite.h"
#include "farm/clothing.h"

namespace laundry {
namespace {

struct FarmLaundry : Region {
    FarmLaundry() : Region("Farm", "Laundry") {
        look(0.6f);
        game.wait(1);
    }
    Ref<farm::Clothing> garment(const char* path) const { return thing(path)->get<farm::Clothing>(); }
    static std::string pictureOf(const Ref<farm::Clothing>& garment) { return garment->get<Sprite>()->picture.name(); }
    Vec2 peg(const char* name) const { return thing("Line")->child(name)->position() - Vec2{0, 0.8f}; }
    static size_t apples() {
        return std::ranges::count_if(
            findAll<Movable>(), [](auto& one) { return !one->spot() && originalName(one->object()) == "core/world/food/apple"; });
    }
};

}  // namespace

TEST_F(FarmLaundry, WhatWasWashedDripsUntilItHasHungLongEnough) {
    auto shirt = garment("Shirt");
    Vec2 mouth = thing("Washer/Body/Drum")->position();
    EXPECT_FALSE(shirt->isWet());
    EXPECT_EQ(pictureOf(shirt), "folded/shirt");
    game.drag(shirt, mouth);
    game.wait(1);
    ASSERT_TRUE(shirt->spot());
    game.drag(garment("Scarf"), mouth);
    game.wait(0.5f);
    EXPECT_TRUE(shirt->spot()) << "while it washes, it takes nothing else";
    game.wait(5);
    EXPECT_FALSE(shirt->spot());
    EXPECT_TRUE(shirt->isWet());
    EXPECT_FLOAT_EQ(shirt->ownSize(), 1);
    EXPECT_EQ(pictureOf(shirt), "folded/shirt");
    EXPECT_FALSE(shirt->drips->isPlaying());

    game.drag(shirt, peg("Peg3"));
    game.wait(3);
    ASSERT_TRUE(shirt->spot());
    EXPECT_EQ(pictureOf(shirt), "hung/shirt");
    EXPECT_NEAR(shirt->position().y + 1.7f * 0.85f, thing("Line/Peg3")->position().y, 0.15f) << "it hangs by its upper edge";
    EXPECT_TRUE(shirt->drips->isPlaying());
    game.drag(shirt, Vec2{middle - 2, -2.8f});
    game.wait(4);
    EXPECT_TRUE(shirt->isWet()) << "on the ground it does not dry";
    game.drag(shirt, peg("Peg3"));
    game.wait(4.5f);
    EXPECT_TRUE(shirt->isWet()) << "and has to hang as long again";
    game.wait(1);
    EXPECT_FALSE(shirt->isWet());
}

TEST_F(FarmLaundry, TheWasherTakesClothesThroughItsOpenDoor) {
    auto washer = thing("Washer/Body/Drum/Inside")->get<Washer>();
    Vec2 mouth = washer->position();
    auto raccoon = thing("Raccoon")->get<Movable>();
    game.drag(raccoon, mouth);
    game.wait(1);
    EXPECT_FALSE(washer->first());
    EXPECT_FALSE(raccoon->spot()) << "nor does it sit on the train behind it";
    game.drag(raccoon, Vec2{middle + 4, -2.8f});
    game.tap(mouth);
    game.wait(0.6f);
    EXPECT_FALSE(washer->isOpen) << "the tap does not go through it to the train";
    auto shirt = garment("Shirt");
    game.drag(shirt, mouth);
    game.wait(1);
    EXPECT_EQ(shirt->spot(), washer) << "it opens for clothes";
}

TEST_F(FarmLaundry, TheWindHangsWhatIsOnTheLineIntoTheTree) {
    auto dress = thing("Line/Peg2/Dress")->get<farm::Clothing>(), socks = thing("Line/Peg1/Socks")->get<farm::Clothing>();
    dress->setWet(true);
    look(-2);
    game.tap(thing("Windmill/Sails")->position());
    for (int i = 0; i < 240; i++) {
        Vec2 before = socks->position();
        game.wait(frameLength);
        ASSERT_LT(distance(before, socks->position()), 0.4f) << "it flies to where it will hang";
    }
    auto tree = thing("Tree")->get<WindTree>();
    for (auto& one : {dress, socks}) ASSERT_TRUE(std::ranges::count(tree->branches, one->spot()));
    EXPECT_NE(dress->spot(), socks->spot());
    EXPECT_TRUE(dress->isWet());
    EXPECT_EQ(pictureOf(socks), "hung/socks");
    EXPECT_TRUE(thing("Tree/Branch2")->get<Spot>()->first()) << "there were free branches";
    game.wait(5);
    EXPECT_FALSE(dress->isWet()) << "it dries there, too";

    look(4);
    size_t before = apples();
    for (int i = 0; i < 2; i++) {
        game.tap(tree->position() + (i == 0 ? Vec2{0.1f, 1.2f} : Vec2{1.5f, 4.8f}));
        game.wait(0.4f);
    }
    game.wait(2);
    EXPECT_EQ(apples(), before + 1) << "one for each time it has shaken";
    EXPECT_FALSE(socks->spot());
    EXPECT_EQ(pictureOf(socks), "folded/socks");
}

}  // namespace laundry
