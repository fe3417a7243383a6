/*
 * Plays the guitar scene through its buttons and strings and checks sounds, animations and timing.
 * Names of heard clips are joined in one string, each followed by a space, so a whole sequence can
 * be compared at once. Two tests hold the shown notes against the music, and another holds the
 * melodies in the scene against the written scores.
 */
#include "games/music/guitar/guitar.h"

#include <gtest/gtest.h>

#include <regex>

#include "engine/play.h"
#include "engine/sprite.h"
#include "games/music/guitar_strings.h"
#include "tools/workshop/project.h"

namespace guitar {

struct Guitar : testing::Test {
    Play game{"Guiter"};
    Ref<GuitarButtons> buttons = game.first<GuitarButtons>();
    std::string heard;

    Guitar() {
        mixer.setListener([this](auto& clip) { heard += clip.name() + " "; });
    }
    ~Guitar() override { mixer.setListener({}); }
    std::string guitar() { return buttons->guitar->state(); }
};

TEST_F(Guitar, PlaysOneRhymeAndRestsWithIt) {
    game.tap(findObject("Boat"));
    EXPECT_EQ(guitar(), "sing");
    game.wait(1);
    game.tap(findObject("guitar_scale_button3"));
    EXPECT_TRUE(buttons->rhymeSource->isPlaying());
    game.tap(findObject("Star"));
    game.wait(1);
    // The same button again stops its rhyme, so no further song is heard after this.
    game.tap(findObject("Star"));
    EXPECT_EQ(heard, "row-your-boat boing-small guitar-64 twinkle-star boing-small ") << "for each song a friend comes";
    EXPECT_FALSE(buttons->rhymeSource->isPlaying());
    EXPECT_EQ(guitar(), "idle");

    game.tap(findObject("Star"));
    // Long enough for the rhyme to end by itself, without a second tap.
    game.wait(buttons->sounds[0].length() + 1);
    EXPECT_EQ(guitar(), "idle") << "its music is over";
    EXPECT_FALSE(motion::isAnyRunning(findObject("Star")));
}

TEST_F(Guitar, ShowsTheNotesOfARhyme) {
    auto hopping = [&] {
        std::string all;
        // Takes the keys whose hop has just begun and notes the last character of their names, so
        // guitar_scale_button5 gives 5.
        for (auto& key : buttons->colliders)
            if (auto animator = key->get<Animator>(); animator && animator->state() == "hop" && animator->progress() < 0.1f)
                all += key->object().name.back();
        return all;
    };
    game.tap(findObject("Star"));
    std::string melody;
    // At 60 frames a second this is 3.5 seconds of the song.
    for (int i = 0; i < 210; i++) {
        game.wait(1 / 60.f);
        // A hop is seen in several frames but written once. Repeated notes fall together as well:
        // 1 1 5 5 6 6 5 becomes 1565. When nothing hops, the empty text counts as already there.
        if (auto now = hopping(); !melody.ends_with(now)) melody += now;
    }
    EXPECT_EQ(melody, "1565") << "twinkle, twinkle, little star";
}

TEST_F(Guitar, EachNoteIsShownWhenItIsHeardToTheEndOfTheRhyme) {
    game.tap(findObject("Lamb"));
    // This melody is 128 eighths long, spread over the whole clip.
    double length = buttons->sounds[2].length(), eighth = length / 128;
    auto heardUntil = [&] { return buttons->rhymeSource->time(); };
    // Skips to shortly before the last note, which begins eight eighths from the end, so that an
    // earlier c is not taken for it.
    game.waitFor([&] { return heardUntil() > length - 9.5 * eighth; });
    auto c = findObject("guitar_scale_button1")->get<Animator>();
    game.waitFor([&] { return c->state() == "hop" && c->progress() < 0.2f; });
    EXPECT_NEAR(heardUntil(), length - 8 * eighth, 0.05) << "the last note lasts eight eighths";
}

TEST_F(Guitar, TheButtonsKnowTheMelodiesThatAreHeard) {
    for (size_t i = 0; i < buttons->melodies.size(); i++) {
        auto name = buttons->sounds[i].name();
        auto score = readText(projectFolder() / "games/music" / (name + ".music.abc"));
        // Keeps what follows the line of the first voice; the 4 is the length of the searched
        // text.
        score = score.substr(score.find("V:1\n") + 4);
        // Cuts at the next voice, then drops directives, quoted text, bar signs and blanks, so
        // that only the notes are compared.
        auto notes = std::regex_replace(score.substr(0, score.find("\nV:")), std::regex("%%[^\n]*|\"[^\"]*\"|[|\\]\\s:]"), "");
        EXPECT_EQ(std::regex_replace(buttons->melodies[i], std::regex("\\s"), ""), notes) << name;
    }
}

TEST_F(Guitar, AFingerStrumsOverAllStrings) {
    game.press(Vec2{1, 0.3f});
    game.moveTo(Vec2{1, -2.2f});
    game.lift();
    EXPECT_EQ(heard, "guitar-60 guitar-64 guitar-67 guitar-72 ");
    // Time for the swinging to end; then each string must show its resting picture again.
    game.wait(1);
    for (auto& string : game.first<GuitarStrings>()->colliders)
        EXPECT_EQ(string->get<Sprite>()->picture, Picture("guitar-string"));
}

TEST(GuitarScene, AnyChildCanPlayIt) { childPlays("Guiter", 600); }

}  // namespace guitar
