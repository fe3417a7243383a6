#pragma once
#include "core/game_frame/mini_game_manager.h"
#include "core/motion/parallax.h"
#include "engine/animator.h"
#include "engine/sprite.h"
#include "engine/text.h"

namespace mouse_trap {

/// The houses, the wall and the street that pass by.
using HouseSlideMouseTrap = Parallax;

/// A mouse in front of its house. Once it has smelled the cheese it floats after it.
class RatMouseTrap : public Component {
public:
    COMPONENT(RatMouseTrap, Component, anim)
    Ref<Animator> anim;
    bool isTrapped = false;
};

/// A little house with its mice, which passes with the street.
class MouseHoleMouseTrap : public Component {
public:
    COMPONENT(MouseHoleMouseTrap, Component)
    bool isUp = false;      ///< on the wall
    bool willStop = false;  ///< the street waits there for the first taps
    void frame() override;
};

/// A kitten with a piece of cheese on its back. It jumps from the street onto the garden wall and back.
class CatMouseTrap : public Component {
public:
    COMPONENT(CatMouseTrap, Component, upperPos, lowePos, anim, cheesPosation, catJumping, fallSound)
    Vec2 upperPos, lowePos;
    Ref<Animator> anim;
    Ref<Object> cheesPosation;
    AudioClip catJumping, fallSound;
    std::vector<Ref<RatMouseTrap>> trapedMouse;  ///< the newest first
    bool isUp = false;
    bool stopMove = false;  ///< it is in the air
    bool isLeading = true;  ///< until the bus takes the mice

    void ChangePosation();
    void frame() override;

private:
    void lure();
    void CheeseFollowers();
    float time = 0;
};

/// The kitten leads mice through the town, until their bus comes.
class MouseTrapSceneManager : public MiniGameManager {
public:
    MANAGER(MouseTrapSceneManager, MiniGameManager, houseSlide, cat, pos, hole, panal, car, seats, fillbar, timing,
            mouseHoleSpeed, mouseCountText, catLanding, rat, crying, carStart, happy, kidsCheer, ratinCage)
    std::vector<Ref<HouseSlideMouseTrap>> houseSlide;
    Ref<CatMouseTrap> cat;
    std::vector<Ref<Object>> pos;  ///< where houses come from: on the wall, and on the street
    Ref<Object> hole;
    Ref<Object> panal, car;
    std::vector<Ref<Object>> seats;  ///< in the car, and then on its roof
    Ref<Sprite> fillbar;
    float timing = 50;            ///< seconds of play
    float mouseHoleSpeed = 2.4f;  ///< units a second
    Ref<Text> mouseCountText;
    AudioClip catLanding, rat, crying, carStart, happy, kidsCheer, ratinCage;

    bool isMoving = false;
    bool processBarComplet = false, carOnPos = false, isGameComplete = false;
    int upperCot = 0, lowerCot = 0;  ///< houses in a row on the wall, and on the street

    void started() override;
    void frame() override;
    void PlayGame() { letMove(true); }
    void StopMovement() { letMove(false); }

protected:
    HelpingHand::Move nextMove() override;

private:
    Routine SceneTrangition();
    Routine SpawnController();
    Routine OnEndBar();
    Routine OnGameEnd();
    Routine boardCar();
    void SpawnHole(bool isUp, bool willStop = false);
    void letMove(bool willMove);
    float played = 0;
};

}  // namespace mouse_trap
