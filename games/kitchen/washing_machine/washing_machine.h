#pragma once
#include "core/drag/drag.h"
#include "core/game_frame/mini_game_manager.h"
#include "core/hint_hand/helping_hand.h"
#include "engine/animator.h"
#include "engine/audio_source.h"
#include "engine/sprite.h"

namespace washing_machine {

/// Something to put into a machine or a basket: a garment, a spoon of soap, a dry garment. The same three serve every round.
class LaundryItem : public Drag {
public:
    enum class AnimationType { None, Scale, MoveLeft, MoveRight, MoveUp, MoveDown };
    COMPONENT(LaundryItem, Drag, animationType, animationDelay, isWashingPowder, isDryCloth, cloth, inAir)
    AnimationType animationType = AnimationType::MoveDown;
    int animationDelay = 0;  ///< quarters of a second
    bool isWashingPowder = false, isDryCloth = false;
    Ref<Sprite> cloth;  ///< coloured
    AudioClip inAir;    ///< when it comes
    Colour colour;

    void bring(const Colour& colour);
    void released() override;
    bool isWaiting() const;

private:
    Routine goInto(Ref<Drop> target);
};

/// A machine that eats what has its colour, or a basket that expects one garment.
class WashingMachine : public Drop {
public:
    COMPONENT(WashingMachine, Drop, animationDelay, body, cloth, openObject, animator, mouth, tumble, audioSource)
    int animationDelay = 0;  ///< quarters of a second
    Ref<Sprite> body;        ///< in its colour; on a basket the garment's shadow
    Ref<Sprite> cloth;       ///< a paler part
    Ref<Object> openObject;  ///< the open door
    Ref<Animator> animator;
    Ref<Object> mouth;   ///< where things go in
    Ref<Object> tumble;  ///< what it has eaten lies below it
    int eaten = 0;
    AudioClip audioSource;  ///< while it runs
    Colour colour;
    bool canTap = false;

    void enabled() override;
    void started() override {}  // while it still grows, its size is not yet its own
    void pressed() override;
    void paint(const Colour& colour);
    void swallow(const LaundryItem& thing);
    void act(const std::string& state) const { animator->play(state); }
    void stopWashingMachine();

private:
    void bubble();
    Call running, bubbling;
};

/// Six rounds of laundry for three machines; then soap, six seconds of washing, and dry clothes for the baskets.
class WashingMachineGame : public MiniGameManager {
public:
    MANAGER(WashingMachineGame, MiniGameManager, allColour, washingMachines, matchingItems, items, detergentSpoons, dryCloth, tub,
            tubParent, machineCount, playableItemCount, clothes, cap)
    std::vector<Colour> allColour, selectedColour;
    std::vector<Ref<WashingMachine>> washingMachines, tub;
    std::vector<Picture> matchingItems, washedItems;
    std::vector<Ref<LaundryItem>> items, detergentSpoons, dryCloth;
    Ref<Object> tubParent;
    Ref<Object> clothes;  ///< of the kitten
    Ref<Sprite> cap;      ///< of the lion
    int machineCount = 3, playableItemCount = 6;
    int matchingItemCount = 0;  ///< stages that are finished
    int tapCount = 0;           ///< machines tapped in this phase
    bool isClosedForPlayWashingMachine = false, isPlayingMachine = false, isOpenAfterWashing = false;

    void started() override;
    void matched();
    /// A machine was tapped; true when it was the last one of its phase.
    bool tapped();
    void enableCanTapOfMachine();
    void opened();
    std::string mistakeInScene() const override;

private:
    void newItemSelect();
    void allMatchedOfEveryRound();
    void enableRandomDryCloth();
    void wearWashed();
    HelpingHand::Move nextMove() override;
};

}  // namespace washing_machine
