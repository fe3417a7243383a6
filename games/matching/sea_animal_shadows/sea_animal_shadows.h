#pragma once
#include "core/character/character.h"
#include "core/drag/drag.h"
#include "core/game_frame/mini_game_manager.h"
#include "core/scene_components/taps.h"

namespace sea_animal_shadows {

class Shadow : public Drop {
public:
    COMPONENT(Shadow, Drop)
};

/// A sea animal that looks for its shadow.
class SeaAnimal : public Drag {
public:
    COMPONENT(SeaAnimal, Drag, fishAnimator)
    Ref<Animator> fishAnimator;
    bool isReady = false;  ///< its shadow is there; until then it is only ticklish

    void pressed() override;
    void released() override;

private:
    void moveOut();
};

/// The bag of food, which swings when it is touched.
class FoodBag : public SceneTap {
public:
    COMPONENT(FoodBag, SceneTap, rustle)
    AudioClip rustle;

protected:
    void answer() override;
};

/// Dara brings food, five animals come, and each finds its shadow; then all swim on to the next reef.
class SceneManagerSeaAnimalShadow : public MiniGameManager {
public:
    MANAGER(SceneManagerSeaAnimalShadow, MiniGameManager, monkey, allUnderWaterAnimals, allUnderWaterAnimalsPrefab, allDropItems,
            dragItemPos, dragObjectParent, fishFoodBag, bubbleSound, balloonPopSound, moveSound)
    Ref<Character> monkey;
    std::vector<Picture> allUnderWaterAnimals;            ///< the shadows
    std::vector<Ref<Object>> allUnderWaterAnimalsPrefab;  ///< the animals, in the order of their shadows
    std::vector<Ref<SeaAnimal>> allDragItems;
    std::vector<Ref<Shadow>> allDropItems;
    std::vector<float> dragItemPos;  ///< the places of the row, from left to right
    Ref<Object> dragObjectParent, fishFoodBag;
    AudioClip bubbleSound, balloonPopSound, moveSound;

    void started() override;
    void onComplete();
    bool isLastRound() const { return roundCount + 1 >= gameRound; }

protected:
    HelpingHand::Move nextMove() override;

private:
    void startGame();
    void deal();
    void shuffleShadows();
    void swimIn();
    void leaveFood();
    void showShadows();
    void swimOn();
    Routine dance();
    void startFoodDistributorAnimation();
};

}  // namespace sea_animal_shadows
