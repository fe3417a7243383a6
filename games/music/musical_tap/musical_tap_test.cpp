/*
 * Plays the glade scene through simulated fingers and checks what is seen and heard. The fixture
 * loads the scene, notes the name of each clip that the mixer reports, and offers helpers to wait
 * for the view and push it. Tests that touch things at the side first wait until the view can
 * scroll, and then push it there.
 */
#include "games/music/musical_tap/musical_tap.h"

#include <gtest/gtest.h>

#include "core/motion/scroll_cam.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/play.h"

namespace musical_tap {

struct MusicalTap : testing::Test {
    Play game{"MusicalTap"};
    MusicalTapGame& scene = *MusicalTapGame::instance;
    Vuv& vuv = *scene.vuv;
    ScrollCam& view = *game.first<ScrollCam>();
    std::vector<std::string> heard;

    MusicalTap() {
        mixer.setListener([this](auto& clip) { heard.push_back(clip.name()); });
    }
    // The listener holds a pointer to this fixture, so it must be gone before the fixture is.
    ~MusicalTap() override { mixer.setListener({}); }
    void waitForTheView() {
        game.waitFor([&] { return view.canScroll; });
    }
    /// Pushes the view as far to a side as it goes; -1 brings what lies on the right.
    void push(float side) {
        for (int i = 0; i < 4; i++) {
            // With side -1 the finger goes from 0.85 to 0.15 of the screen's width, that is, to
            // the left. Four such swipes have to be enough to reach the end.
            auto place = [&](float share) { return Vec2{screenWidth() * (0.5f + side * share), 1050}; };
            input::fingerDown(0, place(-0.35f));
            game.wait(0);
            input::fingerMoved(0, place(0.35f));
            game.wait(0);
            game.lift();
        }
    }
    std::string instrumentsAround() const {
        std::string names;
        for (auto& one : game.all<Instrument>()) names += one->name() + " ";
        return names;
    }
};

TEST_F(MusicalTap, VuvPlaysWhatHeGetsAndDancesWithoutIt) {
    EXPECT_EQ(vuv.song, "vuv-dance-2");
    waitForTheView();
    // The tutorial comes two seconds after the start, so the wait above must have lasted at least
    // that long.
    EXPECT_TRUE(scene.tutorial->isShown());
    Vec2 drum = findObject("Drum")->position();

    game.tap(findObject("Drum"));
    EXPECT_FALSE(scene.tutorial->isShown());
    EXPECT_EQ(vuv.get<Animator>()->state(), "drum");
    EXPECT_EQ(heard.back(), "vuv-drum");
    // The instrument that Vuv holds is hidden and therefore missing from the list.
    EXPECT_EQ(instrumentsAround(), "Microphone Pompoms Maracas ");
    EXPECT_TRUE(findObject("DrumInHands"));

    game.tap(findObject("Maracas"));
    EXPECT_EQ(vuv.get<Animator>()->state(), "maracas");
    EXPECT_EQ(instrumentsAround(), "Drum Microphone Pompoms ");
    // A drum that was given back must lie where it was before.
    EXPECT_EQ(findObject("Drum")->position(), drum);

    for (int i = 0; i < 5; i++) {
        game.tap(Ref<Vuv>(&vuv));
        // The dances are named by their index, so the animator's state tells which song belongs to
        // it, whichever dance was drawn.
        EXPECT_EQ(vuv.song, vuv.songs.at(std::stoi(vuv.get<Animator>()->state())));
        EXPECT_EQ(instrumentsAround(), "Drum Microphone Pompoms Maracas ");
    }
    game.wait(0.2f);
    int loops = 0;
    // Each source that both plays and loops counts as one; a former song that went on would make
    // it two.
    for (auto& source : findAll<AudioSource>()) loops += source->isPlaying() && source->isLooping;
    EXPECT_EQ(loops, 1) << "one piece of music at a time";
}

TEST_F(MusicalTap, TheFingerPushesTheViewToItsEnds) {
    // The place reaches 16 units to each side. A view 20 units wide could move 6 units before
    // showing its edge.
    float furthest = 16 - mainCamera()->view().size().x / 2;
    game.press(Vec2{0, 4.5f});
    game.wait(0.9f);
    EXPECT_LT(mainCamera()->position().x, -0.8f * furthest) << "it looks around by itself first";
    waitForTheView();
    EXPECT_EQ(mainCamera()->position().x, 0) << "and a finger that was there all the time pushes nothing";
    game.lift();
    push(-1);
    EXPECT_FLOAT_EQ(mainCamera()->position().x, furthest);
    push(1);
    EXPECT_FLOAT_EQ(mainCamera()->position().x, -furthest);
}

TEST_F(MusicalTap, TheBeeStaysInTheHoneyUntilItIsLetOut) {
    waitForTheView();
    push(-1);
    auto bee = game.first<HoneyBee>();
    auto pot = game.first<HoneyPot>();
    heard.clear();
    // Each step names who is tapped, the sound that follows and whether the bee is inside
    // afterwards. The pot is tapped first and last to show that it gives only a drop while empty.
    const std::tuple<bool, const char*, bool> steps[] = {
        {false, "honey-drop", false}, {true, "honey-dive", true}, {false, "honey-out", false}, {false, "honey-drop", false}};
    for (auto& [isBee, sound, isInside] : steps) {
        isBee ? game.tap(bee) : game.tap(pot);
        EXPECT_EQ(heard.back(), sound);
        // The pot changes its state only when its animation has ended, so the wait must outlast
        // that.
        game.wait(2);
        EXPECT_EQ(pot->isBeeInside, isInside) << sound;
        EXPECT_EQ(bee->get<Collider>()->isOn(), !isInside) << sound;
    }

    game.tap(pot);
    // Short enough that the drop is still running when the bee is tapped. Its routine would end
    // with the bee outside, so the dive has to stop it.
    game.wait(0.2f);
    game.tap(bee);
    game.wait(2);
    EXPECT_TRUE(pot->isBeeInside) << "it stays in the pot, though that was still busy when it dived";
}

TEST_F(MusicalTap, TheStonesSingOneAfterAnother) {
    waitForTheView();
    push(-1);
    heard.clear();
    game.tap(scene.rocks[0]);
    // The song shuffles the list itself, so this copy, taken after the first tap, shows whether a
    // second tap shuffled again.
    auto order = scene.rocks;
    game.tap(scene.rocks[0]);
    EXPECT_EQ(scene.rocks, order) << "a song is not begun twice";
    std::set<Object*> sung;
    // The sixth stone starts after at most 5 times 0.3 seconds and glows for 0.3 more, so these
    // frames have to cover at least 1.8 seconds. Looking at every frame catches each short glow.
    for (int i = 0; i < 150; i++) {
        for (auto& rock : scene.rocks)
            if (rock->sprite->picture == rock->glowPicture) sung.insert(&rock->object());
        game.wait(0);
    }
    EXPECT_EQ(sung.size(), 6u);
    EXPECT_EQ(std::ranges::count(heard, "stone-sings"), 6);
    for (auto& rock : scene.rocks) EXPECT_EQ(rock->sprite->picture, rock->normPicture);
    game.tap(scene.rocks[0]);
    EXPECT_NE(scene.rocks, order);
}

TEST_F(MusicalTap, EachTapIsSeenHoweverLongAThingSwings) {
    waitForTheView();
    auto flower = findObject("Bellflower2");
    for (int i = 0; i < 3; i++) {
        game.tap(flower);
        // Progress close to zero right after the tap shows that the swing began anew instead of
        // going on.
        EXPECT_LT(flower->get<Animator>()->progress(), 0.1f);
        game.wait(0.4f);
    }
}

TEST(MusicalTapScene, AnyChildCanPlayIt) { childPlays("MusicalTap", 600); }

}  // namespace musical_tap
