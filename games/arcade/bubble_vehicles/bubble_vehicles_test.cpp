#include "games/arcade/bubble_vehicles/bubble_vehicles.h"

#include <gtest/gtest.h>

#include "engine/collider.h"
#include "engine/play.h"
#include "engine/visual.h"

namespace bubble_vehicles {

struct BubbleVehicles : testing::Test {
    Play game{"BubbleVehicles"};
    Ref<Object> stop = findObject("NearLane"), vehicle = findObject("NearLane")->child("FireEngine/Vehicle");

    void SetUp() override { game.wait(1); }
    /// Those of the fire engine that have not been popped.
    std::vector<Ref<BubbleTouch>> bubbles() {
        auto all = stop->allBelow<BubbleTouch>();
        std::erase_if(all, [](auto& bubble) { return !bubble->template get<Collider>()->isOn(); });
        return all;
    }
    float visibility() { return vehicle->get<Visual>()->colour.a; }
    void pop() { game.tap(bubbles().at(0)); }
};

TEST_F(BubbleVehicles, ThreePopsWakeAVehicleAndTheNextOneFollowsIt) {
    for (float expected : {0.55f, 0.88f, 1.f}) {
        pop();
        EXPECT_NEAR(visibility(), expected, 0.001f);
    }
    EXPECT_TRUE(bubbles().empty());
    EXPECT_TRUE(vehicle->child("Awake")) << "it comes to life with stars";
    game.wait(1.6f);
    EXPECT_FALSE(vehicle->child("Awake"));
    game.waitFor([&] { return stop->child("Truck") && bubbles().size() == 3; }, 9);
}

TEST_F(BubbleVehicles, AFingerThatSlidesAwayPopsNothing) {
    game.drag(bubbles().at(0), Vec2{0, 4.9f});
    EXPECT_EQ(bubbles().size(), 3);
    EXPECT_NEAR(visibility(), 0.22f, 0.001f);
}

TEST_F(BubbleVehicles, AnAnimalLeavesItsBubble) {
    auto kerb = findObject("Kerb");
    game.tap(kerb->getBelow<BubbleTouch>());
    EXPECT_TRUE(kerb->child("FreeChick"));
    game.waitFor([&] { return bool(kerb->child("Mouse")); }, 5);
}

TEST(BubbleVehiclesAtRandom, AnyChildCanPlayThem) { childPlays("BubbleVehicles", 600); }

}  // namespace bubble_vehicles
