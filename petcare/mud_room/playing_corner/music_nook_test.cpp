#include "petcare/mud_room/playing_corner/music_nook.h"

#include "engine/animator.h"
#include "petcare/mud_room/in_mud_room.h"
#include "world/world.h"

namespace playing_corner {
namespace {

using mud_room::MudPet;

struct MusicNook : mud_room::InMudRoom {
    MusicNook() : InMudRoom("MusicNook") { bring(1.5f); }
};

}  // namespace

TEST_F(MusicNook, APetSingsAsLongAsTheSongLastsAndTheMicrophoneGoesBackToItsStand) {
    auto microphone = thing("Stand/Holder")->get<Spot>()->first()->get<SongMicrophone>();
    Vec2 home = microphone->position();
    game.drag(microphone, pet);
    game.wait(0.2f);
    EXPECT_EQ(pet->reaction(), "singing");
    EXPECT_TRUE(World::instance->isTuneOf(microphone->object()));
    game.waitFor([&] { return pet->isFree(); }, 40);
    EXPECT_FALSE(World::instance->isTuneOf(microphone->object()));
    game.wait(2);
    EXPECT_LT(distance(microphone->position(), home), 0.05f);
    EXPECT_EQ(pet->get<Animator>()->state(), "idle") << "its hands are free again";

    game.drag(microphone, pet);
    game.drag(pet, Vec2{middle + 4, -2.5f});
    game.wait(2);
    EXPECT_FALSE(microphone->whoSings());
    EXPECT_LT(distance(microphone->position(), home), 0.05f) << "whoever is lifted has sung enough";

    game.drag(microphone, Vec2{middle - 1, -2});
    game.wait(2);
    EXPECT_LT(microphone->position().y, -1.9f) << "no pet has got it";
    game.tap(microphone);
    game.wait(2);
    EXPECT_LT(distance(microphone->position(), home), 0.05f);
}

TEST_F(MusicNook, PetsDanceNearTheRadioUntilATapTurnsItOff) {
    auto radio = thing("Radio")->get<DanceRadio>();
    game.tap(radio);
    game.wait(0.5f);
    EXPECT_TRUE(radio->isOn());
    EXPECT_EQ(pet->reaction(), "dancing");
    game.drag(pet, Vec2{middle + 5, -2.5f});
    game.wait(3);
    EXPECT_NE(pet->reaction(), "dancing") << "too far away";
    game.drag(radio, Vec2{middle + 3, -3.2f});
    game.wait(1);
    EXPECT_TRUE(radio->isOn()) << "it was only carried";
    EXPECT_EQ(pet->reaction(), "dancing");
    game.drag(radio, pet);
    game.wait(0.5f);
    EXPECT_EQ(pet->reaction(), "dancing") << "with the radio on its head";
    game.tap(radio);
    game.wait(0.5f);
    EXPECT_EQ(pet->reaction(), "");
}

TEST_F(MusicNook, WhatIsThrownOutOfTheWindowComesBack) {
    pet->lieAt({middle - 40, -2.9f});
    auto ball = findObject("PinkBall")->get<Movable>();
    auto sill = thing("Window/Opening/Sill")->get<Spot>();
    game.drag(ball, thing("Window/Flap"));
    EXPECT_FALSE(ball->spot()) << "it is shut";
    game.wait(2.5f);
    game.tap(thing("Window/Flap"));
    game.wait(0.5f);
    look(1);
    game.drag(ball, sill->position() + Vec2{0, 0.7f});
    EXPECT_EQ(ball->spot(), sill);
    game.waitFor([&] { return !ball->spot() && !ball->isFalling(); }, 8);
    EXPECT_GT(ball->position().x, middle);
    game.wait(3);
    EXPECT_TRUE(mainCamera()->view().holds(ball->middle())) << "it rolls no further than the child sees";
}

TEST_F(MusicNook, TheDoorOpensForPetsAndWaitsUntilNobodyStandsInIt) {
    auto leaf = thing("Door/Leaf")->get<Shutter>();
    game.press(pet);
    game.moveTo(thing("Door")->position() + Vec2{0, 1.6f});
    game.wait(0.2f);
    EXPECT_TRUE(leaf->isOpen);
    game.lift();
    game.wait(6);
    EXPECT_TRUE(pet->spot());
    EXPECT_TRUE(leaf->isOpen);
    game.drag(pet, Vec2{middle + 3, -2.5f});
    game.wait(3);
    EXPECT_FALSE(leaf->isOpen);
    for (int time = 0; time < 2; time++) {
        game.tap(leaf);
        game.wait(1.2f);
        EXPECT_TRUE(leaf->isOpen) << "it does not shut at once";
        game.wait(1);
        EXPECT_FALSE(leaf->isOpen);
    }
}

}  // namespace playing_corner
