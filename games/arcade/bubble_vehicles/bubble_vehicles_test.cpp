#include "games/arcade/bubble_vehicles/bubble_vehicles.h"

#include <gtest/gtest.h>

#include "engine/collider.h"
#include "engine/play.h"
#include "engine/visual.h"

namespace bubble_vehicles {

struct BubbleVehicles : testing::Test {
    Play game{"BubbleVehicles"};

    void SetUp() override { game.wait(1); }
    /// Those of a stop that have not been popped.
    std::vector<Ref<ToyBubble>> bubbles(Ref<Object> stop) {
        auto all = stop->allBelow<ToyBubble>();
        std::erase_if(all, [](auto& bubble) { return !bubble->template get<Collider>()->isOn(); });
        return all;
    }
};

TEST_F(BubbleVehicles, ThreePopsWakeAVehicleAndTheNextOneFollowsIt) {
    for (auto name : {"Air", "FarLane", "NearLane", "Air", "FarLane", "NearLane"}) {
        SCOPED_TRACE(name);
        auto stop = findObject(name);
        game.waitFor([&] { return bubbles(stop).size() == 3; }, 10);
        game.wait(1);
        auto vehicle = stop->child(0)->child("Vehicle");
        for (float visibility : {0.55f, 0.88f, 1.f}) {
            game.tap(bubbles(stop).at(0));
            EXPECT_NEAR(vehicle->get<Visual>()->colour.a, visibility, 0.001f);
        }
        EXPECT_TRUE(vehicle->child("Awake")) << "it comes to life with stars";
        game.wait(1.6f);
        EXPECT_FALSE(vehicle->child("Awake"));
    }
}

TEST_F(BubbleVehicles, AFingerThatSlidesAwayPopsNothing) {
    auto stop = findObject("NearLane");
    game.drag(bubbles(stop).at(0), Vec2{0, 4.9f});
    EXPECT_EQ(bubbles(stop).size(), 3);
}

TEST_F(BubbleVehicles, AnAnimalLeavesItsBubble) {
    auto kerb = findObject("Kerb");
    game.tap(kerb->getBelow<ToyBubble>());
    EXPECT_TRUE(kerb->child("FreeChick"));
    game.waitFor([&] { return bool(kerb->child("Mouse")); }, 5);
}

TEST(BubbleVehiclesAtRandom, AnyChildCanPlayThem) { childPlays("BubbleVehicles", 600); }

}  // namespace bubble_vehicles
