#include <gtest/gtest.h>

#include <random>

#include "engine/collider.h"
#include "engine/common_play.h"
#include "engine/device/share.h"

namespace {

/// Taps and drags at random.
class RandomChild {
public:
    explicit RandomChild(uint64_t seed) : luck(seed) {}

    /// One tap or drag; returns how many frames it took.
    int act() {
        auto things = touchables();
        Vec2 from = things.empty() || roll(4) == 0 ? anywhere() : things[roll(things.size())];
        bool isDrag = roll(3) > 0;
        Vec2 to = things.empty() || roll(3) == 0 ? anywhere() : things[roll(things.size())];
        int length = isDrag ? 4 + roll(40) : 1 + roll(6);
        input::fingerDown(0, from);
        for (int i = 1; i <= length; i++) {
            if (isDrag) input::fingerMoved(0, mix(from, to, static_cast<float>(i) / static_cast<float>(length)));
            playing::frames(1);
        }
        input::fingerUp(0);
        int rest = roll(30);
        playing::frames(1 + rest);
        framesWithout = things.empty() ? framesWithout + length + 1 + rest : 0;
        return length + 1 + rest;
    }
    int framesWithout = 0;  ///< since there was something to touch

private:
    int roll(size_t count) { return static_cast<int>(luck() % count); }
    Vec2 anywhere() { return {static_cast<float>(roll(static_cast<size_t>(screenWidth()))), static_cast<float>(roll(1080))}; }
    std::vector<Vec2> touchables() {
        std::vector<Vec2> spots;
        std::string problem;
        for (auto& collider : findAll<Collider>())
            if (touchableAt(collider->bounds().middle()))
                if (auto spot = playing::touchable(collider->object(), problem)) spots.push_back(*spot);
        return spots;
    }
    std::mt19937_64 luck;
};

}  // namespace

void childPlays(const std::string& scene, float seconds, uint64_t seed) {
    TestFolder folder;
    playing::begin();
    seedRandom(seed);
    playing::open(scene, Play::Here::current());
    RandomChild child(seed);
    // It may guess the sum that keeps children out, and must leave no pictures among those of who runs the test.
    auto former = std::exchange(share, [](auto&, auto done) { done({Shared::cancelled, ""}); });
    for (int left = static_cast<int>(seconds * 60); left > 0; left -= child.act())
        if (child.framesWithout > 60 * 60) {
            ADD_FAILURE() << "For a minute there was nothing to touch in " << activeScene() << ", which began as " << scene;
            break;
        }
    share = former;
    playing::end();
}
