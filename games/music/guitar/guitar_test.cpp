#include <gtest/gtest.h>

#include "engine/play.h"
#include "engine/sprite.h"
#include "games/music/guitar/scene_manager_guitar.h"
#include "games/music/guitar_strings.h"

namespace guitar {

struct Guitar : testing::Test {
    Play game{"Guiter"};
    Ref<GuitarButtons> buttons = game.first<GuitarButtons>();
    std::string heard;

    Guitar() {
        mixer.setListener([this](auto& clip) { heard += clip.name() + " "; });
    }
    ~Guitar() override { mixer.setListener({}); }
    std::string guitar() { return buttons->guitarAnimator->state(); }
};

TEST_F(Guitar, PlaysAnEveningOfSongsThatComeToLife) {
    auto songs = game.first<Campfire>()->stage->object().children();
    auto shown = [&] { return std::ranges::count_if(songs, [](auto& one) { return one->isShown(); }); };
    for (size_t i = 0; i < songs.size(); i++) {
        for (float x : {1.f, -1.f}) {
            game.press(Vec2{x, -0.4f});
            game.moveTo(Vec2{x, -2.5f});
            game.lift();
            game.wait(0.5f);
        }
        game.tap(buttons->colliders.at(i));
        game.wait(1);
        auto& guests = buttons->guests[i]->children();
        for (size_t note = 0; note <= guests.size(); note++) {
            game.waitFor([&] { return buttons->nextNote >= 0; }, 2);
            game.tap(buttons->colliders.at(buttons->nextNote));
            EXPECT_EQ(std::ranges::count_if(guests, [](auto& one) { return one->isShown(); }), std::min(note + 1, guests.size()));
            game.wait(0.9f);
        }
        EXPECT_TRUE(songs[i]->isShown());
        EXPECT_EQ(shown(), 1);
        game.wait(1);
        game.tap(buttons->colliders.at(i));
        EXPECT_EQ(shown(), 0);
    }
    auto festival = game.first<Campfire>()->festival;
    EXPECT_TRUE(festival->isShown()) << "every song was heard";
    game.tap(buttons->colliders.at(songs.size() - 1));  // a hasty child, while the buttons leave
    game.wait(0.6f);
    for (int strum = 0; strum < 8; strum++) {
        float x = strum % 2 ? 1.2f : -1.2f;
        game.press(Vec2{x, -0.3f});
        game.moveTo(Vec2{x, -3.4f});
        game.lift();
        game.wait(0.7f);
    }
    game.wait(6);
    EXPECT_FALSE(festival->isShown());
    game.tap(buttons->colliders.at(0));  // which is there again
    EXPECT_EQ(buttons->currentButtonId, 0);
}

TEST_F(Guitar, OneRhymeSoundsAtATimeAndTheGuitarRestsWithIt) {
    game.tap(buttons->colliders[1]);
    EXPECT_EQ(guitar(), "guitar_head");
    game.wait(1);
    game.tap(findObject("guitar_scale_button3"));
    EXPECT_TRUE(buttons->audioSource[0]->isPlaying());
    game.tap(buttons->colliders[0]);
    game.wait(1);
    game.tap(buttons->colliders[0]);
    EXPECT_EQ(heard, "row-your-boat boing-small guitar-64 twinkle-star boing-small ") << "for each song a friend comes";
    EXPECT_FALSE(buttons->audioSource[0]->isPlaying());
    EXPECT_EQ(guitar(), "Idle");

    game.tap(buttons->colliders[0]);
    game.wait(buttons->audioClips[0].length() + 1);
    EXPECT_EQ(guitar(), "Idle") << "its music is over";
    EXPECT_FALSE(motion::isAnyRunning(buttons->colliders[0]));
}

TEST_F(Guitar, LeadsThroughTheMelodyAndWaits) {
    game.tap(buttons->colliders[0]);
    int first = buttons->nextNote;
    game.wait(3);
    EXPECT_EQ(buttons->nextNote, first) << "until the child has found it";
    game.tap(buttons->colliders[0]);
    EXPECT_EQ(buttons->nextNote, -1);

    game.tap(buttons->colliders[0]);
    std::string melody;
    for (int i = 0; i < 220; i++) {
        if (buttons->nextNote >= 0) {
            auto key = buttons->colliders.at(buttons->nextNote);
            melody += key->object().name.back();
            game.tap(key);
        }
        game.wait(1 / 60.f);
    }
    EXPECT_EQ(melody, "11556654") << "twinkle, twinkle, little star";
}

TEST_F(Guitar, AFingerStrumsOverAllStrings) {
    game.press(Vec2{1, -0.4f});
    game.moveTo(Vec2{1, -2.7f});
    game.lift();
    EXPECT_EQ(heard, "guitar-60 guitar-64 guitar-67 guitar-72 ");
    game.wait(1);
    for (auto& string : game.first<GuitarStrings>()->colliders)
        EXPECT_EQ(string->get<Sprite>()->picture, Picture("guitar-string"));
}

TEST(GuitarScene, AnyChildCanPlayIt) { childPlays("Guiter", 600); }

}  // namespace guitar
