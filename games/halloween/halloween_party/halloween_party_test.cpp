#include "games/halloween/halloween_party/halloween_party.h"

#include <gtest/gtest.h>

#include "core/game_manager/game_manager.h"
#include "engine/play.h"
#include "engine/test_sight.h"

namespace halloween_party {

struct HalloweenParty : testing::Test {
    Play game{"HalloweenParty"};
    HalloweenPartyGame& party = *game.first<HalloweenPartyGame>();

    Ref<House> houseFor(const Ref<Decoration>& thing, bool fits = true) {
        for (auto& house : game.all<House>())
            if ((house->walls->colour == thing->look->colour) == fits) return house;
        return nullptr;
    }
    bool isTouchable() { return !party.touchables.empty() && party.touchables[0]->isOn(); }
    std::vector<Ref<Decoration>> nextSet() {
        game.waitFor([&] { return isTouchable(); }, 8);
        std::vector<Ref<Decoration>> set;
        for (auto& one : party.touchables) set.push_back(one->get<Decoration>());
        return set;
    }
    void place(const Ref<Decoration>& thing) { game.drag(thing, houseFor(thing)); }
};

TEST_F(HalloweenParty, PlaysToItsReward) {
    game.tap(Vec2{0, -3});  // an impatient child knocks at a house that is not there yet
    auto first = nextSet()[0];
    Vec2 home = first->position();
    game.drag(first, houseFor(first, false));
    EXPECT_EQ(party.placedCount, 0);
    game.waitFor([&] { return first->get<Collider>()->isOn(); }, 1.2f);
    EXPECT_LT(distance(first->position(), home), 0.001f);

    for (int set = 0; set < 13; set++) {
        nextSet();
        EXPECT_EQ(party.camera->position().y, set < 7 ? 0 : -3.8f) << "set " << set;
        for (int i = 0; i < 3; i++) {
            auto [thing, window] = party.help->next();
            game.drag(thing, window->position());
            EXPECT_EQ(window->child("Dancers")->isShown(), set > 6) << "who came first dances on, set " << set;
        }
    }
    EXPECT_EQ(party.placedCount, 39);
    for (auto& house : game.all<House>())
        for (auto& decoration : house->decorations) EXPECT_TRUE(decoration->isShown());

    game.waitFor([&] { return isTouchable(); }, 8);
    EXPECT_TRUE(party.help->next().thing->get<PartyButton>());
    auto button = game.all<PartyButton>().at(1);
    Colour chosen = button->get<Visual>()->colour;
    game.tap(button);
    game.wait(0.1f);
    EXPECT_TRUE(game.all<PartyButton>().empty()) << "one colour is chosen, once";
    EXPECT_EQ(party.chosenOnes[0]->getBelow<Visual>()->colour, chosen);
    game.waitFor("MiniGame", 10.1f);
}

TEST_F(HalloweenParty, EachSetHasOneThingForEachHouse) {
    for (int set = 0; set < 3; set++) {
        std::vector<Ref<House>> wanted;
        auto things = nextSet();
        for (auto& thing : things) wanted.push_back(houseFor(thing));
        EXPECT_EQ(wanted, party.houses);
        for (auto& thing : things) place(thing);
        EXPECT_EQ(wanted[1]->index, set + 1);
    }
}

TEST_F(HalloweenParty, EveryChildTellsTheColoursApart) { EXPECT_GT(leastDifference(party.colours), 25); }

TEST_F(HalloweenParty, AThingThatIsTakenFromTheFingerGoesHomeWithoutAWord) {
    auto thing = nextSet()[1];
    Vec2 home = thing->position();
    game.press(thing);
    game.moveTo(houseFor(thing));
    input::allLost();
    game.wait(1);
    EXPECT_EQ(party.placedCount, 0);
    EXPECT_LT(distance(thing->position(), home), 0.001f);
    EXPECT_TRUE(thing->get<Collider>()->isOn());
}

TEST(HalloweenPartyAtRandom, AnyChildCanPlayIt) { childPlays("HalloweenParty", 600); }

}  // namespace halloween_party
