#include "games/mazes/candy_factory/candy_factory.h"

#include <gtest/gtest.h>

#include "games/mazes/engine/maze_play.h"

namespace candy_factory {

/// The next sweet that waits on the table.
Ref<Candy> nextSweet(Play& game) {
    Ref<Candy> next;
    game.waitFor(
        [&] {
            for (auto& one : game.all<Candy>())
                if (!one->isDrop && one->get<Collider>()->isOn()) next = one;
            return next != nullptr;
        },
        20);
    return next;
}

void pileUp(Play& game, const std::string& cone) {
    for (int placed = 0; placed < 3; placed++) {
        auto sweet = nextSweet(game);
        game.drag(sweet, findObject(cone));
        EXPECT_TRUE(sweet->isDrop);
    }
    game.wait(0.6f);
}

/// All three mazes, and a cone after each.
void fillCones(Play& game) {
    auto maze = game.first<CandyFactory>();
    for (int level = 0; level < 3; level++) {
        game.waitFor([&] { return maze->handleDrag; });
        maze_play::clearMaze(game);
        EXPECT_EQ(maze->totalCount, 3 * (level + 1));
        pileUp(game, "Cone" + std::to_string(level + 1));
        if (level < 2) game.tap(maze->tickObject);
    }
    game.waitFor([&] { return bool(maze->eater); });
}

TEST(CandyFactory, PlaysToItsReward) {
    Play game("CandyFactory");
    auto maze = game.first<CandyFactory>();
    fillCones(game);
    game.drag(findObject("Cone3"), findObject("Raccoon"));
    game.waitFor([&] { return maze->totalCount == 6; });
    EXPECT_FALSE(maze->eater->hasEaten) << "who has watched all the time may eat, too";
    game.drag(findObject("Cone2"), maze->eater);
    game.wait(0.5f);
    game.drag(findObject("Cone1"), findObject("Monkey"));
    game.waitFor([&] { return maze->totalCount == 0; });
    auto& circle = maze->circleMaskForGameEndTransition;
    for (int touches = 0; !circle->isShown(); touches++) {
        ASSERT_LT(touches, 40);
        if (game.first<Treat>()) game.tap(mainCamera()->position());
        game.wait(0.6f);
    }
    Rect view = mainCamera()->view();
    for (Vec2 corner : {view.min, view.max, Vec2{view.min.x, view.max.y}, Vec2{view.max.x, view.min.y}})
        EXPECT_LE(distance(corner, circle->position()), circle->scale().x) << "while they cheer nothing is covered";
    game.waitFor("MiniGame");
}

TEST(CandyFactory, ASweetThatComesBackToItsTowerIsEatenWithIt) {
    Play game("CandyFactory");
    auto maze = game.first<CandyFactory>();
    fillCones(game);
    auto cone = findObject("Cone1");
    game.drag(cone->allBelow<Candy>().back(), mainCamera()->position() + Vec2{-5, 2.6f});
    game.drag(cone, findObject("Monkey"));
    game.waitFor([&] { return maze->totalCount == 6; });
}

TEST(CandyFactory, ASweetThatIsTouchedOnItsWayBackFindsItsTower) {
    Play game("CandyFactory");
    maze_play::clearMaze(game);
    pileUp(game, "Cone1");
    auto sweets = findObject("Cone1")->allBelow<Candy>();
    game.drag(sweets.at(1), mainCamera()->position() + Vec2{-5, 2.6f});
    game.tap(sweets.at(2));
    game.wait(2);
    EXPECT_EQ(findObject("Cone1")->allBelow<Candy>().size(), 3);
}

TEST(CandyFactory, ASweetDroppedBesideTheConesGoesBack) {
    Play game("CandyFactory");
    maze_play::clearMaze(game);
    auto sweet = nextSweet(game);
    Vec2 home = sweet->position();
    game.drag(sweet, mainCamera()->position() + Vec2{-5, 2.6f});
    game.waitFor([&] { return !sweet->isMoving && sweet->get<Collider>()->isOn(); });
    EXPECT_LT(distance(sweet->position(), home), 0.01f);
    EXPECT_FALSE(sweet->isDrop);
}

TEST(CandyFactory, ThePawHoldsAShadowOfTheWishNoLargerThanItsCone) {
    Play game("CandyFactory");
    Ref<Object> cone = game.first<Cornet>();
    ASSERT_EQ(cone->children().size(), 3);
    for (auto& sweet : cone->children())
        EXPECT_LT(boundsOf(*sweet).size().x, 1.5f * cone->get<Sprite>()->bounds().size().x) << sweet->name;
}

TEST(CandyFactory, ATowerOfAllSweetsStaysInView) {
    Play game("CandyFactory");
    auto maze = game.first<CandyFactory>();
    maze->workshop->object().show();
    auto cone = findObject("Cone2")->get<Cone>();
    for (auto& sweet : maze->allCandies) cone->put(copyAt(sweet, {}));
    game.wait(0.5f);
    auto sweets = cone->object().allBelow<Candy>();
    ASSERT_EQ(sweets.size(), 9);
    EXPECT_LT(sweets.back()->position().y, 4.8f);
}

TEST(CandyFactory, TheBearIsSeenEatingWhileItGoesOn) {
    Play game("CandyFactory");
    auto maze = game.first<CandyFactory>();
    auto& way = maze->level->way;
    int sweet = way.find('1');
    mainCamera()->setPosition({maze->level->view().around(maze->level->placeOf(sweet).x), maze->mazeHeight});
    maze->character->standAt(maze->level->placeOf(way.fields.at(sweet).next.at(0)));
    game.press(maze->character);
    game.moveTo(maze->level->placeOf(sweet));
    game.waitFor([&] { return maze->totalCount == 1; }, 2);
    game.wait(0.1f);
    EXPECT_TRUE(maze->character->doMove);
    EXPECT_EQ(maze->character->characterAnimator->state(), "gulps");
}

TEST(CandyFactory, TheEndWaitsForAViewThatGoesOn) {
    Play game("CandyFactory");
    auto maze = game.first<CandyFactory>();
    auto& way = maze->level->way;
    int end = way.find('X');
    Vec2 place = maze->level->placeOf(end);
    // Its middle is so that the view goes on where the figure comes to the end.
    mainCamera()->setPosition({place.x + 0.54f - mainCamera()->view().size().x / 2, maze->mazeHeight});
    maze->character->standAt(maze->level->placeOf(way.fields.at(end).next.at(0)));
    game.press(maze->character);
    game.moveTo(place);
    game.waitFor([&] { return !maze->character->doMove; }, 3);
    game.lift();
    game.waitFor([&] { return maze->workshop->object().isShown(); }, 3);
}

TEST(CandyFactory, EveryPlanCanBeHurriedThrough) {
    Play game("CandyFactory");
    maze_play::checkPlans("123", "123");
}

TEST(CandyFactory, AnyChildCanPlayIt) { childPlays("CandyFactory", 600); }

}  // namespace candy_factory
