/*
 * Plays through the Green region of the farm with a simulated finger and checks what creatures,
 * tunes and photographs do. The fixture loads the region and lets a second pass. The tests then
 * find things by name, press, drag or lift them, and read animator states or ask World whose tune
 * is playing. The waits in between matter, because the radio's frame and the delayed calls need
 * game time to pass.
 */
#include "farm/green/green.h"

#include "world/photo_camera.h"
#include "world/places.h"
#include "world/region_play.h"
#include "world/world.h"

namespace green {
namespace {

struct FarmGreen : Region {
    FarmGreen() : Region("Farm", "Green") { game.wait(1); }
    static std::string stateOf(const Ref<Object>& who) { return who->get<Animator>()->state(); }
    // The shortened word matches both "dance" and "dancing".
    static bool isDancing(const Ref<Object>& who) { return stateOf(who).find("danc") != std::string::npos; }
};

}  // namespace

TEST_F(FarmGreen, WhoeverIsOnTheStageSingsAsLongAsTheMicrophoneIsThere) {
    look(0);
    auto stage = thing("Stage")->get<DjStage>();
    // The goat has to be fetched before the drag, since Ben takes its place and first() then
    // returns him.
    auto ben = thing("Ben")->get<Movable>(), goat = stage->first();
    game.drag(ben, stage->position() + Vec2{0, 1});
    ASSERT_EQ(stage->first(), ben);
    EXPECT_FALSE(goat->spot()) << "one at a time";
    game.wait(0.5f);
    EXPECT_TRUE(isDancing(&ben->object())) << stateOf(&ben->object());
    EXPECT_TRUE(World::instance->isTuneOf(stage->object()));
    auto microphone = thing("MicrophoneRope/Microphone")->get<Collider>();
    game.press(microphone->bounds().middle());
    game.moveTo(ben->middle());
    game.wait(0.3f);
    EXPECT_TRUE(stage->isSinging());
    EXPECT_NE(stateOf(&ben->object()).find("sing"), std::string::npos) << stateOf(&ben->object());
    // 2.5 to the side is well past the tool's default reach of 0.7, even with the 0.4 it gains
    // while at work, so it lets go of Ben and the singing ends.
    game.moveTo(ben->middle() + Vec2{2.5f, 0.5f});
    game.wait(0.3f);
    EXPECT_FALSE(stage->isSinging());
    EXPECT_TRUE(isDancing(&ben->object()));
    game.moveTo(Vec2{middle - 5, -3});
    game.wait(0.1f);
    EXPECT_LT(distance(microphone->position(), thing("MicrophoneRope")->position()), 4) << "its cable is only so long";
    game.lift();
    game.drag(ben, Vec2{middle, -2.8f});
    game.wait(1);
    EXPECT_FALSE(World::instance->isTuneOf(stage->object()));
}

TEST_F(FarmGreen, WhereTheRadioGoesEverybodyDances) {
    look(3);
    auto radio = thing("Radio")->get<Movable>();
    auto pig = thing("Pig"), rabbit = thing("Rabbit");
    auto eater = copyAt(objectTemplate("farm/animals/sheep"), Vec2{middle + 3.2f, -2.5f})->get<Creature>();
    auto carrot = copyAt(objectTemplate("world/food/carrot"), Vec2{middle + 1, -2.5f})->get<Movable>();
    eater->eat(*carrot);
    // Kept from before the music starts, to show afterwards that the radio has not changed it.
    auto eats = stateOf(&eater->object());
    auto bench = createObject("Bench");
    bench->setPosition({middle + 3.5f, -2});
    auto sitter = copyAt(objectTemplate("world/person"), bench->position());
    sitter->get<Movable>()->putInto(*bench->add<Chair>());
    game.press(radio->middle());
    game.wait(0.3f);
    EXPECT_TRUE(isDancing(pig));
    EXPECT_TRUE(isDancing(sitter));
    EXPECT_FALSE(isDancing(rabbit)) << "too far away";
    EXPECT_EQ(stateOf(&eater->object()), eats) << "who eats goes on eating";
    // The sitter at middle + 3.5 is now about 5.5 away, beyond the radio's default range of 4. It
    // drops him and the pig from its dancers, and picks up the rabbit.
    game.moveTo(Vec2{middle - 2, -1.5f});
    game.wait(0.3f);
    EXPECT_TRUE(isDancing(rabbit));
    EXPECT_FALSE(isDancing(pig));
    EXPECT_TRUE(stateOf(sitter).starts_with("sit")) << "and not on his feet: " << stateOf(sitter);
    EXPECT_TRUE(World::instance->isTuneOf(radio->object()));
    game.lift();
    game.wait(0.5f);
    EXPECT_FALSE(isDancing(rabbit));
    EXPECT_FALSE(World::instance->isTuneOf(radio->object()));
}

/// The wagon's rail lies before it, and hands the finger on.
TEST_F(FarmGreen, TheRadioPlaysWhenItIsTakenOffTheTrain) {
    auto radio = thing("Radio")->get<Movable>();
    radio->putInto(*findObject("Train")->child("Load1")->get<Spot>());
    InWorld::look(radio->position());
    game.wait(0.5f);
    // Makes sure that the press below really lands on the train and not on the radio, or the test
    // would prove nothing.
    ASSERT_EQ(touchableAt(radio->middle()), findObject("Train"));
    game.press(radio->middle());
    game.moveTo(radio->middle() + Vec2{0, 1});
    EXPECT_TRUE(radio->isCarried());
    EXPECT_TRUE(World::instance->isTuneOf(radio->object()));
}

TEST_F(FarmGreen, TheRadioStaysSilentWhenSomethingIsTakenOffIt) {
    look(3);
    auto radio = thing("Radio")->get<Movable>();
    auto apple = copyAt(objectTemplate("world/food/apple"), radio->position())->get<Movable>();
    apple->putInto(*radio->object().getBelow<Top>());
    game.wait(0.5f);
    // This touch can reach the radio although the radio itself is not in the finger, and its
    // pressed has to return before it starts a tune.
    takeOffByItsLowerEdge(apple);
    EXPECT_FALSE(World::instance->isTuneOf(radio->object()));
}

TEST_F(FarmGreen, WhatIsSeenBesideTheMicrophoneCanBeTaken) {
    look(0);
    Rect microphone = thing("MicrophoneRope/Microphone")->get<Collider>()->bounds();
    auto apple = copyAt(objectTemplate("world/food/apple"), {middle, -3})->get<Movable>();
    apple->lieAt({microphone.max.x, microphone.min.y});
    // A point just inside the right edge of the microphone's touch area, at the height of the
    // apple. The tool has to pass the press on to what is seen there.
    game.press(Vec2{microphone.max.x - 0.15f, apple->middle().y});
    game.moveTo(Vec2{middle, -2});
    EXPECT_EQ(Movable::inFinger(), apple);
    game.lift();
}

TEST_F(FarmGreen, TheViewStaysWithWhatHangsOnARope) {
    look(0);
    float view = mainCamera()->position().x;
    game.press(thing("MicrophoneRope/Microphone"));
    // Close to the right edge of the view, where a dragging finger would be most likely to move
    // the camera.
    game.moveTo(Vec2{mainCamera()->view().max.x - 0.3f, 0});
    game.wait(2);
    EXPECT_EQ(mainCamera()->position().x, view) << "however far the finger pulls";
    game.lift();
}

TEST_F(FarmGreen, EachPhotographKeepsItsOwnPicture) {
    look(5);
    auto camera = thing("PhotoCamera")->position() + Vec2{0, 1.8f};
    game.tap(camera);
    game.wait(0.5f);
    // Changes the scene between the two shots. If both photographs shared one texture, their
    // pixels would be equal in spite of it.
    thing("Stage")->get<Spot>()->first()->destroy();
    game.tap(camera);
    game.wait(3);
    auto photos = findAll<Photo>();
    ASSERT_EQ(photos.size(), 2u);
    for (auto& one : photos) EXPECT_EQ(one->photograph().width(), 400);
    auto differ = [&](const Texture& one, const Texture& other) { return !std::ranges::equal(one.pixels(), other.pixels()); };
    EXPECT_TRUE(differ(photos[0]->photograph(), photos[1]->photograph()));
}

TEST_F(FarmGreen, SomebodyJumpsOnTheTrampoline) {
    look(-6);
    auto rabbit = thing("Rabbit")->get<Movable>();
    auto place = thing("Trampoline/Top")->position();
    game.drag(rabbit, place + Vec2{0, 0.2f});
    float highest = 0;
    // 90 steps of 0.02 seconds watch 1.8 seconds of jumping. The peak is gathered on the way, as a
    // single look at the end could find the rabbit low.
    for (int i = 0; i < 90; i++) {
        game.wait(0.02f);
        highest = std::max(highest, rabbit->position().y - place.y);
    }
    EXPECT_GT(highest, 1.4f);
}

TEST_F(FarmGreen, HoldsWhateverAChildDoes) {
    playAtRandom(300);
    takeEverybodyOut();
}

}  // namespace green
