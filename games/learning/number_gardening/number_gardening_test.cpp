#include "games/learning/number_gardening/number_gardening.h"

#include <gtest/gtest.h>

#include "core/hint_hand/seen_hand.h"
#include "engine/camera.h"
#include "engine/play.h"

namespace number_gardening {

struct Garden : Play {
    NumberGardeningGame& garden = *NumberGardeningGame::instance;
    Garden() : Play("NumberGardening") {}

    TracedNumber& number() { return *garden.traced; }
    void fingerTo(Vec2 place) {
        input::fingerMoved(0, mainCamera()->toScreen(place));
        wait(1 / 60.f);
    }
    /// Along the rest of the stroke, beside its middle, at 25 units a second. Lifts after so many places, if at all.
    void trace(float beside, int most = 100) {
        auto way = number().strokes().at(number().count)->inWorld();
        size_t first = number().index, last = std::min(way.size(), first + most);
        auto at = [&](size_t i) {
            Vec2 along = (way[std::min(i + 1, way.size() - 1)] - way[i ? i - 1 : 0]).direction();
            return way[i] + Vec2{-along.y, along.x} * beside;
        };
        press(at(first));
        for (size_t i = first; i + 1 < last; i++)
            for (float share : {0.83f, 1.f}) fingerTo(mix(at(i), at(i + 1), share));
        lift();
    }
    void traceAll(float beside) {
        auto pass = number().pass;
        for (int tries = 0; number().pass == pass; tries++) {
            ASSERT_LT(tries, 40) << "the finger passes everything, and nothing goes on";
            trace(tries % 2 ? beside : -beside, tries % 3 ? 100 : 4);
        }
    }
    void growAndFeed() {
        waitFor([&] { return garden.help->next().thing != nullptr; }, 8);
        while (garden.sprouts.size() != garden.grown.size()) {
            if (auto sprout = garden.help->next().thing) tap(sprout);
            wait(0.3f);
        }
        waitFor([&] { return garden.help->next().goal != nullptr; }, 8);
        while (auto move = garden.help->next().thing) {
            drag(move, garden.guestNow());
            wait(0.2f);
        }
    }
    void playNumber() {
        for (auto pass : {TracedNumber::mud, TracedNumber::seed, TracedNumber::water}) {
            waitFor([&] { return number().pass == pass; }, 8);
            traceAll(0.4f);
        }
        growAndFeed();
    }
};

TEST(NumberGardening, PlaysToItsReward) {
    Garden game;
    auto& garden = game.garden;
    for (int number = 1; number <= 5; number++) {
        game.waitFor([&] { return garden.traced && garden.traced->value == number && game.number().pass == TracedNumber::mud; },
                     10);
        game.playNumber();
        EXPECT_EQ(garden.grown.size(), static_cast<size_t>(number));
    }
    game.waitFor("MiniGame", 15);
}

TEST(NumberGardening, AFingerThatJumpsAheadMarksNothing) {
    Garden game;
    auto way = game.number().strokes().at(0)->inWorld();
    game.press(way.back());
    auto mark = game.number().next->child(0);
    game.waitFor([&] { return mark->localScale().x > 1.1f; }, 0.3f);  // the next place calls
    game.moveTo(way[2]);
    game.lift();
    EXPECT_EQ(game.number().index, 0);
    EXPECT_FALSE(game.garden.lineHand->object().isShown());
    game.wait(0.7f);
    EXPECT_GT(seenShare(game.garden.lineHand), 0.5f) << "the hand shows it once more";

    game.trace(0, 2);
    game.wait(0.55f);
    auto hand = game.garden.lineHand->handObject;
    EXPECT_LT(distance(hand->position(), way[2]), 0.5f) << "it goes on where the child has stopped";

    game.trace(0, static_cast<int>(way.size()) - 4);
    EXPECT_EQ(game.number().index, static_cast<int>(way.size()) - 2);
    auto last = game.number().wayAhead();
    EXPECT_GT(distance(last.front(), last.back()), 1) << "or the hand stands still, and the child taps";

    game.trace(0);
    EXPECT_EQ(game.number().count, 1) << "a stroke ends at its last place";
}

TEST(NumberGardening, AFingerThatComesBeforeTheSeedsGetsThem) {
    Garden game;
    auto way = game.number().strokes().at(0)->inWorld();
    game.traceAll(0);
    game.press(way[0]);
    EXPECT_FALSE(game.garden.seedBag->object().isShown()) << "they are still on their way";
    game.waitFor([&] { return game.number().pass == TracedNumber::seed; }, 8);
    for (Vec2 place : {way[0], way[1], way[2]}) game.fingerTo(place);
    EXPECT_EQ(game.number().index, 3);
    EXPECT_TRUE(game.garden.seedBag->object().isShown());
    EXPECT_FALSE(game.garden.lineHand->object().isShown());
}

TEST(NumberGardening, TheMowerWorksOnUnderASlowFinger) {
    Garden game;
    auto way = game.number().strokes().at(0)->inWorld();
    game.press(way[0]);
    int pauses = 0;
    constexpr int framesAPlace = 20;
    for (int frame = 1; frame <= 3 * framesAPlace; frame++) {
        game.fingerTo(mix(way[0], way[3], frame / (3.f * framesAPlace)));
        pauses += game.garden.mower->instrument->state() != "mowing";
    }
    EXPECT_EQ(pauses, 0);
    game.lift();
    game.wait(0.5f);
    EXPECT_EQ(game.garden.mower->instrument->state(), "resting");
}

TEST(NumberGardening, TheMowerIsSeenLeaving) {
    Garden game;
    auto mower = game.garden.mower;
    game.traceAll(0);
    Vec2 goal = game.number().to->position();
    game.waitFor([&] { return distance(mower->position(), goal) < 3; }, 3);
    EXPECT_TRUE(mower->object().isShown());
    EXPECT_EQ(mower->get<Group>()->colour.a, 1) << "the finger has lifted long ago";
}

TEST(NumberGardening, TheGuestGoesHomeBeforeTheViewGoesOn) {
    Garden game;
    game.playNumber();
    auto guest = game.garden.guestNow();
    float view = game.garden.camera->position().x;
    game.waitFor([&] { return game.garden.camera->position().x < view; }, 8);
    EXPECT_FALSE(guest->object().isShown());
}

TEST(NumberGardening, TheNextNumberStandsInTheSamePlace) {
    Garden game;
    auto& garden = game.garden;
    Vec2 way = garden.nextView->position() - garden.firstView->position();
    EXPECT_EQ(garden.nextNumberPlace->position() - garden.numberPlace->position(), way);
    EXPECT_GT(way.length(), 23.4f) << "else a phone shows both";
}

TEST(NumberGardening, AnyChildCanPlayIt) { childPlays("NumberGardening", 600); }

}  // namespace number_gardening
