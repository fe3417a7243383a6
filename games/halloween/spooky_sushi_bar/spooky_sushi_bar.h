#pragma once
#include <array>

#include "core/drag/drag.h"
#include "core/game_frame/mini_game_manager.h"
#include "engine/animator.h"
#include "engine/sprite.h"

namespace spooky_sushi_bar {

constexpr int guests = 3;

/// A guest at the bar.
class SushiBarCharacter : public Drop {
public:
    COMPONENT(SushiBarCharacter, Drop, mouth)
    Ref<Object> mouth;
    void play(const std::string& state) { get<Animator>()->play(state); }
    void eat();
    void FlipCharacter();
};

/// A mark that rides on the belt, so that it is seen to move.
class SpookyArrow : public Component {
public:
    COMPONENT(SpookyArrow, Component, isFirstArrows)
    bool isFirstArrows = false;  ///< lies there from the beginning, and waits for the belt
    void started() override;
    void ArrowMovement();
    void ArrowStop();
};

/// A dish on the belt.
class SpookySushiDrag : public Drag {
public:
    COMPONENT(SpookySushiDrag, Drag, Somke)
    Ref<Object> Somke;  ///< the puff in which it bursts

    void started() override;
    void pressed() override;
    void released() override;
    bool isRiding() const { return !isDragged && !isDropped; }
    void AllFoodDestroy();

private:
    void serve(int guest, int thoughtItem);
    Routine beEaten(Ref<SushiBarCharacter> guest);
    Routine fall();
};

/// Three guests, two of them spooks, think of what they would like. It comes by on the belt.
class SpookySushiBarManager : public MiniGameManager {
public:
    MANAGER(SpookySushiBarManager, MiniGameManager, thoughtItemPrefab, imogPrefab, food, rottenFood, animals, Spookyanimals,
            thoughtBubbles, imogActive, imogDeActive, foodPrefab, tickPrefab, imogparent, foodparent, guestParent, foodPathList,
            conveyarArrow, conveyarBelt, leftDoor, rightDoor, bglight, runEffect, roundNo, lightFlicker, blastSound, spookyAppear,
            doorOpen, ruuning, peek, spookySmile, foodPick, wrongFood, enterSound, amazed, scared, eatSound, clip1)

    Ref<Object> thoughtItemPrefab, imogPrefab, foodPrefab, tickPrefab, conveyarArrow;
    std::vector<Picture> food, rottenFood;  ///< each round mixes them anew
    std::vector<Ref<Object>> animals, Spookyanimals;
    std::vector<Ref<Object>> thoughtBubbles;
    std::vector<Picture> imogActive, imogDeActive;  ///< one for each round
    Ref<Object> imogparent, foodparent, guestParent, conveyarBelt;
    std::vector<Ref<Object>> foodPathList;
    Ref<Object> leftDoor, rightDoor;
    Ref<Animator> bglight;
    Ref<Object> runEffect;
    int roundNo = 4;
    AudioClip lightFlicker, blastSound, spookyAppear, doorOpen, ruuning, peek, spookySmile, foodPick, wrongFood, enterSound,
        amazed, scared, eatSound, clip1;

    std::array<Ref<SushiBarCharacter>, guests> animal;                ///< an ordinary one between two spooks
    std::array<std::vector<Ref<Sprite>>, guests> thoughtItems, imog;  ///< what each still thinks of; a picture for each round
    std::array<int, guests> bubbleTickCount{};                        ///< of its dishes, so many are served
    int roundcount = 0;
    int imogActivateCounter = 0;       ///< guests that have had enough in this round
    bool isThoughtFoodEnable = false;  ///< all have said what they want

    void started() override;
    void frame() override;
    void disabled() override;
    std::vector<Vec2> pathFrom(Vec2 place) const;
    /// Which picture of its bubble a dish is for; -1 if the guest does not want it.
    int wish(int guest, const Picture& dish) const;
    void OnComplete(int bubbleNo, int thoughtItem);
    std::string mistakeInScene() const override;

protected:
    HelpingHand::Move nextMove() override;

private:
    Routine open();
    void DoorMove();
    void hangLanterns();
    Routine AnimalEntry();
    Routine AnimalMoveToSpot(int guest);
    Routine FoodInstantiate();
    const Picture& dish(int count) const;
    Routine ThoughtBubbleActive();
    void think(int guest);
    Routine DisableThoughtBubble(int guest);
    Routine RemoveAnimal();

    RoutineHandle foodCoroutine;
    int guestWith(const Picture& wish) const;
    Ref<SpookySushiDrag> shownDish;  ///< the hand shows the way from it
    bool handStatus = true;          ///< nobody has eaten yet, so the hand comes at once
};

}  // namespace spooky_sushi_bar
