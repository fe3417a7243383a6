#include "games/kitchen/make_the_bed/make_the_bed.h"

#include <gtest/gtest.h>

#include "engine/play.h"
#include "engine/test_sight.h"

namespace make_the_bed {

using Game = MakeTheBedGame;
using Thing = ThingToPlace;

struct Bedroom : Play {
    Game& room = *Game::instance;
    Bedroom() : Play("MakeTheBed") {}

    HelpingHand::Move awaited() {
        waitFor([&] { return room.help->next().thing != nullptr; }, 8);
        return room.help->next();
    }
    /// To and fro over the bed, from its head to its foot.
    void wipe(Ref<Object> duster, Ref<Object> bed, int strokes) {
        press(duster);
        for (int i = 0; i < strokes; i++) {
            float y = bed->position().y + 2.9f - 0.45f * static_cast<float>(i), side = i % 2 ? -1.6f : 1.6f;
            moveTo(Vec2{bed->position().x - side, y});
            moveTo(Vec2{bed->position().x + side, y});
        }
        lift();
        wait(0.6f);
    }
    void goOn(Game::Stage until) {
        while (true) {
            waitFor([&] { return room.stage >= until || room.help->next().thing; }, 8);
            if (room.stage >= until) return;
            auto move = room.help->next();
            if (room.stage == Game::dusting) {
                auto bed = move.goal->parent();
                wipe(move.thing, bed, 6);
                EXPECT_TRUE(bed->get<BedOrBox>()->isSwept) << "six strokes are enough";
            } else if (move.goal)
                drag(move.thing, move.goal);
            else
                tap(move.thing);
            wait(0.3f);
        }
    }
};

TEST(MakeTheBed, PlaysToItsReward) {
    Bedroom game;
    auto& room = game.room;
    game.wait(2);
    auto toy = game.awaited().thing;
    game.drag(toy, room.fluffBin);
    EXPECT_TRUE(room.fluffBin->isPulsing) << "it stirs all the same";
    game.wait(1.5f);
    EXPECT_EQ(room.things.size(), 14u) << "the bin does not eat toys";

    game.goOn(Game::dusting);
    EXPECT_FALSE(room.toyBox || room.fluffBin) << "the boxes make room first";
    auto first = game.awaited();
    auto other = first.goal->parent() == Ref<Object>(room.bed1) ? room.bed2 : room.bed1;
    game.wipe(first.thing, other, 6);
    EXPECT_EQ(other->dirt->cleared, 0) << "each duster knows its own bed";
    game.wipe(first.thing, first.goal->parent(), 1);
    EXPECT_FALSE(first.goal->parent()->get<BedOrBox>()->isSwept);

    game.goOn(Game::lamps);
    game.waitFor([&] { return room.things.size() == 2 && room.things[1]->get<Collider>()->isOn(); }, 3);
    auto lamp = room.things[0];
    Colour colour = lamp->get<Thing>()->colour();
    game.drag(lamp, room.bedOf(colour) == Ref<BedOrBox>(room.bed1) ? room.bed2 : room.bed1);
    game.wait(1.5f);
    EXPECT_EQ(room.things.size(), 2u);
    game.drag(lamp, room.bedOf(colour)->lamp->position() + Vec2{0, 0.9f});  // onto the nightstand
    game.wait(1);
    game.tap(room.bedOf(colour)->lamp);  // at once, before the other one stands
    game.goOn(Game::sleeping);
    game.waitFor("MiniGame", 12);
}

TEST(MakeTheBed, EachBedIsAsCleanAsItLooks) {
    Bedroom game;
    game.goOn(Game::dusting);
    auto move = game.awaited();
    auto bed = move.goal->parent()->get<BedOrBox>();
    for (int i = 0; i < 3; i++) game.wipe(move.thing, bed, 6);
    EXPECT_TRUE(bed->isSwept);
    EXPECT_EQ(game.room.stage, Game::dusting) << "a bed that is wiped twice does not clean the other one";
}

TEST(MakeTheBed, NoDusterIsTornFromAChildsHand) {
    Bedroom game;
    game.goOn(Game::dusting);
    game.wipe(game.awaited().thing, game.awaited().goal->parent(), 6);
    auto last = game.awaited();
    game.wipe(last.thing, last.goal->parent(), 6);
    Vec2 home = last.thing->position();
    game.press(home);
    game.moveTo(Vec2{});
    EXPECT_EQ(last.thing->position(), home) << "both have done their work, and are about to leave";
    game.lift();
    game.wait(2.5f);
    EXPECT_EQ(game.room.stage, Game::sheets);
}

TEST(MakeTheBed, EveryChildTellsTheColoursApart) {
    Play game("MakeTheBed");
    EXPECT_GT(leastDifference(game.first<MakeTheBedGame>()->colours), toldApart);
}

TEST(MakeTheBed, AnyChildCanPlayIt) { childPlays("MakeTheBed", 600); }

}  // namespace make_the_bed
