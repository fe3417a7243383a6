/*
 * Plays the car's walk and checks rules that hold whatever chance draws: where the roads lead, how
 * neighbours stand, which pieces are offered and what the helping hand points at. The tests of
 * pieces wait for an open hole, look at the offer and drag the right piece, which brings on the
 * next offer.
 */
#include "games/mazes/walk_game.h"

#include "games/mazes/walk_play.h"

TEST(WalkGame, EachRoadLeadsToTheRightOne) {
    Play play("CarWalk");
    auto game = play.first<WalkGameManager>();
    for (auto& level : {game->heavenLevel, game->normalLevel, game->undergroundLevel}) {
        level->show();
        auto road = level->get<WalkLevel>();
        // Told from the place and not from moveUp, so that place and level are checked against
        // each other.
        bool isUp = road->nextPlace.y > level->position().y;
        if (road->realm == WalkLevel::normal) {
            EXPECT_EQ(road->nextLevel, isUp ? game->heavenLevel : game->undergroundLevel);
        } else {
            EXPECT_EQ(road->nextLevel, game->normalLevel);
            EXPECT_EQ(isUp, road->realm == WalkLevel::underground);
        }
    }
}

TEST(WalkGame, NoSideOfTheScreenCutsWhoLivesBesideTheRoad) {
    Play play("CarWalk");
    // Neighbours move to their final place a frame after they start, about 0.017 seconds.
    play.wait(0.1f);
    auto level = play.first<WalkGameManager>()->level;
    auto neighbours = level->object().allBelow<Onlooker>();
    ASSERT_FALSE(neighbours.empty());
    for (auto& one : neighbours) {
        Rect seen = boundsOf(one->object());
        // The 0.2 allowed here is wider than the 0.05 that standWhole lets pass.
        for (Rect view : level->restingViews())
            for (float edge : {view.min.x, view.max.x})
                EXPECT_FALSE(edge > seen.min.x + 0.2f && edge < seen.max.x - 0.2f) << one->object().path() << " at " << edge;
    }
}

/// Holes of two shapes come first, and what is offered besides the right piece fits nowhere.
TEST(WalkGame, OffersOneRightPieceAndTwoWrongOnes) {
    Play play("CarWalk");
    size_t most = 0;
    for (int offers = 0; offers < 8; offers++) {
        Ref<RopePiece> piece;
        Ref<WalkHole> hole;
        play.waitFor([&] { return bool(hole = walk_play::openHole(play, piece)); }, 40);
        // The right piece may hang on the first rope; the other two follow half a second apart.
        play.wait(1.5f);
        Ref<WalkLevel> road = play.first<WalkLevel>();
        // Each hole gives at least one shape, so three shapes for two holes mean that one hole has
        // two.
        bool hasHybrid = road->wanted.size() > road->holes.size();
        EXPECT_TRUE(!hasHybrid || road->dropCount > 0 || hole->shapes.size() == 2) << "a hole of two shapes is begun first";
        most = std::max(most, road->holes.size());
        ASSERT_EQ(road->pieces.size(), 3);
        int fitting = 0;
        // Counts against all shapes of this stop, even those already placed, so a wrong piece may
        // not match a filled hole either.
        for (auto& one : road->pieces) fitting += std::ranges::count(road->wanted, one->get<Sprite>()->picture);
        EXPECT_EQ(fitting, 1);
        play.drag(piece, hole);
        play.wait(0.1f);
    }
    // Only the third stop has three holes, so this also shows that the offers got that far.
    EXPECT_EQ(most, 3);
}

TEST(WalkGame, TheHandHelpsWithEachPiece) {
    Play play("CarWalk");
    auto hand = play.first<WalkGameManager>()->hand;
    for (int offers = 0; offers < 3; offers++) {
        Ref<RopePiece> piece;
        Ref<WalkHole> hole;
        play.waitFor([&] { return bool(hole = walk_play::openHole(play, piece)); }, 40);
        play.waitFor([&] { return hand->object().isShown(); }, 8);
        EXPECT_EQ(hand->thing, Ref<Object>(piece));
        EXPECT_EQ(hand->goal, Ref<Object>(hole));
        play.drag(piece, hole);
    }
}
