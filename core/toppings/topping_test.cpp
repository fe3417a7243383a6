/*
 * Drives the panel and a cake with a simulated finger and looks at where the toppings end up. Each
 * test drags or taps in world units, lets the game run on, and then reads the toppings below the
 * cake. The template cherry counts whenever all toppings are searched for, but not among those on
 * the cake.
 */
#include "core/toppings/topping.h"

#include <gtest/gtest.h>

#include "core/test_app.h"
#include "engine/camera.h"
#include "engine/collider.h"
#include "engine/sprite.h"
#include "engine/touch.h"

namespace {

/// A cake 4 wide in the middle, and a panel with a cherry below it.
class Cake : public testing::Test {
protected:
    // The ground sits on a child of the cake and names no holder, so the cake itself becomes the
    // holder. That is why the toppings are looked for below the cake.
    Cake() {
        createObject("Camera")->add<Camera>();
        cake = createObject("Cake");
        auto top = createObject("Top", cake);
        top->add<Box>()->size = Vec2{4, 2};
        top->add<ToppingGround>();
        auto cherry = createObject("Cherry");  // out of sight, to be copied
        cherry->setPosition({50, 0});
        cherry->add<Sprite>()->picture = Picture::from(Texture(100, 100, {255, 0, 0, 255}));
        cherry->add<Box>();
        cherry->add<Topping>();
        auto panel = createObject("Panel");
        panel->setPosition({0, -4});
        panel->add<Box>();
        panel->add<ToppingMaker>()->item = cherry;
        game::step();
    }
    // One unit is 108 pixels and the origin is the middle of the screen, so (1, 0.5) lies 108 and
    // 54 pixels from it.
    static Vec2 onScreen(Vec2 place) { return place * 108 + Vec2{screenWidth(), screenHeight} / 2; }
    // With the same place twice this is a tap. The rest is how long the game runs on after the
    // finger has gone.
    static void drag(Vec2 from, Vec2 to, float rest = 1) {
        input::fingerDown(0, onScreen(from));
        game::step();
        input::fingerMoved(0, onScreen(to));
        game::step();
        input::fingerUp(0);
        TestApp::wait(rest);
    }
    std::vector<Ref<Topping>> toppings() const { return cake->allBelow<Topping>(); }

    TestApp app;
    Ref<Object> cake;
};

constexpr Vec2 panel{0, -4};

TEST_F(Cake, StaysQuickSinceWhatNobodySeesInAHeapGoes) {
    drag(panel, {-1.5f, 0});
    Ref<Topping> besideTheHeap = toppings()[0], latest;
    // With the one beside them this makes 71. From the 61st on each new cherry sends away the
    // lowest hidden one, eleven in all, which leaves 60. The one beside the heap is lowest of all
    // but never covered, so it must stay.
    for (int i = 0; i < 70; i++) {
        drag(panel, {1, 0.5f}, 0.1f);
        latest = toppings().back();
    }
    TestApp::wait(0.1f);
    EXPECT_EQ(toppings().size(), 60u);
    EXPECT_TRUE(besideTheHeap);
    EXPECT_TRUE(latest);
}

TEST_F(Cake, KeepsWhatIsLetGoOnItAndNothingElse) {
    drag(panel, {1, 0.5f});
    ASSERT_EQ(toppings().size(), 1u);
    EXPECT_LT(distance(toppings()[0]->position(), {1, 0.5f}), 0.03f);
    // The finger lands 0.4 and 0.3 off the cherry's middle, which must not jump to it.
    drag({1.4f, 0.8f}, {1.4f, 0.8f});
    EXPECT_LT(distance(toppings()[0]->position(), {1, 0.5f}), 0.03f) << "a tap at its edge leaves it where it lies";
    drag(panel, {4, 2});
    EXPECT_EQ(toppings().size(), 1u);
    // Longer than the whole fall. The two that are left are the template and the one on the cake.
    TestApp::wait(2);
    EXPECT_EQ(findAll<Topping>().size(), 2u) << "what fell is gone";
    drag({1, 0.5f}, {4, 2});
    EXPECT_TRUE(toppings().empty()) << "it can be taken off again";
    drag(panel, {1, 0.5f});
    // It must leave the cake at once, not only when the fall is over.
    toppings().at(0)->fall();
    EXPECT_TRUE(toppings().empty()) << "no picture of the cake shows what falls off it";
}

TEST_F(Cake, LetsNothingHangInTheAirBesideItNorBeCutOffWhole) {
    for (bool cutsOff : {false, true}) {
        cake->getBelow<ToppingGround>()->cutsOff = cutsOff;
        // The cake ends at 2, so the cherry's middle is let go 0.4 beyond the rim while its edge
        // still touches the ground.
        drag(panel, {2.4f, 0.5f});
        ASSERT_EQ(toppings().size(), 1u);
        EXPECT_NEAR(toppings()[0]->position().x, 2, 0.15f) << "it slides onto the rim";
        toppings()[0]->object().destroy();
        game::step();
    }
}

TEST_F(Cake, TapsPutThemAPaceApartAndTheLastTouchedLiesOnTop) {
    // A flight takes 0.4 seconds and the taps come little more than 0.1 apart, so several are in
    // the air together and must keep clear of each other's goals, not only of what lies there.
    for (int i = 0; i < 5; i++) drag(panel, panel, 0.1f);  // faster than they fly
    TestApp::wait(1);
    auto all = toppings();
    ASSERT_EQ(all.size(), 5u);
    // They aim for at least 0.9 between them; 0.7 leaves some slack.
    for (auto& one : all)
        for (auto& other : all) EXPECT_TRUE(one == other || distance(one->position(), other->position()) > 0.7f);
    auto first = all[0];
    // Picking it up takes it off the cake and letting go attaches it again, so it comes after the
    // others among the children.
    drag(first->position(), all[1]->position());
    EXPECT_GT(first->object().index(), all[1]->object().index());
}

TEST_F(Cake, QuickTapsAreSharedOutAmongAllCakes) {
    auto other = copyAt(cake, {0, 3});
    // Most taps come before the earlier cherries have landed. Counting only those that lie there
    // would send too many to the same cake.
    for (int i = 0; i < 6; i++) drag(panel, panel, 0.1f);  // faster than they fly
    TestApp::wait(1);
    EXPECT_EQ(toppings().size(), 3u);
    EXPECT_EQ(other->allBelow<Topping>().size(), 3u);
}

}  // namespace
