#include "games/arcade/space_alien_catch/space_alien_catch.h"

#include <gtest/gtest.h>

#include <set>

#include "engine/play.h"

namespace space_alien_catch {

/// One that looks out and can be hooked, wanted or not.
Ref<Alien> waitForAlien(Play& play, bool isWanted) {
    auto& game = *play.first<SceneManagerSpaceAlien>();
    Ref<Alien> found;
    play.waitFor([&] {
        if (!game.isGameReset || game.isClicked) return false;
        for (auto& alien : play.all<Alien>())
            if (alien->isWaiting && alien->object().localPosition().y > -0.5f && (alien->kind == game.selectAlien) == isWanted)
                found = alien;
        return bool(found);
    });
    return found;
}

TEST(SpaceAlienCatch, PlaysToItsReward) {
    Play play("SpaceAlienCatch");
    auto& game = *play.first<SceneManagerSpaceAlien>();
    play.tap(Vec2{0, -4.5f});  // no saucer yet
    EXPECT_FALSE(game.currentSaucer);

    play.tap(waitForAlien(play, false));
    play.wait(1.2f);
    EXPECT_EQ(game.countAlien, 0);
    EXPECT_FALSE(game.isClicked) << "a miss costs a second";

    std::set<int> wanted;
    for (int saucer = 0; saucer < 3; saucer++) {
        std::set<std::string> hats;
        for (int seat = 0; seat < 5; seat++) {
            auto alien = waitForAlien(play, true);
            hats.insert(game.currentSaucer->wantedHat->picture.name());
            wanted.insert(alien->kind);
            if (saucer == 0) {
                play.tap(alien);
                play.tap(Vec2{alien->position().x, -1.5f});  // a hasty child
            } else if (saucer == 2) {
                play.press(alien);
                play.wait(0.8f);  // the saucer comes
                play.lift();
                play.wait(0.1f);
                if (game.countAlien == seat) {  // it has leapt away
                    seat--;
                    continue;
                }
            } else {
                Vec2 place = alien->position();
                play.press(alien);
                play.wait(0.6f);
                play.moveTo(place + Vec2{0, 1});
                play.wait(0.5f);
                play.moveTo(place + Vec2{place.x > 0 ? -1.f : 1.f, 2});
                play.wait(0.5f);
                EXPECT_GT(alien->position().y, place.y + 0.5f) << "it hangs where the finger is";
                play.moveTo(game.currentSaucer->position());
                play.lift();
            }
            EXPECT_EQ(game.countAlien, seat + 1);
        }
        EXPECT_EQ(hats.size(), 5) << "and each time in another hat";
        play.waitFor([&] { return game.ufoEndPos[saucer]->allBelow<Alien>().size() == 5; }, 8);
    }
    EXPECT_EQ(wanted.size(), 3) << "each saucer wants another kind";
    play.waitFor([&] { return game.isGiantShy; }, 6);
    float hidden = game.giant->position().y;
    while (game.isGiantShy) {
        play.tap(Vec2{0, 0});
        play.wait(0.6f);
    }
    EXPECT_GT(game.giant->position().y, hidden + 2);
    play.waitFor("MiniGame", 15);
}

TEST(SpaceAlienCatch, AnyChildCanPlayIt) { childPlays("SpaceAlienCatch", 400); }

}  // namespace space_alien_catch
