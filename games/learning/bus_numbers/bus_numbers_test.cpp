/*
 * Plays the bus game in a running scene: taps bushes, waits for what follows and compares what the
 * scene then holds. bushLike and hidingNumber pick a bush by what hides in it, and untilAllHide
 * brings a play to the point where the search for pairs can begin. playsDone is static and
 * outlives the single scene, so the tests also use it to tell how far a visit has come.
 */
#include "games/learning/bus_numbers/bus_numbers.h"

#include <gtest/gtest.h>

#include "engine/camera.h"
#include "engine/play.h"

namespace bus_numbers {

// Leaves out the given bush, empty ones and butterflies. If 3, 3 and 5 hide, a bush with a 3 gets
// the other 3, or the 5 when isEqual is false. The given bush must still hide its number, whose id
// is read here.
Ref<Bush> bushLike(Play& game, Ref<Bush> one, bool isEqual = true) {
    for (auto& bush : game.all<Bush>())
        if (bush != one && bush->number && !bush->number->isButterfly() && (bush->number->id == one->number->id) == isEqual)
            return bush;
    return nullptr;
}

Ref<Bush> hidingNumber(Play& game) {
    for (auto& bush : game.all<Bush>())
        if (bush->number && !bush->number->isButterfly()) return bush;
    return nullptr;
}

void untilAllHide(Play& game) {
    game.waitFor([&] { return std::ranges::all_of(game.all<Bush>(), [](auto& bush) { return bush->number != nullptr; }); });
    auto& numbers = *game.first<BusNumbersGame>();
    game.waitFor([&] { return distance(numbers.camera->position(), numbers.cameraEndPlace) < 0.01f; });
}

TEST(BusNumbers, PlaysToItsReward) {
    Play game("BusNumbers");
    for (int play = 0; play < 3; play++) {
        // The scene begins anew for each play, so the game may be gone for a moment; pairs at 0
        // tells the new one from the one just finished.
        game.waitFor([&] { return game.first<BusNumbersGame>() && game.first<BusNumbersGame>()->pairs == 0; }, 5);
        untilAllHide(game);
        EXPECT_EQ(BusNumbersGame::playsDone, play);

        auto one = hidingNumber(game);
        auto different = bushLike(game, one, false);
        game.tap(one);
        game.tap(different);
        game.wait(0.5f);
        EXPECT_FALSE(bushLike(game, different, false)->get<Collider>()->isOn()) << "no third one while two are compared";
        game.wait(2.2f);
        EXPECT_TRUE(one->number && different->number) << "different numbers hide again";

        // Ends when butterflies at most are left and hidingNumber returns null. The twin is looked
        // up before the first tap, while next still has its number.
        while (auto next = hidingNumber(game)) {
            auto twin = bushLike(game, next);
            game.tap(next);
            game.tap(twin);
            game.wait(2.2f);
        }
        for (auto& bush : game.all<Bush>())
            if (bush->number) game.tap(bush);
        game.waitFor([&] { return BusNumbersGame::playsDone == play + 1; }, 12);
        for (auto& bush : game.all<Bush>()) EXPECT_EQ(bush->object().localScale().x, 0) << "the last butterfly is out, too";
    }
    game.waitFor("MiniGame");
    EXPECT_EQ(BusNumbersGame::playsDone, 0);
}

TEST(BusNumbers, BushesRustleWhenAllHideAlsoForAChildThatHasLookedBefore) {
    Play game("BusNumbers");
    game.waitFor([&] { return hidingNumber(game) != nullptr; });
    auto looked = hidingNumber(game);
    game.tap(looked);
    auto isRustling = [&] { return looked->animator->state() == "rustle"; };
    game.waitFor(isRustling, 8);
    for (auto& bush : game.all<Bush>()) EXPECT_TRUE(bush->number);
}

TEST(BusNumbers, AVisitThatIsBrokenOffIsOver) {
    // Starts from 1, so that the 0 at the end can't be just the value it began with.
    Play game("BusNumbers", [] { BusNumbersGame::playsDone = 1; });
    game.wait(1);
    openScene("ShapeClock");
    game.waitFor("ShapeClock");
    EXPECT_EQ(BusNumbersGame::playsDone, 0);
}

TEST(BusNumbers, AButterflyFliesOutOfTheView) {
    for (auto side : {Bush::Side::left, Bush::Side::right}) {
        Play game("BusNumbers");
        untilAllHide(game);
        auto bushes = game.all<Bush>();
        auto bush = *std::ranges::find(bushes, side, [](auto& one) { return one->side; });
        bush->number->destroy();
        auto butterfly = copyAt(game.first<BusNumbersGame>()->butterflyTemplate, bush->position())->get<HidingNumber>();
        bush->hide(butterfly, 0.3f);
        game.tap(bush);
        // Kept at each check, because the butterfly no longer exists when the wait ends.
        Vec2 last;
        game.waitFor([&] {
            if (butterfly) last = butterfly->position();
            return !butterfly;
        });
        EXPECT_GT(std::abs(last.x - mainCamera()->position().x), mainCamera()->view().size().x / 2 + 1);
    }
}

TEST(BusNumbers, AFoldedPhoneShowsWhatANarrowScreenShows) {
    auto viewAfter = [](float width) {
        Play game("BusNumbers", [&] { setScreenWidth(width); });
        untilAllHide(game);
        game.wait(1);
        setScreenWidth(1440);
        game.wait(1);
        return mainCamera()->position();
    };
    EXPECT_LT(distance(viewAfter(2400), viewAfter(1440)), 0.01f);
}

TEST(BusNumbers, AnyChildCanPlayIt) { childPlays("BusNumbers", 600); }

}  // namespace bus_numbers
