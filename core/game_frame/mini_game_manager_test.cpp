#include "core/game_frame/mini_game_manager.h"

#include <gtest/gtest.h>

#include "core/game_frame/closing_circle.h"
#include "core/game_manager/game_manager.h"
#include "engine/camera.h"
#include "engine/game.h"
#include "engine/motion.h"
#include "engine/play.h"

TEST(MiniGameManager, ClosesTheCircleAfterTheJoyAndTheEnding) {
    struct Case {
        float ending, closes;
    };
    for (auto [ending, closes] : {Case{0.1f, 2}, Case{3, 3}}) {
        Play game("AppleBaskets");
        auto manager = game.first<MiniGameManager>();
        manager->gameOver(seconds(ending));
        game.wait(closes - 0.1f);
        EXPECT_FALSE(manager->endCircle->isShown());
        game.wait(0.2f);
        EXPECT_TRUE(manager->endCircle->isShown());
        game.waitFor("MiniGame", 2.2f);
    }
}

TEST(MiniGameManager, WhoLeavesDuringTheJoyMeetsNoReward) {
    constexpr float atOnce = 0.1f, justBeforeTheCircleIsClosed = 3.95f;
    for (float leaves : {atOnce, justBeforeTheCircleIsClosed}) {
        Play game("AppleBaskets");
        bool isLoaded = false;
        auto preload = std::exchange(game::preload, [&](auto&) { return isLoaded ? 1.f : 0.5f; });
        game.first<MiniGameManager>()->gameOver();
        game.wait(leaves);
        GameManager::instance->goToScene("0_HomeScreen");
        game.wait(6);
        EXPECT_EQ(activeScene(), "AppleBaskets");
        isLoaded = true;
        game.waitFor("0_HomeScreen", 1);
        game::preload = preload;
    }
}

/// Where it belongs at an edge of the view, or what it hangs on is small, too.
TEST(MiniGameManager, TheCircleBeginsOutsideOfTheView) {
    float usual = screenWidth();
    setScreenWidth(2400);
    for (auto scene : {"AppleBaskets", "MovingShelves", "CarLine"}) {
        Play game(scene);
        auto manager = game.first<MiniGameManager>();
        manager->gameOver();
        game.waitFor([&] { return manager->endCircle->isShown(); });
        Rect view = mainCamera()->view();
        for (Vec2 corner : {view.min, view.max, Vec2{view.min.x, view.max.y}, Vec2{view.max.x, view.min.y}})
            EXPECT_LT(distance(corner, manager->endCircle->position()), manager->endCircle->scale().x * 1.02f) << scene;
    }
    setScreenWidth(usual);
}

static Routine goAway(Ref<Object> first, Ref<Object> last) {
    co_await seconds(0.3f);
    motion::moveBy(first, {40, 0}, 1);
    co_await motion::moveBy(last, {40, 0}, 4);
}

TEST(MiniGameManager, WhoLeavesIsCheeredBeforeAndTheCircleClosesOnTheLast) {
    Play game("AppleBaskets");
    auto manager = game.first<MiniGameManager>();
    Ref<Object> last = game.first<Figure>(), first = copyAt(last, {});
    constexpr float fromEdge = 1.5f;
    last->setPosition({mainCamera()->view().min.x + fromEdge, last->position().y});
    ASSERT_FALSE(ClosingCircle::hasRoomFor(*last)) << "it stands at an edge of the view, and still the others go first";
    auto isSeen = [](auto& who) { return mainCamera()->view().holds(who->position()); };
    manager->gameOver({first, last}, goAway(first, last));
    game.wait(1.1f);
    EXPECT_EQ(first->position(), Vec2{}) << "the joy begins while all are there";
    game.wait(2.7f);
    EXPECT_TRUE(!isSeen(first) && isSeen(last));
    EXPECT_LT(distance(manager->endCircle->position(), last->get<Figure>()->faceArea().middle()), 0.3f);
    game.waitFor("MiniGame", 1);
}

TEST(ClosingCircle, EndsOnTheFaceThatIsThereAlsoWhileSomebodyDances) {
    Play game("AppleBaskets");
    auto circle = game.first<MiniGameManager>()->endCircle->get<ClosingCircle>();
    auto dancer = game.first<Figure>();
    circle->setPosition(dancer->faceArea().middle() - Vec2{0, 1});
    circle->close(1);
    motion::move(dancer, dancer->position() + Vec2{1, 0}, 0.5f);
    game.wait(0.9f);
    EXPECT_LT(distance(circle->position(), dancer->faceArea().middle()), 0.1f);
}

TEST(MiniGameManager, FindsItsGameAmongThoseOfTheCategory) {
    struct Case {
        std::vector<std::string> names;
        int place;
    };
    Play game("AppleBaskets");
    auto& manager = *GameManager::instance;
    for (auto& one : {Case{{"ShapeClock", "AppleBaskets", "TruckSizes"}, 1},
                      Case{{"AppleBaskets", "ShapeClock", "AppleBaskets"}, 2}, Case{{"ShapeClock", "TruckSizes"}, 0}}) {
        manager.categoryGames = one.names;
        openScene("AppleBaskets");
        game.wait(0.1f);
        EXPECT_EQ(manager.currentSceneIndex, one.place);
        EXPECT_EQ(manager.categoryGames.at(one.place), "AppleBaskets") << "to be played again";
    }
    openScene("TruckSizes");
    game.wait(0.1f);
    EXPECT_GT(manager.categoryGames.size(), 1) << "it has a category, though it was opened by its name";
    EXPECT_TRUE(templateExists(manager.selectedSubmenuName + "/TruckSizes")) << "its icon is seen at the end";
    openScene("AppleBaskets");
    game.wait(0.1f);
    openScene("Piano");
    game.wait(0.1f);
    EXPECT_EQ(manager.categoryGames.at(0), "AppleBaskets") << "who plays the piano in between goes on where she was";
}
