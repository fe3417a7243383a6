/*
 * Plays the candy game by simulated touch, with `pileUp` as the shared step that stacks the three
 * sweets of a level on a named cone. The tests lean on how a tower is built: each sweet is a child
 * of the one below, so dragging one takes along all above it. They cover the whole game up to the
 * feeding, sweets that are touched or dropped while others glide home, and the bear's growth and
 * the end of a maze while a finger leads it.
 */
#include "games/mazes/candy_factory/candy_factory.h"

#include <gtest/gtest.h>

#include "games/mazes/tile_maze/maze_play.h"

namespace candy_factory {

/// Piles all sweets of a level on one cone, the last one after it was dropped beside it.
void pileUp(Play& game, const std::string& cone) {
    for (int placed = 0; placed < 3; placed++) {
        auto next = [&]() -> Ref<Candy> {
            // A sweet counts as ready only when its collider is on, and `wasPlaced` keeps those
            // already on the cone from being picked again.
            for (auto& one : game.all<Candy>())
                if (!one->wasPlaced && one->get<Collider>()->isOn()) return one;
            return nullptr;
        };
        game.waitFor([&] { return next() != nullptr; }, 20);
        auto sweet = next();
        // The last sweet is first let go away from the cone and must glide back to where it lay.
        // Only when it is at rest with its collider on can it be grabbed again.
        if (placed == 2) {
            Vec2 home = sweet->position();
            game.drag(sweet, mainCamera()->position() + Vec2{4.5f, 3.4f});
            game.waitFor([&] { return !sweet->isMoving && sweet->get<Collider>()->isOn(); });
            EXPECT_LT(distance(sweet->position(), home), 0.01f);
        }
        game.drag(sweet, findObject(cone));
        EXPECT_TRUE(sweet->wasPlaced);
        EXPECT_FALSE(Drag::isAnyHeld());
    }
    // Lets the last sweet settle: gliding into the tower takes 0.15 seconds and its squash 0.5.
    game.wait(0.6f);
}

/// Where a sweet of a tower is seen: the next one lies in front of its upper part.
Vec2 seenPart(const Ref<Candy>& sweet) { return sweet->position() - Vec2{0, 0.5f}; }

TEST(CandyFactory, PlaysToItsReward) {
    Play game("CandyFactory");
    auto maze = game.first<CandyFactory>();
    for (int level = 0; level < 3; level++) {
        game.waitFor([&] { return maze->canLead; });
        maze_play::clearMaze(game);
        // Nothing is eaten before the last level is done, so the count goes 3, 6, 9.
        EXPECT_EQ(maze->uneaten, 3 * (level + 1));
        pileUp(game, "Cone2");
        // The last level shows no tick; the eater comes instead.
        if (level < 2) game.tap(maze->tick);
    }
    auto cone = findObject("Cone2")->get<Cone>();
    auto sweets = cone->object().allBelow<Candy>();
    ASSERT_EQ(sweets.size(), 9) << "all on one cone";
    EXPECT_LT(sweets.back()->position().y, 4.8f) << "and still in view";
    // Until it stands idle it is still walking in, and a drag would aim at a place that it leaves.
    game.waitFor([&] { return maze->eater && maze->eater->figure->get<Animator>()->state() == "idle"; });
    // Takes sweets 5 to 8 in one go, four of nine, which leaves five.
    game.drag(seenPart(sweets[5]), maze->eater);
    game.waitFor([&] { return maze->uneaten == 5; });
    game.drag(seenPart(sweets[4]), mainCamera()->position() + Vec2{-5, 2.6f});  // it comes back while its tower is being eaten
    // Four sweets hang on the cone at this moment and the fifth is on its way back. They are
    // counted when the food has shrunk, so the late one is included and the count reaches 0.
    game.drag(cone, maze->eater);
    game.waitFor([&] { return maze->uneaten == 0; });
    game.waitFor("MiniGame");
}

TEST(CandyFactory, ASweetThatIsTouchedOnItsWayBackFindsItsTower) {
    Play game("CandyFactory");
    maze_play::clearMaze(game);
    pileUp(game, "Cone1");
    auto cone = findObject("Cone1");
    auto sweets = cone->allBelow<Candy>();
    auto orders = [&] {
        std::vector<int> all;
        for (auto& one : sweets) all.push_back(one->get<Sprite>()->order);
        return all;
    };
    auto before = orders();
    Vec2 beside = mainCamera()->position() + Vec2{-5, 2.6f};
    game.drag(seenPart(sweets.at(1)), beside);
    // Sweet 2 stands on sweet 1, which is gliding and has no cone above it. Pressing sweet 2
    // therefore has to find the tower through the sweet below.
    game.tap(sweets.at(2));
    game.wait(2);
    EXPECT_EQ(cone->allBelow<Candy>().size(), 3);
    // Lifting a sweet and putting it back shift its drawing order by opposite amounts, so a
    // leftover shift would show here.
    EXPECT_EQ(orders(), before);

    game.drag(cone->allBelow<Candy>().back(), beside);
    // The cone is held while its top sweet glides home, so the sweet joins a tower that is lifted.
    // Once the cone is back, the orders must be the old ones again.
    game.press(cone);
    game.wait(2);
    game.lift();
    game.wait(2);
    EXPECT_EQ(cone->allBelow<Candy>().size(), 3) << "it came back while the cone was held";
    EXPECT_EQ(orders(), before) << "and does not vanish behind the table";
}

TEST(CandyFactory, TheBearIsSeenEatingWhileItGoesOn) {
    Play game("CandyFactory");
    auto maze = game.first<CandyFactory>();
    auto& way = maze->level->way;
    int sweet = way.find('1');
    mainCamera()->setPosition({maze->level->view().around(maze->level->placeOf(sweet).x), 0});
    // On the field next to the sweet, so that a single short step reaches it.
    maze->character->standAt(maze->level->placeOf(way.fields.at(sweet).next.at(0)));
    maze->character->look->setLocalScale(0.5f);  // as if it were just coming out of a pipe
    game.press(maze->character);
    game.moveTo(maze->level->placeOf(sweet));
    game.waitFor([&] { return maze->uneaten == 1; }, 2);
    game.wait(0.1f);
    // Eating must not take the bear out of the child's hand.
    EXPECT_TRUE(maze->character->isLed);
    EXPECT_EQ(maze->character->animator->state(), "gulps");
    // The growing takes 0.3 seconds, so it is over by now.
    game.wait(0.5f);
    // Its width is negative when the bear faces the other way, hence the absolute value.
    EXPECT_GT(std::abs(maze->character->look->localScale().x), 1) << "each sweet makes it rounder";
}

TEST(CandyFactory, TheEndWaitsForAViewThatGoesOn) {
    Play game("CandyFactory");
    auto maze = game.first<CandyFactory>();
    auto& way = maze->level->way;
    int end = way.find('X');
    Vec2 place = maze->level->placeOf(end);
    // Its middle is so that the view goes on where the figure comes to the end.
    mainCamera()->setPosition({place.x + 0.54f - mainCamera()->view().size().x / 2, 0});
    maze->character->standAt(maze->level->placeOf(way.fields.at(end).next.at(0)));
    game.press(maze->character);
    game.moveTo(place);
    // The finger is still down, so it is reaching the end that stops the leading, not the lift
    // that follows.
    game.waitFor([&] { return !maze->character->isLed; }, 3);
    game.lift();
    game.waitFor([&] { return maze->workshop->object().isShown(); }, 3);
}

TEST(CandyFactory, EveryPlanCanBeHurriedThrough) {
    Play game("CandyFactory");
    maze_play::checkPlans("123", "123");
}

TEST(CandyFactory, AnyChildCanPlayIt) { childPlays("CandyFactory", 600); }

}  // namespace candy_factory
