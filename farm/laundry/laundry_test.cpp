/*
 * Follows clothes through the Laundry region: into the washer, onto the line until they are dry,
 * and off it into the tree when the wind blows. Garments are dragged with a simulated finger, and
 * their spot, wetness, picture and dripping are read after waits that are matched to the washer's
 * 4.75 seconds and to the drying time. The last test shakes the tree for apples.
 */
#include "farm/laundry/laundry.h"

#include "engine/original.h"
#include "engine/sprite.h"
#include "farm/clothing.h"
#include "world/region_play.h"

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
        // Only loose apples count, not those that still sit on a spot.
        return std::ranges::count_if(findAll<Movable>(),
                                     [](auto& one) { return !one->spot() && originalName(one->object()) == "world/food/apple"; });
    }
};

}  // namespace

TEST_F(FarmLaundry, ClothesDripUntilTheyHaveHungLongEnough) {
    auto shirt = garment("Shirt"), socks = garment("Line/Peg1/Socks");
    EXPECT_TRUE(socks->drips->isPlaying()) << "from the start";
    // Starts it dry, so that the wetness found later can only come from the washing.
    shirt->setWet(false);
    Vec2 mouth = thing("Washer/Body/Drum")->position();
    EXPECT_EQ(pictureOf(shirt), "folded/shirt");
    game.drag(shirt, mouth);
    game.wait(1);
    ASSERT_TRUE(shirt->spot());
    game.drag(garment("Scarf"), mouth);
    game.wait(0.5f);
    EXPECT_TRUE(shirt->spot()) << "while it washes, it takes nothing else";
    // With the 1.5 seconds before, this makes 6.5 since the shirt went in, more than the 4.75 that
    // the washer runs.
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
    // The peg should be 1.7 * 0.85 = 1.445 above the shirt's position, give or take 0.15.
    EXPECT_NEAR(shirt->position().y + 1.7f * 0.85f, thing("Line/Peg3")->position().y, 0.15f) << "it hangs by its upper edge";
    EXPECT_TRUE(shirt->drips->isPlaying());
    game.drag(shirt, Vec2{middle - 2, -2.8f});
    game.wait(4);
    EXPECT_TRUE(shirt->isWet()) << "on the ground it does not dry";
    game.drag(shirt, peg("Peg3"));
    // The shirt has hung for 3 seconds before, so 7.5 in all would have dried it if time on the
    // line were added up. It is still wet after 4.5 in one go and dry after 5.5.
    game.wait(4.5f);
    EXPECT_TRUE(shirt->isWet()) << "and has to hang as long again";
    game.wait(1);
    EXPECT_FALSE(shirt->isWet());
}

TEST_F(FarmLaundry, TheWasherTakesClothesThroughItsOpenDoor) {
    auto washer = thing("Washer/Body/Drum/Inside")->get<Washer>();
    Vec2 mouth = washer->position();
    auto raccoon = thing("Raccoon")->get<Movable>();
    // The raccoon is no clothing, so the spot in front of the washer takes it and pushes it out
    // again.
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
    game.wait(2);
    EXPECT_FALSE(shirt->spot());
    game.tap(mouth);
    game.wait(0.6f);
    for (int time = 0; time < 2; time++) {
        game.drag(shirt, mouth);
        game.wait(1);
        EXPECT_EQ(shirt->spot(), washer) << "also what it has washed before";
        game.wait(6);
        EXPECT_FALSE(shirt->spot());
    }
}

TEST_F(FarmLaundry, TheWindBlowsClothesIntoTheTreeFromWhereTheyFall) {
    auto dress = garment("Line/Peg2/Dress"), socks = garment("Line/Peg1/Socks");
    look(-2);
    game.tap(thing("Windmill/Sails")->position());
    auto tree = thing("Tree");
    // Lower than the limit checked below, so the test fails if the socks never come within the
    // tree's bounds.
    float highest = -9;
    for (int i = 0; i < 300; i++) {
        Vec2 before = socks->position();
        game.wait(frameLength);
        // A garment that was simply set down in the tree would cover the whole way in one frame
        // and fail here.
        ASSERT_LT(distance(before, socks->position()), 0.4f) << "it flies there";
        if (boundsOf(*tree).holds(socks->position())) highest = std::max(highest, socks->position().y);
    }
    EXPECT_GT(highest, 1.5f) << "among its branches";
    for (auto& one : {dress, socks}) {
        EXPECT_FALSE(one->spot());
        EXPECT_LT(one->position().y, -1);
        EXPECT_EQ(pictureOf(one), one == socks ? "folded/socks" : "folded/dress");
    }
}

TEST_F(FarmLaundry, TheTreeGivesAnAppleForEachShake) {
    look(4);
    size_t before = apples();
    for (int i = 0; i < 2; i++) {
        game.tap(thing("Tree")->position() + (i == 0 ? Vec2{0.1f, 1.2f} : Vec2{1.5f, 4.8f}));
        game.wait(0.4f);
    }
    game.wait(2);
    EXPECT_EQ(apples(), before + 1) << "it is still shaking at the second tap";
}

}  // namespace laundry
