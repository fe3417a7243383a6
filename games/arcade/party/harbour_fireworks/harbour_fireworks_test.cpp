/*
 * Touches rockets in pairs with two fingers for twelve rounds, counting the bursts and the rounds
 * in which the pet gasps. A second test lets a simulated child play.
 */
#include "games/arcade/party/harbour_fireworks/harbour_fireworks.h"

#include <gtest/gtest.h>

#include "engine/camera.h"
#include "engine/play.h"

namespace harbour_fireworks {

TEST(FireWork, PlaysWithAllFingersWhileThePetLooksOn) {
    Play play("FireWork");
    play.waitFor([&] { return play.first<HarbourFireworks>()->help->isShown(); }, 15);

    int bursts = 0, gasps = 0;
    Rocket::onBurst.listen(play.first<HarbourFireworks>().get(), [&](Ref<Rocket>) { bursts++; });
    for (int time = 0; time < 12; time++) {
        std::vector<Ref<Rocket>> reachable;
        play.waitFor([&] {
            // Collected afresh on each poll, since a rocket found earlier may have left the
            // reachable part of the sky.
            reachable.clear();
            for (auto& rocket : play.all<Rocket>())
                if (Vec2 at = rocket->position(); at.y > 0 && at.y < 3 && std::abs(at.x) < 4) reachable.push_back(rocket);
            return reachable.size() >= 2;
        });
        for (int finger : {0, 1}) input::fingerDown(finger + 1, mainCamera()->toScreen(reachable[finger]->position()));
        play.wait(0.1f);
        // Adds 1 if the pet gasps at this moment, so a round counts once at most.
        gasps += play.first<HarbourFireworks>()->pet->plays("gasp");
        for (int finger : {0, 1}) input::fingerUp(finger + 1);
        play.wait(0.5f);
    }
    // Twelve rounds with two fingers are 24 touches, which leaves room for four misses.
    EXPECT_GE(bursts, 20);
    EXPECT_GE(gasps, 9) << "it takes a breath in between";
}

TEST(FireWork, AnyChildCanPlayIt) { childPlays("FireWork", 300); }

}  // namespace harbour_fireworks
