#include "games/arcade/space_alien_catch/space_alien_catch.h"

#include <gtest/gtest.h>

#include <set>

#include "engine/camera.h"
#include "engine/play.h"
#include "engine/touch.h"

namespace space_alien_catch {

/// One that looks out and can be hooked, wanted or not.
Ref<Alien> waitForAlien(Play& play, bool isWanted) {
    auto& game = *play.first<SpaceAlienCatchGame>();
    Ref<Alien> found;
    play.waitFor([&] {
        if (!game.isCollecting || game.isRopeBusy) return false;
        for (auto& alien : play.all<Alien>())
            if (alien->isWaiting && alien->object().localPosition().y > -0.5f && (alien->kind == game.wanted) == isWanted)
                found = alien;
        return bool(found);
    });
    return found;
}

TEST(SpaceAlienCatch, PlaysToItsReward) {
    Play play("SpaceAlienCatch");
    auto& game = *play.first<SpaceAlienCatchGame>();
    play.tap(Vec2{0, -4.5f});  // no saucer yet
    EXPECT_FALSE(game.saucer);

    play.tap(waitForAlien(play, false));
    play.wait(1.2f);
    EXPECT_EQ(game.passengers, 0);
    EXPECT_FALSE(game.isRopeBusy) << "a miss costs a second";

    std::set<int> wanted;
    for (int saucer = 0; saucer < 3; saucer++) {
        for (int seat = 0; seat < 5; seat++) {
            auto alien = waitForAlien(play, true);
            wanted.insert(alien->kind);
            play.tap(alien);
            play.tap(Vec2{alien->position().x, -1.5f});  // a hasty child
            EXPECT_EQ(game.passengers, seat + 1);
            play.wait(1.1f);
            EXPECT_EQ(game.isRopeBusy, seat == 4) << "the rope is free as soon as it is back";
        }
        play.waitFor([&] { return game.parkingPlaces[saucer]->allBelow<Alien>().size() == 5; }, 8);
    }
    EXPECT_EQ(wanted.size(), 3) << "each saucer wants another kind";
    play.waitFor("MiniGame", 15);
}

TEST(SpaceAlienCatch, AnAlienThatTheHandShowsSinksLikeAllOthers) {
    Play play("SpaceAlienCatch");
    auto& game = *play.first<SpaceAlienCatchGame>();
    play.waitFor([&] { return game.help->isShown(); }, 20);
    play.waitFor([&] { return !game.help->isShown(); }, 4.2f);
}

TEST(SpaceAlienCatch, AWholeHandOnTheRightAlienCatchesIt) {
    Play play("SpaceAlienCatch");
    auto& game = *play.first<SpaceAlienCatchGame>();
    Vec2 alien = mainCamera()->toScreen(waitForAlien(play, true)->get<Collider>()->bounds().middle());
    int finger = 0;
    for (Vec2 beside : {Vec2{-170, -100}, Vec2{170, -100}, Vec2{}}) {
        input::fingerDown(finger++, alien + beside);
        play.wait(0.03f);
    }
    EXPECT_EQ(game.passengers, 1);
}

TEST(SpaceAlienCatch, AnyChildCanPlayIt) { childPlays("SpaceAlienCatch", 400); }

}  // namespace space_alien_catch
