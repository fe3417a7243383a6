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
    letFall(ball, {middle + 4, 6});
    for (int frames = 0; frames < 400; frames++) {
        game.wait(1 / 60.f);
        lowest = std::min(lowest, pool().surfaceAt(middle + 4));
        far = std::max(far, std::abs(pool().surfaceAt(middle + 8) - calm));
    }
    EXPECT_LT(lowest, calm - 1.8f);
    EXPECT_GT(lowest, pool().area().min.y) << "there is always some water left";
    EXPECT_GT(far, 0.25f);
    game.wait(8);
    for (float x = -8; x <= 17; x++) EXPECT_NEAR(pool().surfaceAt(middle + x), calm, 0.2f) << "it is calm again";
}

TEST_F(WaterHall, EachToyFindsItsDepth) {
    look(4);
    letFall(ball, {middle - 2, 3});
    letFall(monkey, {middle + 4, 3});
    letFall(bell, {middle + 10, 3});
    game.wait(12);
    float surface = pool().area().max.y;
    EXPECT_NEAR(toy(ball)->middle().y, surface, 1.2f);
    EXPECT_LT(toy(monkey)->middle().y, surface - 2);
    EXPECT_GT(toy(monkey)->position().y, -7.2f);
    EXPECT_LT(toy(bell)->middle().y, toy(monkey)->middle().y - 0.5f);
    for (int id : {ball, monkey, bell}) {
        game.drag(toy(id), Vec2{middle + 4, 6});
        game.wait(0.1f);
        EXPECT_GT(toy(id)->position().y, surface) << "it can be taken out again";
        game.wait(3);
    }
}

TEST_F(WaterHall, ToysSwellInTheTubBesideOthers) {
    look(-20);
    Vec2 tub = thing("Tub/Water")->get<Collider>()->bounds().middle();
    letFall(duck, {middle - 12, -5});
    letFall(monkey, {middle - 22, 1});
    game.wait(3);
    float small = toy(duck)->ownSize();
    game.drag(toy(duck), tub + Vec2{1.2f, 1.5f});
    game.wait(4);
    EXPECT_NEAR(toy(duck)->ownSize(), small * 1.5f, 0.01f);
    for (int id : {duck, monkey}) EXPECT_NEAR(toy(id)->middle().x, tub.x, 4) << id;
    game.drag(toy(duck), tub + Vec2{8, 1});
    game.wait(2);
    EXPECT_NEAR(toy(duck)->ownSize(), small, 0.01f);
}

TEST_F(WaterHall, ADuckThatIsLetGoInTheWaterSwellsToo) {
    look(4);
    toy(duck)->lieAt({middle + 4, 3});
    game.drag(toy(duck), Vec2{middle + 4, pool().area().middle().y});
    game.wait(2);
    EXPECT_TRUE(toy(duck)->isSwollen());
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
    auto tub = [] { return findObject("Tub")->child("Water")->get<Collider>()->bounds(); };
    {
        Play child("TicketPlayroom");
        child.wait(0.5f);
        toy(duck)->setPosition(tub().middle() + Vec2{0, 2});
        toy(duck)->shoot({});
        child.wait(3);
        ASSERT_TRUE(toy(duck)->isSwollen());
        tablet.close();
    }
    Play again("TicketPlayroom", [&] { tablet.open(); });
    again.wait(3);
    EXPECT_TRUE(toy(duck)->isSwollen());
    EXPECT_TRUE(toy(duck)->get<Collider>()->bounds().meets(tub()));
}

}  // namespace ticket_playroom
