#pragma once
#include "colouring_studio/fixed_object_pooling.h"
#include "colouring_studio/host/mini_game_manager.h"
#include "core/hint_hand/hand_drag.h"
#include "engine/touch.h"

namespace colouring_studio {

/// What food can be dropped on.
class CharacterTag : public Component {
public:
    COMPONENT(CharacterTag, Component)
};

/// A food that a bee carries through the picture. The child takes it away from her and feeds it.
class FoodDrag : public Component {
public:
    COMPONENT(FoodDrag, Component, id, tap, wrong, bee)
    int id = 0;  ///< of its kind; the game needs each kind once
    AudioClip tap, wrong;
    Ref<Animator> bee;
    Event<Ref<FoodDrag>> OnFeedingRequested;  ///< let go above the animal
    Event<Ref<FoodDrag>> OnFoodDropped;       ///< let go elsewhere, and gone
    bool playerFound = false;                 ///< it is above the animal
    bool isHeld = false;
    Tween flight;  ///< across the view

    void EnableInteraction();
    void DisableInteraction();
    /// As it comes: in the bee's arms.
    void reset();

    void created() override;
    void pressed() override;
    void dragged() override;
    void released() override;
    void contactBegan(Collider& other) override;
    void contactEnded(Collider& other) override;

private:
    void takeFromBee();
    void fall();
    Vec2 startMousePos, offset, iconSize;
    bool isLifted = false, isTaken = false;
};

/// Where the food goes in.
class EatingController : public Component {
public:
    COMPONENT(EatingController, Component)
    Vec2 eatingPoint() const;
};

/// Bees bring breakfast, and the animal that the child has coloured eats all kinds of it.
class AnimalFeedingManager : public MiniGameManager {
public:
    MANAGER(AnimalFeedingManager, MiniGameManager, drawableFood, nonDrawableFood, createPos, endPos, npcElements, fillBer,
            drawableCharacter, nonDrawableCharacter, spawnTime, speed, eating, hint)
    std::vector<Ref<Object>> drawableFood, nonDrawableFood;  ///< templates
    Ref<Object> createPos, endPos;
    Ref<Object> npcElements;
    Ref<Sprite> fillBer;
    int drawableCharacter = 2, nonDrawableCharacter = 3;  ///< so many of each come
    float spawnTime = 3;                                  ///< seconds between two
    float speed = 10;                                     ///< seconds in which they cross the view
    AudioClip eating;
    Ref<HandDrag> hint;
    std::vector<Ref<Object>> storeFood;
    std::vector<int> storeId;  ///< kinds that it has eaten
    int count = 0;
    bool isEnd = false;
    float currentTime = 0;  ///< since the last food came

    colouring_studio::GameCategory GameCategory() const override { return colouring_studio::GameCategory::Animal; }
    void OnFoodIntercated(Ref<FoodDrag> food);
    void ReleaseFood(Ref<FoodDrag> food);
    void created() override;

protected:
    void Initialize() override;
    void UpdateGame() override;
    void OnPause() override;
    void OnResume() override;

private:
    void sendFood();
    void watchFood();
    void showHow();

    FixedObjectPooling quickDrawObjectsPool;
    std::vector<Ref<FoodDrag>> out;
    Call resumeDelay;
    Ref<Object> mouth;  ///< where the hand shows to
    float sinceTouch = 0;
    bool isOpen = false;  ///< its mouth, since food is near
    int flyingIn = 0;     ///< foods on their way into it
};

}  // namespace colouring_studio
