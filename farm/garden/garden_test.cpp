#include "farm/garden/garden.h"

#include "farm/farm.h"
#include "world/bird.h"
#include "world/fishing.h"
#include "world/ground.h"
#include "world/region_play.h"
#include "world/sunflower.h"
#include "world/world.h"

namespace garden {
namespace {

struct FarmGarden : Region {
    FarmGarden() : Region("Farm", "Garden") { game.wait(1); }
    Ref<Movable> movable(const char* path) const { return thing(path)->get<Movable>(); }
    long highGrass() const {
        return std::ranges::count_if(thing("Grass")->allBelow<GrassTuft>(), [](auto& one) { return one->isHigh(); });
    }
};

}  // namespace

TEST_F(FarmGarden, OnlyTheHeldMuncherCutsGrassAndFindsWhoHidesThere) {
    look(-1.7f);
    auto first = thing("Grass/Hiding1")->get<Spot>()->first(), second = thing("Grass/Hiding2")->get<Spot>()->first();
    ASSERT_EQ(thing("Grass")->allBelow<GrassTuft>().size(), 20u);
    auto muncher = thing("Muncher");
    game.wait(1);
    EXPECT_EQ(highGrass(), 20);
    game.tap(first->position() + Vec2{0, 0.9f});
    EXPECT_TRUE(first->spot()) << "fingers do not find it";
    game.press(muncher->get<Collider>()->bounds().middle());
    for (int i = 0; i <= 20; i++) {
        game.moveTo(Vec2{std::max(middle + 0.5f - i * 0.4f, mainCamera()->view().min.x + 0.3f), 0});
        game.wait(0.03f);
    }
    game.wait(0.5f);
    EXPECT_GE(muncher->position().x, middle - 4.2f) << "to the end of its beam";
    EXPECT_FLOAT_EQ(muncher->position().y, 1.73f);
    EXPECT_EQ(highGrass(), 0);
    EXPECT_FALSE(first->spot());
    EXPECT_FALSE(second->spot());
    game.lift();
    game.wait(26);
    EXPECT_EQ(highGrass(), 20) << "let go, it leaves the grass in peace";
    game.drag(first, Vec2{middle - 2, -2.8f});
    EXPECT_FLOAT_EQ(first->object().scale().y, first->ownSize());
}

TEST_F(FarmGarden, APacketOnTheGroundCallsTheBirdsAndTheSecondOneOnlySpills) {
    look(9);
    auto larder = thing("Larder")->position() + Vec2{0, 1.4f};
    auto drop = [&](float x) {
        game.press(larder);
        game.moveTo(Vec2{middle + x, -2.2f});
        game.lift();
        game.wait(0.7f);
    };
    drop(11.4f);
    auto heaps = findAll<Grains>();
    ASSERT_GE(heaps.size(), 3u) << "none in the pond";
    EXPECT_TRUE(findAll<BirdFoodPacket>().empty());
    drop(11.4f);
    EXPECT_TRUE(findObject("SpiltGrains"));
    EXPECT_LE(findAll<Grains>().size(), heaps.size());
    game.waitFor([] { return std::ranges::count_if(findAll<Grains>(), [](auto& heap) { return bool(heap->first()); }) >= 3; }, 9);
    game.wait(30);
    EXPECT_TRUE(findAll<Grains>().empty());
    EXPECT_FALSE(findObject("SpiltGrains"));
    drop(11.4f);
    EXPECT_FALSE(findAll<Grains>().empty()) << "later packets call them as the first one did";
}

TEST_F(FarmGarden, TheScarecrowCanBeFinished) {
    look(-7);
    auto scarecrow = thing("Scarecrow")->get<Scarecrow>();
    auto place = [&](const char* name) { return scarecrow->object().child(name)->get<Spot>(); };
    auto put = [&](const char* piece, const char* where) {
        game.drag(movable(piece), place(where)->position() + Vec2{0, 0.2f});
        game.wait(0.8f);
    };
    auto pot = movable("Pot");
    put("Daisies", "Mouth");
    EXPECT_FALSE(place("Mouth")->first()) << "eyes are no mouth";
    put("Pot", "Mouth");
    EXPECT_EQ(place("Mouth")->first(), pot) << "a hat on the mouth is funny";
    put("Grin", "Mouth");
    EXPECT_FALSE(scarecrow->isWhole());
    put("Nest", "Hat");
    EXPECT_TRUE(scarecrow->isWhole());
    EXPECT_EQ(scarecrow->get<Animator>()->state(), "dance");
    EXPECT_FALSE(pot->spot()) << "it was pushed off";
}

TEST_F(FarmGarden, SomebodyFliesAlongInTheTyre) {
    look(5.7f);
    auto leo = movable("TyreRope/Tyre/Seat/Leo");
    auto tyre = thing("TyreRope/Tyre")->get<Collider>();
    float rest = tyre->bounds().middle().x;
    game.press(tyre->bounds().middle() - Vec2{0, 0.3f});
    game.moveTo(Vec2{rest + 2.4f, 1});
    game.moveTo(Vec2{middle + 1, -3});
    EXPECT_LT(distance(tyre->bounds().middle(), thing("TyreRope")->position()), 3.2f) << "its rope is only so long";
    game.moveTo(Vec2{rest + 2.4f, 1});
    game.lift();
    float left = 0, right = 0;
    for (int i = 0; i < 180; i++) {
        game.wait(1 / 60.f);
        left = std::min(left, leo->position().x - rest);
        right = std::max(right, leo->position().x - rest);
    }
    EXPECT_LT(left, -0.9f);
    EXPECT_GT(right, 0.9f);
    game.wait(14);
    EXPECT_NEAR(leo->position().x, rest, 0.25f);
    game.tap(tyre->bounds().middle() - Vec2{0, 0.3f});
    game.wait(0.7f);
    EXPECT_GT(std::abs(leo->position().x - rest), 0.6f) << "a tap pushes it";
}

TEST_F(FarmGarden, TheSnailSlidesOffTheSeeSawAndCrawlsHome) {
    look(9);
    auto snail = thing("SeeSaw/Snail")->get<Snail>();
    Vec2 home = snail->position();
    auto leo = movable("TyreRope/Tyre/Seat/Leo");
    auto left = thing("SeeSaw/Beam/Left")->get<Spot>();
    game.drag(leo, left->position() + Vec2{0, 0.6f});
    ASSERT_EQ(left->first(), leo);
    game.wait(3);
    EXPECT_FALSE(snail->isHome());
    EXPECT_NEAR(snail->position().y, -1.55f, 0.05f) << "on the ground";
    game.wait(6);
    EXPECT_FALSE(snail->isHome()) << "not as long as it tips";
    game.drag(leo, Vec2{middle + 11.5f, -2.8f});
    game.wait(4);
    EXPECT_FALSE(snail->isHome()) << "a snail takes its time";
    game.wait(4);
    EXPECT_TRUE(snail->isHome());
    EXPECT_LT(distance(snail->position(), home), 0.01f);
}

TEST_F(FarmGarden, WhatIsDroppedFromAboveThePondFallsIntoIt) {
    look(3);
    auto hat = thing("StrawHat")->get<Movable>();
    game.drag(hat, Vec2{middle + 5.8f, 2.6f});
    game.wait(2);
    EXPECT_TRUE(dynamic_cast<Water*>(Ground::at(hat->position()).get())) << hat->position().y;
    EXPECT_LT(hat->position().y, -2.5f) << "not onto its far bank";

    auto chick = copyAt(objectTemplate("farm/animals/chick"), Vec2{middle + 6, 2})->get<Movable>();
    chick->letGo();
    game.wait(2);
    EXPECT_EQ(touchableAt(chick->middle()), &chick->object()) << "nor behind a lotus";
}

TEST_F(FarmGarden, WhoSitsDownAtThePondGetsTheRod) {
    look(3);
    auto leo = movable("TyreRope/Tyre/Seat/Leo");
    auto rod = findFirst<FishingRod>();
    auto nina = movable("Pier/Place/Nina");
    ASSERT_TRUE(rod->spot());
    EXPECT_EQ(rod->spot()->holder(), nina) << "from the start";
    game.drag(leo, thing("Pier/Place")->position() + Vec2{0, 0.5f});
    game.wait(0.5f);
    ASSERT_TRUE(rod->spot());
    EXPECT_EQ(rod->spot()->holder(), leo);
    game.press(rod->middle());
    game.moveTo(Vec2{middle, -3});
    EXPECT_EQ(Movable::inFinger(), leo) << "he does not let go of it";
    game.lift();
    game.wait(2);
    EXPECT_FALSE(rod->spot()) << "back on its rest";
    EXPECT_NEAR(rod->position().x, middle + 1.1f, 0.01f);
}

/// The next one on the swing pushes the first one out, right onto the pier.
TEST_F(FarmGarden, NobodyComesDownBeforeWhoFishes) {
    auto fisher = thing("Pier/Place")->get<Spot>()->first(), other = thing("TyreRope/Tyre/Seat")->get<Spot>()->first();
    look(2);
    other->lieAt(fisher->position() + Vec2{0, 2.5f});
    other->letGo();
    game.wait(4);
    EXPECT_GT(std::abs(other->position().x - fisher->position().x), 0.4f);
}

TEST_F(FarmGarden, AToyHeldOutToWhoFishesIsNotLostBehindHim) {
    look(2);
    auto ball = copyAt(objectTemplate("town/toys/ball"), Vec2{middle - 2, -3.3f})->get<Movable>();
    game.wait(0.1f);
    game.drag(ball, thing("Pier/Place")->get<Spot>()->first()->middle());
    game.wait(3);
    EXPECT_EQ(touchableAt(ball->middle()), &ball->object());
}

TEST_F(FarmGarden, PetalsAndFirefliesComeBack) {
    look(-9);
    auto flower = thing("Flower1")->get<Sunflower>();
    Vec2 head = flower->get<Collider>()->bounds().middle();
    for (int i = 0; i < 3; i++) {
        game.tap(head);
        game.wait(0.4f);
    }
    EXPECT_EQ(flower->count(), 9u);
    game.wait(4);
    EXPECT_EQ(flower->count(), 12u);
    for (int i = 0; i < 12; i++) {
        game.tap(head);
        game.wait(0.4f);
    }
    EXPECT_EQ(flower->count(), 0u);
    game.wait(6);
    for (auto& petal : flower->petals->children()) EXPECT_NEAR(petal->localScale().x, 1, 0.001f);

    auto other = thing("Flower2")->get<Sunflower>();
    head = other->get<Collider>()->bounds().middle();
    auto pull = [&](size_t petals) {
        for (size_t i = 0; i < petals; i++) {
            game.tap(head);
            game.wait(0.4f);
        }
    };
    pull(11);
    game.wait(5);
    EXPECT_EQ(other->count(), 1u) << "this one waits for the last";
    pull(1);
    game.wait(4);
    auto grown = std::ranges::count_if(other->petals->children(), [](Object* one) { return one->localScale().x > 0.9f; });
    EXPECT_TRUE(grown == 2 || grown == 3) << "and then they come one by one";
    game.wait(18);
    EXPECT_EQ(other->count(), 12u);

    auto jar = thing("Scarecrow/Jar")->get<RefillingJar>();
    for (int i = 0; i < 2; i++) {
        game.tap(jar->get<Collider>()->bounds().middle());
        game.wait(1.2f);
        EXPECT_NEAR(jar->filler->localScale().y, 0, 0.001f);
        game.wait(3);
        EXPECT_NEAR(jar->filler->localScale().y, 1, 0.001f);
    }
}

TEST_F(FarmGarden, TheLotusOpensAndTheBeeFliesOnlyWhenSheIsTapped) {
    look(6);
    for (auto& lotus : findAll<farm::Lotus>()) {
        auto state = [&] { return lotus->get<Animator>()->state(); };
        game.tap(lotus->position() + Vec2{0, 0.8f});
        game.wait(4);
        EXPECT_EQ(state(), "wait");
        game.tap(lotus->position() + Vec2{-0.8f, 0.2f});
        game.wait(0.5f);
        EXPECT_EQ(state(), "wait") << "the flower is open";
        game.tap(lotus->bee->get<Collider>()->bounds().middle());
        game.wait(0.5f);
        EXPECT_EQ(state(), "fly");
        game.wait(4);
        EXPECT_EQ(state(), "idle");
    }
}

TEST_F(FarmGarden, LetsEverybodyGoAgain) { takeEverybodyOut(); }

TEST_F(FarmGarden, HoldsWhateverAChildDoes) { playAtRandom(400); }

}  // namespace garden
