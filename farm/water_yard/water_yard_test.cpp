#include "farm/water_yard/water_yard.h"

#include "engine/palette.h"
#include "world/creature.h"
#include "world/region_play.h"
#include "world/tint.h"

using namespace water_yard;

namespace {

struct WaterYard : Region {
    WaterYard() : Region("Farm", "WaterYard") {}
    Ref<Movable> movable(const char* path) { return thing(path)->get<Movable>(); }
    Ref<CloudMaker> maker() { return thing("Whale/Drink")->get<CloudMaker>(); }
    /// A tap on the whale, and what comes of it.
    Ref<WhiteCloud> makeCloud() {
        look(6);
        game.tap(thing("Whale")->position() + Vec2{0, 2.4f});  // above whoever stands before it
        auto before = findAll<WhiteCloud>();
        game.waitFor([&] { return findAll<WhiteCloud>().size() > before.size(); });
        game.wait(2);
        auto now = findAll<WhiteCloud>();
        return *std::ranges::find_if(now, [&](auto& one) { return std::ranges::find(before, one) == before.end(); });
    }
};

}  // namespace

TEST_F(WaterYard, PinkWaterMakesAPinkCloudAndPinkRain) {
    Colour pink = colour("berry-mid");
    makeCloud()->destroy();
    look(-6);
    auto bucket = movable("Bucket1");
    game.tap(thing("PinkTap/Flower")->position());
    game.drag(bucket, thing("PinkTap")->position() + Vec2{0, 0.8f});
    game.wait(4);
    EXPECT_FALSE(bucket->get<Vessel>()->isEmpty());
    EXPECT_EQ(bucket->get<Vessel>()->colour, pink);
    game.drag(bucket, thing("BlueTap")->position() + Vec2{0, 0.8f});
    EXPECT_EQ(bucket->get<Vessel>()->colour, colour("sea-mid")) << "also below a shut tap";
    game.drag(bucket, thing("PinkTap")->position() + Vec2{0, 0.8f});
    bucket->lieAt({middle + 6, -3});  // the way there is long
    look(6);
    game.drag(bucket, thing("Whale/Mouth")->position());
    game.wait(5);
    EXPECT_FALSE(bucket->spot()) << "it is thrown off again";
    EXPECT_TRUE(bucket->get<Vessel>()->isEmpty());
    EXPECT_EQ(maker()->drinks(), 5);
    auto cloud = makeCloud();
    EXPECT_EQ(cloud->water(), pink);
    game.press(cloud->middle());
    game.wait(0.2f);
    EXPECT_TRUE(cloud->rain->isPlaying());
    EXPECT_EQ(cloud->rain->tints, std::vector{pink});
    game.lift();
}

TEST_F(WaterYard, TheHeavierTheRiderTheLowerFloatsHisCloud) {
    auto cloud = makeCloud();
    float before = cloud->position().y;
    for (auto [name, weight] : {std::pair("hen", 1.f), {"sheep", 3.f}, {"horse", 5.f}}) {
        auto rider = copyAt(objectTemplate("farm/animals/" + std::string(name)), Vec2{middle + 4, -3})->get<Movable>();
        EXPECT_EQ(rider->weight, weight);
        game.wait(0.3f);
        game.drag(rider, cloud->middle());
        EXPECT_EQ(cloud->seat->first(), rider);
        game.wait(1.5f);
        EXPECT_LT(cloud->position().y, before - 0.3f) << name;
        before = cloud->position().y;
    }
    cloud->seat->first()->destroy();
    game.wait(1.5f);
    EXPECT_GT(cloud->position().y, 2);
}

TEST_F(WaterYard, ACloudDoesNotRainOnWhenSomethingIsTakenOffIt) {
    auto cloud = makeCloud();
    auto apple = copyAt(objectTemplate("world/food/apple"), cloud->position())->get<Movable>();
    apple->putInto(*cloud->seat);
    game.wait(2.5f);
    takeOffByItsLowerEdge(apple);
    EXPECT_FALSE(cloud->rain->isPlaying());
}

TEST_F(WaterYard, ACloudBurstsInTheHandWhichPushesTheViewOn) {
    auto cloud = makeCloud();
    auto rider = movable("Hen");
    rider->putInto(*cloud->seat);
    game.wait(1.5f);
    auto hold = [&](float time) {
        game.press(cloud->position() + Vec2{-1.2f, 0});
        game.moveTo(Vec2{middle + 4, 1});
        game.wait(time);
    };
    hold(3);
    game.lift();
    game.wait(8);
    ASSERT_TRUE(cloud) << "only the time in the hand counts";
    EXPECT_LT(cloud->ownSize(), 0.9f);
    float size = cloud->ownSize();
    game.wait(2);
    EXPECT_EQ(cloud->ownSize(), size);
    hold(2.2f);
    EXPECT_FALSE(cloud);
    EXPECT_TRUE(rider);
    Vec2 view = mainCamera()->position();
    game.moveTo(Vec2{middle + 7, 0});
    game.wait(1);
    EXPECT_LT(mainCamera()->position().x, view.x) << "the finger pushes it on";
    game.lift();
    game.wait(2);
    EXPECT_FALSE(rider->spot());
    EXPECT_LT(rider->position().y, -1) << "it has come down";
}

TEST_F(WaterYard, WhoIsRainedOnTakesOnItsColourAndDriesAgain) {
    look(4);
    auto horse = movable("Horse")->get<Figure>();
    game.press(thing("PinkCloud")->get<Movable>()->middle());
    game.moveTo(horse->position() + Vec2{0, 4.6f});
    game.wait(1.5f);
    EXPECT_LT(horse->colour.g, 0.7f);
    EXPECT_GT(horse->colour.r, 0.9f);
    game.lift();
    game.wait(8);
    EXPECT_EQ(horse->colour, Colour{});
}

TEST_F(WaterYard, WhoStandsUnderATapHasAShower) {
    look(-6);
    auto hen = movable("Hen");
    auto figure = hen->get<Figure>();
    game.tap(thing("YellowTap/Flower")->position());
    game.drag(hen, thing("YellowTap")->position() + Vec2{0, 0.9f});
    game.wait(1.5f);
    EXPECT_LT(figure->colour.b, 0.7f);
    game.tap(thing("YellowTap/Flower")->position());
    game.wait(8);
    EXPECT_EQ(figure->colour, Colour{});
}

TEST_F(WaterYard, TheWhaleDrinksWaterFoodAndCloudsAndNothingElse) {
    look(6);
    Vec2 mouth = thing("Whale/Mouth")->position();
    auto make = [&](const char* name) {
        auto one = copyAt(objectTemplate(name), Vec2{middle + 6.8f, -3})->get<Movable>();
        game.wait(0.2f);
        return one;
    };
    auto apple = make("world/food/apple");
    game.drag(apple, mouth);
    game.wait(1);
    EXPECT_TRUE(apple) << "it is full";
    apple->lieAt({middle + 6.8f, -3});
    auto cloud = makeCloud();
    makeCloud()->destroy();
    EXPECT_EQ(maker()->drinks(), 3);
    Colour red = apple->get<Tint>()->colour;
    game.drag(apple, mouth);
    game.wait(4);
    EXPECT_FALSE(apple);
    EXPECT_EQ(maker()->drinks(), 4);
    EXPECT_EQ(maker()->tank->colour, red);

    auto toy = movable("LargeWeight"), bucket = make("world/props/bucket"), hen = movable("Hen");
    game.drag(toy, mouth);
    game.drag(bucket, mouth);
    game.wait(2);
    EXPECT_TRUE(toy && !toy->spot());
    EXPECT_FALSE(maker()->first());
    EXPECT_EQ(maker()->drinks(), 4) << "there was no water in it";
    hen->putInto(*cloud->seat);
    game.wait(1.5f);
    game.drag(cloud->position() + Vec2{-1.2f, 0}, mouth);
    game.wait(5);
    EXPECT_FALSE(cloud);
    EXPECT_TRUE(hen && hen->object().isShown()) << "who rides on it gets off before";
    EXPECT_EQ(maker()->drinks(), 5);

    makeCloud()->destroy();
    game.drag(make("farm/goods/milk_bottle"), mouth);
    game.wait(4);
    EXPECT_EQ(makeCloud()->water(), Colour{}) << "milk rains white";
}

TEST_F(WaterYard, TheWellGivesBackWhatFellInLastWithABucketOfWater) {
    look(-2);
    auto hook = thing("Well/Hook")->get<Spot>();
    auto bucket = hook->first();
    Vec2 mouth = thing("Well")->position() + Vec2{0, 0.7f};
    auto first = copyAt(objectTemplate("world/food/apple"), Vec2{middle, -3})->get<Movable>();
    auto second = movable("SmallWeight");
    game.wait(0.3f);
    for (auto& one : {first, second}) {
        game.drag(one, mouth);
        game.wait(1.5f);
        EXPECT_FALSE(one->object().isShown());
    }
    for (int turn = 0; turn < 4; turn++) {
        game.tap(thing("Well/Crank"));
        game.wait(1);
        EXPECT_EQ(hook->isOpen, turn == 3) << "buckets come and go at the top alone";
    }
    game.wait(2);
    EXPECT_FALSE(bucket->get<Vessel>()->isEmpty());
    EXPECT_TRUE(second->object().isShown() && !second->spot());
    EXPECT_TRUE(first->spot());
    game.drag(bucket, Vec2{middle - 1.6f, -2.6f});
    EXPECT_FALSE(bucket->spot());
}

TEST_F(WaterYard, WhatCameUpFromTheWellIsThrownOutAlsoWhileTheChildWindsOn) {
    look(-2);
    auto weight = movable("SmallWeight");
    weight->putInto(*thing("Well/Shaft")->get<Spot>());
    game.wait(1);
    for (int turn = 0; turn < 6; turn++) {
        game.tap(thing("Well/Crank"));
        game.wait(0.3f);
    }
    EXPECT_FALSE(weight->spot()) << "and does not go down again";
}

TEST_F(WaterYard, ThePulleyFeelsWhoIsHeavier) {
    look(4);
    auto left = thing("Pulley/LeftPan"), right = thing("Pulley/RightPan");
    float level = left->position().y;
    auto horse = movable("Horse"), hen = movable("Hen");
    horse->putInto(*left->child("Pan")->get<Spot>());
    game.wait(1.5f);
    float lowest = left->position().y;
    EXPECT_LT(lowest, level - 0.5f);
    EXPECT_EQ(left->child("Weight")->get<Text>()->text, "5");
    hen->putInto(*right->child("Pan")->get<Spot>());
    game.wait(1.5f);
    EXPECT_GT(left->position().y, lowest + 0.1f);
    EXPECT_GT(right->position().y, left->position().y + 0.5f);
    movable("SmallWeight")->putInto(*hen->object().getBelow<Top>());
    game.wait(0.1f);
    EXPECT_EQ(right->child("Weight")->get<Text>()->text, "2") << "what stands on her is weighed, too";
}

TEST_F(WaterYard, SomethingOnEachSideLevelsTheBalance) {
    auto beam = thing("Balance/Beam");
    movable("LargeWeight")->putInto(*beam->child("Left")->get<Spot>());
    game.wait(1.5f);
    EXPECT_NEAR(beam->localTurn(), 10, 0.1f);
    movable("SmallWeight")->putInto(*beam->child("Right")->get<Spot>());
    game.wait(1.5f);
    EXPECT_NEAR(beam->localTurn(), 0, 0.1f);
}
