#include "games/halloween/halloween_party/halloween_party.h"

#include <gtest/gtest.h>

#include "core/game_manager/game_manager.h"
#include "engine/play.h"

namespace halloween_party {

using Thing = Decoration;

struct HalloweenParty : testing::Test {
    Play game{"HalloweenParty"};
    ColourfulHalloweenPartySceneManager& party = *game.first<ColourfulHalloweenPartySceneManager>();

    Ref<House> houseFor(const Ref<Thing>& thing, bool fits = true) {
        for (auto& house : game.all<House>())
            if ((house->colour == thing->spriteRendererDrag->colour) == fits) return house;
        return nullptr;
    }
    bool isTouchable() { return !party.touchables.empty() && party.touchables[0]->isOn(); }
    std::vector<Ref<Thing>> nextSet() {
        game.waitFor([&] { return isTouchable(); }, 8);
        std::vector<Ref<Thing>> set;
        for (auto& one : party.touchables) set.push_back(one->get<Thing>());
        return set;
    }
    /// The last thing of a set goes by itself, but for the first set.
    void playSet(int set) {
        nextSet();
        for (int i = 0; i < (set == 0 ? 3 : 2); i++) {
            auto [thing, goal] = party.help->next();
            game.drag(thing, goal->position());
        }
        game.waitFor([&] { return party.placedCount == 3 * (set + 1); }, 3);
    }
    void place(const Ref<Thing>& thing) { game.drag(thing, houseFor(thing)); }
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
        EXPECT_EQ(party.gameCamera->position().y, set < 7 ? 0 : -3.9f) << "set " << set;
        playSet(set);
    }
    EXPECT_EQ(party.placedCount, 39);
    for (auto& house : game.all<House>()) {
        EXPECT_EQ(house->index, 7);
        EXPECT_TRUE(house->decorationObjects.back()->isShown());
    }

    game.waitFor([&] { return isTouchable(); }, 8);
    EXPECT_TRUE(party.help->next().thing->get<PartyButton>());
    auto button = game.all<PartyButton>().at(1);
    Colour chosen = button->get<Visual>()->colour;
    game.tap(button);
    game.wait(0.1f);
    EXPECT_TRUE(game.all<PartyButton>().empty()) << "one colour is chosen, once";
    EXPECT_EQ(party.lastPageObject[0]->getBelow<Visual>()->colour, chosen);
    game.wait(1.6f);
    for (int i = 0; i < 5; i++) {
        auto dancer = party.help->next().thing;
        game.tap(dancer);
        game.wait(0.6f);
        EXPECT_EQ(party.lastPageObject[0]->getBelow<Visual>()->colour, dancer->get<Visual>()->colour);
    }
    game.waitFor("MiniGame", 10.1f);
}

TEST_F(HalloweenParty, EachSetHasOneThingForEachHouse) {
    for (int set = 0; set < 3; set++) {
        std::vector<Ref<House>> wanted;
        auto things = nextSet();
        for (auto& thing : things) wanted.push_back(houseFor(thing));
        EXPECT_EQ(wanted, (std::vector<Ref<House>>{party.houseOne->get<House>(), party.houseTwo->get<House>(),
                                                   party.houseThree->get<House>()}));
        for (auto& thing : things) place(thing);
        EXPECT_EQ(wanted[1]->index, set + 1);
    }
}

TEST_F(HalloweenParty, AGiftShowsItsColourWhenItIsTouched) {
    playSet(0);
    auto gift = nextSet()[0];
    ASSERT_TRUE(gift->wrapping->isShown());
    EXPECT_FALSE(gift->spriteRendererDrag->object().isShown());
    game.tap(gift);
    EXPECT_FALSE(gift->wrapping->isShown());
    EXPECT_TRUE(gift->spriteRendererDrag->object().isShown());
    game.waitFor([&] { return gift->get<Collider>()->isOn(); }, 2);
    place(gift);
    EXPECT_EQ(party.placedCount, 4);
}

TEST_F(HalloweenParty, InTheDarkAHouseIsKnownByItsRoof) {
    for (int set = 0; set < 3; set++) playSet(set);
    auto lamps = nextSet();
    auto wall = [](const Ref<House>& house) { return house->get<Visual>()->colour; };
    EXPECT_EQ(wall(party.houseOne->get<House>()), wall(party.houseTwo->get<House>()));
    for (auto& lamp : lamps) {
        EXPECT_FALSE(lamp->spriteRendererDrag->object().isActive()) << "its colour would tell";
        for (size_t i = 0; i < lamp->roofs.size(); i++)
            if (lamp->roofs[i]->isShown()) {
                EXPECT_EQ(houseFor(lamp)->object().name, (std::array{"One", "Two", "Three"}[i]));
            }
    }
    auto house = houseFor(lamps[0]);
    place(lamps[0]);
    EXPECT_EQ(wall(house), house->colour) << "the light is on";
}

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

TEST_F(HalloweenParty, HousesThatHopKeepTheirPlaces) {
    for (int set = 0; set < 8; set++) playSet(set);
    game.wait(0.65f);
    game.tap(party.houseTwo);  // just before they change places
    nextSet();
    std::vector<float> places;
    for (auto& house : game.all<House>()) places.push_back(house->object().localPosition().x);
    std::ranges::sort(places);
    EXPECT_EQ(places, (std::vector{-4.15f, 0.f, 4.15f}));
}

TEST(HalloweenPartyAtRandom, AnyChildCanPlayIt) { childPlays("HalloweenParty", 600); }

}  // namespace halloween_party
