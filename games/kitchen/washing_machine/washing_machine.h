#pragma once
#include "core/drag/drag.h"
#include "core/game_frame/mini_game_manager.h"
#include "core/hint_hand/helping_hand.h"
#include "engine/animator.h"
#include "engine/audio_source.h"
#include "engine/sprite.h"

namespace washing_machine {

class WashingMachine;

/// Something to put into a machine or a basket: a garment, a spoon of soap, a dry garment. The same three serve every round.
class LaundryItem : public Drag {
public:
    COMPONENT(LaundryItem, Drag, delay, isSoap, isDry, cloth, arrivalSound)
    float delay = 0;  ///< until it comes
    bool isSoap = false, isDry = false;
    Ref<Sprite> cloth;       ///< coloured
    AudioClip arrivalSound;  ///< when it comes
    Colour colour;

    void bring(const Colour& colour);
    void released() override;
    bool isWaiting() const;

private:
    Routine goInto(Ref<WashingMachine> target);
};

/// A machine that eats what has its colour, or a basket that expects one garment.
class WashingMachine : public Drop {
public:
    COMPONENT(WashingMachine, Drop, delay, body, cloth, openDoor, animator, mouth, tumble, washingSound)
    float delay = 0;       ///< until it comes
    Ref<Sprite> body;      ///< in its colour; on a basket the garment's shadow
    Ref<Sprite> cloth;     ///< a paler part
    Ref<Object> openDoor;  ///< the open door
    Ref<Animator> animator;
    Ref<Object> mouth;   ///< where things go in
    Ref<Object> tumble;  ///< what it has eaten lies below it
    int eaten = 0;
    AudioClip washingSound;  ///< while it runs
    Colour colour;
    bool canTap = false;

    void enabled() override;
    void started() override {}  // while it still grows, its size is not yet its own
    void pressed() override;
    void paint(const Colour& colour);
    void swallow(const LaundryItem& thing);
    void act(const std::string& state) const { animator->play(state); }
    void endWashing();

private:
    void bubble();
    Call running, bubbling;
};

/// Six rounds of laundry for three machines; then soap, six seconds of washing, and dry clothes for the baskets.
class WashingMachineGame : public MiniGameManager {
public:
    MANAGER(WashingMachineGame, MiniGameManager, colours, machines, garments, wetClothes, spoons, dryClothes, baskets, basketRow,
            machineCount, rounds, clothes, cap)
    std::vector<Colour> colours, machineColours;
    std::vector<Ref<WashingMachine>> machines, baskets;
    std::vector<Picture> garments, washed;
    std::vector<Ref<LaundryItem>> wetClothes, spoons, dryClothes;
    Ref<Object> basketRow;
    Ref<Object> clothes;  ///< of the kitten
    Ref<Sprite> cap;      ///< of the lion
    int machineCount = 3, rounds = 6;
    int stagesDone = 0;  ///< stages that are finished
    int tapCount = 0;    ///< machines tapped in this phase
    enum Phase { closing, starting, opening, emptying };
    Phase phase = closing;  ///< what a tap on a machine does

    void started() override;
    void matched();
    /// A machine was tapped; true when it was the last one of this phase.
    bool tapped(Phase next);
    void askForTaps();
    void opened();
    std::string mistakeInScene() const override;

private:
    void bringGarments();
    void goOn();
    void bringDryClothes();
    void wearWashed();
    HelpingHand::Move nextMove() override;
};

}  // namespace washing_machine
