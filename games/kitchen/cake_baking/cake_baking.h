#pragma once
#include "core/drag/drag.h"
#include "core/game_frame/mini_game_manager.h"
#include "core/toppings/topping.h"

namespace cake_baking {

/// What takes things of one size: a bowl, an oven, later an animal.
class Station : public Drop {
public:
    COMPONENT(Station, Drop, scale, anims, layers, foodCrumbs)
    float scale = 1;         ///< the size that it accepts
    Ref<Object> anims;       ///< bowls: how each ingredient is poured
    Ref<Object> layers;      ///< bowls: what lies in them after each step
    Ref<Object> foodCrumbs;  ///< animals: the crumbs they make
    bool firstTapStatus = true;
    bool cakeAppearStatus = false;  ///< an oven that may be opened
    bool canTapOnOven = false;      ///< a bowl is inside
    Ref<Object> bakedCake;

    /// An oven that can be started, stopped or opened.
    bool awaitsTap() const { return canTapOnOven || cakeAppearStatus; }
    bool accepts(float size) const { return std::abs(scale - size) < 0.01f; }
    Routine runAnimation(float animationTime);
    void released() override;

private:
    Routine ovenAnimActive();
    void stop();
    void open();
};

/// An ingredient, which belongs into the bowl of its size.
class Ingredient : public Drag {
public:
    COMPONENT(Ingredient, Drag, animationTime)
    float animationTime = 1.6f;  ///< how long it is poured

    void released() override;

protected:
    virtual void arriveAt(Ref<Station> station);
};

/// A full bowl, which belongs into the oven of its size.
class BowlDrag : public Ingredient {
public:
    COMPONENT(BowlDrag, Ingredient)

protected:
    void arriveAt(Ref<Station> oven) override;

private:
    Routine bowlEnterAnimationPlay(Ref<Station> oven);
};

/// A cake, which belongs to the animal of its size.
class CakeDrag : public Ingredient {
public:
    COMPONENT(CakeDrag, Ingredient)

protected:
    void arriveAt(Ref<Station> animal) override;

private:
    /// In three bites, the decorated top last.
    Routine beEatenBy(Ref<Station> animal);
    void raisePlate(float height);
    void bite(std::vector<Ref<Object>> pieces, Vec2 mouth);
};

/// Whoever lets go of a topping has decorated: the feast may begin.
class Toppings : public Topping {
public:
    COMPONENT(Toppings, Topping)
    void letGo() override;
};

class CakeBakingGame : public MiniGameManager {
public:
    MANAGER(CakeBakingGame, MiniGameManager, bowls, animals, cakeMakingItems, cakes, oven, bowl, decorate, openedOven,
            decorateParent, tickButton, shelves, gateCloseSound, mixingSound, powderSound, eggCrackSound, sugarDropSound,
            milkPourSound, microwaveSound, balloonPopSound, appearSound, helloSound, yaySound, eatSound, heheSound)
    OPERATIONS(CakeBakingGame, animalEntry, showFirstToppings, showMoreToppings)
    std::vector<Ref<Station>> bowls;
    std::vector<Ref<Object>> animals, cakeMakingItems, cakes;  ///< species, steps, flavours
    Ref<Object> oven, openedOven;
    Ref<Object> bowl;  ///< all bowls lie below it
    Ref<Object> decorate, decorateParent, tickButton;
    Ref<Object> shelves;  ///< make room for the toppings
    int ovenStopCount = 0, cakeEatCount = 0;
    std::vector<Ref<Station>> ovenInstantiated, animalInstantiated;
    std::vector<Ref<Object>> cakeInstantiated;
    int currentStep = 0;
    int flavourIndex = 0;
    int bowlDropCount = 0, ovenTapCounter = 0;
    AudioClip gateCloseSound, mixingSound, powderSound, eggCrackSound, sugarDropSound, milkPourSound, microwaveSound,
        balloonPopSound, appearSound, helloSound, yaySound, eatSound, heheSound;

    void started() override;
    /// One more copy of the current ingredient is in its bowl.
    void poured();
    void bowlIsIn();
    void ovenStopped();
    void inviteToTap();
    Ref<Object> appearCake(Vec2 pos, float scale);
    void animalEntry();
    void cakeEaten();
    Routine eatingSound();
    void showFirstToppings() { slideToppings(0); }
    void showMoreToppings() { slideToppings(1); }

private:
    Routine bowlActivate();
    Routine makeItems();
    Routine bowlRiseUp();
    Routine makeOven();
    Routine colliderOn();
    Routine welcome();
    Routine sayGoodbye();
    void appearDecorationItem();
    void slideToppings(int page);
    HelpingHand::Move nextMove() override;
};

}  // namespace cake_baking
