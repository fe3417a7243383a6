#include "games/mazes/sleep_walk/sleep_walk.h"

#include "games/mazes/walk_play.h"

namespace sleep_walk {

TEST(SleepWalk, PlaysTwoRoadsToItsReward) {
    Play play("SleepWalk");
    auto game = play.first<SleepWalkSceneManager>();
    EXPECT_EQ(game->tuvoAnimator->state(), "Idle");
    play.wait(2);
    EXPECT_EQ(game->tuvoAnimator->state(), "Walk");
    std::vector<Ref<Object>> met;
    float highest = 0;
    auto isDreaming = [&] {  // on the way, somebody is taken along here and there
        highest = std::max(highest, game->tuvoAnimator->object().localPosition().y);
        Rect view = Rect::around(mainCamera()->position(), {9, 8});
        for (auto& one : play.all<SleepingNeighbour>())
            if (game->isMoving && met.size() < 6 && view.holds(one->position()) && !std::ranges::count(met, Ref<Object>(one))) {
                met.push_back(one);
                play.tap(one);
            }
        return !game->touchEach->waiting().empty();
    };
    EXPECT_GE(walk_play::mendRoads(play, isDreaming), 12);
    EXPECT_GT(highest, 2) << "what filled the holes has carried him";
    EXPECT_EQ(game->tuvoAnimator->object().localPosition(), Vec2()) << "he has got off again";
    constexpr float besideBed = 13;
    for (auto& one : met)
        EXPECT_LT(distance(one->position(), game->bed->position()), besideBed) << one->name << " has come along";
    play.wait(0.5f);
    for (auto& toy : game->toys) play.tap(toy);
    EXPECT_TRUE(game->touchEach->waiting().empty()) << "all that was found dances in his dream";
    play.waitFor("MiniGame", 10);
}

TEST(SleepWalk, AnyChildCanPlayIt) { childPlays("SleepWalk", 600); }

}  // namespace sleep_walk
