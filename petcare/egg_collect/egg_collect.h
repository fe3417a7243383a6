#pragma once
#include "core/hint_hand/helping_hand.h"
#include "core/motion/journey.h"
#include "petcare/pet_game.h"

namespace egg_collect {

/// An egg on its way down. In the basket it is safe; on the ground it breaks, or gets legs.
class Egg : public Component {
public:
    COMPONENT(Egg, Component, look, poachedEgg, runEgg)
    Ref<Sprite> look;
    Ref<Object> poachedEgg, runEgg;  ///< what becomes of it on the ground
    bool isCaught = false;

    void started() override;
    void frame() override;
    void fallIn();

private:
    void land();
    Tween falling;
};

/// An egg with legs. It runs to and fro, looks back, and at last it is gone. The child can carry it to the basket.
class RunEgg : public Component {
public:
    COMPONENT(RunEgg, Component, look, leftLeg, rightLeg, crack, face, hint, counter, counterPictures)
    Ref<Sprite> look;
    Ref<Object> leftLeg, rightLeg, crack, face;
    Ref<Object> hint;     ///< a hand at the first one, until it is touched
    Ref<Sprite> counter;  ///< rises from the basket: it counts twice
    std::vector<Picture> counterPictures;
    bool isCaught = false;

    void started() override;
    void pressed() override;
    void dragged() override;
    void released() override;
    void frame() override;

private:
    Routine hatch();
    void runAway();
    bool fallsIntoBasket();
    Tween running;
    bool isHeld = false;
    float before = 0;  ///< where it was, to know which way it looks
};

/// Follows the finger along the ground.
class Basket : public Component {
public:
    COMPONENT(Basket, Component, heap)
    std::vector<Ref<Object>> heap;  ///< eggs that show how full it is
    bool hasMoved = false;

    /// Whether something there falls into it.
    bool holds(Vec2 place) const;
    void goTo(float x);
    void showCount(int eggs);
    void frame() override;

private:
    float goal = 0;
};

/// The basket itself and the ground: wherever a finger is on them, it takes the basket along.
class BasketWay : public Component {
public:
    COMPONENT(BasketWay, Component)
    void pressed() override { dragged(); }
    void dragged() override;
};

/// A hundred eggs fall, and the child catches what it can.
class EggCollectGame : public PetGame {
public:
    MANAGER(EggCollectGame, PetGame, hens, eggTemplate, eggPictures, basket, progressBar, countText, countIcon, result, help,
            hintGoal, chick, meadow, journey)
    std::vector<Ref<Animator>> hens;
    Ref<Egg> eggTemplate;
    std::vector<Picture> eggPictures;
    Ref<Basket> basket;
    Ref<Sprite> progressBar;  ///< how many eggs are laid
    Ref<Text> countText;
    Ref<Object> countIcon;
    Ref<Text> result;  ///< on the last page
    Ref<HelpingHand> help;
    Ref<Object> hintGoal;  ///< beside the basket
    Ref<Object> chick;     ///< hatches in the basket
    Ref<Object> meadow;    ///< where the chicks sit down
    Ref<Journey> journey;
    int points = 0;  ///< for what was caught
    int laid = 0;
    bool isFirstRunner = true;

    void collect(int more);
    void started() override;

private:
    Routine lay();
    Routine end();
    void hatch();
    HelpingHand::Move nextMove() const;
    std::vector<Ref<Animator>> chicks;
};

}  // namespace egg_collect
