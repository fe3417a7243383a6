/*
 * Plays the sushi bar scene with simulated touches and checks what guests, dishes and lanterns do.
 * The fixture opens the scene for each test, and bar refers to the game object found in it. A test
 * usually lets the game reach the point where guests can be served, then finds a dish riding
 * within reach and presses, drags or drops it. What happens next is read from the guest's
 * animation, the counters or the dish itself.
 */
#include "games/halloween/spooky_sushi_bar/spooky_sushi_bar.h"

#include <gtest/gtest.h>

#include "core/game_manager/game_manager.h"
#include "engine/play.h"

namespace spooky_sushi_bar {

struct SpookySushiBar : testing::Test {
    Play game{"SpookySushiBar"};
    SpookySushiBarGame& bar = *game.first<SpookySushiBarGame>();

    void waitForOrders() {
        game.waitFor([&] { return bar.canServe; }, 20);
    }
    /// A dish within reach that a guest wants, or does not want.
    Ref<Dish> dishFor(int guest, bool isWanted = true) {
        Ref<Dish> found;
        game.waitFor([&] {
            for (auto& one : game.all<Dish>())
                if (one->isRiding() && std::abs(one->position().x) < 5.5f &&
                    bar.wants(guest, one->get<Sprite>()->picture) == isWanted)
                    found = one;
            return found && !GameManager::instance->worldLock;
        });
        return found;
    }
    /// As the hand shows it.
    void serveAll() {
        waitForOrders();
        // The helping hand is asked for each move, so this loop needs no knowledge of the orders.
        // It ends when serving closes, which is why a test can check the round number straight
        // afterwards.
        while (bar.canServe) {
            HelpingHand::Move move;
            game.waitFor([&] { return bool((move = bar.help->next()).thing); });
            Vec2 place = move.goal->position();
            if (bar.round == 3) place.y = bar.clouds[0]->position().y;  // some put it into the thought
            game.drag(move.thing, place);
        }
    }
};

TEST_F(SpookySushiBar, PlaysToItsReward) {
    game.tap(Vec2{0, -3.4f});  // the belt is still empty
    waitForOrders();
    auto unwanted = dishFor(1, false);
    game.drag(unwanted, bar.guestAt[1]->mouth->position());
    EXPECT_EQ(bar.guestAt[1]->get<Animator>()->state(), "sad");
    EXPECT_EQ(bar.servedCount[1], 0);
    game.wait(3);
    EXPECT_FALSE(unwanted) << "it has fallen off";

    for (int round = 1; round <= 4; round++) {
        serveAll();
        EXPECT_EQ(bar.round, round);
    }
    for (auto& lanterns : bar.lanterns)
        for (int round = 0; round < 4; round++) EXPECT_EQ(lanterns[round]->picture, bar.litLanterns[round]);
    game.waitFor([&] { return bar.guestAt[1]->position().y < -6; }, 6);
    EXPECT_EQ(bar.guestAt[1]->get<Animator>()->state(), "scared") << "until nothing is seen of it";
    game.waitFor([&] { return bar.endCircle->isShown(); });
    EXPECT_LT(bar.guestAt[1]->position().y, -10) << "it has run away";
    game.waitFor("MiniGame");
}

TEST_F(SpookySushiBar, EverybodysWishComesByAgainAndAgain) {
    std::vector<Ref<Dish>> made;
    while (made.size() < 24) {
        game.wait(0.1f);
        for (auto& one : game.all<Dish>()) {
            // Dishes are numbered by first sight, so one already seen must not count again, and
            // those made before serving starts still raise the number.
            if (std::ranges::find(made, one) != made.end()) continue;
            made.push_back(one);
            size_t count = made.size();
            // The order of the checks matters where a number has several divisors: dish 12 is for
            // guest 0 though 3 divides it too, and dish 15 is for guest 1. Dishes 1, 2 and 7 are
            // meant for nobody in particular and are not checked.
            int guest = count % 4 == 0 ? 0 : count % 5 == 0 ? 1 : count % 3 == 0 ? 2 : -1;
            if (guest < 0 || !bar.canServe) continue;
            EXPECT_TRUE(bar.wants(guest, one->get<Sprite>()->picture)) << "dish " << count;
        }
    }
}

TEST_F(SpookySushiBar, TheHandRidesAlongWithADishThatSomebodyWants) {
    serveAll();
    waitForOrders();
    for (int i = 0; i < 3; i++) {
        game.waitFor([&] { return bar.hand->object().isShown(); }, 20);
        game.wait(0.4f);
        auto dish = bar.hand->thing;
        // The dish has been riding on since the hand appeared, so the start place must have
        // followed it.
        EXPECT_LT(distance(bar.hand->startPlace, dish->position()), 0.1f);
        EXPECT_EQ(dish, bar.help->next().thing);
        game.waitFor([&] { return !bar.hand->object().isShown(); }, 5);
    }
}

TEST_F(SpookySushiBar, BetweenTheRoundsNobodyEats) {
    serveAll();
    ASSERT_FALSE(bar.canServe);
    Ref<Dish> early;
    game.waitFor(
        [&] {
            for (auto& one : game.all<Dish>())
                if (one->isRiding() && std::abs(one->position().x) < 5) early = one;
            return early && !GameManager::instance->worldLock;
        },
        1.5f);
    game.drag(early, bar.guestAt[1]->mouth->position());
    EXPECT_TRUE(early->isDropped);
    EXPECT_NE(bar.guestAt[1]->get<Animator>()->state(), "sad") << "it has not said yet what it wants";
}

TEST_F(SpookySushiBar, ADishThatIsPressedWhileAGuestEatsIsHeardAndRidesOn) {
    waitForOrders();
    auto dish = dishFor(1, false);
    std::string heard;
    mixer.setListener([&](auto& clip) { heard += clip.name(); });
    {
        // The lock lasts for just this block, so the press, the move and the lift all happen under
        // it.
        InputLock::Hold still(GameManager::instance->worldLock);
        game.press(dish);
        game.moveTo(bar.guestAt[1]->mouth);
        game.lift();
    }
    // The listener writes into a local string, so it has to be taken away before the test ends.
    mixer.setListener({});
    EXPECT_EQ(heard, bar.foodPick.name());
    EXPECT_TRUE(dish->isRiding());
}

TEST_F(SpookySushiBar, AGuestIsSadAgainAtEachDishThatItDoesNotWant) {
    waitForOrders();
    auto guest = bar.guestAt[1]->get<Animator>();
    for (int i = 0; i < 2; i++) {
        game.drag(dishFor(1, false), bar.guestAt[1]->mouth->position());
        EXPECT_EQ(guest->state(), "sad");
        // The state alone could be left over from the first dish; progress near the start shows
        // that the animation began anew.
        EXPECT_LT(guest->progress(), 0.1f);
    }
}

TEST_F(SpookySushiBar, WhenTheAppIsPutAwayAHeldDishFallsWithoutAWord) {
    waitForOrders();
    auto dish = dishFor(1, false);
    game.press(dish);
    game.moveTo(bar.guestAt[1]->mouth);
    std::string heard;
    mixer.setListener([&](auto& clip) { heard += clip.name(); });
    input::allLost();
    game.wait(0.1f);
    mixer.setListener({});
    EXPECT_EQ(heard, "");
    EXPECT_TRUE(dish->isDropped);
}

TEST_F(SpookySushiBar, ADishThatIsLetGoOverNobodyFalls) {
    waitForOrders();
    // A short tap and a long hold must end alike: the dish is still there 1.5 seconds after it was
    // let go, at most 0.2 to the side of where it was pressed, and gone a second later.
    for (float held : {0.1f, 3.f}) {
        auto dish = dishFor(1, false);
        float place = dish->position().x;
        game.press(dish);
        game.wait(held);
        game.lift();
        game.wait(1.5f);
        ASSERT_TRUE(dish) << held;
        EXPECT_NEAR(dish->position().x, place, 0.2f) << held;
        game.wait(1);
        EXPECT_FALSE(dish) << held;
    }
}

TEST_F(SpookySushiBar, TwoDifferentSpooksCome) {
    for (uint64_t luck = 1; luck < 20; luck++) {
        seedRandom(luck);
        openScene("SpookySushiBar");
        game.wait(3);
        // Each pass opens the scene anew, so the guests are taken from the game found now and not
        // from bar, which was looked up in the first scene.
        auto& guests = game.first<SpookySushiBarGame>()->guestAt;
        EXPECT_NE(guests[0]->name(), guests[2]->name());
        EXPECT_NE(guests[0]->name(), "Dracula") << "the first spook never sits on the left";
    }
}

TEST(SpookySushiBarAtRandom, AnyChildCanPlayIt) { childPlays("SpookySushiBar", 600); }

}  // namespace spooky_sushi_bar
