#pragma once
#include "core/game_frame/mini_game_manager.h"
#include "core/mouths/mouth.h"
#include "engine/figure.h"
#include "engine/sprite.h"

namespace flying_food {

/// A box of the machine. Its lid swings aside for a look; two that hide the same food stay open.
class BoxTap : public Component {
public:
    COMPONENT(BoxTap, Component, id, lid)
    int id = 0;  ///< the place that it covers
    Ref<Object> lid;
    bool isOpened = false;  ///< the first one of a pair
    bool isFound = false;

    void pressed() override;

private:
    void checkMatch();
    void shut();
};

/// A machine full of food: the child finds what is hidden there twice, and two friends eat it. They turn into whatever they
/// eat. Then the machine throws food, and whoever is held opens its mouth. The last bite is the moon.
class SceneManagerFlyingFood : public MiniGameManager {
public:
    MANAGER(SceneManagerFlyingFood, MiniGameManager, memoryMatchPart, foodEatingPart, fountain, allFoodSprites, shapes, toppings,
            glows, moon, fallingMoon, vendingFoodHolders, boxes, vendingMachineAnimator, thrower, maxCollect, progressBars,
            allCharacters, bounceSound, cheerSound, pairSound, machineSound, burstSound, holdingHand)
    Ref<Object> holdingHand;  ///< asks for a finger that stays
    Ref<Object> memoryMatchPart, foodEatingPart;
    Ref<Object> fountain;  ///< what is left of the machine
    std::vector<Picture> allFoodSprites;
    std::vector<Vec2> shapes;           ///< how wide and how tall each food makes them
    std::vector<Ref<Sprite>> toppings;  ///< the food that they wear
    std::vector<Ref<Object>> glows;     ///< behind whoever has eaten the moon
    Ref<Object> moon, fallingMoon;
    std::vector<Ref<Sprite>> vendingFoodHolders;
    std::vector<Ref<BoxTap>> boxes;
    Ref<Animator> vendingMachineAnimator;
    Ref<BoxTap> previousBoxSelected;
    bool canTapOnBox = true;
    int matchCount = 0;
    bool isFeeding = false;  ///< the machine throws
    Ref<FoodThrower> thrower;
    int maxCollect = 15;
    std::vector<Ref<Sprite>> progressBars;
    std::vector<Ref<Mouth>> allCharacters;
    AudioClip bounceSound, cheerSound, pairSound, machineSound, burstSound;

    void started() override;
    /// Two boxes are open. Their food, and whether it is the same.
    bool isPair(const BoxTap& one, const BoxTap& other) const;
    void pairFound(const BoxTap& one, const BoxTap& other);

protected:
    HelpingHand::Move nextMove() override;

private:
    void setFoodToVendingMachine();
    Routine serve(int side, Ref<Sprite> food);
    size_t indexOf(const Picture& food) const;
    void becomeLike(int side, const Picture& food);
    void becomeMoon(int side);
    Routine onMatchComplete();
    void doProgress(int side);
    Routine dropMoon(int side);
    void shine(int side);
    Routine shareMoon(int side);
    void giveHalf(int side);
    void giveTurnTo(int side);
    float sideOf(int side, float away, float width) const;
    int turn = 0;          ///< whose food is in the air
    bool isMoonUp = true;  ///< until somebody has only room for that
};

}  // namespace flying_food
