/*
 * Tries pieces of a world on objects made in code. Most tests build them with make, which gives an
 * object a Box and the component asked for, tie them together through their fields, let game time
 * pass with app.wait and then compare where things are.
 */
#include "core/world/world.h"

#include <gtest/gtest.h>

#include "core/test_app.h"
#include "core/world/belt.h"
#include "core/world/crank.h"
#include "core/world/follow_hen.h"
#include "core/world/ground.h"
#include "engine/camera.h"
#include "engine/collider.h"

namespace {

struct WorldPieces : testing::Test {
    TestApp app;
    template <class T>
    Ref<T> make(Vec2 at = {}, Ref<Object> parent = nullptr) {
        auto object = createObject("Thing", parent);
        object->setPosition(at);
        object->add<Box>();
        return object->add<T>();
    }
};

}  // namespace

// With angles of 5 and 10 the turn goes by what lies at each end: 1 against 0 gives 10, 1 against
// 1 gives 0, 2 against 1 gives 5, and 2 against 0 gives 10 again.
TEST_F(WorldPieces, AScaleSinksWhereMoreIs) {
    auto beam = createObject("Beam");
    auto left = make<Spot>({-2, 0}, beam), right = make<Spot>({2, 0}, beam);
    auto scale = createObject("Scale")->add<Tilt>();
    scale->beam = beam;
    scale->left = left;
    scale->right = right;
    scale->angles = {5, 10};
    left->room = 2;
    auto one = make<Movable>(), two = make<Movable>(), three = make<Movable>();
    auto turnAfter = [&](Ref<Movable> thing, Ref<Spot> to) {
        to ? thing->putInto(*to) : thing->destroy();
        app.wait(1);
        return beam->localTurn();
    };
    app.wait(0.1f);
    EXPECT_FLOAT_EQ(turnAfter(one, left), 10) << "all the way, with nothing at the other end";
    EXPECT_NEAR(turnAfter(two, right), 0, 0.01f);
    EXPECT_FLOAT_EQ(turnAfter(three, left), 5);
    EXPECT_FLOAT_EQ(turnAfter(two, nullptr), 10);
}

// The way of 10 takes 2 seconds, so after 1 the bag is at 5. At 2.5 it is in the gap of 1 second
// and inactive; at 3.5 it is half a second into its next round, at 2.5.
TEST_F(WorldPieces, ABeltBringsBackWhatItCarries) {
    auto belt = createObject("Belt")->add<Belt>();
    auto slot = make<Spot>();
    belt->slots = {slot};
    belt->to = {10, 0};
    belt->seconds = 2;
    belt->gap = 1;
    auto bag = make<Movable>();
    bag->putInto(*slot);
    app.wait(1);
    EXPECT_NEAR(bag->position().x, 5, 0.2f);
    app.wait(1.5f);
    EXPECT_FALSE(bag->object().isActive());
    app.wait(1);
    EXPECT_TRUE(bag->object().isActive());
    EXPECT_NEAR(bag->position().x, 2.5f, 0.2f);
}

TEST_F(WorldPieces, SoundsFadeWithTheWayToTheView) {
    createObject("Camera")->add<Camera>();
    float width = mainCamera()->view().size().x;
    EXPECT_FLOAT_EQ(World::loudness({width / 2, 0}), 1);
    EXPECT_NEAR(World::loudness({width, 0}), 0.5f, 0.01f);
    EXPECT_FLOAT_EQ(World::loudness({width * 1.6f, 0}), 0);
}

// In half a second the chick gets from 0 to -1, along x alone although the hen is higher up. It
// stops at -1.5, the gap of 0.5 short of her -2.
TEST_F(WorldPieces, AChickRunsAfterItsHenWhileSheIsCarried) {
    auto hen = make<Movable>({-2, 3}), chick = make<Movable>();
    auto follows = chick->object().add<FollowHen>();
    follows->hen = hen;
    follows->gap = 0.5f;
    app.wait(0.5f);
    EXPECT_FLOAT_EQ(chick->position().x, 0);
    hen->lift();
    app.wait(0.5f);
    EXPECT_NEAR(chick->position().x, -1, 0.05f);
    EXPECT_FLOAT_EQ(chick->position().y, 0);
    EXPECT_LT(chick->object().localScale().x, 0) << "faces her";
    app.wait(3);
    EXPECT_NEAR(chick->position().x, -1.5f, 0.01f);
    chick->putInto(*make<Spot>({5, 0}));
    app.wait(1);
    EXPECT_NEAR(chick->position().x, 5, 0.01f) << "sits";
}
