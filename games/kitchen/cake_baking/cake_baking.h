#pragma once
#include "core/drag/drag.h"
#include "core/game_frame/mini_game_manager.h"
#include "core/toppings/topping.h"

namespace cake_baking {

/// What takes things of one size: a bowl, an oven, later an animal.
class CakeBakingDrop : public Drop {
public:
    COMPONENT(CakeBakingDrop, Drop, scale, anims, layers, foodCramp)
    float scale = 1;        ///< the size that it accepts
    Ref<Object> anims;      ///< bowls: how each ingredient is poured
    Ref<Object> layers;     ///< bowls: what lies in them after each step
    Ref<Object> foodCramp;  ///< animals: the crumbs they make
    bool firstTapStatus = true;
    bool cakeAppearStatus = false;  ///< an oven that may be opened
    bool canTapOnOven = false;      ///< a bowl is inside
    Vec2 cakePos;
    Ref<Object> cake0;

    /// An oven that can be started, stopped or opened.
    bool awaitsTap() const { return canTapOnOven || cakeAppearStatus; }
    bool accepts(float size) const { return std::abs(scale - size) < 0.01f; }
    Routine AnimationPlayy(float animationTime);
    void released() override;

private:
    Routine OvenAnimActive();
    void stop();
    void open();
};

/// An ingredient, which belongs into the bowl of its size.
class CakeBakingDrag : public Drag {
public:
    COMPONENT(CakeBakingDrag, Drag, animationTime)
    float animationTime = 1.6f;  ///< how long it is poured

    void created() override;
    void released() override;

protected:
    virtual void arriveAt(Ref<CakeBakingDrop> station);
};

/// A full bowl, which belongs into the oven of its size.
class BowlDrag : public CakeBakingDrag {
public:
    COMPONENT(BowlDrag, CakeBakingDrag)

protected:
    void arriveAt(Ref<CakeBakingDrop> oven) override;

private:
    Routine BowlEnterAnimationPlay(Ref<CakeBakingDrop> oven);
};

/// A cake, which belongs to the animal of its size.
class CakeDrag : public CakeBakingDrag {
public:
    COMPONENT(CakeDrag, CakeBakingDrag)

protected:
    void arriveAt(Ref<CakeBakingDrop> animal) override;

private:
    /// In three bites, the decorated top last.
    Routine beEatenBy(Ref<CakeBakingDrop> animal);
    void raisePlate(float height);
    void bite(std::vector<Ref<Object>> pieces, Vec2 mouth);
};

/// Whoever lets go of a topping has decorated: the feast may begin.
class Toppins : public Topping {
public:
    COMPONENT(Toppins, Topping)
    void letGo() override;
};

class SceneManagerCakeBaking : public MiniGameManager {
public:
    MANAGER(SceneManagerCakeBaking, MiniGameManager, bowls, animals, cakeMakingItems, cakes, oven, bowl, decorate, openedOven,
            decorateParent, tickButton, shelves, gatecloseSound, mixingSound, powderSound, eggcrackSound, sugerdropSound,
            milkpourSound, microwaveSound, balloonPopSound, apearSound, helloSound, yaySound, eatSound, heheSound)
    OPERATIONS(SceneManagerCakeBaking, AnimalEntry, showFirstToppings, showMoreToppings)
    std::vector<Ref<CakeBakingDrop>> bowls;
    std::vector<Ref<Object>> animals, cakeMakingItems, cakes;  ///< species, steps, flavours
    Ref<Object> oven, openedOven;
    Ref<Object> bowl;  ///< all bowls lie below it
    Ref<Object> decorate, decorateParent, tickButton;
    Ref<Object> shelves;  ///< make room for the toppings
    int ovenStopCount = 0, cakeEatCount = 0;
    std::vector<Ref<CakeBakingDrop>> ovenInstantiated, animalInstantiated;
    std::vector<Ref<Object>> cakeInstantiated;
    int destroyItemCount = 0;  ///< the current step
    int flavoureIndex = 0;
    int bowlDropCount = 0, ovenTapCounter = 0;
    AudioClip gatecloseSound, mixingSound, powderSound, eggcrackSound, sugerdropSound, milkpourSound, microwaveSound,
        balloonPopSound, apearSound, helloSound, yaySound, eatSound, heheSound;

    void started() override;
    /// One more copy of the current ingredient is in its bowl.
    void poured();
    void bowlIsIn();
    void ovenStopped();
    void inviteToTap();
    Ref<Object> AppearCake(Vec2 pos, float scale);
    void AnimalEntry();
    void cakeEaten();
    Routine EatingSound();
    void showFirstToppings() { slideToppings(0); }
    void showMoreToppings() { slideToppings(1); }

private:
    Routine BowlActivate();
    Routine InstantiateItems();
    Routine BowlRiseUp();
    Routine InstantiateOven();
    Routine ColliderOn();
    Routine welcome();
    Routine sayGoodbye();
    void AppearDecorationItem();
    void slideToppings(int page);
    HelpingHand::Move nextMove() override;
};

}  // namespace cake_baking
