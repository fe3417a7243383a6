#include <map>

#include "core/game_frame/clumsy_play.h"
#include "core/game_frame/every_scene_play.h"
#include "core/game_frame/level_game_manager.h"
#include "core/game_frame/obedient_play.h"

namespace {

struct ObedientChildren : EveryScene {};

/// Follows the hand through a game to its reward, `between` two of its moves doing something else. Says what went wrong.
std::string reachReward(const ChildsHands& hands, const std::string& scene, const std::function<void(bool)>& between) {
    constexpr double most = 1500, longestWait = 200;  // seconds of game time
    constexpr int tooOften = 40;
    ObedientChild child(hands, scene);
    std::string problem;
    for (double begin = gameSeconds(), last = begin; problem.empty();) {
        if (!isOpen(scene)) child.wait(2);  // the next level opens it again
        if (!isOpen(scene)) break;
        if (auto level = findFirst<LevelGameManager>(); level && !level->areButtonsLocked) {
            level->playNext();
        } else {
            bool hasFollowed = child.follow();
            if (hasFollowed) last = gameSeconds();
            between(hasFollowed);
        }
        child.wait(0.1f);
        if (gameSeconds() - begin > most) problem = "it takes too long";
        if (gameSeconds() - last > longestWait) problem = "no hand comes";
        if (child.inVain >= tooOften) problem = "the hand shows in vain";
    }
    if (problem.empty() && !isOpen("MiniGame")) problem = "it led to " + activeScene();
    if (problem.empty()) return "";
    return problem + "; the child did last: " + child.done + "; see " + keepPicture("obedient-" + scene);
}

/// Follows the hand for a while through a scene that has no end, as long as there is one. Says what it shows in vain.
std::string getOn(const ChildsHands& hands, const std::string& scene) {
    constexpr double aWhile = 120, longestWait = 15;  // seconds of game time
    constexpr int tooOften = 12;
    ObedientChild child(hands, scene);
    for (double begin = gameSeconds(), last = begin; gameSeconds() - begin < aWhile && gameSeconds() - last < longestWait;) {
        if (!isOpen(scene)) break;
        if (child.follow()) last = gameSeconds();
        if (child.inVain >= tooOften) return child.done;
        child.wait(0.1f);
    }
    return "";
}

/// What rests after it was carried lies in the draw list where it lay before. Lowered once too often, when one touch interrupts
/// another, it would vanish behind the scenery.
class RestingPlaces {
public:
    std::string misplaced() {
        for (auto& thing : findAll<Drag>()) {
            if (thing->isDragged || thing->isMoving || thing->isDropped || Drag::liftOf(thing->object())) continue;
            for (auto& visual : thing->object().allBelow<Visual>(true)) {
                auto& [known, order] = places[visual.get()];
                if (known != visual) known = visual, order = visual->order;
                if (int way = visual->order - order; way != 0 && way % Drag::heldInFront == 0) return visual->object().path();
            }
        }
        return "";
    }

private:
    std::map<Visual*, std::pair<Ref<Visual>, int>> places;
};

bool endsWithAReward() {
    auto manager = findFirst<MiniGameManager>();
    return manager && manager->endCircle;
}

void beginAnew() { seedRandom(luck()); }

}  // namespace

/// The hand alone leads through every game that ends with the reward, also fingers that slide, miss, tremble and lose what they
/// carry. After a level the two pulsing buttons need no hand. Where there is no end, the child gets on all the same.
TEST_P(ObedientChildren, ReachTheReward) {
    Play game(GetParam(), beginAnew);
    ChildsHands hands(game, luck());
    EXPECT_EQ(endsWithAReward() ? reachReward(hands, GetParam(), [](bool) {}) : getOn(hands, GetParam()), "");
}

/// There a camera that comes closer could leave the next button outside of the picture.
TEST_P(ObedientChildren, ReachTheRewardOnTheLongestPhone) {
    Play game(GetParam(), [] {
        beginAnew();
        setScreenWidth(2520);
    });
    if (!endsWithAReward()) return;
    EXPECT_EQ(reachReward(ChildsHands(game), GetParam(), [](bool) {}), "");
}

/// Whatever else a child touches on its way, early, twice or with two hands, the hand still leads to the reward.
TEST_P(ObedientChildren, ReachTheRewardThoughImpatient) {
    constexpr double impatient = 240, longestWait = 15;  // seconds of game time
    Play game(GetParam(), beginAnew);
    if (!endsWithAReward()) return;
    hideWaysOut();
    ClumsyChild child(game, GetParam(), luck());
    RestingPlaces places;
    std::string misplaced;
    double begin = gameSeconds(), last = begin;
    EXPECT_EQ(reachReward(ChildsHands(game), GetParam(),
                          [&](bool hasFollowed) {
                              if (hasFollowed) last = gameSeconds();
                              if (misplaced.empty()) misplaced = places.misplaced();
                              if (hasFollowed && gameSeconds() - begin < impatient)
                                  for (int acts = child.roll(5); acts > 0 && child.isThere(); acts--) child.playBadly();
                              // A button that pulses needs no hand.
                              if (gameSeconds() - last > longestWait) {
                                  for (int tries = 3; tries > 0 && child.isThere(); tries--) child.tryAnything();
                                  last = gameSeconds();
                              }
                          }),
              "");
    EXPECT_EQ(misplaced, "") << "lies too far in front or behind";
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
        EXPECT_EQ(reachReward(ChildsHands(game), scene, fold), "") << scene;
    }
}

INSTANTIATE_TEST_SUITE_P(Scenes, ObedientChildren, testing::ValuesIn(allSceneNames()), caseName);
