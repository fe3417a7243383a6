#include "town/fields/fields.h"

#include "engine/collider.h"
#include "engine/figure.h"
#include "town/river.h"
#include "world/creature.h"
#include "world/fishing.h"
#include "world/ground.h"
#include "world/region_play.h"

using namespace fields;

namespace {

struct Fields : Region {
    Fields() : Region("citygame", "Fields") {}
};

}  // namespace

TEST_F(Fields, TheStreamCarriesSeveralThingsAndThrowsThemAshore) {
    look(-6);
    auto river = thing("Stream/Flow")->get<town::River>();
    std::vector<Ref<Movable>> ducks;
    for (float x : {-2.f, 0.f}) {
        auto duck = copyAt(objectTemplate("town/toys/duck"), {middle - 1.5f, -3.6f})->get<Movable>();
        game.wait(0.1f);
        game.drag(duck, river->position() + Vec2{x, 0});
        EXPECT_EQ(duck->spot(), river);
        ducks.push_back(duck);
    }
    float before = ducks[1]->position().x;
    game.wait(1);
    EXPECT_GT(ducks[1]->position().x, before + 0.5f);
    game.drag(ducks[1], Vec2{middle - 9.5f, -2.2f});
    game.wait(6);
    EXPECT_FALSE(ducks[0]->spot());
    EXPECT_GT(ducks[0]->position().x, river->position().x + river->end);
    EXPECT_LT(ducks[1]->position().x, middle - 8) << "fished out on its way";
}

TEST_F(Fields, WhatWasInAPresentFloatsOnInTheStream) {
    look(-6);
    auto river = thing("Stream/Flow")->get<town::River>();
    auto present = copyAt(objectTemplate("town/toys/gift"), {middle - 1.5f, -3.6f})->get<Movable>();
    game.wait(0.1f);
    game.drag(present, river->position() + Vec2{-2, 0});
    game.tap(present);
    auto toy = river->first();
    ASSERT_TRUE(toy && toy != present);
    game.wait(7);
    EXPECT_FALSE(toy->spot());
    EXPECT_GT(toy->position().x, river->position().x + river->end);
}

/// It is no toy: neither mud nor all the presents that the child opens afterwards take it away.
TEST_F(Fields, AChickThatHasHatchedStays) {
    look(-7.4f, 5);
    game.wait(3);
    game.tap(game.first<ChickEgg>());
    Ref<Animal> chick;
    for (auto& one : game.all<Animal>())
        if (one->name() == "Chick") chick = one;
    ASSERT_TRUE(chick);
    chick->lieAt({middle - 40, -3});
    constexpr float bareStreet = 198;
    InWorld::look({bareStreet + 4, 0});
    for (int i = 0; i < 14; i++) {
        game.tap(copyAt(objectTemplate("town/toys/gift"), {bareStreet + 0.6f * static_cast<float>(i), -3}));
        game.wait(0.1f);
    }
    ASSERT_TRUE(chick);
    look(1);
    chick->lieAt({middle - 1.7f, -3.7f});
    auto mud = thing("Mud");
    game.drag(chick, mud->position() + Vec2{0, 0.3f});
    game.wait(1);
    ASSERT_TRUE(chick);
    EXPECT_EQ(&Ground::at(chick->position())->object(), mud.get());
}

TEST_F(Fields, WhoeverFishesHoldsTheRod) {
    look(-4);
    auto rod = game.first<FishingRod>();
    auto jetty = game.first<FishingSeat>();
    Vec2 home = rod->position();
    game.wait(1);
    std::vector<Ref<Person>> people;
    for (const char* figure : {"lotta", "emil"})
        for (auto& one : game.all<Person>())
            if (one->get<Figure>()->figureName() == figure) people.push_back(one);
    for (auto& one : people) {
        one->lieAt({middle - 2, -3.6f});
        game.drag(one, jetty->position() + Vec2{0, 0.8f});
        ASSERT_EQ(jetty->first(), one);
        ASSERT_TRUE(rod->spot());
        EXPECT_EQ(rod->spot()->holder(), one);
        EXPECT_EQ(one->posture(), "sitHold");
    }
    auto drum = copyAt(objectTemplate("town/toys/drum"), {middle - 2, -3.6f})->get<Movable>();
    game.wait(0.5f);
    game.drag(drum, people[1]->middle());
    EXPECT_FALSE(drum->spot()) << "his hand is not free";
    drum->destroy();  // it may lie before the rod's place
    EXPECT_TRUE(rod->spot());
    people[1]->lieAt({middle, -3});
    game.wait(3);
    EXPECT_FALSE(rod->spot());
    EXPECT_LT(distance(rod->position(), home), 0.1f);

    game.press(rod);
    game.moveTo(rod->middle() + Vec2{0, 2});
    people[0]->putInto(*jetty);  // by a brother's finger
    game.moveTo(rod->middle() + Vec2{1, 0});
    EXPECT_TRUE(rod->isCarried() && jetty->first() == people[0]);
    game.lift();
    game.wait(8);
    EXPECT_TRUE(rod->spot() && rod->spot()->holder() == people[0]) << "as soon as nobody else has it";
}

TEST_F(Fields, TheCrowAdmiresTheScarecrowUntilTheWindUndressesHim) {
    look(5);
    auto man = game.first<Scarecrow>();
    Vec2 nest = man->crow->position();
    auto isHome = [&] { return distance(man->crow->position(), nest) < 0.1f; };
    std::vector<Ref<ScarecrowClothes>> clothes = game.all<ScarecrowClothes>();
    std::vector<Vec2> homes;
    for (size_t i = 0; i < clothes.size(); i++) {
        homes.push_back(clothes[i]->position());
        game.drag(clothes[i], man->position() + Vec2{0, 1.6f});
        EXPECT_EQ(clothes[i]->spot(), man);
        game.wait(1.5f);
        EXPECT_EQ(isHome(), i == 0);
    }
    game.tap(game.first<WindmillSails>());
    game.wait(6);
    EXPECT_TRUE(isHome());
    for (size_t i = 0; i < clothes.size(); i++) EXPECT_LT(distance(clothes[i]->position(), homes[i]), 0.1f);
}

TEST_F(Fields, AFingerThatHasTurnedTheWindmillMakesAWind) {
    look(5, 3);
    auto sails = game.first<WindmillSails>();
    game.press(sails->position() + Vec2{1.5f, 0});
    game.moveTo(sails->position() + Vec2{0, 1.5f});
    EXPECT_FALSE(sails->isGusting);
    game.lift();
    EXPECT_TRUE(sails->isGusting);
}

TEST_F(Fields, TheFlyIsOffAtATouchAndComesAgain) {
    look(8);
    auto fly = game.first<Fly>();
    auto isThere = [&] { return fly->get<Collider>()->isOn(); };
    for (int visit = 0; visit < 2; visit++) {
        EXPECT_FALSE(isThere());
        game.wait(5);
        EXPECT_FALSE(isThere());
        game.waitFor(isThere, 7);
        EXPECT_LT(distance(fly->position(), fly->goal->position()), 0.01f);
        game.press(fly);
        game.wait(0.1f);
        EXPECT_FALSE(isThere()) << "before the finger lifts";
        game.lift();
    }
}

TEST_F(Fields, PearsFallFromAllOverTheTree) {
    look(9);
    auto tree = game.first<FruitTree>();
    auto pears = [&] {
        std::vector<float> places;
        for (auto& one : game.all<Movable>())
            if (one->name() == "Pear") places.push_back(one->position().x);
        return places;
    };
    for (size_t i = 1; i <= 5; i++) {
        game.tap(tree->position() + Vec2{0, 2.6f});
        game.tap(tree->position() + Vec2{0, 2.6f});
        EXPECT_EQ(pears().size(), i) << "one each time it shakes";
        game.wait(1.6f);
    }
    auto [left, right] = std::ranges::minmax(pears());
    EXPECT_GT(right - left, 0.7f);
}

TEST_F(Fields, TheHigherPileSinks) {
    look(-3);
    auto beam = thing("Balance/Beam");
    auto left = beam->child("Left/Pan")->get<Spot>(), right = beam->child("Right/Pan")->get<Spot>();
    auto duck = [this] { return copyAt(objectTemplate("town/toys/duck"), {middle, -3})->get<Movable>(); };
    auto first = duck(), second = duck();
    first->putInto(*left);
    game.wait(1);
    EXPECT_GT(beam->localTurn(), 3);
    second->putInto(*right);
    game.wait(1);
    EXPECT_NEAR(beam->localTurn(), 0, 0.1f);
    EXPECT_FALSE(left->wants(*duck())) << "one pile to a pan";
}

TEST_F(Fields, BirdsComeToTheGrainsAndThePacketWaitsForThem) {
    look(-1);
    game.tap(game.first<FoodPacketForBirds>());
    game.waitFor([&] { return game.all<Grains>().size() == 3; });
    for (auto& heap : game.all<Grains>()) EXPECT_TRUE(heap->isFree()) << "they wait until all is poured";
    bool hasEaten = false;
    game.wait(3);
    game.tap(game.first<FoodPacketForBirds>());
    for (int i = 0; i < 60; i++) {
        game.wait(0.5f);
        for (auto& heap : game.all<Grains>()) hasEaten |= bool(heap->first());
        EXPECT_LE(game.all<Grains>().size(), 3u);
    }
    EXPECT_TRUE(hasEaten);
    EXPECT_TRUE(game.all<Grains>().empty());
}
