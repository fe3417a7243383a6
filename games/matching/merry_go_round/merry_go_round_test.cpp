#include "games/matching/merry_go_round/merry_go_round.h"

#include <gtest/gtest.h>

#include "engine/play.h"

namespace merry_go_round {

/// The horse that the child wants, or one apart from it; it may be half hidden, but does not just turn round.
Ref<Horse> horseFor(Play& game, Ref<Rider> animal, bool fits) {
    constexpr float apart = 3;
    auto horses = game.all<Horse>();
    auto own = *std::ranges::find(horses, animal->shirtColour->colour, [](auto& horse) { return horse->horseColour->colour; });
    Ref<Horse> found;
    game.waitFor([&] {
        for (auto& horse : horses)
            if ((fits ? horse == own : distance(horse->position(), own->position()) > apart) && horse->get<Box>() &&
                horse->get<Box>()->bounds().size().x > 1.5f)
                return found = horse, true;
        return false;
    });
    return found;
}

void seat(Play& game, Ref<Rider> animal, bool fits = true) {
    auto horse = horseFor(game, animal, fits);
    game.press(animal);
    game.moveTo(horse->get<Box>()->bounds().middle());
    game.lift();
}

void swing(Play& game) {
    game.press(Vec2{-2.5f, -1});
    game.moveTo(Vec2{2, -1});
    game.lift();
    game.wait(0.5f);
}

TEST(MerryGoRound, PlaysToItsReward) {
    Play game("MerryGoRound");
    auto& ride = *game.first<SceneManagerMerryGoRound>();
    game.tap(Vec2{-1, -1});  // an impatient child taps the ride that still stands
    EXPECT_EQ(ride.merryGoRound->speed, 0);

    for (int i = 0; i < 4; i++) {
        auto animal = ride.allAnimals[i];
        game.waitFor([&] { return animal->get<Box>()->isOn(); });
        if (i == 1) {
            Vec2 home = animal->position();
            seat(game, animal, false);
            game.waitFor([&] { return !animal->isMoving && distance(animal->position(), home) < 0.001f; }, 3);
            EXPECT_EQ(ride.totalAnimalMatch, 1) << "no horse takes a rider of another colour";
        }
        seat(game, animal);
        EXPECT_EQ(ride.totalAnimalMatch, i + 1);
    }
    game.waitFor([&] { return ride.roofGuest->isInvited; });
    game.wait(1);
    game.drag(ride.roofGuest, Vec2{0, 0});
    EXPECT_TRUE(ride.roofGuest->isDropped);
    float ground = ride.fair->position().y;
    for (int i = 0; i < 20 && ride.fair->position().y > ground - 13.9f; i++) swing(game);
    EXPECT_LT(ride.fair->position().y, ground - 13.9f) << "the child turns it so fast that it flies";
    game.waitFor("MiniGame");
}

TEST(MerryGoRound, AnyChildCanPlayIt) { childPlays("MerryGoRound", 600); }

}  // namespace merry_go_round
