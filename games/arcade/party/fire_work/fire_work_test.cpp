/*
 * Plays the whole evening in one long test, since each stage begins only when the one before is
 * done: pairs of rockets burst until the last friend is down, two drawings go up, more bursts
 * bring the largest rocket, and a double tap leads to the menu. Two short tests cover the hint for
 * an idle child and free play.
 */
#include "games/arcade/party/fire_work/fire_work.h"

#include <gtest/gtest.h>

#include <cmath>

#include "core/back/back_button.h"
#include "engine/camera.h"
#include "engine/play.h"

namespace fire_work {

TEST(FireWork, PlaysWithAllFingersAndLeadsBackToThePets) {
    Play play("FireWork");
    auto& game = *play.first<FireWorkManager>();
    std::vector<Ref<Rocket>> haveBurst;
    Rocket::onBlast.listen(&*game.pet, [&](Ref<Rocket> rocket) {
        EXPECT_EQ(std::ranges::count(haveBurst, rocket), 0) << "none bursts twice";
        haveBurst.push_back(rocket);
    });
    // Waits for two rockets well inside the view and touches both at once. It also returns,
    // without a touch, when the largest rocket waits for a finger: launching has stopped by then,
    // and no second rocket would come.
    auto burstTwo = [&] {
        std::vector<Ref<Rocket>> reachable;
        play.waitFor([&] {
            reachable.clear();
            for (auto& rocket : play.all<Rocket>())
                if (Vec2 at = rocket->position(); at.y > 0 && at.y < 3 && std::abs(at.x) < mainCamera()->view().max.x - 1)
                    reachable.push_back(rocket);
            return reachable.size() >= 2 || !play.first<TouchEach>()->waiting().empty();
        });
        if (reachable.size() < 2) return;
        for (int finger : {0, 1}) input::fingerDown(finger + 1, mainCamera()->toScreen(reachable[finger]->position()));
        play.wait(0.1f);
        // Once a friend is shown, comeDown makes the pet play "happy", so the gasp is certain only
        // before that.
        if (!game.friends.front()->isShown()) {
            EXPECT_EQ(game.pet->get<Animator>()->state(), "gasp");
        }
        for (int finger : {0, 1}) input::fingerUp(finger + 1);
        play.wait(0.5f);
    };
    for (int time = 0; !game.friends.back()->isShown(); time++) {
        ASSERT_LT(time, 20);
        burstTwo();
    }
    play.waitFor([&] { return game.isDrawing; }, 8);
    // If this finger counted as drawing, it would set the rest time in followFinger back to 0 in
    // each frame, and the pause of 0.8 seconds that ends a line would not come.
    input::fingerDown(7, mainCamera()->toScreen({4, -3}));  // the other hand rests on the glass meanwhile
    for (int corners : {2, 5}) {                            // a wave, and a star
        play.wait(3);                                       // it thinks first
        // Turns of 144 degrees join every second corner of a pentagon; corner 5 is at 720 degrees,
        // on corner 0 again, which closes the star.
        auto corner = [&](int i) { return Vec2{0, 1} + turned({0, 2.2f}, 144.f * static_cast<float>(i)); };
        play.press(corners == 5 ? corner(0) : Vec2{-5, 1});
        for (int i = 1; i <= 20; i++) {
            Vec2 wave{-5 + 0.5f * static_cast<float>(i), 1 + 1.5f * std::sin(static_cast<float>(i) * 0.6f)};
            // Four moves make one stroke of the star: i = 1 is a quarter of the way from corner 0
            // to 1, i = 4 is on corner 1, i = 20 on corner 5. Steps of both shapes stay below 1.2,
            // beyond which fitted would take the finger as lifted.
            play.moveTo(corners == 5 ? mix(corner((i - 1) / 4), corner((i - 1) / 4 + 1), static_cast<float>((i - 1) % 4 + 1) / 4)
                                     : wave);
        }
        play.lift();
        play.waitFor([&] { return play.all<SparkPicture>().size() >= 2; }, 5);
        play.wait(4);
    }
    input::fingerUp(7);
    while (play.first<TouchEach>()->waiting().empty()) burstTwo();  // into what was drawn
    play.tap(game.largest);
    play.waitFor([&] { return !game.largest->isShown(); }, 3);
    // The drawings follow the pet after 0.5 and 1 second. The six taps below then still fall into
    // the 7 seconds of gold rain.
    play.wait(2.5f);
    EXPECT_GE(play.all<SparkPicture>().size(), 3u) << "the pet between the drawings";
    for (float x : {-4.5f, 4.5f, -5.f, 3.f, -3.5f, 5.f}) {
        play.tap(Vec2{x, x < 0 ? 3.5f : 0.f});
        play.wait(0.7f);
    }

    auto back = play.first<DoubleTapToBack>();
    play.tap(back);
    play.tap(back);
    play.waitFor("Menu");
}

TEST(FireWork, AHandShowsARocketWhenNobodyPlays) {
    Play play("FireWork");
    // The hand needs 5 seconds without play and then a rocket at the right height, hence the long
    // wait.
    play.waitFor([&] { return play.first<FireWorkManager>()->pointer->isActive(); }, 15);
}

TEST(FireWork, AnyChildCanPlayIt) { childPlays("FireWork", 300); }

}  // namespace fire_work
