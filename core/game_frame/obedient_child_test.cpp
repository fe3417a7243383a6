#include <gtest/gtest.h>

#include <filesystem>

#include "core/game_frame/level_game_manager.h"
#include "core/hint_hand/sliding_hand.h"
#include "engine/animator.h"
#include "engine/camera.h"
#include "engine/content.h"
#include "engine/device/share.h"
#include "engine/interface/tappable.h"
#include "engine/play.h"
#include "engine/sprite.h"
#include "engine/touch.h"
#include "engine/window.h"

namespace {

/// Does what the hand shows, no more and no less: taps where it taps, holds as long as it holds, and drags from where it begins
/// to where it ends. While there is no hand it waits.
class ObedientChild {
public:
    ObedientChild(Play& game, const std::string& scene) : game(game), scene(scene) {}

    bool hasFinished() const { return !isOpen(scene); }

    /// Looks at the hand until it is understood, and does the same. False if there was none.
    bool follow() {
        auto hand = shownHand();
        if (!hand) return false;
        if (auto tapping = hand->object().getAbove<TappingHand>()) return followTap(tapping);
        if (auto way = hand->object().getAbove<SlidingHand>(); way && way->thing && !pointsFromBeside(*way))
            return followWay(way);
        return followMovement(hand);
    }
    std::string done;  ///< what it did last
    int inVain = 0;    ///< how often it has done the same again

private:
    static bool isSeen(const Ref<Sprite>& hand) {
        return hand && hand->isWorking() && hand->object().isActive() && mainCamera()->view().holds(hand->position());
    }
    static Ref<Sprite> shownHand() {
        for (auto& one : findAll<Sprite>())
            if ((one->picture.name() == "hand" || one->picture.name().starts_with("hand ")) && isSeen(one) &&
                !one->object().getAbove<Tappable>())
                return one;
        return nullptr;
    }
    /// As a `TapInvitation` does.
    static bool pointsFromBeside(const SlidingHand& hand) { return distance(hand.endPos - hand.startPos, {-0.5f, 0.7f}) < 0.01f; }

    bool watch(const Ref<Object>& hand, float seconds) {
        for (int frames = static_cast<int>(seconds * 60); frames > 0; frames--) {
            if (!hand || !hand->isActive() || hasFinished()) return false;
            game.wait(1 / 60.f);
        }
        return hand && hand->isActive() && !hasFinished();
    }
    static std::string spot(Vec2 at) {
        return std::to_string(static_cast<int>(std::lround(at.x * 2))) + "," +
               std::to_string(static_cast<int>(std::lround(at.y * 2)));
    }
    static bool isTouched(const Ref<Object>& thing, Vec2 at) {
        return std::ranges::any_of(touchableAt(at), [&](auto& one) {
            const Object* above = one.get();
            while (above && above != thing.get()) above = above->parent().get();
            const Object* below = thing.get();
            while (below && below != one.get()) below = below->parent().get();
            return above || below;
        });
    }
    void note(const std::string& what) {
        inVain = what == done ? inVain + 1 : 0;
        done = what;
    }
    static Vec2 onScreen(Vec2 place) { return Rect{{}, {screenWidth(), screenHeight}}.nearest(mainCamera()->toScreen(place)); }
    void press(Vec2 at, float seconds) {
        input::fingerDown(0, onScreen(at));
        game.wait(seconds);
    }
    void lift() {
        game.wait(0.1f);
        input::fingerUp(0);
        game.wait(0.2f);
    }

    bool followTap(Ref<TappingHand> hand) {
        if (!watch(&hand->object(), 0.6f)) return true;
        Vec2 at = hand->position();
        auto animator = hand->get<Animator>();
        bool isLong = animator && animator->state() == "holding";
        note((isLong ? "hold " : "tap ") + spot(at));
        press(at, isLong ? 2 : 0.1f);
        lift();
        return true;
    }
    bool followWay(Ref<SlidingHand> hand) {
        if (!watch(&hand->object(), std::min(1.f, hand->animationDelay + hand->animationTime))) return true;
        Ref<Object> thing = hand->thing, goal = hand->goal;
        if (!thing) return true;
        Vec2 from = pointedAt(*thing), end = hand->endPos;
        note("carry " + thing->path() + " to " +
             (goal == thing ? "above"
              : goal        ? goal->path()
                            : "?") +
             " at " + spot(end) + " from " + spot(from) + (isTouched(thing, from) ? "" : ", where it is not touched"));
        press(from, 0.1f);
        for (int i = 1; i <= 72 && isOpen(scene); i++) {
            if (goal && goal != thing && goal->isActive()) end = pointedAt(*goal);
            input::fingerMoved(0, onScreen(mix(from, end, static_cast<float>(i) / 72)));
            game.wait(1 / 60.f);
        }
        lift();
        return true;
    }
    /// Any other hand: a whole way, from where it begins anew.
    bool followMovement(Ref<Sprite> hand) {
        std::vector<Vec2> way;
        bool hasBegun = false;
        for (int frames = 0; frames < 16 * 60; frames++) {
            if (hasFinished()) return true;
            if (!isSeen(hand)) break;
            if (way.size() > 10 && distance(way.back(), hand->position()) > 0.3f) {
                if (std::exchange(hasBegun, true)) break;
                way.clear();
            }
            if (!hasBegun && way.size() > 6 * 60) break;  // it only taps
            way.push_back(hand->position());
            game.wait(1 / 60.f);
        }
        if (way.size() < 20 || hasFinished()) return true;
        Vec2 first = way.front(), last = way.back();
        float reach = 0;
        for (Vec2 at : way) reach = std::max(reach, distance(first, at));
        if (reach < 1) {
            note("tap at " + spot(last));
            press(last, 0.1f);
        } else {
            note("draw from " + spot(first) + " to " + spot(last));
            press(first, 0.1f);
            for (Vec2 at : way) {
                if (!isOpen(scene)) break;
                input::fingerMoved(0, onScreen(at));
                game.wait(1 / 60.f);
            }
        }
        lift();
        return true;
    }

    Play& game;
    std::string scene;
};

struct ObedientChildren : testing::TestWithParam<std::string> {
    ~ObedientChildren() override { share = former; }
    decltype(share) former = std::exchange(share, [](auto&, auto done) { done({Shared::cancelled, ""}); });
};

}  // namespace

/// The hand alone leads through every game that ends with the reward. After a level the two pulsing buttons need no hand.
/// Other luck: `--gtest_random_seed=7`.
TEST_P(ObedientChildren, ReachTheReward) {
    constexpr double most = 1500, longestWait = 200;  // seconds of game time
    constexpr int tooOften = 40;
    constexpr float tablet = 1440;
    Play game(GetParam(), [] {
        if (!std::getenv("PHONE")) setScreenWidth(tablet);  // another test may have left a phone's
        seedRandom(1 + testing::GTEST_FLAG(random_seed));
    });
    if (auto manager = findFirst<MiniGameManager>(); !manager || !manager->circleMaskForGameEndTransition) return;
    ObedientChild child(game, GetParam());
    std::string problem;
    for (double begin = gameSeconds(), last = begin; problem.empty() && !isOpen("MiniGame");) {
        if (auto level = findFirst<LevelGameManager>(); level && !level->disableButtonClick)
            level->nextButtonClick();
        else if (child.follow())
            last = gameSeconds();
        game.wait(0.1f);
        if (gameSeconds() - begin > most) problem = "it takes too long";
        if (gameSeconds() - last > longestWait) problem = "no hand comes";
        if (child.inVain >= tooOften) problem = "the hand shows in vain";
    }
    if (problem.empty()) return;
    auto picture = std::filesystem::path(testing::TempDir()) / ("obedient-" + GetParam() + ".png");
    screenshot(1000, static_cast<int>(1000 * screenHeight / screenWidth())).writePng(picture);
    FAIL() << problem << "; the child did last: " << child.done << "; see " << picture;
}

INSTANTIATE_TEST_SUITE_P(Scenes, ObedientChildren, testing::ValuesIn(allSceneNames()), [](auto& scene) {
    std::string name = scene.param;
    std::ranges::replace_if(
        name, [](char one) { return !std::isalnum(one); }, '_');
    return name;
});
