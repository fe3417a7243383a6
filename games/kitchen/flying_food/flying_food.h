#pragma once
#include "core/game_frame/mini_game_manager.h"
#include "core/mouths/mouth.h"
#include "engine/sprite.h"

namespace flying_food {

/// A box of the machine. Its lid swings aside for a look; two that hide the same food stay open.
class SnackBox : public Component {
public:
    COMPONENT(SnackBox, Component, food, lid)
    Ref<Sprite> food;
    Ref<Object> lid;
    bool isFound = false;

    void pressed() override;
    bool hidesTheSameAs(const SnackBox& other) const { return food->picture == other.food->picture; }

private:
    void checkMatch();
    void shut();
};

/// A machine full of food: the child finds what is hidden there twice, until it bursts. Then food rains, and whoever is held
/// opens its mouth.
class FlyingFoodGame : public MiniGameManager {
public:
    MANAGER(FlyingFoodGame, MiniGameManager, matching, feeding, wipe, foodPictures, boxes, machine, thrower, enough, bars, eaters,
            bounceSound, cheerSound, pairSound, machineSound, burstSound, holdingHand, shower)
    Ref<Object> holdingHand;  ///< asks for a finger that stays
    Ref<Object> shower;       ///< what is left over
    Ref<Object> matching, feeding, wipe;
    std::vector<Picture> foodPictures;
    std::vector<Ref<SnackBox>> boxes;
    Ref<Animator> machine;
    Ref<SnackBox> openBox;  ///< the first one of a pair
    bool canOpen = true;
    int pairs = 0;
    Ref<FoodThrower> thrower;
    int enough = 15;
    std::vector<Ref<Sprite>> bars;
    std::vector<Ref<Mouth>> eaters;
    AudioClip bounceSound, cheerSound, pairSound, machineSound, burstSound;

    void started() override;
    void pairFound();

protected:
    HelpingHand::Move nextMove() override;

private:
    void fillMachine();
    Routine burst();
    void beginFeeding();
    void bitten(int side);
    Routine end(Ref<Mouth> winner);
    bool isFeeding = false;
    std::vector<int> eaten{0, 0};
};

}  // namespace flying_food
