#include "games/kitchen/pond_animals/pond_animals.h"

#include <gtest/gtest.h>

#include <algorithm>

#include "core/game_manager/game_manager.h"
#include "core/scene_components/taps.h"
#include "engine/animator.h"
#include "engine/play.h"

namespace pond_animals {

using Pond = PondAnimalsGame;

/// Waits until something of a kind has come up and can be touched.
Ref<PondPlace> nextOne(Play& game, bool isFish, bool isSurprise = false) {
    Ref<PondPlace> found;
    game.waitFor([&] {
        for (auto& place : game.all<PondPlace>())
            if (place->collider->isOn() && place->isFish == isFish && place->isSurprise == isSurprise) found = place;
        return bool(found);
    });
    game.wait(0.4f);
    return found;
}

TEST(PondAnimals, PlaysToItsReward) {
    Play game("PondAnimals");
    auto& pond = *game.first<Pond>();
    game.tap(Vec2{0, -3});  // an impatient child taps the water before anything is there
    game.tap(pond.angler);

    auto boot = nextOne(game, false);
    game.tap(boot);
    EXPECT_FALSE(boot->collider->isOn()) << "it is on its way";
    game.wait(4.2f);
    EXPECT_EQ(pond.fishCount, 0) << "the bucket throws it back";

    for (int caught = 1; caught <= 10; caught++) {
        game.tap(nextOne(game, true));
        game.wait(0.9f);
        EXPECT_EQ(pond.fishCount, caught - 1) << "it counts when it is in the bucket";
        game.wait(0.2f);
        EXPECT_FLOAT_EQ(pond.fillBar->fill, static_cast<float>(caught) / 10);
    }
    EXPECT_TRUE(GameManager::instance->worldLock);
    game.tap(pond.angler);
    EXPECT_EQ(pond.angler->figure->state(), "giggle") << "he answers at any time";
    game.wait(4);
    EXPECT_EQ(pond.bucket->children().size(), 2) << "all are back in the pond";
    EXPECT_LT(pond.angler->position().y, -2) << "and Dovar with them";
    game.waitFor("MiniGame", 6);
}

TEST(PondAnimals, AFishCountsAlsoIfTheWorldIsLockedWhenItArrives) {
    Play game("PondAnimals");
    auto& pond = *game.first<Pond>();
    game.tap(nextOne(game, true));
    InputLock::Hold message(GameManager::instance->worldLock);
    game.wait(1.1f);
    EXPECT_EQ(pond.fishCount, 1);
}

TEST(PondAnimals, OnlyTenFishCountWhenMoreAreOnTheirWay) {
    Play game("PondAnimals");
    auto& pond = *game.first<Pond>();
    pond.fishCount = Pond::enough - 1;
    auto isFish = [](auto& place) { return place->isFishInReach(); };
    game.waitFor([&] { return std::ranges::count_if(game.all<PondPlace>(), isFish) > 1; });
    for (auto& place : game.all<PondPlace>())
        if (isFish(place)) place->pressed();
    game.wait(3);
    EXPECT_EQ(pond.fishCount, Pond::enough);
}

TEST(PondAnimals, TheHandFindsAFishWheneverTheChildStandsStill) {
    Play game("PondAnimals");
    auto& pond = *game.first<Pond>();
    game.tap(nextOne(game, true));
    game.wait(4);
    EXPECT_FALSE(pond.help->isShown());
    game.waitFor([&] { return pond.help->isShown(); }, 15);
}

TEST(PondAnimals, SurprisesPlayWhereTheyAreAndDive) {
    Play game("PondAnimals");
    auto& pond = *game.first<Pond>();
    for (auto& item : std::vector(pond.surprises)) {
        pond.surprises = {item, item, item, item};
        game.wait(12);  // all that came up earlier has dived
        auto place = nextOne(game, false, true);
        auto surprise = place->surprise;
        EXPECT_EQ(surprise->name(), item->name);
        game.tap(place);
        game.wait(3.9f);
        EXPECT_TRUE(surprise) << "it has time for its show";
        game.waitFor([&] { return !surprise; }, 1);
    }
    EXPECT_EQ(pond.fishCount, 0);
}

TEST(PondAnimals, ADuckFloatsOnAfterATap) {
    Play game("PondAnimals");
    auto duck = findObject("Ducks")->child("Duck");
    for (int taps = 0; taps < 3; taps++) {
        duck->get<PlayfulFigure>()->pressed();
        EXPECT_EQ(duck->get<Animator>()->state(), "hop");
        game.wait(0.3f);
    }
    game.wait(1);
    EXPECT_EQ(duck->get<Animator>()->state(), "float");
}

TEST(PondAnimals, AnyChildCanPlayIt) { childPlays("PondAnimals", 600); }

}  // namespace pond_animals
