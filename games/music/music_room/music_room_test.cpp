/*
 * Plays the music room with several fingers at once and compares the names of the clips that were
 * heard with what should have sounded. The fixture gathers these names in one string, which the
 * tests clear just before the step they look at. Other checks read the animator states, what is
 * shown and where things have come to rest. Random choices, such as which dance comes or when a
 * visitor flies, are met by comparing only a part of a name or by waiting for a state.
 */
#include "games/music/music_room/music_room.h"

#include <gtest/gtest.h>

#include "core/hint_hand/helping_hand.h"
#include "core/hint_hand/seen_hand.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/camera.h"
#include "engine/play.h"
#include "games/music/first_touch.h"
#include "games/music/music_room/drums.h"
#include "games/music/music_room/room_keyboards.h"
#include "games/music/music_room/train.h"

namespace music_room {

struct MusicRoom : testing::Test {
    Play game{"MusicRoom"};
    MusicRoomGame& scene = *MusicRoomGame::instance;
    std::string heard;

    // Clicks and sparkles accompany many steps and are left out, so heard can be compared as a
    // whole. Each name is followed by a space, the last one too.
    MusicRoom() {
        mixer.setListener([this](auto& clip) {
            if (clip.name() != "click" && clip.name() != "sparkle") heard += clip.name() + " ";
        });
    }
    ~MusicRoom() override { mixer.setListener({}); }
    // The wait is longer than the one second in which the menu of the first room slides, so its
    // button works again afterwards.
    void open(const std::string& instrument) {
        game.tap(findObject(instrument));
        game.wait(1.2f);
        heard.clear();
    }
    // Leaves the finger down; whoever calls this has to lift it with fingerUp.
    void press(int finger, const Ref<Object>& thing) {
        input::fingerDown(finger, mainCamera()->toScreen(thing->get<Collider>()->bounds().middle()));
    }
};

TEST_F(MusicRoom, EachInstrumentOpensItsRoomAndVuvLeadsBack) {
    auto vuv = findObject("Vuv");
    // The room is opened half a second into a dance of four seconds, while Vuv takes no taps. The
    // last check shows that it takes them again after the return.
    game.tap(vuv);
    game.wait(0.5f);
    open("Xylophone");
    EXPECT_FALSE(scene.mainRoom->isShown());
    EXPECT_TRUE(scene.room->getBelow<RoomMenu>()->isOpen) << "the first room shows its menu";
    // The first menu has opened by itself. Each later room starts with a closed one, so Plus has
    // to open it before the next room can be tapped, and 1.3 seconds cover the slide.
    for (int room = 0; room < 6; room++) {
        game.tap(findObject("Room" + std::to_string(room)));
        game.wait(0.2f);
        EXPECT_EQ(game.all<RoomMenu>().size(), 1u);
        game.tap(findObject("Plus"));
        game.wait(1.3f);
    }
    game.tap(findObject("Home"));
    game.wait(0.1f);
    EXPECT_TRUE(scene.mainRoom->isShown());
    EXPECT_FALSE(scene.room);
    game.tap(vuv);
    // Only the first ten letters are compared, as the number of the dance is random.
    EXPECT_EQ(heard.substr(heard.rfind("vuv"), 10), "vuv-dance-") << "it answers again";
}

TEST_F(MusicRoom, AHandShowsWhatSoundsUntilTheChildHasFoundIt) {
    // The first room uses up the menu that opens by itself, so in the rooms of the loop no menu
    // slides out.
    open("Piano");
    for (int room = 0; room < 6; room++) {
        scene.openRoom(room);
        auto help = scene.room->getBelow<HelpingHand>();
        game.waitFor([&] { return help->isShown(); }, 5);
        auto shown = help->tap->isShown() ? help->tap : help->way->objectPointer();
        float seen = 0;
        // The hand moves, so the best of five looks counts, taken over 1.2 seconds.
        for (int i = 0; i < 5; i++, game.wait(0.3f)) seen = std::max(seen, seenShare(shown));
        EXPECT_GT(seen, 0.5f) << "room " << room;
        heard.clear();
        auto lesson = scene.room->getBelow<FirstTouch>();
        if (lesson->to)
            game.drag(lesson->from->position(), lesson->to->position());
        else
            game.tap(lesson->from);
        // More than twice the time in which the hand had to appear before, so it would be back if
        // the touch had not counted.
        game.wait(12);
        EXPECT_NE(heard, "") << "room " << room;
        EXPECT_FALSE(help->isShown()) << "room " << room;
    }
}

TEST_F(MusicRoom, EightFingersPlayEightKeysAndLeaveNoSoundBehind) {
    open("Piano");
    game.tap(findObject("Trumpet"));
    game.wait(0.3f);
    heard.clear();
    auto keys = game.first<MusicPiano>()->colliders;
    for (int i = 0; i < 8; i++) press(i, keys[i]->objectPointer());
    game.wait(0.1f);
    EXPECT_EQ(heard, "trumpet-60 trumpet-62 trumpet-64 trumpet-65 trumpet-67 trumpet-69 trumpet-71 trumpet-72 ");
    for (auto& key : keys) EXPECT_TRUE(key->object().child(0)->isShown());
    // The room is left with all eight fingers still down, so no key has been told to end its note.
    scene.leaveRoom();
    game.wait(0.1f);
    // Leaving may start the menu music, which would hide the silence that is looked for. One
    // second is then let pass for sounds to fade before the samples must be exactly zero.
    SoundManager::instance->stopMusic();
    mixer.advance(1);
    for (float sample : mixer.advance(0.5f)) ASSERT_EQ(sample, 0);
    for (int i = 0; i < 8; i++) input::fingerUp(i);
}

TEST_F(MusicRoom, ARestingHandLeavesDrumsAndAnimalsAwake) {
    open("Drums");
    // This finger stays on its drum while two others play, as a resting hand would.
    press(0, findObject("Kick"));
    game.wait(0.2f);
    press(1, findObject("Low"));
    press(2, findObject("High"));
    game.wait(0.2f);
    EXPECT_EQ(heard, "kick-jelly tom-jelly-1 tom-jelly-3 ");
    for (int i = 0; i < 3; i++) input::fingerUp(i);
    game.wait(0.1f);

    // The same button is tapped twice: the first tap brings the song in, the second takes it out.
    for (bool isPlaying : {true, false}) {
        game.tap(findObject("PuppySong"));
        game.wait(0.4f);
        EXPECT_EQ(findObject("PuppySong")->get<Animator>()->state(), isPlaying ? "groove" : "idle");
        EXPECT_EQ(game.first<Ensemble>()->isPlaying("vuv-dance-1"), isPlaying);
    }
}

TEST_F(MusicRoom, AllAnimalsOfTheTrainSingAndAVisitorSparkles) {
    open("Train");
    auto train = game.first<Train>();
    auto seats = train->object().children();  // notes come to lie among them
    for (Ref<Object> seat : seats) {
        heard.clear();
        game.tap(seat);
        EXPECT_EQ(heard, seat->get<AudioSource>()->clip.name() + " ") << seat->name;
        EXPECT_EQ(seat->child(0)->get<Animator>()->state(), "sing") << seat->name;
    }
    auto sky = findObject("Visitors");
    // Visitors come in their own time, so this waits up to a minute for one less than 5 from the
    // middle, where it can be tapped.
    game.waitFor([&] { return std::ranges::any_of(train->visitors, [](auto& one) { return std::abs(one->position().x) < 5; }); },
                 60);
    // The sparkle appears as one more child beside the visitors.
    size_t before = sky->children().size();
    game.tap(*std::ranges::find_if(train->visitors, [](auto& one) { return std::abs(one->position().x) < 5; }));
    EXPECT_EQ(sky->children().size(), before + 1);
}

TEST_F(MusicRoom, AnAnimalComesBackToItsSeatHoweverOftenItIsTouched) {
    open("Train");
    auto visitors = game.first<Train>()->visitors;
    std::vector<Vec2> homes;
    for (auto& one : visitors) homes.push_back(one->position());
    auto frog = findObject("Frog");
    // The taps come 0.35 seconds apart, in the middle of a hop. Each must start again from low
    // down, and none may shift the place to which the frog returns.
    for (int i = 0; i < 4; i++) {
        game.tap(frog);
        EXPECT_LT(frog->child(0)->localPosition().y, 0.2f) << "it hops anew";
        game.wait(0.35f);
    }
    EXPECT_GT(frog->child(0)->localPosition().y, 0.2f);
    EXPECT_EQ(frog->child(0)->get<Animator>()->state(), "sing");
    game.wait(3);
    EXPECT_NEAR(frog->child(0)->localPosition().y, 0, 0.001f);
    EXPECT_EQ(frog->child(0)->get<Animator>()->state(), "ride");

    // First some visitor must have set out; otherwise the wait for all to be back would end at
    // once and prove nothing.
    game.waitFor([&] { return std::ranges::any_of(visitors, &SkyVisitor::isFlying); });
    game.waitFor([&] { return std::ranges::none_of(visitors, &SkyVisitor::isFlying); }, 120);
    for (size_t i = 0; i < visitors.size(); i++) EXPECT_LT(distance(visitors[i]->position(), homes[i]), 0.01f);
}

TEST(MusicRoomScene, AnyChildCanPlayIt) { childPlays("MusicRoom", 900); }

}  // namespace music_room
