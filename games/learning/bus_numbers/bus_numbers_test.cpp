#include "games/learning/bus_numbers/bus_numbers.h"

#include <gtest/gtest.h>

#include "core/game_frame/touch_each.h"
#include "engine/play.h"

namespace bus_numbers {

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

void untilCompared(Play& game) {
    game.waitFor([&] { return game.first<BusNumberMatchManager>()->compared.empty(); });
}

void untilAllHide(Play& game) {
    game.waitFor([&] { return std::ranges::all_of(game.all<Bush>(), [](auto& bush) { return bush->number != nullptr; }); });
    game.waitFor([&] { return std::abs(game.first<BusNumberMatchManager>()->camera->position().x - 13.5f) < 0.01f; });
}

TEST(BusNumbers, PlaysToItsReward) {
    Play game("BusNumbers");
    for (int play = 0; play < 3; play++) {
        game.waitFor([&] { return game.first<BusNumberMatchManager>() && game.first<BusNumberMatchManager>()->matchCount == 0; },
                     5);
        untilAllHide(game);
        EXPECT_EQ(BusNumberMatchManager::gamePlayCount, play);

        auto one = hidingNumber(game);
        auto different = bushLike(game, one, false);
        game.tap(one);
        game.tap(different);
        game.wait(0.5f);
        EXPECT_FALSE(bushLike(game, different, false)->get<Collider>()->isOn()) << "no third one while two are compared";
        untilCompared(game);
        EXPECT_TRUE(one->number && different->number) << "different numbers hide again";

        while (auto next = hidingNumber(game)) {
            auto twin = bushLike(game, next);
            game.tap(next);
            game.tap(twin);
            untilCompared(game);
        }
        for (auto& bush : game.all<Bush>())
            if (bush->number) game.tap(bush);
        if (play == 2) break;
        game.waitFor([&] { return BusNumberMatchManager::gamePlayCount == play + 1; }, 12);
    }
    auto& waiting = game.first<BusNumberMatchManager>()->get<TouchEach>()->waiting();
    for (int lastOnes = 0; lastOnes < 2; lastOnes++) {  // the numbers, then the wheel
        game.waitFor([&] { return !waiting.empty(); }, 8);
        while (!waiting.empty()) {
            game.tap(waiting.front());
            game.wait(0.7f);
        }
    }
    auto wheel = game.first<FairWheel>();
    for (int id = 1; id <= 9; id++) {
        auto number = wheel->seat(id)->getBelow<HidingNumber>();
        ASSERT_TRUE(number) << "all sit in the wheel in the end, but not " << id;
        EXPECT_EQ(number->id, id);
    }
    game.waitFor("MiniGame");
    EXPECT_EQ(BusNumberMatchManager::gamePlayCount, 0);
    EXPECT_TRUE(BusNumberMatchManager::found.empty());
}

TEST(BusNumbers, AButterflyMayComeOutLast) {
    Play game("BusNumbers", [] {
        seedRandom(2);  // three passengers
        BusNumberMatchManager::gamePlayCount = 2;
    });
    untilAllHide(game);
    ASSERT_EQ(game.first<BusNumberMatchManager>()->passengers.size(), 3u);
    while (auto next = hidingNumber(game)) {
        auto twin = bushLike(game, next);
        game.tap(next);
        game.tap(twin);
        untilCompared(game);
    }
    game.wait(2);
    for (auto& bush : game.all<Bush>())
        if (bush->number) game.tap(bush);
    game.waitFor([&] { return !game.first<TouchEach>()->waiting().empty(); }, 8);
    for (auto& bush : game.all<Bush>()) {
        ASSERT_TRUE(bush->treasure);
        EXPECT_GT(std::abs(bush->treasure->position().x - game.first<FairWheel>()->position().x), 4)
            << "nothing is left in the wheel but its cabins";
    }
}

TEST(BusNumbers, AVisitThatIsBrokenOffIsOver) {
    Play game("BusNumbers", [] { BusNumberMatchManager::gamePlayCount = 1; });
    game.wait(1);
    openScene("ShapeClock");
    game.waitFor("ShapeClock");
    EXPECT_EQ(BusNumberMatchManager::gamePlayCount, 0);
}

TEST(BusNumbers, AnyChildCanPlayIt) { childPlays("BusNumbers", 600); }

}  // namespace bus_numbers
