#pragma once
#include "core/game_frame/mini_game_manager.h"
#include "core/motion/journey.h"
#include "core/motion/parallax.h"
#include "engine/animator.h"
#include "engine/sprite.h"
#include "engine/text.h"

namespace mouse_trap {

/// A mouse in front of its house. Once it has smelled the cheese it floats after it.
class Mouse : public Component {
public:
    COMPONENT(Mouse, Component, anim)
    Ref<Animator> anim;
    bool isFollowing = false;
};

/// A little house with its mice, which passes with the street.
class MouseHouse : public Component {
public:
    COMPONENT(MouseHouse, Component)
    bool isUp = false;      ///< on the wall
    bool willStop = false;  ///< the street waits there for the first taps
    void frame() override;
};

/// A kitten with a piece of cheese on its back. It jumps from the street onto the garden wall and back.
class Kitten : public Component {
public:
    COMPONENT(Kitten, Component, upperPlace, lowerPlace, anim, cheesePlace, jumpSound, fallSound)
    Vec2 upperPlace, lowerPlace;
    Ref<Animator> anim;
    Ref<Object> cheesePlace;
    AudioClip jumpSound, fallSound;
    std::vector<Ref<Mouse>> mice;  ///< the newest first
    bool isUp = false;
    bool isInAir = false;
    bool isLeading = true;  ///< until the bus takes the mice

    void changeWay();
    void frame() override;

private:
    void lure();
    void leadMice();
    float time = 0;
};

/// The kitten leads mice through the town, until their bus comes.
class MouseTrapGame : public MiniGameManager {
public:
    MANAGER(MouseTrapGame, MiniGameManager, layers, journey, cat, wallStart, streetStart, houseTemplate, panel, bus, seats, bar,
            countText, landSound, mouseSound, sadSound, busSound, eatSound, cheerSound, seatSound)
    std::vector<Ref<Parallax>> layers;
    Ref<Journey> journey;
    Ref<Kitten> cat;
    Ref<Object> wallStart, streetStart;  ///< where houses come from
    Ref<Object> houseTemplate;
    Ref<Object> panel, bus;
    std::vector<Ref<Object>> seats;  ///< in the car, and then on its roof
    Ref<Sprite> bar;
    Ref<Text> countText;
    AudioClip landSound, mouseSound, sadSound, busSound, eatSound, cheerSound, seatSound;

    bool isMoving = false;
    bool isTimeUp = false, isBusHere = false, isOver = false;

    void started() override;
    void frame() override;
    void letMove(bool willMove);

protected:
    HelpingHand::Move nextMove() override;

private:
    void getOn();
    Routine arrive();
    Routine sendHouses();
    Routine busComes();
    Routine celebrate();
    Routine driveOff();
    Routine board();
    void sendHouse(bool isUp, bool willStop = false);
    float played = 0;
};

}  // namespace mouse_trap
