#pragma once
#include <array>

#include "core/drag/drag.h"
#include "core/game_frame/mini_game_manager.h"

namespace spooky_cake {

constexpr size_t sizes = 3, stages = 8;
enum class Carried { ingredient, bowl, cake };

/// A bowl, an oven or a guest. Each wants what is of its own size.
class Receiver : public Drop {
public:
    COMPONENT(Receiver, Drop, scale, anims, inside)
    float scale = 1;
    Ref<Object> anims;  ///< of a bowl: how each ingredient is poured
    /// What then lies in a bowl, one for each stage, and one for each flavour where they differ; where the dough stands in an
    /// oven; a guest's mouth.
    Ref<Object> inside;
    bool firstTapStatus = true;
    bool cakeAppearStatus = false;  ///< the oven may give out its cake
    bool canTapOnOven = false;
    Ref<Object> bakedCake;

    /// An oven that waits for a tap asks for it.
    void invite(bool isReady);
    bool fits(float size) const { return std::abs(scale - size) < 0.01f; }
    void animationPlay(Ref<Object> ingredient, float animationTime);
    void released() override;

private:
    Routine runAnimation(float animationTime);
    Ref<Object> layer(int stage) const;
    void mix(float seconds);
    Routine ovenAnimActive();
    void bake();
    Routine colliderOn();
    Routine giveCake();
};

/// An ingredient, a bowl that has learned to fly, or a cake.
class CarriedThing : public Drag {
public:
    COMPONENT(CarriedThing, Drag, kind, animationTime)
    Carried kind = Carried::ingredient;
    float animationTime = 1.6f;  ///< how long the ingredient is poured

    void created() override;
    void released() override;

private:
    void handTo(Ref<Receiver> target);
    Routine bowlEnterAnimationPlay(Ref<Receiver> oven);
    Routine beEatenBy(Ref<Receiver> guest);
};

/// The part of a cake that toppings stick to.
class CakeTop : public Component {
public:
    COMPONENT(CakeTop, Component)
};

/// It sticks to a cake, and falls from everything else.
class CakeTopping : public Drag {
public:
    COMPONENT(CakeTopping, Drag)
    void created() override;
    void released() override;

private:
    void hopOntoCake();
    void stickTo(Ref<CakeTop> top);
    Routine fall();
};

/// A picture on the tray: whoever touches it has such a topping in the hand.
class ToppingOnTray : public Component {
public:
    COMPONENT(ToppingOnTray, Component, item)
    Ref<Object> item;
    void pressed() override;
};

/// Three cakes of three sizes are stirred, baked and decorated for three guests.
class SpookyCakeGame : public MiniGameManager {
public:
    MANAGER(SpookyCakeGame, MiniGameManager, bowls, bowl, cakeMakingItems, cakes, plate, oven, ovenPlace, animals, animalPlace,
            decorate, decorateParent, tickButton, balloonHit, powder, eggCrack, sugarDrop, milkPouring, mixing, appear, gateClose,
            microwave, yea, munch, ovenHand)
    OPERATIONS(SpookyCakeGame, animalEntry, showToppings)

    std::vector<Ref<Receiver>> bowls;
    Ref<Object> bowl;                          ///< holds the three bowls
    std::vector<Ref<Object>> cakeMakingItems;  ///< one for each stage; that of the flavours holds three
    std::vector<Ref<Object>> cakes;            ///< one for each flavour
    Ref<Object> plate;                         ///< stays when a cake has been eaten
    Ref<Object> oven, ovenPlace;
    std::vector<Ref<Object>> animals;
    Ref<Object> animalPlace;
    Ref<Object> decorate;        ///< the tray with the toppings
    Ref<Object> decorateParent;  ///< all toppings side by side; half of them are in view
    Ref<Object> tickButton;
    Ref<SlidingHand> ovenHand;  ///< asks for taps at the ovens
    AudioClip balloonHit, powder, eggCrack, sugarDrop, milkPouring, mixing, appear, gateClose, microwave, yea, munch;

    std::array<float, sizes> scale{1, 0.75f, 0.5f};  ///< of the copies, from left to right
    std::array<Vec2, sizes> cakeMakingItemsPlaces{{{-4.63f, 2.3f}, {0.97f, 2.3f}, {5.55f, 2.3f}}};
    std::array<Ref<Object>, sizes> cakeMakingItemsInstantiated, cakeInstantiated;
    std::array<Ref<Receiver>, sizes> ovenInstantiated, animalInstantiated;
    int tapped = 0;  ///< toppings that have found a cake by themselves
    int currentStage = 0;
    int flavourIndex = 0;
    int index = 0;  ///< cakes made
    int bowlDropCount = 0, ovenTapCounter = 0, ovenStopCount = 0, cakeEatCount = 0;
    bool knowsHow = false;  ///< the child knows how, so a hint that was about to come stays away

    void started() override;
    void ingredientMixed();
    void inviteTaps();
    Ref<Object> appearCake(Vec2 pos, float scale);
    void showToppings(int page);
    void animalEntry();
    void runGameOver() { run(gameOver()); }
    const AudioClip& soundOfStage() const;
    std::string mistakeInScene() const override;

protected:
    HelpingHand::Move nextMove() override;

private:
    Routine bowlActivate();
    void makeCakeMakingItems();
    void scaleShuffle();
    Routine makeItems();
    Routine bowlRiseUp();
    Routine makeOven();
    void appearDecorationItem();
    Routine welcomeGuests();
    Routine gameOver();
    void handActive(Ref<Object> thing, Ref<Object> target);
};

}  // namespace spooky_cake
