#pragma once
#include "colouring_studio/host/studio_game_manager.h"
#include "colouring_studio/object_pool.h"
#include "core/hint_hand/sliding_hand.h"
#include "engine/touch.h"

namespace colouring_studio {

/// What food can be dropped on.
class FoodTarget : public Component {
public:
    COMPONENT(FoodTarget, Component)
};

/// A food that a bee carries through the picture. The child takes it away from her and feeds it.
class CarriedFood : public Component {
public:
    COMPONENT(CarriedFood, Component, id, tap, wrong, bee)
    int id = 0;  ///< of its kind; the game needs each kind once
    AudioClip tap, wrong;
    Ref<Animator> bee;
    Event<Ref<CarriedFood>> onFeedingRequested;  ///< let go above the animal
    Event<Ref<CarriedFood>> onFoodDropped;       ///< let go elsewhere, and gone
    bool playerFound = false;                    ///< it is above the animal
    bool isHeld = false;
    Tween flight;  ///< across the view

    void enableInteraction();
    void disableInteraction();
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
    Vec2 offset, iconSize;
    bool isLifted = false, isTaken = false;
};

/// Where the food goes in.
class FeedingMouth : public Component {
public:
    COMPONENT(FeedingMouth, Component)
    Vec2 eatingPoint() const;
};

/// Bees bring breakfast, and the animal that the child has coloured eats all kinds of it.
class AnimalFeedingGame : public StudioGameManager {
public:
    MANAGER(AnimalFeedingGame, StudioGameManager, drawableFood, otherFood, startPlace, endPlace, passing, fillBar, drawableCount,
            otherCount, interval, speed, eating, hint, guests)
    std::vector<Ref<Object>> drawableFood, otherFood;  ///< templates
    Ref<Object> startPlace, endPlace;
    Ref<Object> passing;
    Ref<Sprite> fillBar;
    int drawableCount = 2, otherCount = 3;  ///< so many of each come
    float interval = 3;                     ///< seconds between two
    float speed = 10;                       ///< seconds in which they cross the view
    AudioClip eating;
    Ref<SlidingHand> hint;
    std::vector<Ref<Object>> guests;  ///< after each new kind one more comes for the crumbs, and stays
    std::vector<Ref<Object>> allFood;
    std::vector<int> eatenKinds;  ///< each once
    bool isEnd = false;
    float sinceFood = 0;  ///< since the last food came

    colouring_studio::GameCategory gameCategory() const override { return colouring_studio::GameCategory::animal; }
    bool hasEaten(int kind) const;
    void feed(Ref<CarriedFood> food);
    void releaseFood(Ref<CarriedFood> food);
    void created() override;

protected:
    void initialize() override;
    void updateGame() override;
    void onPause() override;
    void onResume() override;

private:
    void sendFood();
    void watchFood();
    void showHow();
    void growRounder();
    Routine welcome(Ref<Object> guest);

    ObjectPool pool;
    std::vector<Ref<CarriedFood>> out;
    Call resumeDelay;
    Ref<Object> mouth;  ///< where the hand shows to
    float sinceTouch = 0;
    bool isOpen = false;  ///< its mouth, since food is near
    int flyingIn = 0;     ///< foods on their way into it
};

}  // namespace colouring_studio
