#include "games/matching/merry_go_round/merry_go_round.h"

#include <gtest/gtest.h>

#include "core/game_manager/game_manager.h"
#include "engine/play.h"
#include "engine/test_sight.h"

namespace merry_go_round {

/// Horses pass behind each other: waits until the one that the child wants lies on top, or does not.
Ref<Horse> horseFor(Play& game, Ref<Rider> animal, bool isOnTop) {
    Ref<Horse> found;
    game.waitFor([&] {
        for (auto& horse : game.all<Horse>()) {
            if (horse->plumes->colour != animal->shirt->colour) continue;
            auto under = collidersAt(horse->get<Box>()->bounds().middle());
            if (!under.empty() && (under[0]->get<Horse>() == horse) == isOnTop) found = horse;
        }
        return found != nullptr;
    });
    return found;
}

/// One of another colour that has no other near it.
Ref<Horse> wrongHorse(Play& game, Ref<Rider> animal) {
    Ref<Horse> found;
    game.waitFor([&] {
        for (auto& horse : game.all<Horse>())
            if (horse->get<Box>() && horse->plumes->colour != animal->shirt->colour &&
                collidersInBox(horse->get<Box>()->bounds().middle(), {1, 2}).size() == 1)
                found = horse;
        return found != nullptr;
    });
    return found;
}

void seat(Play& game, Ref<Rider> animal, Ref<Horse> horse) {
    game.press(animal);
    game.moveTo(horse->get<Box>()->bounds().middle());
    game.lift();
}

TEST(MerryGoRound, PlaysToItsReward) {
    Play game("MerryGoRound");
    auto& fair = *game.first<MerryGoRoundGame>();
    EXPECT_GT(leastDifference(fair.colours), toldApart);
    game.tap(Vec2{-1, -1});  // an impatient child taps the ride that still stands
    EXPECT_EQ(fair.ride->speed, 0);

    for (int i = 0; i < 4; i++) {
        auto animal = fair.riders[i];
        game.waitFor([&] { return animal->get<Box>()->isOn(); });
        if (i == 1) {
            Vec2 home = animal->position();
            seat(game, animal, wrongHorse(game, animal));
            game.waitFor([&] { return !animal->isMoving && distance(animal->position(), home) < 0.001f; }, 3);
            EXPECT_EQ(fair.seated, 1) << "no horse takes a rider of another colour";
        }
        seat(game, animal, horseFor(game, animal, i != 0));  // the first one's horse is half hidden behind another
        EXPECT_EQ(fair.seated, i + 1);
    }
    game.waitFor("MiniGame");
}

TEST(MerryGoRound, AWrongHorseRefusesTheRiderAlsoBeforeTheRightOne) {
    Play game("MerryGoRound");
    auto& fair = *game.first<MerryGoRoundGame>();
    auto animal = fair.riders[0];
    game.waitFor([&] { return animal->get<Box>()->isOn(); });
    auto own = horseFor(game, animal, false);
    seat(game, animal, collidersAt(own->get<Box>()->bounds().middle())[0]->get<Horse>());
    EXPECT_EQ(fair.seated, 0);
}

TEST(MerryGoRound, AnyChildCanPlayIt) { childPlays("MerryGoRound", 600); }

}  // namespace merry_go_round
