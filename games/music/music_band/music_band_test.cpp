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
            if (!clip.name().starts_with("new-") && !clip.name().starts_with("chirp")) heard += clip.name() + " ";
        });
    }
    ~MusicBand() override { mixer.setListener({}); }
    std::string listen(float seconds) {
        heard.clear();
        game.wait(seconds);
        return heard;
    }
};

TEST_F(MusicBand, PlaysWhatTheChildMakesOfItsTune) {
    EXPECT_EQ(listen(1.4f), "");
    EXPECT_EQ(listen(4), "harp-72 harp-72 harp-79 harp-79 harp-81 harp-81 harp-79 ") << "seven notes and a rest";

    game.tap(scene.character[3]->position() + Vec2{0, 1});  // this brings all into sight
    game.wait(1.5f);
    game.tap(findObject("LeftBird"));  // it has another hat, and that is none of the tune's business
    game.tap(scene.character[1]);
    game.tap(findObject("Chimes"));
    game.wait(5);
    EXPECT_NE(heard.find("chimes-72 chimes-74 chimes-79 "), std::string::npos) << heard;

    for (size_t i = 0; i + 1 < scene.instrumentsButtons.size(); i++) {
        game.tap(scene.instrumentsButtons[i]);
        game.wait(0.2f);
        game.tap(scene.instrumentsButtons[(i + 1) % 6]);  // who is in two minds
        game.wait(0.2f);
        game.tap(scene.instrumentsButtons[i]);
        game.wait(1);
        for (auto& place : scene.places->object().children()) EXPECT_EQ(place->isShown(), place->index() == static_cast<int>(i));
        for (int member : {0, 4}) {
            game.tap(scene.character[member]->position() + Vec2{0, 1});
            game.wait(1.5f);
        }
    }
    game.tap(scene.instrumentsButtons.back());
    auto festival = scene.formations.back();
    game.waitFor([&] { return festival->isShown(); });  // every instrument has been heard
    EXPECT_EQ(scene.character[0]->musicType, static_cast<int>(Instrument::harp));
    EXPECT_EQ(scene.character[2]->musicType, static_cast<int>(Instrument::drum));
    game.waitFor([&] { return !festival->isShown(); });
    game.wait(1);
    game.tap(scene.instrumentsButtons[0]);  // which are there again
}

TEST_F(MusicBand, AMemberWearsEachLookInTurnAndWaitsAMoment) {
    game.wait(13);  // until all are in sight
    auto bear = scene.character[0];
    for (auto note : {"harp-74 ", "harp-76 ", "harp-79 ", "harp-81 ", "harp-72 "}) {
        game.wait(0.3f);
        heard.clear();
        game.tap(bear->position() + Vec2{0, 1});
        game.tap(bear->position() + Vec2{0, 1});
        EXPECT_EQ(heard, note);
        EXPECT_EQ(std::ranges::count_if(bear->expressions, [](auto& hat) { return hat->isShown(); }), 1);
    }
}

TEST_F(MusicBand, EveryFewChangesBringAListener) {
    game.wait(13);  // until all are in sight
    for (int i = 0; i < 3; i++) {
        game.wait(0.4f);
        EXPECT_FALSE(scene.chicks[0]->object().isShown());
        game.tap(scene.character[0]->position() + Vec2{0, 1});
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
