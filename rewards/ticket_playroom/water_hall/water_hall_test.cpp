#include "rewards/ticket_playroom/water_hall/water_hall.h"

#include "engine/test_device.h"
#include "rewards/ticket_playroom/tower_visit.h"

namespace ticket_playroom {

struct WaterHall : TowerRegion {
    WaterHall() : TowerRegion("WaterHall") {}
    WavyPool& pool() const { return *thing("Pool")->get<WavyPool>(); }
};

TEST_F(WaterHall, AFallingToyDentsTheWaterAndAWaveRunsAlong) {
    look(4);
    game.wait(2);
    float calm = pool().area().max.y, lowest = calm, far = 0;
    letFall(0, {middle + 4, 6});
    for (int frames = 0; frames < 400; frames++) {
        game.wait(1 / 60.f);
        lowest = std::min(lowest, pool().surfaceAt(middle + 4));
        far = std::max(far, std::abs(pool().surfaceAt(middle + 9) - calm));
    }
    EXPECT_LT(lowest, calm - 1.8f);
    EXPECT_GT(lowest, pool().area().min.y) << "there is always some water left";
    EXPECT_GT(far, 0.25f);
    game.wait(8);
    for (float x = -8; x <= 17; x++) EXPECT_NEAR(pool().surfaceAt(middle + x), calm, 0.2f) << "it is calm again";
}

TEST_F(WaterHall, EachToyFindsItsDepth) {
    look(4);
    letFall(0, {middle - 2, 3});   // a ball
    letFall(3, {middle + 4, 3});   // a monkey
    letFall(2, {middle + 10, 3});  // a bell
    game.wait(12);
    float surface = pool().area().max.y;
    EXPECT_NEAR(toy(0)->middle().y, surface, 1.2f);
    EXPECT_LT(toy(3)->middle().y, surface - 2);
    EXPECT_GT(toy(3)->position().y, -7.2f);
    EXPECT_LT(toy(2)->middle().y, toy(3)->middle().y - 0.5f);
    for (int id : {0, 3, 2}) {
        game.drag(toy(id), Vec2{middle + 4, 6});
        game.wait(0.1f);
        EXPECT_GT(toy(id)->position().y, surface) << "it can be taken out again";
        game.wait(3);
    }
}

TEST_F(WaterHall, ToysSwellInTheTubBesideOthers) {
    look(-20);
    Vec2 tub = thing("Tub/Water")->get<Collider>()->bounds().middle();
    letFall(1, {middle - 12, -5});
    letFall(3, {middle - 22, 1});
    game.wait(3);
    float small = toy(1)->ownSize();
    game.drag(toy(1), tub + Vec2{1.2f, 1.5f});
    game.wait(4);
    EXPECT_NEAR(toy(1)->ownSize(), small * 1.5f, 0.01f);
    for (int id : {1, 3}) EXPECT_NEAR(toy(id)->middle().x, tub.x, 4) << id;
    game.drag(toy(1), tub + Vec2{8, 1});
    game.wait(2);
    EXPECT_NEAR(toy(1)->ownSize(), small, 0.01f);
}

TEST_F(WaterHall, ADuckInTheWaterDoesNotGetOnTheTrain) {
    look(4);
    auto train = findObject("ToyTrain");
    auto wagon = train->child("Load");
    train->setPosition({middle + 2, train->position().y});
    Vec2 below = wagon->get<Collider>()->bounds().middle();
    for (int id : {monkey, duck}) {
        letFall(id, {middle + 10, 3});
        game.wait(2);
        game.drag(toy(id), below);
        game.wait(0.5f);
        EXPECT_EQ(toy(id)->spot() == wagon->get<Spot>(), id == monkey) << id;
    }
}

TEST_F(WaterHall, ATappedFishDartsAway) {
    look(4);
    for (auto name : {"Fish1", "Fish2", "Fish3", "Fish4", "Fish1", "Fish2"}) {
        auto fish = thing(name);
        float before = fish->position().x;
        game.tap(fish->get<Collider>()->bounds().middle());
        auto isAway = [&] { return std::abs(fish->position().x - before) > 1; };  // it soon strolls on, and maybe back
        game.waitFor(isAway, 1);
    }
}

TEST(TicketPlayroom, ADuckThatWasLeftInTheTubBathesOn) {
    TestDevice tablet;
    auto duck = [] { return toy(1); };
    auto tub = [] { return findObject("Tub")->child("Water")->get<Collider>()->bounds(); };
    {
        Play child("TicketPlayroom");
        child.wait(0.5f);
        duck()->setPosition(tub().middle() + Vec2{0, 2});
        duck()->shoot({});
        child.wait(3);
        ASSERT_TRUE(duck()->isSwollen());
        tablet.close();
    }
    Play again("TicketPlayroom", [&] { tablet.open(); });
    again.wait(3);
    EXPECT_TRUE(duck()->isSwollen());
    EXPECT_TRUE(duck()->get<Collider>()->bounds().meets(tub()));
}

}  // namespace ticket_playroom
