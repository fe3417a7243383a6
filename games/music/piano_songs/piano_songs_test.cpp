#include "games/music/piano_songs/piano_songs.h"

#include <gtest/gtest.h>

#include "core/game_manager/game_manager.h"
#include "core/localization/localized_texts.h"
#include "engine/play.h"

namespace piano_songs {

TEST(SongTable, EveryNoteHasItsKey) {
    for (int number = 1; number <= 17; number++) {
        auto song = songSteps(number);
        ASSERT_FALSE(song.empty()) << number;
        EXPECT_FALSE(song[0].note.empty()) << number;
        for (auto& step : song) EXPECT_TRUE(step.note.empty() || SongTeacher::keyOf(step.note) >= 0) << number << step.note;
    }
    EXPECT_TRUE(songSteps(0).empty() && songSteps(18).empty());
}

struct PianoSongs : testing::Test {
    Play game{"PianoSongs"};
    PianoSongsGame& scene = *PianoSongsGame::instance;
    std::vector<std::string> heard;

    PianoSongs() {
        mixer.setListener([this](auto& clip) { heard.push_back(clip.name()); });
        game.wait(0.3f);
    }
    ~PianoSongs() override { mixer.setListener({}); }

    void choose(int song) {
        auto card = scene.songs->content->child("Song" + std::to_string(song));
        if (card->position().x > 5) {
            game.wait(4);  // the list has shown itself
            game.drag(Vec2{5, -2}, Vec2{-4, -2});
            game.wait(1);
        }
        game.tap(card);
    }
    void press(int key) { game.tap(scene.teacher->keys.at(key)); }
    /// What the piano has sounded since the last time, without chords and clicks.
    std::string tune() {
        std::string notes;
        for (auto& name : std::exchange(heard, {}))
            if (name.starts_with("piano-")) notes += name.substr(name.find('-') + 1) + " ";
        return notes;
    }
    std::string lit() const {
        std::string keys;
        for (auto& key : scene.teacher->keys)
            if (key->child("Lit")->isShown()) keys += key->name;
        return keys;
    }
};

TEST_F(PianoSongs, TheListStopsBelowAFingerAndGivesItsSong) {
    game.wait(0.8f);  // it is showing itself
    game.press(Vec2{-1, -0.6f});
    game.wait(0.3f);
    game.lift();
    game.wait(0.1f);
    EXPECT_FALSE(scene.menu->isShown());
}

TEST_F(PianoSongs, OnlyTheLitKeyLeadsOnThroughTheSong) {
    choose(10);
    auto song = scene.teacher->song;
    EXPECT_EQ(scene.title->text, "Itsy Bitsy Spider");
    scene.teacher->startSong(18);
    EXPECT_EQ(lit(), "G") << "there is no such song, so the last one begins again";
    game.tap(scene.puppets[0]->position() + Vec2{0, 1.2f});
    EXPECT_EQ(tune(), "60 ") << "a puppet plays its key";
    EXPECT_EQ(lit(), "G");
    for (auto& step : song)
        if (!step.note.empty()) {
            EXPECT_EQ(scene.teacher->awaited, SongTeacher::keyOf(step.note));
            press(scene.teacher->awaited);
        }
    EXPECT_EQ(lit(), "");
    EXPECT_FALSE(scene.menu->isShown());
    game.wait(2.6f);
    EXPECT_TRUE(scene.menu->isShown());
    EXPECT_EQ(std::ranges::count(heard, "fanfare"), 1);
}

TEST_F(PianoSongs, ThePianoPlaysOnFromTheChildAndTheChildFromThePiano) {
    choose(5);
    press(0);
    press(0);
    tune();
    game.tap(findObject("Play"));
    game.wait(1);  // c d e
    press(7);      // locked
    EXPECT_EQ(tune(), "60 62 64 ");
    game.tap(findObject("Play"));
    EXPECT_EQ(lit(), "E") << "the first note that has not been heard";
    press(2);
    EXPECT_EQ(lit(), "D");
    game.tap(findObject("Play"));
    game.waitFor([&] { return scene.menu->isShown(); }, 20);
    EXPECT_FALSE(scene.isPlaying);
}

TEST_F(PianoSongs, PuppetsBringTheirInstrument) {
    choose(2);
    for (auto voice : {"trumpet-60", "guitar-60", "flute-72", "xylophone-72", "piano-60"}) {
        game.tap(findObject("Puppets"));
        heard.clear();
        press(0);
        EXPECT_EQ(heard.at(0), voice);
    }
    game.tap(findObject("Guitar"));
    press(1);
    EXPECT_EQ(heard.back(), "guitar-62");
}

TEST_F(PianoSongs, KeysChangeTheirNamesOneAfterAnother) {
    choose(2);
    auto names = [&] {
        std::string all;
        for (auto& key : scene.teacher->keys) all += key->getBelow<Text>()->text + " ";
        return all;
    };
    game.wait(0.5f);
    EXPECT_EQ(names(), "do re mi fa sol la ti do ");
    game.tap(findObject("Names"));
    game.tap(findObject("Names"));
    game.wait(0.2f);
    EXPECT_TRUE(names().starts_with("C ") && names().ends_with("  ")) << names();
    game.wait(0.4f);
    EXPECT_EQ(names(), "C D E F G A B C ") << "the second tap came while they were changing";
    game.tap(findObject("Names"));
    game.wait(0.6f);
    EXPECT_EQ(names(), "do re mi fa sol la ti do ");
}

TEST(PianoSongsScene, AnyChildCanPlayIt) { childPlays("PianoSongs", 600); }

TEST_F(PianoSongs, TheSeventhKeyHasItsNameInEachLanguage) {
    choose(1);
    game.wait(1);
    auto seventh = scene.teacher->keys.at(6)->getBelow<Text>();
    for (auto [language, syllable, letter] :
         {std::tuple{Language::english, "ti", "B"}, {Language::deutsch, "ti", "H"}, {Language::spanish, "si", "B"}}) {
        GameManager::instance->gameData.language = static_cast<int>(language);
        for (auto name : {letter, syllable}) {
            game.tap(findObject("Names"));
            game.wait(1);
            EXPECT_EQ(seventh->text, name);
        }
    }
}

}  // namespace piano_songs
