#pragma once
#include "core/drag/drag.h"
#include "core/game_frame/mini_game_manager.h"
#include "core/hint_hand/helping_hand.h"
#include "engine/figure.h"
#include "games/learning/number_gardening/traced_number.h"

namespace number_gardening {

/// Goes from the garden to the guests and on to the next number.
class GardenCamera : public Component {
public:
    COMPONENT(GardenCamera, Component)
    Event<> firstMoveComplete, secondMoveComplete;
    void moveCameraRightSide(Vec2 to);
    /// To one place, and from there at once to another that looks the same.
    void moveCameraLeftSide(Vec2 to, Vec2 then);
};

/// A guest who comes out of the earth for vegetables.
class Guest : public Component {
public:
    COMPONENT(Guest, Component, figure, stateName, eatingSound)
    Ref<Figure> figure;
    std::string stateName = "eat";
    AudioClip eatingSound;
    Event<> eatComplete, eatPosition;  ///< has swallowed; has come up and waits

    Vec2 eatingPoint() const { return figure->point("mouth"); }
    void act(const std::string& state) const { figure->get<Animator>()->play(state); }
    void moveCharacterUp(Vec2 to);
    void moveCharacterDown(Vec2 to);
    void playAnimation(Ref<Object> vegetable);
};

/// A sprout that is tapped out of the ground.
class Sprout : public Component {
public:
    COMPONENT(Sprout, Component, tapTree)
    AudioClip tapTree;
    Event<Ref<Sprout>> tapOnSprout;
    void pressed() override;
};

class Vegetable : public Drag {
public:
    COMPONENT(Vegetable, Drag)
    Event<Ref<Vegetable>> matchComplete;
    void created() override;
    void released() override;
    void offer() { setCollider(true); }
};

/// One number after another: mow, sow, water, pick, and feed a guest with as many vegetables as the number says.
class NumberGardeningGame : public MiniGameManager {
public:
    MANAGER(NumberGardeningGame, MiniGameManager, numbers, vegetables, characters, cameraMain, numberPlace, nextNumberPlace,
            characterPlace, characterPreviousPos, cameraFirstPlace, cameraLastPlace, nextNumberCameraPlace, tutorialHand,
            isShowHand, grassCutter, seedPacket, waterCan, sprout, growTree, growVeg, gameEndSound, fans, fansThere, blossoms)
    std::vector<Ref<Object>> numbers, vegetables;  ///< templates
    std::vector<Ref<Guest>> characters;
    Ref<GardenCamera> cameraMain;
    Ref<Object> numberPlace, nextNumberPlace, characterPlace, characterPreviousPos, cameraFirstPlace, cameraLastPlace,
        nextNumberCameraPlace;
    Ref<LineHand> tutorialHand;
    bool isShowHand = true;
    Ref<Instrument> grassCutter, seedPacket, waterCan;
    Ref<Object> sprout;
    AudioClip growTree, growVeg, gameEndSound;
    std::vector<Ref<Object>> fans, fansThere;  ///< guests who have eaten watch over the fence, here and where the next number is
    std::vector<Ref<Object>> blossoms;         ///< templates of what the last number is in bloom with

    Ref<TracedNumber> tempNumber;  ///< the one that is played
    Ref<Object> falseNumber;       ///< the next one, to be seen when the view goes on
    std::vector<Ref<Sprout>> sprouts;
    std::vector<Ref<Vegetable>> storeVegetable;
    int numberIndex = 0;
    int eatCount = 0;

    void started() override;
    std::string mistakeInScene() const override;
    Ref<Guest> guestNow() const { return characters.at(numberIndex); }

private:
    void makeNumber();
    void nextPass(TracedNumber::Pass done);
    void showHandTutorial();
    void stopHint();
    Routine growSprouts();
    void growVegetable(Ref<Sprout> tapped);
    void countEaten();
    Routine characterMoveDefaultPos();
    void watchOverFence(const std::string& guest);
    Routine everybodyComesBack();
    Routine bloom();
    HelpingHand::Move nextMove() override;
    Call pendingHint;
    bool isServing = false;  ///< the guest waits for food
};

}  // namespace number_gardening
