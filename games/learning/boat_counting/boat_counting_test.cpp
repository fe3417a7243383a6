#include "games/learning/boat_counting/boat_counting.h"

#include <gtest/gtest.h>

#include "core/game_frame/touch_each.h"
#include "engine/play.h"

namespace boat_counting {

TEST(BoatCounting, PlaysToItsReward) {
    Play game("BoatCounting");
    auto& sea = *game.first<SceneManagerBoatCounting>();
    auto cloudWith = [&](bool isRightNumber) {
        for (auto& cloud : game.all<FoodCloud>())
            if ((cloud->count() == sea.noOfAnimalEntry) == isRightNumber) return cloud;
        return Ref<FoodCloud>();
    };
    game.tap(Vec2{0, -1});  // an impatient child taps the empty sea
    int before = 0;
    for (int round = 1; round <= 5; round++) {
        game.waitFor([&] { return sea.roundCount == round && game.first<FoodCloud>()->position().y < 3.6f; });
        EXPECT_NE(sea.noOfAnimalEntry, before);
        EXPECT_EQ(static_cast<int>(sea.boat.size()), sea.noOfAnimalEntry);
        before = sea.noOfAnimalEntry;
        if (round == 1) {
            game.tap(cloudWith(false));
            game.wait(1);
            for (auto& one : sea.animal) EXPECT_TRUE(one->hand->children().empty()) << "too much or too little feeds nobody";
        }
        auto fed = sea.animal;
        game.tap(cloudWith(true));
        auto treats = [&] {
            auto all = game.all<Treat>();
            std::erase_if(all, [](auto& one) { return one->isDropped; });
            return all;
        };
        game.waitFor([&] { return !treats().empty(); });
        for (int place = sea.noOfAnimalEntry - 1; place >= 0; place--) {
            if (place == 0)
                game.tap(treats().front());  // goes to whoever is left
            else
                game.drag(treats().back(), sea.mouthOf(place));
            game.wait(0.3f);
        }
        game.waitFor([&] { return std::ranges::all_of(fed, [](auto& one) { return one->hand->children().size() == 1; }); }, 4);
        game.wait(0.9f);
        for (auto& one : fed) EXPECT_LT(distance(one->hand->child(0)->position(), one->hand->position()), 0.01f);
    }
    for (auto& one : sea.bathers) EXPECT_TRUE(one->object().getBelow<OnPoint>()) << one->name() << " wears a lost cap";
    auto onShore = [&] { return static_cast<int>(sea.shore->allBelow<Sailor>().size()); };
    game.waitFor([&] { return onShore() == 4 + sea.noOfAnimalEntry; }, 8);  // one of each kind waits for the last ones
    auto& waiting = sea.get<TouchEach>()->waiting();
    for (int tickles = 0; tickles < 3; tickles++) {
        game.waitFor([&] { return !waiting.empty(); }, 5);
        game.tap(sea.shore);
    }
    EXPECT_EQ(sea.face->state(), "awake");
    game.waitFor("MiniGame");
}

TEST(BoatCounting, AnyChildCanPlayIt) { childPlays("BoatCounting", 600); }

}  // namespace boat_counting
