#include <gtest/gtest.h>

#include "engine/play.h"
#include "games/music/music_band/scene_manager_music_band.h"

namespace music_band {

struct MusicBand : testing::Test {
    Play game{"MusicBand"};
    SceneManagerMusicBand& scene = *SceneManagerMusicBand::instance;
    std::string heard;

    MusicBand() {
        mixer.setListener([this](auto& clip) {
            if (!clip.name().starts_with("new-") && !clip.name().starts_with("chirp") && clip.name() != "star")
                heard += clip.name() + " ";
        });
    }
    ~MusicBand() override { mixer.setListener({}); }
    Vec2 belly(int member) { return scene.character[member]->position() + Vec2{0, 1}; }
    std::string listen(float seconds) {
        heard.clear();
        game.wait(seconds);
        return heard;
    }
};

TEST_F(MusicBand, PlaysWhatTheChildMakesOfItsTune) {
    EXPECT_EQ(listen(1.5f), "") << "all are asleep";
    game.tap(belly(0));
    EXPECT_TRUE(listen(2.5f).starts_with("harp-72 harp-72 ")) << heard;
    for (int member : {1, 2, 3}) {
        game.tap(belly(member));
        game.wait(1.2f);
    }
    game.wait(0.5f);
    EXPECT_NE(listen(5.5f).find("harp-72 flute-76 tuned-drum-4 chimes-81 harp-72 "), std::string::npos) << heard;

    game.tap(findObject("LeftBird"));  // it has another hat, and that is none of the tune's business
    game.tap(belly(1));
    game.tap(findObject("Chimes"));
    game.wait(4);
    EXPECT_NE(heard.find("chimes-72 chimes-79 chimes-79 chimes-81 "), std::string::npos) << heard;

    game.tap(scene.instrumentsButtons[3]);
    game.wait(0.2f);
    game.tap(scene.instrumentsButtons[1]);  // who is in two minds
    game.wait(0.2f);
    for (size_t i = 0; i < scene.instrumentsButtons.size(); i++) {
        game.tap(scene.instrumentsButtons[i]);
        if (i + 1 == scene.instrumentsButtons.size()) break;  // the encore may begin at once
        game.wait(1);
        for (auto& place : scene.places->object().children()) EXPECT_EQ(place->isShown(), place->index() == static_cast<int>(i));
        game.wait(4);  // a whole round
        int member = static_cast<int>(i) % 4, other = static_cast<int>(i) + 2;
        game.drag(scene.instrumentsButtons[other % 6], belly(member));
        EXPECT_EQ(scene.character[member]->musicType, other % 6) << "it is for this one alone";
        EXPECT_EQ(scene.character[(member + 1) % 4]->musicType, static_cast<int>(i));
        game.wait(0.9f);
    }
    std::vector<int> given;
    for (auto& member : scene.character) given.push_back(member->own);
    game.waitFor([&] { return scene.post->isShown(); });  // every instrument has been heard
    for (size_t i = 0; i < given.size(); i++)
        if (given[i] >= 0) {
            EXPECT_EQ(scene.character[i]->musicType, given[i]) << "what the child has given it";
        }
    game.press(belly(0));
    for (int member : {1, 2, 3, 2, 1, 0}) {
        heard.clear();
        game.moveTo(belly(member));
        game.wait(0.5f);
        EXPECT_NE(heard, "") << "the finger conducts";
    }
    game.lift();
    game.waitFor([&] { return scene.formations.back()->isShown(); }, 20);
    game.wait(1);
    for (int member : {0, 1, 2, 3}) {
        game.tap(belly(member));
        game.wait(0.3f);
    }
    game.waitFor([&] { return scene.curtain->isShown(); }, 20);
    game.waitFor([&] { return !scene.curtain->isShown(); }, 5);
    for (auto& member : scene.character) EXPECT_TRUE(member->isAsleep) << "after the show";
    EXPECT_TRUE(scene.places->object().child(0)->isShown());
    game.wait(1.5f);
    game.tap(belly(0));
    EXPECT_FALSE(scene.character[0]->isAsleep) << "and the child wakes them anew";
    for (int member : {1, 2, 3}) game.tap(belly(member));
    game.wait(5);
    auto hasStar = [](auto& button) { return button->object().child(size_t(0))->isShown(); };
    EXPECT_TRUE(hasStar(scene.instrumentsButtons.front())) << "they are back in its place";
    EXPECT_EQ(std::ranges::count_if(scene.instrumentsButtons, hasStar), 1);
}

TEST_F(MusicBand, WakesUpByItselfForWhoeverOnlyListens) {
    game.wait(30);
    EXPECT_TRUE(std::ranges::none_of(scene.character, [](auto& member) { return member->isAsleep; }));
    EXPECT_NE(heard.find("harp-72 flute-76 tuned-drum-4 chimes-81 harp-72 "), std::string::npos) << heard;
}

TEST_F(MusicBand, AMemberWearsEachLookInTurnAndWaitsAMoment) {
    game.wait(0.4f);
    game.tap(belly(0));  // it wakes up
    for (auto note : {"harp-74 ", "harp-76 ", "harp-79 ", "harp-81 ", "harp-72 "}) {
        game.wait(0.3f);
        heard.clear();
        game.tap(belly(0));
        game.tap(belly(0));
        EXPECT_TRUE(heard.ends_with(note)) << heard;
        EXPECT_EQ(std::ranges::count_if(scene.character[0]->expressions, [](auto& hat) { return hat->isShown(); }), 1);
    }
}

TEST_F(MusicBand, EveryFewChangesBringAListener) {
    game.wait(0.4f);
    game.tap(belly(0));  // it wakes up
    for (int i = 0; i < 3; i++) {
        game.wait(0.4f);
        EXPECT_FALSE(scene.chicks[0]->object().isShown());
        game.tap(belly(0));
    }
    EXPECT_TRUE(scene.chicks[0]->object().isShown());
    EXPECT_FALSE(scene.chicks[1]->object().isShown());
}

TEST_F(MusicBand, TheLightGoesOutFirst) {
    for (bool isOn : {false, true}) {
        game.tap(findObject("LightButton"));
        EXPECT_EQ(scene.bgObject[1]->isShown(), isOn);
        EXPECT_EQ(scene.lightSprite[1]->isShown(), isOn);
        EXPECT_TRUE(scene.bgObject[0]->isShown());
    }
}

TEST(MusicBandScene, AnyChildCanPlayIt) { childPlays("MusicBand", 600); }

}  // namespace music_band
