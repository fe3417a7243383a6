#pragma once
#include "core/game_frame/mini_game_manager.h"
#include "core/mouths/mouth.h"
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

/// A machine full of food: the child finds what is hidden there twice, until it bursts. Then food rains, and whoever is held
/// opens its mouth.
class FlyingFoodGame : public MiniGameManager {
public:
    MANAGER(FlyingFoodGame, MiniGameManager, memoryMatchPart, foodEatingPart, transitCircle, foodPictures, vendingFoodHolders,
            boxes, vendingMachine, thrower, maxCollect, progressBars, characters, bounceSound, cheerSound, pairSound,
            machineSound, burstSound, holdingHand, shower)
    Ref<Object> holdingHand;  ///< asks for a finger that stays
    Ref<Object> shower;       ///< what is left is for everybody
    Ref<Object> memoryMatchPart, foodEatingPart, transitCircle;
    std::vector<Picture> foodPictures;
    std::vector<Ref<Sprite>> vendingFoodHolders;
    std::vector<Ref<BoxTap>> boxes;
    Ref<Animator> vendingMachine;
    Ref<BoxTap> previousBoxSelected;
    bool canTapOnBox = true;
    int matchCount = 0;
    Ref<FoodThrower> thrower;
    int maxCollect = 15;
    std::vector<Ref<Sprite>> progressBars;
    std::vector<Ref<Mouth>> characters;
    AudioClip bounceSound, cheerSound, pairSound, machineSound, burstSound;

    void started() override;
    /// Two boxes are open. Their food, and whether it is the same.
    bool isPair(const BoxTap& one, const BoxTap& other) const;
    void pairFound();

protected:
    HelpingHand::Move nextMove() override;

private:
    void setFoodToVendingMachine();
    Routine onMatchComplete();
    void doProgress(int side);
    Routine feast();
    bool isFeeding = false;
    std::vector<int> eaten{0, 0};
};

}  // namespace flying_food
