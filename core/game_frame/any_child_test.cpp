#include <set>

#include "core/game_frame/clumsy_play.h"
#include "core/game_frame/every_scene_play.h"

namespace {

struct AnyChild : EveryScene {};

/// In these the hand goes on showing one tap while the child does more of the same; in the car line, the way off on whatever road
/// the child has scribbled.
const std::set<std::string> repeatTheirHint{"CarLine", "HappyMrsChicken", "SpaceAdventure"};

}  // namespace

/// Nothing that a clumsy child does may block a game: what the hand shows always leads on.
TEST_P(AnyChild, IsNeverStuck) {
    constexpr double clumsy = 60, all = 120;  // seconds of game time
    constexpr int tooOften = 20;
    Play game(GetParam(), [] { seedRandom(luck()); });
    hideWaysOut();
    ClumsyChild child(game, GetParam(), luck());
    for (double begin = gameSeconds(); child.isThere() && gameSeconds() - begin < all;) {
        if (gameSeconds() - begin < clumsy)
            for (int acts = child.roll(8); acts > 0 && child.isThere(); acts--) child.playBadly();
        for (int acts = 1 + child.roll(4); acts > 0 && child.isThere(); acts--) {
            if (!child.followHand()) child.tryAnything();
            if (child.isThere()) game.wait(0.3f);
        }
        if (child.inVain >= tooOften && !repeatTheirHint.contains(GetParam()))
            FAIL() << "the hand shows in vain: " << child.said() << "; see " << keepPicture(GetParam());
    }
}

INSTANTIATE_TEST_SUITE_P(Scenes, AnyChild, testing::ValuesIn(allSceneNames()), caseName);
