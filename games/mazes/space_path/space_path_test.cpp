/*
 * Plays the space maze by simulated touch and checks where each flight leads. A test opens the
 * scene, takes the running game out of it, draws lines from the astronaut and then reads the state
 * of that game. `thing` finds a target below the current level, `fly` draws a whole line and waits
 * for its outcome, and `open` loads the scene anew with a chosen saved level. A `Ref` to the game
 * turns empty when its scene goes, and the waits for a new scene rely on this.
 */
#include "games/mazes/space_path/space_path.h"

#include <gtest/gtest.h>

#include "core/drag/corner_play.h"
#include "core/game_manager/game_manager.h"
#include "engine/play.h"

namespace space_path {

// Takes the first collider whose name contains `kind`, and gives null if there is none. The
// callers use the result unchecked, so the level they open must have such an object.
Ref<Object> thing(const SpacePathGame& space, std::string_view kind) {
    for (auto& collider : space.level->allBelow<Collider>())
        if (collider->name().find(kind) != std::string::npos) return &collider->object();
    return nullptr;
}

// Without places this is a mere tap on the astronaut. The wait has two ways out, because a landing
// shows the end panel while other flights end with `isReady`.
void fly(Play& game, const std::vector<Vec2>& places) {
    auto& space = *game.first<SpacePathGame>();
    game.press(space.astronaut);
    for (Vec2 place : places) game.moveTo(place);
    game.lift();
    game.waitFor([&] { return space.isReady || space.endPanel->isShown(); }, 20);
}

TEST(SpacePath, PlaysThreeLevelsToItsReward) {
    Play game("SpacePath");
    // Places to fly by, one list for each level. The first is empty, so that line goes straight to
    // the earth, which is added last to a copy of the list.
    std::vector<Vec2> waysAround[] = {{}, {{0, 0.8f}}, {{1.5f, -3}, {4.4f, -1.2f}}};
    for (auto places : waysAround) {
        game.wait(0.5f);
        auto space = game.first<SpacePathGame>();
        places.push_back(thing(*space, "earth")->position());
        fly(game, places);
        EXPECT_TRUE(space->endPanel->isShown());
        EXPECT_EQ(space->starsCaught, 3);
        game.tap(space->buttonsPlace->position() + Vec2{1.6f, 0});  // too early
        // The third level leads to the reward instead of the buttons, so waiting for them to
        // unlock would be in vain.
        if (space->levelId == 2) break;
        game.waitFor([&] { return !space->areButtonsLocked; }, 10);
        game.tap(space->buttons->child(1)->child(0));
        game.waitFor([&] { return !space && game.first<SpacePathGame>(); });
    }
    game.waitFor("MiniGame", 10);
    // The saved level has moved on by three, while `played`, which is static and so outlives each
    // scene, is back at zero after the reward.
    EXPECT_EQ(GameManager::instance->gameData.currentLevelIndex, 3);
    EXPECT_EQ(SpacePathGame::played, 0);
}

/// A new visit to a level.
Ref<SpacePathGame> open(Play& game, int level) {
    // Without this the wait below could end at once with the old game, which is still there when
    // the new scene is asked for.
    auto before = game.first<SpacePathGame>();
    GameManager::instance->gameData.currentLevelIndex = level;
    openScene("SpacePath");
    game.waitFor([&] { return !before && game.first<SpacePathGame>(); });
    game.wait(0.5f);
    return game.first<SpacePathGame>();
}

// The line passes the stars in the order in which `allBelow` lists them and then goes to the
// earth. A level whose stars stand in an order that cannot be flown fails here.
TEST(SpacePath, EveryLevelLeadsFromStarToStarToTheEarth) {
    Play game("SpacePath");
    for (int level = 0; level < game.first<SpacePathGame>()->totalNumberOfLevels; level++) {
        auto space = open(game, level);
        std::vector<Vec2> places;
        for (auto& star : space->level->allBelow<StarBlink>()) places.push_back(star->position());
        int stars = static_cast<int>(places.size());
        places.push_back(thing(*space, "earth")->position());
        for (Vec2 place : space->drawingHand->way()) EXPECT_LT(std::abs(place.y), 3.7f) << "the hand leads out of the view";
        fly(game, places);
        EXPECT_TRUE(space->endPanel->isShown()) << level;
        EXPECT_EQ(space->starsCaught, stars) << level;
    }
}

TEST(SpacePath, TheAstronautStaysWithinReachAndIsShownAgain) {
    Play game("SpacePath");
    auto space = game.first<SpacePathGame>();
    expectNothingStaysBehindButtons(game, space->astronaut->collider, 8);
    // A pause cuts into the touch before the finger is lifted. The hand must still come back
    // within the six seconds that follow.
    game.press(space->astronaut);
    game::pause(true);
    game::pause(false);
    game.lift();
    game.wait(6);
    EXPECT_TRUE(space->drawingHand->object().isShown());

    setScreenWidth(2400);
    game.wait(0.1f);
    // He is put at x = 10 while the screen is 2400 wide. When it shrinks to 1440, he has to be
    // back inside the view within 0.4 seconds.
    space->astronaut->setPosition({10, 0});
    setScreenWidth(1440);
    game.wait(0.4f);
    EXPECT_TRUE(mainCamera()->view().holds(space->astronaut->position())) << "also when the phone is folded";
}

TEST(SpacePath, WhatIsInTheWayEndsTheFlight) {
    Play game("SpacePath");
    auto space = open(game, 2);
    Vec2 start = space->astronaut->position();
    fly(game, {});
    EXPECT_EQ(space->astronaut->position(), start) << "a tap leads nowhere";
    EXPECT_TRUE(space->drawingHand->object().isShown()) << "and the hand shows how to draw";

    auto meteor = thing(*space, "meteor");
    // The second flight starts where the first one was stopped, about 1.9 from the meteor, so it
    // also tries a line that begins close to the obstacle.
    for (int flight = 0; flight < 2; flight++) {
        fly(game, {meteor->position(), meteor->position() + Vec2{0, 2}});
        EXPECT_NEAR(distance(space->astronaut->position(), meteor->position()), 1.9f, 0.2f) << "nobody flies through a meteor";
        EXPECT_FALSE(space->drawn);
    }

    fly(game, {thing(*space, "black-hole")->position()});
    EXPECT_EQ(space->astronaut->position(), start);
    EXPECT_EQ(space->astronaut->object().localScale(), space->astronaut->fullSize);
    EXPECT_FALSE(space->endPanel->isShown());

    // At 0.7 he is far closer than the 1.9 or so at which a flight stops, and a way of more than
    // one point must still be found.
    space->astronaut->setPosition(meteor->position() + Vec2{0.7f, 0});
    EXPECT_GT(space->drawingHand->way().size(), 1) << "the hand also leads away from a meteor that has come too close";
}

TEST(SpacePath, ALineBeginsAtTheAstronaut) {
    Play game("SpacePath");
    auto& space = *game.first<SpacePathGame>();
    Vec2 start = space.astronaut->position();
    game.tap(start + Vec2{0.7f, 0});
    game.wait(0.05f);
    EXPECT_LT(distance(space.astronaut->position(), start), 0.3f) << "he flies, and does not leap, to a finger at his rim";
    game.waitFor([&] { return space.isReady; });
    EXPECT_TRUE(space.drawingHand->object().isShown()) << "it was a mere tap";
}

// The second bump is made by calling `contactBegan` directly while the pilot still shows the first
// one. Once the game is ready, a new flight starts, and `isReady` is checked twice: right after
// the start, and 0.4 seconds later, when something left over from either bump could have set it in
// mid-flight.
TEST(SpacePath, AFlightRightAfterTwoBumpsIsStoppedByWhatItMeets) {
    Play game("SpacePath");
    auto space = open(game, 2);
    auto& ball = *space->astronaut;
    auto meteor = thing(*space, "meteor");
    game.press(space->astronaut);
    game.moveTo(meteor);
    game.lift();
    game.waitFor([&] { return ball.pilot->state() == "hit"; }, 10);
    game.wait(0.3f);
    ball.contactBegan(*meteor->get<Collider>());  // thrown back from another one
    game.waitFor([&] { return space->isReady; });
    game.press(space->astronaut);
    game.moveTo(ball.startPlace);
    game.lift();
    EXPECT_FALSE(space->isReady);
    game.wait(0.4f);
    EXPECT_FALSE(space->isReady) << "or the ball flies through everything, the earth included";
}

TEST(SpacePath, WhoWaitsRightBesideTheEarthLandsOnItWithTheNextLine) {
    Play game("SpacePath");
    auto& space = *game.first<SpacePathGame>();
    // At 1.5 from the earth, waiting does not land him, and it takes a line. In the next test he
    // stands at 0.8, where a tap is enough.
    space.astronaut->setPosition(space.earth()->position() - Vec2{1.5f, 0});
    game.wait(0.1f);
    EXPECT_FALSE(space.endPanel->isShown());
    fly(game, {space.earth()->position()});
    EXPECT_TRUE(space.endPanel->isShown());
}

TEST(SpacePath, ATapOnWhoTouchesTheEarthLandsWithoutAHandOnTheWay) {
    Play game("SpacePath");
    auto& space = *game.first<SpacePathGame>();
    space.astronaut->setPosition(space.earth()->position() - Vec2{0.8f, 0});
    fly(game, {});
    EXPECT_TRUE(space.endPanel->isShown());
    EXPECT_FALSE(space.drawingHand->object().isShown()) << "there is nothing to draw any more";
}

TEST(SpacePath, WhoHasArrivedCanBeSentOnAtOnce) {
    Play game("SpacePath");
    auto& space = *game.first<SpacePathGame>();
    game.press(space.astronaut);
    game.moveTo(space.astronaut->startPlace + Vec2{0, 2});
    game.lift();
    // The wait ends as soon as the drawn line is gone, and `isReady` must be true by then, with no
    // further delay.
    game.waitFor([&] { return !space.drawn; });
    EXPECT_TRUE(space.isReady);
}

TEST(SpacePath, BeginsAgainAfterTheLastLevel) {
    Play game("SpacePath");
    int last = game.first<SpacePathGame>()->totalNumberOfLevels - 1;
    EXPECT_EQ(open(game, last + 1)->levelId, 0) << "saved by an app with more levels";
    auto space = open(game, last);
    EXPECT_EQ(space->levelId, last);
    space->playNext();
    EXPECT_EQ(GameManager::instance->gameData.currentLevelIndex, last) << "the buttons are not there yet";
    // Unlocked by hand, which spares flying through the last level. The same call that changed
    // nothing before now wraps the saved level round to 0.
    space->areButtonsLocked = false;
    space->playNext();
    EXPECT_EQ(GameManager::instance->gameData.currentLevelIndex, 0);
}

TEST(SpacePath, AnyChildCanPlayIt) { childPlays("SpacePath", 600); }

}  // namespace space_path
