#include "core/people/made_person.h"
#include "town/space_centre/alien_ship.h"
#include "town/space_centre/outer_space.h"
#include "town/space_centre/rocket.h"
#include "town/space_centre/space_house.h"
#include "world/creature.h"
#include "world/region_play.h"

namespace {

struct SpaceCentre : Region {
    SpaceCentre() : Region("citygame", "SpaceCentre") {}
};

}  // namespace

TEST_F(SpaceCentre, FourBatteriesBringThePilotDownInAnotherRocket) {
    look(-5);
    auto platform = game.first<space_centre::RocketPlatform>();
    auto rack = game.first<space_centre::BatteryRack>();
    game.wait(1);
    auto pilot = platform->current->pilot();
    ASSERT_TRUE(pilot);
    for (size_t left : {6, 2}) {
        auto rocket = platform->current;
        game.tap(platform->position() + Vec2{1.2f, 0.9f});
        EXPECT_TRUE(platform->isBusy());
        game.waitFor([&] { return !platform->isBusy(); }, 20);
        EXPECT_EQ(rack->battery().size(), left);
        EXPECT_NE(platform->current, rocket);
        EXPECT_EQ(platform->current->pilot(), pilot);
    }
    game.tap(platform->position() + Vec2{1.2f, 0.9f});
    EXPECT_FALSE(platform->isBusy()) << "two are not enough";
    auto panel = game.first<space_centre::SolarPanel>();
    game.drag(panel, rack->position() + Vec2{0, 1});
    game.wait(3);
    EXPECT_EQ(rack->battery().size(), 3u);
    game.tap(platform->position() + Vec2{1.2f, 0.9f});
    game.wait(0.5f);
    for (Vec2 place : {platform->wish->position() + Vec2{-1.3f, 0.9f}, platform->current->seat->position()}) {
        auto battery = copyAt(panel->gives[0], {middle - 3, -3})->get<Movable>();
        game.wait(0.1f);
        game.drag(battery, place);
        game.wait(2);
        EXPECT_TRUE(battery->spot()) << "given to the rocket that wishes for it";
    }
    EXPECT_TRUE(rack->isEnough());
}

TEST_F(SpaceCentre, BatteriesMoveUpToEachOtherAndTheLastOneStaysWhereItWasPut) {
    look(-7);
    auto& cells = game.first<space_centre::BatteryRack>()->cells;
    auto filled = [&] {
        std::string row;
        for (auto& cell : cells) row += cell->first() ? 'x' : '.';
        return row;
    };
    auto takeOut = [&](size_t cell) {
        game.drag(cells[cell]->first(), Vec2{middle - 7, -3.4f});
        game.wait(2);
    };
    takeOut(4);
    EXPECT_EQ(filled(), ".xxxxxxxxx");
    for (auto& cell : cells)
        if (auto battery = cell->first()) battery->destroy();
    game.wait(1);
    struct Move {
        size_t to;
        const char* then;
    };
    for (auto [to, then] : {Move{2, "..x......."}, Move{7, "..x....x.."}, Move{4, "..x...xx.."}, Move{2, "..x...xx.."}}) {
        game.drag(game.first<space_centre::SolarPanel>(), cells[to]);
        game.wait(2);
        EXPECT_EQ(filled(), then);
    }
    takeOut(7);
    EXPECT_EQ(filled(), "...x...x..") << "all before it, by one cell";
}

/// Nobody was near when he was seated.
TEST_F(SpaceCentre, ThePilotLooksOutAtTheNextVisitToo) {
    auto seat = [&] { return game.first<space_centre::RocketPlatform>()->current->seat; };
    game.wait(1);
    auto mia = findObject("MainStreet")->child("Person")->get<Movable>();
    mia->putInto(*seat());
    openScene("citygame");
    InWorld::look({30, 0});
    game.wait(2);
    InWorld::look(seat()->position());
    game.wait(0.1f);
    ASSERT_TRUE(seat()->first());
    EXPECT_LT(distance(seat()->first()->get<Figure>()->point("face"), seat()->position()), 0.4f);
}

TEST_F(SpaceCentre, TheStrangersTakeAThingAndBringItBack) {
    look(5);
    auto call = game.first<space_centre::AlienShipButton>();
    auto stage = call->stage;
    auto visit = [&] {
        game.tap(call);
        game.waitFor([&] { return !call->isBusy(); }, 20);
    };
    visit();
    auto present = stage->first();
    ASSERT_TRUE(present) << "to an empty stage they bring a present";
    visit();
    EXPECT_FALSE(stage->first());
    visit();
    EXPECT_EQ(stage->first(), present);
    EXPECT_NEAR(present->object().scale().x, present->ownSize(), 0.01f);
}

TEST_F(SpaceCentre, WhatIsInTheTubeFloatsBeforeTheTelescopeUntilTheBlackHoleSwallowsIt) {
    look(2);
    game.wait(0.2f);
    game.tap(thing("Telescope"));
    auto stones = game.all<space_centre::SpaceFloater>();
    EXPECT_EQ(stones.size(), 5u) << "also for a hasty child";
    for (auto& stone : stones) EXPECT_GT(boundsOf(stone->object()).size().x, 1);
    game.tap(mainCamera()->position() + Vec2{0.2f, 4.4f});
    game.wait(3);
    auto teddy = copyAt(objectTemplate("town/toys/teddy"), {middle + 3.5f, -3})->get<Movable>();
    auto slotAt = [&](float height) {
        Ref<Spot> slot;
        game.waitFor([&] {
            for (auto& one : game.all<space_centre::StoneTray>())
                if (std::abs(one->position().y - height) < 0.3f) slot = one;
            return bool(slot);
        });
        return slot;
    };
    EXPECT_FALSE(slotAt(7.6f)->wants(*teddy)) << "it has only just come into sight";
    auto slot = slotAt(2);
    game.drag(teddy, slot->position() + Vec2{0, 0.3f});
    ASSERT_EQ(teddy->spot(), slot);
    game.tap(thing("Telescope"));
    auto floating = game.all<space_centre::SpaceFloater>();
    EXPECT_EQ(floating.size(), 5u);
    auto isTeddy = [&](Ref<space_centre::SpaceFloater> one) {
        return one->object().getBelow<Sprite>()->picture.name() == teddy->get<Sprite>()->picture.name();
    };
    EXPECT_EQ(std::count_if(floating.begin(), floating.end(), isTeddy), 1);
    auto hole = game.first<space_centre::BlackHole>();
    auto one = floating[0];
    for (int i = 0; i < 20 && !one->isGone; i++) game.drag(hole, one->position());
    EXPECT_TRUE(one->isGone);
    game.wait(6);
    EXPECT_NEAR(one->object().scale().x, 0, 0.01f) << "until the next look";
    for (Vec2 way : {Vec2{0.2f, 4.4f}, Vec2{-5.6f, 3.95f}}) {  // the sky, and the arrow
        game.tap(mainCamera()->position() + way);
        EXPECT_FALSE(thing("OuterSpace")->isActive());
        game.tap(thing("Telescope"));
    }
}

TEST_F(SpaceCentre, APersonFloatsInASuitAndComesOutAsBefore) {
    look(7);
    auto house = game.first<space_centre::WeightlessRoom>();
    auto guest = thing("Guest")->get<Person>();
    size_t parts = guest->object().children().size();
    game.drag(guest, house->position() + Vec2{0, 1});
    ASSERT_EQ(guest->spot(), house);
    EXPECT_EQ(guest->object().children().size(), parts + 1);
    game.tap(thing("SpaceHouse/Right"));
    game.wait(1);
    EXPECT_LT(house->pivot->localTurn(), -30) << "with the clock";
    game.drag(guest, Vec2{214, -2.6f});
    game.wait(2);
    EXPECT_FALSE(guest->spot());
    EXPECT_EQ(guest->object().children().size(), parts);
    EXPECT_EQ(house->pivot->localTurn(), 0);

    auto own = copyAt(objectTemplate("world/made_person"), guest->position())->get<Movable>();
    own->get<MadePerson>()->characterId = 0;
    parts = own->object().children().size();
    own->putInto(*house);
    EXPECT_EQ(own->object().children().size(), parts) << "whom the child has made keeps the chosen clothes";
}

TEST_F(SpaceCentre, ATapOnALaneOfTheGiantScreenSteersThere) {
    look(-6, 5);
    auto rocket = thing("GiantScreen/Screen/Rocket");
    for (float lane : {0.85f, -0.85f}) {
        game.tap(thing("GiantScreen/Screen")->position() + Vec2{lane, 0.6f});
        game.wait(1.2f);
        EXPECT_NEAR(rocket->localPosition().x, lane, 0.01f);
    }
}

TEST_F(SpaceCentre, ATapOnThePilotSendsHimUpAndWhoIsRefusedHopsOffTheStage) {
    look(-1);
    game.wait(1);
    auto platform = game.first<space_centre::RocketPlatform>();
    auto pilot = platform->current->pilot();
    game.tap(pilot->middle());
    EXPECT_TRUE(platform->isBusy());
    EXPECT_TRUE(pilot->spot()) << "he stays in";
    look(6);
    auto stage = thing("Stage/Place")->get<Spot>();
    auto guest = thing("Guest")->get<Movable>();
    game.drag(guest, stage->position() + Vec2{0, 0.6f});
    game.wait(2);
    EXPECT_GT(std::abs(guest->position().x - stage->position().x), 1);
}
