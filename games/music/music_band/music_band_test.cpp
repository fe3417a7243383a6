/*
 * Plays the band's scene with simulated fingers and checks what is heard, worn and shown. The
 * fixture loads the scene and gathers the names of the clips that the mixer reports, so a test can
 * compare a stretch of the tune as one string.
 */
#include "games/music/music_band/music_band.h"

#include <gtest/gtest.h>

#include "engine/camera.h"
#include "engine/play.h"

namespace music_band {

struct MusicBand : testing::Test {
    Play game{"MusicBand"};
    // Declared after `game`, as members are set up in this order and the scene must be loaded
    // before its instance can be bound.
    MusicBandGame& scene = *MusicBandGame::instance;
    std::string heard;

    MusicBand() {
        mixer.setListener([this](auto& clip) {
            // Clips whose names begin with "new-" are left out, so that only notes remain.
            if (!clip.name().starts_with("new-")) heard += clip.name() + " ";
        });
    }
    // The listener holds `this` and must not outlive the fixture.
    ~MusicBand() override { mixer.setListener({}); }
    std::string listen(float seconds) {
        heard.clear();
        game.wait(seconds);
        return heard;
    }
};

TEST_F(MusicBand, PlaysWhatTheChildMakesOfItsTune) {
    EXPECT_EQ(listen(4.9f), "");
    // The tune begins after 5 seconds. From 4.9 to 8.9 the notes at 5, 5.5 and so on up to 8 are
    // heard; the next round starts at 9.
    EXPECT_EQ(listen(4), "harp-76 harp-74 harp-72 harp-74 harp-76 harp-76 harp-76 ") << "seven notes and a rest";

    game.tap(scene.members[1]);
    game.drag(findObject("Chimes"), scene.members[0]);  // a hand hands it to the band
    game.wait(5);
    // The tap took the second member from 74 to 76, the others keep their notes.
    EXPECT_NE(heard.find("chimes-76 chimes-76 chimes-72 "), std::string::npos) << heard;
}

TEST_F(MusicBand, AMemberWearsEachLookInTurnAndWaitsAMoment) {
    auto bear = scene.members[0];
    std::set<std::string> hats;
    for (auto note : {"harp-79 ", "harp-81 ", "harp-72 ", "harp-74 ", "harp-76 "}) {
        game.wait(0.3f);
        heard.clear();
        game.tap(bear->position() + Vec2{0, 1});
        // This second tap comes while the change still runs, so just one note may be heard.
        game.tap(bear->position() + Vec2{0, 1});
        EXPECT_EQ(heard, note);
        hats.insert(bear->object().child("Hat")->get<DressedPart>()->worn().picture.name());
    }
    EXPECT_EQ(hats.size(), 5u);
}

TEST_F(MusicBand, OnlyThoseUnderTheFingersChangeClothes) {
    game.wait(0.4f);
    auto costumes = [&] {
        std::string all;
        for (auto& member : scene.members) all += std::to_string(member->costume);
        return all;
    };
    Vec2 ear = findObject("Frog")->position() + Vec2{0.64f, 2.95f};  // before the cow
    for (int i = 0; i < 2; i++) game.tap(ear);
    // All began with costume 1, and the third member alone went on to 2.
    EXPECT_EQ(costumes(), "1121111") << "a hasty second tap is for nobody else";
    for (int i : {0, 4, 6}) input::fingerDown(i, mainCamera()->toScreen(scene.members[i]->position() + Vec2{0, 1}));
    game.wait(0.1f);
    EXPECT_EQ(costumes(), "2121212");
    input::fingerDown(7, mainCamera()->toScreen(scene.instruments[1]->position()));
    game.wait(0.1f);
    input::fingerUp(7);
    game.wait(0.1f);
    EXPECT_EQ(scene.members[0]->held->picture.name(), "noto:flute 1.45") << "and another hand changes the instrument meanwhile";
    for (int i : {0, 4, 6}) input::fingerUp(i);
}

TEST_F(MusicBand, BetweenTheirNotesMembersThinkOfSomethingElse) {
    std::set<std::string> seen;
    // Looks ten times a second for a minute, since these states pass quickly.
    for (int i = 0; i < 600; i++, game.wait(0.1f))
        for (auto& member : scene.members) seen.insert(member->get<Animator>()->state());
    EXPECT_TRUE(seen.contains("look") && seen.contains("giggle"));
}

TEST_F(MusicBand, TheLightGoesOutFirst) {
    for (bool isOn : {false, true}) {
        game.tap(findObject("LightButton"));
        EXPECT_EQ(scene.lit[0]->isShown(), isOn);
        EXPECT_EQ(scene.lit[1]->isShown(), isOn);
        EXPECT_TRUE(findObject("Night")->isShown());
    }
}

TEST(MusicBandScene, AnyChildCanPlayIt) { childPlays("MusicBand", 600); }

}  // namespace music_band
