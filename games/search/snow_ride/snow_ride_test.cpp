#include "games/search/snow_ride/snow_ride.h"

#include <gtest/gtest.h>

#include "engine/camera.h"
#include "engine/play.h"

namespace snow_ride {

using Game = SnowRideGame;

void dropNowhere(Play& play, Ref<Object> thing) {
    play.waitFor([&] { return thing->get<Collider>()->isOn(); }, 3);
    Vec2 home = thing->position();
    play.drag(thing, home + Vec2{0.3f, 1.5f});
    play.waitFor([&] { return thing->get<Collider>()->isOn(); }, 3);
    EXPECT_LT(distance(thing->position(), home), 0.01f) << "it comes back to its panel";
}

/// As far as the ride.
void repair(Play& play, Game& game) {
    play.waitFor([&] { return game.step == game.patching; }, 10);
    dropNowhere(play, game.patches[0]);
    for (size_t i = 0; i < game.patches.size(); i++) play.drag(game.patches[i], game.holes[i]->position());
    play.waitFor([&] { return game.step == game.nailing; }, 3);
    while (game.step == game.nailing) {
        play.tap(game.hammer);
        play.wait(1);
    }
    play.tap(game.colourTabs->child(0));
    auto stroke = [&](Vec2 from, Vec2 to) {
        play.press(game.brush);
        play.moveTo(from);
        for (float way = 0; way <= 1; way += 0.05f) play.moveTo(mix(from, to, way));
        play.lift();
        play.wait(0.6f);
    };
    stroke({-4.8f, 0.8f}, {-4, 0.7f});
    EXPECT_FALSE(game.arrow->isShown()) << "a dab is not enough";
    play.tap(game.colourTabs->child(3));
    stroke({-4.8f, 0.7f}, {4.8f, -1.2f});
    stroke({-4.8f, 0}, {4.8f, -1.9f});
    ASSERT_TRUE(game.arrow->isShown()) << game.surface->covered;
    play.tap(game.arrow);
    play.waitFor([&] { return game.canRide; }, 5);
}

TEST(SnowRide, PlaysToItsReward) {
    Play play("SnowRide");
    auto& game = *play.first<Game>();
    repair(play, game);
    EXPECT_EQ(game.sledge->course->paints.size(), 2u) << "the track has both colours";
    for (size_t ball = 0; ball <= game.snowBalls.size(); ball++) {
        play.waitFor([&] { return game.canRide; }, 8);
        play.wait(0.7f);
        play.press(game.speedButton->child(0));
        play.waitFor([&] { return !game.canRide; }, 8);
        play.lift();
        if (ball == game.snowBalls.size()) break;
        play.wait(1);
        if (ball == 0) dropNowhere(play, play.first<Toy>());
        for (auto& hollow : game.snowBalls[ball]->hollows)
            for (auto& toy : play.all<Toy>())
                if (toy->get<Sprite>()->picture == hollow->toyPicture) play.drag(toy, hollow);
        EXPECT_EQ(game.toysPlaced, 3 * (static_cast<int>(ball) + 1));
    }
    for (auto& cloth : game.garments) EXPECT_TRUE(cloth->get<WarmGarment>()->wornThere->picture) << "dressed for the snow";
    EXPECT_EQ(game.progress->fill, 1);
    play.waitFor("MiniGame", 15);
}

TEST(SnowRide, WhoFliesArrivesAndWhoRestsCanGoOn) {
    Play play("SnowRide");
    auto& game = *play.first<Game>();
    play.wait(6);
    game.canRide = true;
    for (Vec2 leap : game.sledge->course->leaps) {
        game.sledge->place(leap.x + 0.01f);
        game.sledge->velocity = 0;
        play.waitFor([&] { return game.sledge->position().x > leap.y; }, 3);
    }
}

TEST(SnowRide, AThumbThatStaysWhereTheButtonWasLetsTheOtherHandPlay) {
    Play play("SnowRide");
    auto& game = *play.first<Game>();
    repair(play, game);
    play.wait(0.7f);
    play.press(game.speedButton->child(0));
    play.waitFor([&] { return game.step == game.playing; }, 8);
    play.wait(1);
    auto toy = play.first<Toy>();
    input::fingerDown(1, mainCamera()->toScreen(toy->position()));
    play.wait(0.1f);
    EXPECT_TRUE(toy->isDragged);
}

TEST(SnowRide, AFingerThatIsThereBeforeTheButtonPushesToo) {
    Play play("SnowRide");
    auto& game = *play.first<Game>();
    play.wait(6);
    game.rideOn();
    play.wait(0.7f);
    Vec2 place = mainCamera()->toScreen(game.speedButton->child(0)->position());
    game.speedButton->hide();
    input::fingerDown(0, place);
    play.wait(0.1f);
    game.speedButton->show();
    play.wait(0.1f);
    EXPECT_TRUE(game.sledge->isPushed);
    play.lift();
    play.wait(0.1f);
    EXPECT_FALSE(game.sledge->isPushed);
}

TEST(SnowRide, AnyChildCanPlayIt) { childPlays("SnowRide", 600); }

}  // namespace snow_ride
