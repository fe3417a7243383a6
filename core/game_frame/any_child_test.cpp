#include <gtest/gtest.h>

#include <filesystem>
#include <set>

#include "core/game_frame/clumsy_play.h"
#include "engine/content.h"
#include "engine/device/share.h"
#include "engine/texture.h"

namespace {

struct AnyChild : testing::TestWithParam<std::string> {
    ~AnyChild() override { share = former; }
    /// Must leave no pictures among those of who runs the test.
    decltype(share) former = std::exchange(share, [](auto&, auto done) { done({Shared::cancelled, ""}); });
};

/// In these the hand shows a stroke, a tap, a push, a topping or a garment, and goes on showing it while the child does more of
/// the same; in the car line, the way off on whatever road the child has scribbled.
const std::set<std::string> areLong{
    "CarLine",
    "DressUp",
    "EggCollect",
    "FeedingAnimal",
    "FlyingFood",
    "HappyMrsChicken",
    "HideAndSeek",
    "PizzaMaking",
    "PyramidEscape",
    "SpaceAdventure",
    "Wardrobe",
    "ZadEvezUraveGamePlay",
    "ZadEvezUraveMatchGamePlay",
};

}  // namespace

/// Nothing that a clumsy child does may block a game: what the hand shows always leads on. Other luck: `--gtest_random_seed=7`.
TEST_P(AnyChild, IsNeverStuck) {
    constexpr double clumsy = 60, all = 120;  // seconds of game time
    constexpr int tooOften = 20;
    uint64_t seed = 1 + testing::GTEST_FLAG(random_seed);
    Play game(GetParam(), [&] { seedRandom(seed); });
    for (auto name : {"BackButton", "HomeButton"})
        if (auto back = findObject(name)) back->hide();
    ClumsyChild child(game, GetParam(), seed);
    for (double begin = gameSeconds(); child.isThere() && gameSeconds() - begin < all;) {
        if (gameSeconds() - begin < clumsy)
            for (int acts = child.below(8); acts > 0 && child.isThere(); acts--) child.playBadly();
        for (int acts = 1 + child.below(4); acts > 0 && child.isThere(); acts--) {
            if (!child.followHand()) child.tryAnything();
            if (child.isThere()) game.wait(0.3f);
        }
        if (child.inVain < tooOften || areLong.contains(GetParam())) continue;
        auto picture = std::filesystem::path(testing::TempDir()) / (GetParam() + ".png");
        screenshot(1000, static_cast<int>(1000 * screenHeight / screenWidth())).writePng(picture);
        FAIL() << "the hand shows in vain: " << child.said() << "; see " << picture;
    }
}

INSTANTIATE_TEST_SUITE_P(Scenes, AnyChild, testing::ValuesIn(allSceneNames()), [](auto& scene) {
    std::string name = scene.param;
    std::ranges::replace_if(
        name, [](char one) { return !std::isalnum(one); }, '_');
    return name;
});
