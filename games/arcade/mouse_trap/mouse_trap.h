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
    bool isTrapped = false;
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
    COMPONENT(Kitten, Component, upperPlace, lowerPlace, anim, cheesePlace, catJumping, fallSound)
    Vec2 upperPlace, lowerPlace;
    Ref<Animator> anim;
    Ref<Object> cheesePlace;
    AudioClip catJumping, fallSound;
    std::vector<Ref<Mouse>> trappedMouse;  ///< the newest first
    bool isUp = false;
    bool stopMove = false;  ///< it is in the air
    bool isLeading = true;  ///< until the bus takes the mice

    void changePosition();
    void frame() override;

private:
    void lure();
    void cheeseFollowers();
    float time = 0;
};

/// The kitten leads mice through the town, until their bus comes.
class MouseTrapGame : public MiniGameManager {
public:
    MANAGER(MouseTrapGame, MiniGameManager, houseSlide, journey, cat, pos, hole, panel, car, seats, fillBar, timing,
            mouseHoleSpeed, mouseCountText, catLanding, rat, crying, carStart, happy, kidsCheer, ratInCage)
    std::vector<Ref<Parallax>> houseSlide;
    Ref<Journey> journey;
    Ref<Kitten> cat;
    std::vector<Ref<Object>> pos;  ///< where houses come from: on the wall, and on the street
    Ref<Object> hole;
    Ref<Object> panel, car;
    std::vector<Ref<Object>> seats;  ///< in the car, and then on its roof
    Ref<Sprite> fillBar;
    float timing = 44;            ///< seconds of play
    float mouseHoleSpeed = 2.4f;  ///< units a second
    Ref<Text> mouseCountText;
    AudioClip catLanding, rat, crying, carStart, happy, kidsCheer, ratInCage;

    bool isMoving = false;
    bool progressBarComplete = false, carOnPos = false, isGameComplete = false;
    int upperCount = 0, lowerCount = 0;  ///< houses in a row on the wall, and on the street

    void started() override;
    void frame() override;
    void playGame() { letMove(true); }
    void stopMovement() { letMove(false); }

protected:
    HelpingHand::Move nextMove() override;

private:
    Routine sceneTransition();
    Routine spawnController();
    Routine onEndBar();
    Routine onGameEnd();
    Routine boardCar();
    void spawnHole(bool isUp, bool willStop = false);
    void letMove(bool willMove);
    float played = 0;
};

}  // namespace mouse_trap
