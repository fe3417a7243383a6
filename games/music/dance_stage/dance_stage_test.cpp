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
    ~DanceStage() override { mixer.setListener({}); }

    template <class T>
    Ref<T> bubble(const std::function<bool(T&)>& isMeant = [](T&) { return true; }) {
        Ref<T> found;
        game.waitFor(
            [&] {
                for (auto& one : game.all<T>())
                    if (one->position().y > -3.5f && one->position().y < 4 && isMeant(*one)) found = one;
                return static_cast<bool>(found);
            },
            120);
        return found;
    }
};

TEST_F(DanceStage, TheFoxWearsAndDancesWhatIsPopped) {
    std::set<int> worn;
    while (worn.size() < 7) {
        auto outfit = bubble<DressBubble>([&](auto& one) { return one.id < 7 && !worn.contains(one.id); });
        auto garment = outfit->ownSprite.at(0);
        int id = outfit->id;
        heard.clear();
        game.tap(outfit);
        EXPECT_EQ(heard.at(0), "dress-up-" + std::to_string(worn.size() + 1));
        worn.insert(id);
        for (auto& part : scene.bodyObjectRef)
            if (auto sprite = part->get<Sprite>(); sprite && part->id == id) {
                EXPECT_EQ(sprite->picture.name(), garment.picture.name());
            }
    }
    auto dance = bubble<DanceBubble>();
    std::string name = dance->animationName;
    game.tap(dance);
    EXPECT_EQ(scene.foxAnimation->state(), name);

    game.tap(bubble<DressBubble>([](auto& one) { return one.id > 6; }));
    game.wait(3);
}

TEST_F(DanceStage, AFrogThatIsCalledAgainComesAnew) {
    scene.frogEnterLeftSide();
    game.wait(1);
    scene.frogEnterRightSide();
    game.wait(1.6f);
    EXPECT_FLOAT_EQ(scene.frog->position().x, 3.9f);
    game.wait(3);
    EXPECT_FLOAT_EQ(scene.frog->position().x, 15);
}

TEST_F(DanceStage, TheBoxChangesTheMusic) {
    game.waitFor([&] { return !heard.empty() && heard.back().starts_with("dance-stage"); });
    std::string first = heard.back();
    game.tap(findObject("MusicBox"));
    EXPECT_TRUE(heard.back().starts_with("dance-stage") && heard.back() != first) << heard.back();
    game.tap(findObject("MusicBox"));
    EXPECT_EQ(heard.back(), first);
}

TEST(DanceStageScene, AnyChildCanPlayIt) { childPlays("DanceStage", 600); }

}  // namespace dance_stage
