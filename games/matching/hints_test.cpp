#include <gtest/gtest.h>

#include "core/game_frame/mini_game_manager.h"
#include "engine/camera.h"
#include "engine/play.h"

/// A child that only ever does what the hands show.
class FollowedHints : public testing::TestWithParam<const char*> {};

TEST_P(FollowedHints, LeadToTheReward) {
    Play game(GetParam());
    for (int left = 1500; activeScene() == GetParam(); left--) {
        ASSERT_GT(left, 0) << "the hands show nothing, or what does not work";
        auto tap = game.first<TappingHand>();
        auto way = game.first<SlidingHand>();
        auto move = way ? HelpingHand::Move{way->thing, way->goal} : game.first<MiniGameManager>()->help->next();
        if (tap)
            game.tap(tap->position());
        else if (move.thing && mainCamera()->view().holds(move.thing->position())) {
            game.press(move.thing->position());
            if (move.goal) game.moveTo(move.goal->position());
            game.lift();
        }
        game.wait(0.3f);
    }
}
INSTANTIATE_TEST_SUITE_P(Matching, FollowedHints,
                         testing::Values("AlienSizes", "Aquarium", "ArrangeBySize", "BalloonFeeding", "DressSort", "FishAndAlien",
                                         "MagicHat", "MerryGoRound", "SceneDesign", "SeaAnimalShadows", "ShapeClock",
                                         "SortFishAndAliens", "SpaceRocks", "SpaceshipBuilding"),
                         [](auto& scene) { return scene.param; });
