#include "core/game_frame/obedient_child.h"

#include <gtest/gtest.h>

#include <filesystem>

#include "core/game_frame/clumsy_child.h"
#include "core/game_frame/level_game_manager.h"
#include "engine/content.h"
#include "engine/device/share.h"
#include "engine/texture.h"

namespace {

struct ObedientChildren : testing::TestWithParam<std::string> {
    ~ObedientChildren() override { share = former; }
    decltype(share) former = std::exchange(share, [](auto&, auto done) { done({Shared::cancelled, ""}); });
};

/// Follows the hand through a game to its reward, `between` two of its moves doing something else. Says what went wrong.
std::string reachReward(Play& game, const std::string& scene, const std::function<void(bool)>& between) {
    constexpr double most = 1500, longestWait = 200;  // seconds of game time
    constexpr int tooOften = 40;
    ObedientChild child(game, scene);
    std::string problem;
    for (double begin = gameSeconds(), last = begin; problem.empty();) {
        if (!isOpen(scene)) game.wait(2);  // the next level opens it again
        if (!isOpen(scene)) break;
        if (auto level = findFirst<LevelGameManager>(); level && !level->areButtonsLocked) {
            level->playNext();
        } else {
            bool hasFollowed = child.follow();
            if (hasFollowed) last = gameSeconds();
            between(hasFollowed);
        }
        game.wait(0.1f);
        if (gameSeconds() - begin > most) problem = "it takes too long";
        if (gameSeconds() - last > longestWait) problem = "no hand comes";
        if (child.inVain >= tooOften) problem = "the hand shows in vain";
    }
    if (problem.empty()) return "";
    auto picture = std::filesystem::path(testing::TempDir()) / ("obedient-" + scene + ".png");
    screenshot(1000, static_cast<int>(1000 * screenHeight / screenWidth())).writePng(picture);
    return problem + "; the child did last: " + child.done + "; see " + picture.string();
}

bool endsWithAReward() {
    auto manager = findFirst<MiniGameManager>();
    return manager && manager->endCircle;
}

void beginAnew() { seedRandom(1 + testing::GTEST_FLAG(random_seed)); }

}  // namespace

/// The hand alone leads through every game that ends with the reward. After a level the two pulsing buttons need no hand.
/// Other luck: `--gtest_random_seed=7`.
TEST_P(ObedientChildren, ReachTheReward) {
    Play game(GetParam(), beginAnew);
    if (!endsWithAReward()) return;
    EXPECT_EQ(reachReward(game, GetParam(), [](bool) {}), "");
}

/// Whatever else a child touches on its way, early, twice or with two hands, the hand still leads to the reward.
TEST_P(ObedientChildren, ReachTheRewardThoughImpatient) {
    constexpr double impatient = 240, longestWait = 15;  // seconds of game time
    Play game(GetParam(), beginAnew);
    if (!endsWithAReward()) return;
    for (auto name : {"BackButton", "HomeButton"})
        if (auto back = findObject(name)) back->hide();
    ClumsyChild child(game, GetParam(), 1 + testing::GTEST_FLAG(random_seed));
    double begin = gameSeconds(), last = begin;
    EXPECT_EQ(reachReward(game, GetParam(),
                          [&](bool hasFollowed) {
                              if (hasFollowed) last = gameSeconds();
                              if (hasFollowed && gameSeconds() - begin < impatient)
                                  for (int acts = child.below(5); acts > 0 && child.isThere(); acts--) child.playBadly();
                              // A button that pulses needs no hand.
                              if (gameSeconds() - last > longestWait) {
                                  for (int tries = 3; tries > 0 && child.isThere(); tries--) child.tryAnything();
                                  last = gameSeconds();
                              }
                          }),
              "");
}

/// These spread things out by the screen's width.
TEST(ObedientChild, ReachesTheRewardThoughThePhoneIsFolded) {
    constexpr double inTheMiddle = 25;  // seconds of game time
    for (std::string scene : {"BatPieces", "SpacePath"}) {
        Play game(scene, [] {
            beginAnew();
            setScreenWidth(2400);
        });
        double begin = gameSeconds();
        auto fold = [&](bool) {
            if (gameSeconds() - begin > inTheMiddle) setScreenWidth(1440);
        };
        EXPECT_EQ(reachReward(game, scene, fold), "") << scene;
    }
}

INSTANTIATE_TEST_SUITE_P(Scenes, ObedientChildren, testing::ValuesIn(allSceneNames()), [](auto& scene) {
    std::string name = scene.param;
    std::ranges::replace_if(
        name, [](char one) { return !std::isalnum(one); }, '_');
    return name;
});
