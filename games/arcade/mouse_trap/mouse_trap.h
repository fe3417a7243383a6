#pragma once
#include "core/game_frame/meal.h"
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

/// Glides past with the street.
class Passing : public Component {
public:
    COMPONENT(Passing, Component)
    void frame() override;
};

/// A little house with its mice.
class MouseHouse : public Passing {
public:
    COMPONENT(MouseHouse, Passing)
    bool isUp = false;      ///< on the wall
    bool willStop = false;  ///< the street waits there for the first taps
    void frame() override;
};

/// The street waits where it stands, until the child taps: the kitten leaps onto it, and travels on like that.
class Mount : public Passing {
public:
    COMPONENT(Mount, Passing, saddle, anim, onTheWay, greeting)
    Vec2 saddle;  ///< where the kitten sits
    Ref<Animator> anim;
    std::string onTheWay;  ///< its state as long as the street moves
    AudioClip greeting;
    enum { coming, waiting, ridden, left } is = coming;
    void frame() override;
};

/// A kitten with a piece of cheese on its back. It jumps from the street onto the garden wall and back.
class Kitten : public Component {
public:
    COMPONENT(Kitten, Component, upperPos, lowerPos, anim, cheesePosition, catJumping, fallSound)
    Vec2 upperPos, lowerPos;
    Ref<Animator> anim;
    Ref<Object> cheesePosition;
    AudioClip catJumping, fallSound;
    std::vector<Ref<Mouse>> trappedMouse;  ///< the newest first
    bool isUp = false;
    bool stopMove = false;  ///< it is in the air
    bool isLeading = true;  ///< until the bus takes the mice
    Ref<Mount> mount;

    void changePosition();
    void leapOnto(Ref<Mount> next);
    /// On its own feet or not.
    void walk(bool isOnTheWay);
    void frame() override;

private:
    void lure();
    void cheeseFollowers();
    float time = 0;
};

/// The kitten leads mice through the town, until their bus comes.
class MouseTrapSceneManager : public MiniGameManager {
public:
    MANAGER(MouseTrapSceneManager, MiniGameManager, houseSlide, cat, pos, hole, homes, mounts, panel, car, palace, seats, treat,
            treats, meal, fillBar, timing, mouseHoleSpeed, mouseCountText, catLanding, rat, crying, carStart, kidsCheer,
            ratInCage, hats)
    std::vector<Ref<Parallax>> houseSlide;
    Ref<Kitten> cat;
    std::vector<Ref<Object>> pos;  ///< where houses come from: on the wall, and on the street
    Ref<Object> hole;
    std::vector<Picture> homes;       ///< mice live in another one in each part of the town
    std::vector<Ref<Object>> mounts;  ///< what the kitten travels on, after its own feet
    Ref<Object> panel, car;
    Ref<Object> palace;              ///< a cheese with room for all
    std::vector<Ref<Object>> seats;  ///< in the car, and then on its roof
    Ref<Object> treat;
    std::vector<Picture> treats;  ///< for the feast
    Ref<Meal> meal;
    Ref<Sprite> fillBar;
    float timing = 44;            ///< seconds of play
    float mouseHoleSpeed = 2.4f;  ///< units a second
    Ref<Text> mouseCountText;
    AudioClip catLanding, rat, crying, carStart, kidsCheer, ratInCage;

    std::vector<Picture> hats;  ///< no two mice in a row wear the same

    Ref<Mouse> nextToBoard;  ///< waits on the street until the child calls it into the bus
    int calls = 0;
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
    Routine driveToPalace();
    Routine feast();
    void spawnHole(bool isUp, bool willStop = false);
    bool sendMount();
    void answerPress();
    void letMove(bool willMove);
    float played = 0;
    size_t hat = 0, mountsSent = 0;
    bool isDriving = false;  ///< the bus, with all of them
};

}  // namespace mouse_trap
