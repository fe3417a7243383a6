#pragma once
#include "core/drag/drag.h"
#include "core/game_frame/mini_game_manager.h"
#include "core/hint_hand/helping_hand.h"
#include "engine/figure.h"
#include "games/learning/number_gardening/traced_number.h"

namespace number_gardening {

/// A guest who comes out of the earth for vegetables.
class Guest : public Component {
public:
    COMPONENT(Guest, Component, figure, mouth, eatingSound)
    Ref<Figure> figure;
    Ref<Object> mouth;
    AudioClip eatingSound;

    void act(const std::string& state) const { figure->get<Animator>()->play(state); }
    Routine comeUp(Vec2 to);
    Routine goDown(Vec2 to);
    Routine eat(Ref<Object> vegetable);
};

/// A sprout that is tapped out of the ground.
class Sprout : public Component {
public:
    COMPONENT(Sprout, Component, tapSound)
    AudioClip tapSound;
    void pressed() override;
};

class Vegetable : public Drag {
public:
    COMPONENT(Vegetable, Drag)
    void created() override;
    void pressed() override;
    void released() override;
};

/// One number after another: mow, sow, water, pick, and feed a guest with as many vegetables as the number says.
class NumberGardeningGame : public MiniGameManager {
public:
    MANAGER(NumberGardeningGame, MiniGameManager, numbers, vegetables, guests, camera, numberPlace, nextNumberPlace, guestPlace,
            guestHome, firstView, guestView, nextView, lineHand, mower, seedBag, wateringCan, sprout, sproutSound, vegetableSound,
            endSound, fans, fansThere, gardener)
    std::vector<Ref<Object>> numbers, vegetables;  ///< templates
    std::vector<Ref<Guest>> guests;
    Ref<Object> camera;
    Ref<Object> numberPlace, nextNumberPlace, guestPlace, guestHome, firstView, guestView, nextView;
    Ref<LineHand> lineHand;
    Ref<Instrument> mower, seedBag, wateringCan;
    Ref<Object> sprout;
    AudioClip sproutSound, vegetableSound, endSound;
    Ref<Object> fans, fansThere;  ///< guests who have eaten watch over the fence, here and where the next number is
    Ref<Object> gardener;         ///< looks on beside the number

    Ref<TracedNumber> traced;  ///< the one that is played
    Ref<Object> nextNumber;    ///< the next one, to be seen when the view goes on
    std::vector<Ref<Sprout>> sprouts;
    std::vector<Ref<Vegetable>> grown;
    int round = 0;
    int eatCount = 0;

    void started() override;
    std::string mistakeInScene() const override;
    Ref<Guest> guestNow() const { return guests.at(round); }
    /// In the place of a sprout. With the last one the guest is called.
    void growVegetable(Ref<Sprout> tapped);
    Routine feed(Ref<Vegetable> vegetable);

private:
    void makeNumber();
    void nextPass(TracedNumber::Pass done);
    void showLine();
    void stopHint();
    Routine growSprouts();
    Routine callGuest();
    Routine sayThanks(Ref<Guest> guest);
    Routine goToNextNumber(Ref<Guest> guest);
    void watchOverFence(const std::string& guest);
    HelpingHand::Move nextMove() override;
    Call pendingHint;
    bool isServing = false;  ///< the guest waits for food
};

}  // namespace number_gardening
