/*
 * Checks on small plans and fixed numbers how the graph is joined, how leader and figure move
 * apart and together, and how the view steps through a maze. The steps within a test build on each
 * other, since track and view middle carry over.
 */
#include "games/mazes/tile_maze/maze_way.h"

#include <gtest/gtest.h>

TEST(MazeWay, GrowsFromItsPlan) {
    MazeWay way({"S..#", "#||#", ".#.X"});
    // Fields are numbered row by row without the rock: 0 to 2 above, 3 to 5 below. The route is 0,
    // 1, 2, 4, 5, and field 3 is cut off by rock.
    ASSERT_EQ(way.fields.size(), 6);
    int start = way.find('S'), end = way.find('X');
    EXPECT_EQ(way.route(start, end).size(), 5);
    EXPECT_TRUE(way.isDeadEnd(start));
    EXPECT_EQ(way.fields[1].next.size(), 2) << "below it is rock, so nothing joins them";
    EXPECT_TRUE(way.route(start, 3).empty()) << "nothing leads there";
}

TEST(MazeTrack, GoesOnlyWhereTheWayLeads) {
    MazeWay way({"....", "##|#", "...."});
    Vec2 first = way.fields[0].place, joint = way.fields[2].place, below = way.fields[6].place;
    MazeTrack track;
    track.begin(first);
    track.lead(way, first + Vec2{0, 3});
    EXPECT_EQ(track.walk(5), first) << "across the way";
    track.lead(way, first + Vec2{1, 0.4f});
    EXPECT_NEAR(track.walk(0.3f).x, first.x + 0.3f, 0.001f);
    track.lead(way, joint + Vec2{0.1f, -1});
    EXPECT_NEAR(track.leader().y, joint.y - 1, 0.15f) << "the leader is there at once";
    track.lead(way, below + Vec2{1, 0});
    // The figure has already gone 0.3, so this step ends exactly on the joint.
    track.walk(distance(first, joint) - 0.3f);
    EXPECT_NEAR(distance(track.figure(), joint), 0, 0.001f) << "the figure takes the corner, though the leader is round it";
    track.lead(way, joint + Vec2{1, 0});
    EXPECT_GT(track.walk(0.5f).x, joint.x) << "where the leader has turned back, the figure saves itself the way";
}

TEST(MazeView, ShowsAMazeInEqualStepsAndNothingBesides) {
    for (float width : {13.33f, 23.33f}) {
        MazeView view{.left = 50, .right = 82, .width = width};
        float middle = view.first();
        EXPECT_EQ(view.next(middle, 50.2f), middle) << "no further back than its beginning";
        for (int shifts = 0; middle < view.last() - 0.01f; shifts++) {
            ASSERT_LT(shifts, 3);
            // At 0.9 from the edge the figure is within the 1 that makes the view go on; 0.2
            // further back it is not.
            float figure = middle + width / 2 - 0.9f;
            EXPECT_EQ(view.next(middle, figure - 0.2f), middle);
            middle = view.next(middle, figure);
            // In the narrow view a step is 9.335, which leaves 13.33 - 0.9 - 9.335 = 3.095.
            EXPECT_GT(figure, middle - width / 2 + 2.9f) << "the figure stands well inside the new edge";
        }
        EXPECT_LT(view.next(middle, middle - width / 2 + 0.9f), middle) << "and back again";
    }
}
