#include "games/kitchen/pond_animals/pond_animals.h"

#include <gtest/gtest.h>

#include "core/game_frame/last_touches.h"
#include "core/game_manager/game_manager.h"

namespace pond_animals {

using Pond = SceneManagerFindHiddenAnimalInPond;

/// Waits until something of a kind has come up and can be touched.
Ref<PondPlace> nextOne(Play& game, bool isFish, bool isPrefab = false) {
    Ref<PondPlace> found;
    while (!found || !found->objCollider->isOn()) {  // it may dive again at once
        found = nullptr;
        game.waitFor([&] {
            for (auto& place : game.all<PondPlace>())
                if (place->objCollider->isOn() && place->isFish == isFish && place->isPrefab == isPrefab &&
                    (!found || place->sp->picture == game.first<Pond>()->wish))
                    found = place;
            return bool(found);
        });
        game.wait(0.4f);
    }
    return found;
}

/// Something that does not belong into a bucket, if there is any.
Ref<PondPlace> thingInReach(Play& game) {
    auto places = game.all<PondPlace>();
    auto thing =
        std::ranges::find_if(places, [](auto& one) { return one->objCollider->isOn() && !one->isFish && !one->isPrefab; });
    return thing == places.end() ? nullptr : *thing;
}

/// Slowly, from place to place, as long as the finger is down.
void pullAlong(Play& game, const std::vector<Vec2>& way) {
    constexpr int steps = 6;
    for (size_t i = 1; i < way.size(); i++)
        for (int step = 1; step <= steps; step++) game.moveTo(mix(way[i - 1], way[i], static_cast<float>(step) / steps));
}

TEST(PondAnimals, PlaysToItsReward) {
    Play game("PondAnimals");
    auto& pond = *game.first<Pond>();
    game.tap(Vec2{0, -3});  // an impatient child taps the water before anything is there
    game.tap(pond.bunny);

    int thrownBack = 0;
    for (int caught = 1; caught <= 6; caught++) {
        auto boot = thingInReach(game);
        if (!boot && caught == 5 && thrownBack == 0) boot = nextOne(game, false);
        if (boot && thrownBack < 2) {
            auto head = pond.bareHead();  // a tablet shows none
            game.tap(boot);
            EXPECT_FALSE(boot->objCollider->isOn()) << "it is on its way";
            game.wait(4.2f);
            EXPECT_EQ(pond.fishCount, caught - 1) << "the bucket throws it back";
            EXPECT_TRUE(!head || !head->children().empty()) << "and somebody wears it";
            thrownBack++;
        }
        auto fish = nextOne(game, true);
        if (caught % 2 || caught > 3) {
            Vec2 from = fish->position(), pier = pond.bunny->position();
            game.press(fish);
            Vec2 up = from + Vec2{0, 1.2f};
            pullAlong(game, caught > 3 ? std::vector<Vec2>{from, up, {-from.x, up.y}} : std::vector<Vec2>{from, up});
            EXPECT_TRUE(fish->isHooked);
            EXPECT_EQ(pond.bunny->position() != pier, caught > 3) << "a strong one pulls Dovar off the pier";
            game.lift();
        } else {
            game.tap(fish);
        }
        game.wait(0.9f);
        EXPECT_EQ(pond.fishCount, caught - 1) << "it counts when it is in the bucket";
        game.wait(0.2f);
        EXPECT_FLOAT_EQ(pond.fillBar->fill, static_cast<float>(caught) / 10);
    }
    while (pond.fishCount < 9) {
        auto fish = nextOne(game, true);
        game.wait(0.8f);
        if (!fish->objCollider->isOn()) continue;
        std::vector<Vec2> way{fish->position()};
        int before = pond.fishCount;
        game.press(fish);
        for (auto& other : game.all<PondPlace>())
            if (other != fish && other->isFishInReach()) way.push_back(other->position());
        way.push_back({-1, 0});
        pullAlong(game, way);
        auto onLine = std::ranges::count_if(game.all<PondPlace>(), &PondPlace::isHooked);
        game.lift();
        game.wait(2.2f);
        EXPECT_EQ(pond.fishCount, before + onLine) << "all that hang on the line, and no more than nine";
    }
    game.waitFor([&] { return pond.hugeFish->get<Collider>()->isOn(); }, 4);
    for (int pull = 0; pull < 4; pull++) {
        EXPECT_EQ(pond.fishCount, 9) << "it takes all of them";
        game.tap(pond.hugeFish);
        game.wait(0.7f);
    }
    game.waitFor([] { return bool(GameManager::instance->disableClickOnScreen); }, 3);
    touchAll(game, 0.5f);
    game.wait(1.5f);
    EXPECT_EQ(pond.bucket->children().size(), 2) << "all are back in the pond";
    EXPECT_EQ(pond.bunny->object().parent(), Ref<Object>(pond.hugeFish)) << "and Dovar rides the last one";
    game.waitFor("MiniGame", 6);
}

TEST(PondAnimals, TheFishThatDovarWishesForIsThereAndBringsAnotherWish) {
    Play game("PondAnimals");
    auto& pond = *game.first<Pond>();
    for (int wishes = 0; wishes < 3; wishes++) {
        Picture wish = pond.wish;
        Ref<PondPlace> fish;
        while (!fish || fish->sp->picture != wish) fish = nextOne(game, true);
        auto isWished = [&](auto& place) { return place->isFish && place->sp->picture == wish; };
        if (std::ranges::count_if(game.all<PondPlace>(), isWished) == 1) {
            EXPECT_EQ(pond.nextFish(*fish), wish) << "if it dives it comes up again";
        }
        game.tap(fish);
        game.wait(1.2f);
        EXPECT_NE(pond.wish, wish);
    }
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
    for (auto& item : std::vector(pond.itemPrefab)) {
        pond.itemPrefab = {item, item, item, item};
        game.wait(12);  // all that came up earlier has dived
        auto place = nextOne(game, false, true);
        auto surprise = place->previousObjectItem;
        EXPECT_EQ(surprise->name(), item->name());
        game.tap(place);
        game.wait(3.9f);
        EXPECT_TRUE(surprise) << "it has time for its show";
        game.waitFor([&] { return !surprise; }, 1);
    }
    EXPECT_EQ(pond.fishCount, 0);
}

TEST(PondAnimals, AnyChildCanPlayIt) { childPlays("PondAnimals", 600); }

}  // namespace pond_animals
