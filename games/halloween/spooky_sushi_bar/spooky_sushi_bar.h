#pragma once
#include <array>

#include "core/drag/drag.h"
#include "core/game_frame/mini_game_manager.h"
#include "engine/animator.h"
#include "engine/sprite.h"

namespace spooky_sushi_bar {

constexpr int guests = 3;

/// A guest at the bar.
class Guest : public Drop {
public:
    COMPONENT(Guest, Drop, mouth)
    Ref<Object> mouth;
    void play(const std::string& state) { get<Animator>()->play(state); }
    void eat();
    void flipCharacter();
};

/// A mark that rides on the belt, so that it is seen to move.
class BeltMark : public Component {
public:
    COMPONENT(BeltMark, Component, isFirstArrows)
    bool isFirstArrows = false;  ///< lies there from the beginning, and waits for the belt
    void started() override;
    void arrowMovement();
    void arrowStop();
};

/// A dish on the belt.
class Dish : public Drag {
public:
    COMPONENT(Dish, Drag, smoke)
    Ref<Object> smoke;  ///< the puff in which it bursts

    void started() override;
    void pressed() override;
    void released() override;
    bool isRiding() const { return !isDragged && !isDropped; }
    void allFoodDestroy();

private:
    Routine hopOn();
    void serve(int guest, int thoughtItem);
    Routine beEaten(Ref<Guest> guest);
    Routine fall();
    Tween ride;
    Vec2 taken;  ///< where it was
};

/// Three guests, two of them spooks, think of what they would like. It comes by on the belt.
class SpookySushiBarGame : public MiniGameManager {
public:
    MANAGER(SpookySushiBarGame, MiniGameManager, thoughtItemTemplate, emojiTemplate, food, rottenFood, animals, spookyAnimals,
            thoughtBubbles, emojiActive, emojiInactive, foodTemplate, tickTemplate, emojiParent, foodParent, guestParent,
            foodPaths, conveyorArrow, conveyorBelt, leftDoor, rightDoor, bgLight, runEffect, roundNo, lightFlicker, blastSound,
            spookyAppear, doorOpen, running, peek, spookySmile, foodPick, wrongFood, enterSound, amazed, scared, eatSound,
            thoughtSound)

    Ref<Object> thoughtItemTemplate, emojiTemplate, foodTemplate, tickTemplate, conveyorArrow;
    std::vector<Picture> food, rottenFood;  ///< each round mixes them anew
    std::vector<Ref<Object>> animals, spookyAnimals;
    std::vector<Ref<Object>> thoughtBubbles;
    std::vector<Picture> emojiActive, emojiInactive;  ///< one for each round
    Ref<Object> emojiParent, foodParent, guestParent, conveyorBelt;
    std::vector<Ref<Object>> foodPaths;
    Ref<Object> leftDoor, rightDoor;
    Ref<Animator> bgLight;
    Ref<Object> runEffect;
    int roundNo = 4;
    AudioClip lightFlicker, blastSound, spookyAppear, doorOpen, running, peek, spookySmile, foodPick, wrongFood, enterSound,
        amazed, scared, eatSound, thoughtSound;

    std::array<Ref<Guest>, guests> animal;                              ///< an ordinary one between two spooks
    std::array<std::vector<Ref<Sprite>>, guests> thoughtItems, emojis;  ///< what each still thinks of; a picture for each round
    std::array<int, guests> bubbleTickCount{};                          ///< of its dishes, so many are served
    int roundIndex = 0;
    int emojiActivateCounter = 0;      ///< guests that have had enough in this round
    bool isThoughtFoodEnable = false;  ///< all have said what they want

    void started() override;
    void frame() override;
    void disabled() override;
    std::vector<Vec2> pathFrom(Vec2 place) const;
    /// The share of the belt that lies before it.
    float wayLeft(Vec2 place) const;
    /// Which picture of its bubble a dish is for; -1 if the guest does not want it.
    int wish(int guest, const Picture& dish) const;
    void onComplete(int bubbleNo, int thoughtItem);
    std::string mistakeInScene() const override;

protected:
    HelpingHand::Move nextMove() override;

private:
    Routine open();
    void doorMove();
    void hangLanterns();
    Routine animalEntry();
    Routine animalMoveToSpot(int guest);
    Routine foodInstantiate();
    const Picture& dish(int count) const;
    Routine thoughtBubbleActive();
    void think(int guest);
    Routine disableThoughtBubble(int guest);
    Routine removeAnimal();
    void chooseWishes();

    RoutineHandle foodCoroutine;
    int guestWith(const Picture& wish) const;
    Ref<Dish> shownDish;     ///< the hand shows the way from it
    bool handStatus = true;  ///< nobody has eaten yet, so the hand comes at once
};

}  // namespace spooky_sushi_bar
