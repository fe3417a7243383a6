/*
 * Plays the dance stage as a child would, by tapping bubbles, fox and music box, and checks what
 * the fox wears, which dance it is in, where the frog is and which sounds were heard. The fixture
 * gathers the name of each clip in `heard`, in order.
 */
#include "games/music/dance_stage/dance_stage.h"

#include <gtest/gtest.h>

#include "engine/play.h"

namespace dance_stage {

struct DanceStage : testing::Test {
    Play game{"DanceStage"};
    DanceStageGame& scene = *DanceStageGame::instance;
    std::vector<std::string> heard;

    DanceStage() {
        mixer.setListener([this](auto& clip) { heard.push_back(clip.name()); });
    }
    // The listener holds this fixture, so it must go before the fixture does.
    ~DanceStage() override { mixer.setListener({}); }

    template <class T>
    Ref<T> bubble(const std::function<bool(T&)>& isMeant = [](T&) { return true; }) {
        Ref<T> found;
        game.waitFor(
            [&] {
                // Only a bubble between these heights counts, well inside its way from about -7 up
                // to 18.5.
                for (auto& one : game.all<T>())
                    if (one->position().y > -3.5f && one->position().y < 4 && isMeant(*one)) found = one;
                return static_cast<bool>(found);
            },
            120);
        return found;
    }
};

TEST_F(DanceStage, TheFoxWearsAndDancesWhatIsPopped) {
    std::set<std::string> worn;
    // Bubbles for parts already dressed are passed over, so this ends once seven different parts
    // have something on.
    while (worn.size() < 7) {
        auto outfit = bubble<GarmentBubble>([&](auto& one) { return !worn.contains(one.part); });
        // Copied before the tap, because popping destroys the bubble.
        auto garment = outfit->garments.at(0);
        auto part = outfit->part;
        heard.clear();
        game.tap(outfit);
        worn.insert(part);
        // Dress sounds come in turn, so the first part dressed is heard as dress-up-1 and the
        // seventh as dress-up-7.
        EXPECT_EQ(heard.at(0), "dress-up-" + std::to_string(worn.size()));
        EXPECT_EQ(scene.fox->object().child(part)->get<DressedPart>()->worn().picture.name(), garment.picture.name());
    }
    auto dance = bubble<DanceBubble>();
    std::string name = dance->dance;
    game.tap(dance);
    EXPECT_EQ(scene.fox->state(), name);
    for (int i = 0; i < 5; i++) {  // at different moments of the beat
        game.tap(scene.fox);
        EXPECT_EQ(scene.fox->state(), "giggle");
        game.wait(2.1f);
        EXPECT_EQ(scene.fox->state(), name) << "a tapped fox goes on with its dance";
    }

    auto costume = bubble<CostumeBubble>();
    auto hat = costume->costume.at(5).picture.name();
    game.tap(costume);
    EXPECT_EQ(scene.fox->object().child("Hat")->get<DressedPart>()->worn().picture.name(), hat);
}

TEST_F(DanceStage, AFrogThatIsCalledAgainComesAnew) {
    scene.callFrog(true);
    game.wait(1);
    scene.callFrog(false);
    // The jump takes 1.5 seconds, so the frog has just landed on the right.
    game.wait(1.6f);
    EXPECT_FLOAT_EQ(scene.frog->position().x, 3.9f);
    // Now 4.6 seconds after the call: it left at 3 and was outside again at 4.5.
    game.wait(3);
    EXPECT_FLOAT_EQ(scene.frog->position().x, 15);
}

TEST_F(DanceStage, TheBoxChangesTheMusic) {
    game.waitFor([&] { return !heard.empty() && heard.back().starts_with("dance-stage"); });
    std::string first = heard.back();
    game.tap(findObject("MusicBox"));
    EXPECT_TRUE(heard.back().starts_with("dance-stage") && heard.back() != first) << heard.back();
    // There are two songs to switch between, so a second tap brings back the first.
    game.tap(findObject("MusicBox"));
    EXPECT_EQ(heard.back(), first);
}

TEST(DanceStageScene, AnyChildCanPlayIt) { childPlays("DanceStage", 600); }

}  // namespace dance_stage
