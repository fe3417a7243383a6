#pragma once
#include "core/drag/drag.h"
#include "core/game_frame/mini_game_manager.h"
#include "core/hint_hand/helping_hand.h"
#include "engine/figure.h"
#include "games/learning/number_gardening/traced_number.h"

namespace number_gardening {

using HandAnimation = HandDrag;
using NumberHandAnimation = LineHand;

/// Goes from the garden to the guests and on to the next number.
class NumberGardeningCameraController : public Component {
public:
    COMPONENT(NumberGardeningCameraController, Component)
    Event<> FirstMoveComplete, SecondMoveComplete;
    void MoveCameraRightSide(Vec2 to);
    /// To one place, and from there at once to another that looks the same.
    void MoveCameraLeftSide(Vec2 to, Vec2 then);
};

/// A guest who comes out of the earth for vegetables.
class NumberGardeningCharacterController : public Component {
public:
    COMPONENT(NumberGardeningCharacterController, Component, figure, stateName, eatingSound)
    Ref<Figure> figure;
    std::string stateName = "eat";
    AudioClip eatingSound;
    Event<> EatComplete, EatPosition;  ///< has swallowed; has come up and waits

    Vec2 eatingPoint() const { return figure->point("mouth"); }
    void act(const std::string& state) const { figure->get<Animator>()->play(state); }
    void MoveCharacterUp(Vec2 to);
    void MoveCharacterDown(Vec2 to);
    void PlayAnimation(Ref<Object> vegetable);
};

/// A sprout that is tapped out of the ground.
class SproutTap : public Component {
public:
    COMPONENT(SproutTap, Component, tapTree)
    AudioClip tapTree;
    Event<Ref<SproutTap>> TapOnSprout;
    void pressed() override;
};

class VegetableDrag : public Drag {
public:
    COMPONENT(VegetableDrag, Drag)
    Event<Ref<VegetableDrag>> MatchComplete;
    void created() override;
    void released() override;
    void offer() { setCollider(true); }
};

/// One number after another: mow, sow, water, pick, and feed a guest with as many vegetables as the number says.
class NumberGardeningManager : public MiniGameManager {
public:
    MANAGER(NumberGardeningManager, MiniGameManager, numbers, vegetables, characters, cameraMain, numberPosition, nextNumberPos,
            characterPosition, characterPreviousPos, cameraFirstPos, cameraLastPos, nextNumberCameraPos, tutorialHand, isShowHand,
            grassCutter, seedPacket, waterCan, sprout, growTree, growVeg, gameEndSound)
    std::vector<Ref<Object>> numbers, vegetables;  ///< templates
    std::vector<Ref<NumberGardeningCharacterController>> characters;
    Ref<NumberGardeningCameraController> cameraMain;
    Ref<Object> numberPosition, nextNumberPos, characterPosition, characterPreviousPos, cameraFirstPos, cameraLastPos,
        nextNumberCameraPos;
    Ref<NumberHandAnimation> tutorialHand;
    bool isShowHand = true;
    Ref<InstrumentController> grassCutter, seedPacket, waterCan;
    Ref<Object> sprout;
    AudioClip growTree, growVeg, gameEndSound;

    Ref<NumberController> tempNumber;  ///< the one that is played
    Ref<Object> falseNumber;           ///< the next one, to be seen when the view goes on
    std::vector<Ref<SproutTap>> sprouts;
    std::vector<Ref<VegetableDrag>> storeVegetable;
    int numberIndex = 0;
    int eatCount = 0;

    void started() override;
    std::string mistakeInScene() const override;
    Ref<NumberGardeningCharacterController> guestNow() const { return characters.at(numberIndex); }

private:
    void InstantiateNumber();
    void nextPass(NumberController::Pass done);
    void ShowHandTutorial();
    void RequestDisableTutorial();
    Routine RequestSprout();
    void RequestVegetable(Ref<SproutTap> tapped);
    void RequestEatCount();
    Routine CharacterMoveDefaultPos();
    HelpingHand::Move nextMove() override;
    Call pendingHint;
    bool isServing = false;  ///< the guest waits for food
};

}  // namespace number_gardening
