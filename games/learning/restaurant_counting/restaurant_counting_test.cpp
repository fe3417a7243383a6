#include "games/learning/restaurant_counting/restaurant_counting.h"

#include <gtest/gtest.h>

#include "engine/camera.h"
#include "engine/collider.h"
#include "engine/play.h"

namespace restaurant_counting {

struct RestaurantCounting : testing::Test {
    Play game{"RestaurantCounting"};
    RestaurantCountingGame& restaurant = *game.first<RestaurantCountingGame>();

    Ref<CourseCloud> cloudWith(bool isRightNumber) {
        for (auto& cloud : game.all<CourseCloud>())
            if (cloud->count() > 0 && (cloud->count() == restaurant.animalCount) == isRightNumber) return cloud;
        return nullptr;
    }
    void order(int course) {
        game.waitFor([&] { return restaurant.nextCourse == course + 1 && cloudWith(true); });
        game.tap(cloudWith(true));
        game.waitFor([&] { return restaurant.courseOnTable == course; }, 1);
    }
    std::vector<Ref<Serving>> served() {
        game.waitFor([&] { return static_cast<int>(game.all<Serving>().size()) == restaurant.animalCount; });
        return game.all<Serving>();
    }
    Vec2 mouthOf(const Ref<Guest>& guest) { return guest->head()->position(); }
};

TEST_F(RestaurantCounting, ACloudThatShookAndIsFilledAnewBringsOneCourse) {
    game.waitFor([&] { return !!cloudWith(false); });
    game.wait(0.5f);
    auto cloud = cloudWith(false);
    game.tap(cloud);
    cloud->clear();
    game.wait(1 / 60.f);
    cloud->fill(restaurant.animalCount, restaurant.courses[0]);
    game.tap(cloud);
    EXPECT_EQ(restaurant.courseOnTable, 0);
    game.wait(0.3f);
    EXPECT_FALSE(cloud->get<Collider>()->isOn());
}

TEST_F(RestaurantCounting, TheHandWaitsForTheGuestsAndThenComesSoon) {
    game.waitFor([&] { return restaurant.animalCount > 0; });
    EXPECT_FALSE(restaurant.help->isShown()) << "there is nobody to count yet";
    game.waitFor([&] { return !!cloudWith(true); });
    game.waitFor([&] { return restaurant.help->isShown(); }, 2);
}

TEST_F(RestaurantCounting, PlaysToItsReward) {
    seedRandom(4);         // brings three guests
    game.tap(Vec2{0, 2});  // an impatient child taps where the clouds will be
    game.waitFor([&] { return !!cloudWith(false); });
    game.tap(cloudWith(false));
    game.wait(1);
    EXPECT_EQ(restaurant.courseOnTable, -1) << "a cloud with too much or too little brings nothing";

    order(0);
    for (int course = 1; course <= 6; course++) {
        order(course);
        for (auto& item : served()) {
            auto guest = restaurant.guests[item->seat];
            if (course < 6) {
                game.drag(item, mouthOf(guest));
                continue;
            }
            game.press(item);
            game.moveTo(guest->crumbs->position());
            EXPECT_TRUE(item->hasWiped);
            game.lift();
        }
        game.wait(0.5f);
        EXPECT_TRUE(game.all<Serving>().empty()) << "course " << course;
    }
    for (int coins = 1; coins <= restaurant.animalCount; coins++) {
        game.waitFor([&] { return !game.all<Coin>().empty() && game.all<Coin>().back()->position().y < 0; });
        game.tap(game.all<Coin>()[coins - 1]);
        game.waitFor([&] { return restaurant.coinCount == coins; }, 3);
    }
    game.waitFor([&] { return restaurant.endCircle->isShown(); });
    for (auto& guest : restaurant.guests) EXPECT_LT(guest->position().x, mainCamera()->view().min.x) << "all have gone home";
    game.waitFor("MiniGame");
}

TEST_F(RestaurantCounting, ACloudThatIsTappedOnItsWayDownHangsBesideTheOthers) {
    auto cloud = game.all<CourseCloud>()[2];
    Vec2 home = cloud->object().localPosition();
    game.waitFor([&] { return cloud->position().y < 4.8f; });
    game.tap(cloud);
    game.waitFor([&] { return cloud->count() > 0; });
    game.wait(0.5f);
    EXPECT_LT(distance(cloud->object().localPosition(), home), 0.01f);
}

TEST_F(RestaurantCounting, GuestsTakeOnlyWhatStandsBeforeThem) {
    order(0);
    order(1);
    auto glass = served()[0];
    Vec2 home = glass->position();
    game.drag(glass, Vec2{glass->position().x > 0 ? -3.4f : 3.4f, -0.5f});
    game.waitFor([&] { return !glass->isMoving && distance(glass->position(), home) < 0.001f; }, 3);
    EXPECT_EQ(restaurant.doneCount, 0);
}

TEST_F(RestaurantCounting, AGuestMayEatBeforeTheOthersAreServed) {
    seedRandom(4);
    order(0);
    order(1);
    for (int fed = 0; fed < 3; fed++) {
        Ref<Serving> item;
        game.waitFor([&] {
            for (auto& one : game.all<Serving>())
                if (!one->isDropped) item = one;
            return item != nullptr;
        });
        game.drag(item, mouthOf(restaurant.guests[item->seat]));
    }
    game.waitFor([&] { return restaurant.nextCourse == 3; }, 5);
}

TEST(RestaurantCountingAtRandom, AnyChildCanPlayIt) { childPlays("RestaurantCounting", 600); }

}  // namespace restaurant_counting
