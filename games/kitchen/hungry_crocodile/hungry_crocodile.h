#pragma once
#include "core/game_frame/mini_game_manager.h"
#include "core/hint_hand/standstill.h"
#include "engine/animator.h"
#include "engine/body.h"
#include "engine/collider.h"
#include "engine/event.h"
#include "engine/figure.h"
#include "engine/sprite.h"

namespace hungry_crocodile {

enum class FoodItemsTypes { normal, chilli, bubbleGum, nut, soap };

/// A bat that carries a piece of food across the sky. Tapped, it lets go of it and flies up and away.
class HungryCrocBat : public Component {
public:
    COMPONENT(HungryCrocBat, Component, foodItemHolder, batCollider, body)
    Ref<Object> foodItemHolder;  ///< its food hangs below this
    Ref<Collider> batCollider;
    Ref<Figure> body;

    void batMovement();
    void batFlyAway();
    void created() override;
    void started() override { batMovement(); }
    void pressed() override;

private:
    void leave();
};

/// It hangs from its bat, falls, and is eaten, bounces off or sinks.
class CrocodileFood : public Component {
public:
    COMPONENT(CrocodileFood, Component, foodType, foodBody, foodCollider)
    FoodItemsTypes foodType = FoodItemsTypes::normal;
    Ref<Body> foodBody;
    Ref<Collider> foodCollider;  ///< off until it falls

    void fall();
    void contactBegan(Collider& other) override;

private:
    void caught();
    void bounceOff();
    /// Flies into the mouth; then the crocodile plays this state.
    void eaten(const std::string& state);
};

/// Swims to and fro with its mouth open and grows rounder with all it eats.
class Crocodile : public Component {
public:
    COMPONENT(Crocodile, Component, crocSpeed, crocodile, eatingPoint, crocCollider, body)
    float crocSpeed = 15;  ///< seconds from one end of its swim to the other
    float crocOffsetLeft = 0, crocOffsetRight = 0;
    Ref<Animator> crocodile;
    Ref<Object> eatingPoint;
    Ref<Collider> crocCollider;  ///< catches food
    Ref<Object> body;            ///< turns to where it swims

    void created() override;
    void started() override;
    void stopSwimming();
    void faceRaft();
    void grow(float share);

private:
    Routine arrive();
    Routine crocodileMovement();
    Routine swimTo(float x);
};

/// On the crocodile's figure, whose movements call it.
class CrocAnimationEvent : public Component {
public:
    COMPONENT(CrocAnimationEvent, Component, hot)
    OPERATIONS(CrocAnimationEvent, burn, cool, crocAnimationComplete)
    FigureName hot;  ///< how it looks with chilli in its mouth

    void created() override;
    void burn();
    void cool();
    void crocAnimationComplete();

private:
    FigureName usual;
};

class HungryCrocodileGame : public MiniGameManager {
public:
    MANAGER(HungryCrocodileGame, MiniGameManager, crocodile, foodItem, foodPictures, specialFoodItems, specialBat, bat, bats,
            batSpeed, fillBar, waterCollider, hintArrow, lilyRaft, batSound, swallow, chilli, bubbleGum, nut, soap, waterSplash,
            hitSound, crocodileSound, happySound, laughing, crocodileDance)
    Ref<Crocodile> crocodile;
    Ref<Object> foodItem;
    std::vector<Picture> foodPictures;
    std::vector<Ref<Object>> specialFoodItems;
    FigureName specialBat;  ///< how a bat with special food looks
    Ref<Object> bat, bats;
    float batSpeed = 20;  ///< seconds that a bat takes to cross
    int batCount = 0;     ///< alive
    int eatCount = 0;
    Ref<Sprite> fillBar;
    Ref<Collider> waterCollider;
    bool isEatingAniOn = false;  ///< the crocodile is busy with special food
    bool isReady = false;        ///< the crocodile swims and has its mouth open
    bool isFirstTap = false;
    bool isGameEnd = false;
    Ref<Object> hintArrow;
    Ref<Object> lilyRaft;  ///< comes up for the last dance
    Event<> batFlyAway;
    AudioClip batSound, swallow, chilli, bubbleGum, nut, soap, waterSplash, hitSound, crocodileSound, happySound, laughing,
        crocodileDance;

    void started() override;
    void frame() override;
    void foodItemSpawn(Ref<HungryCrocBat> carrier);
    void fillBarControl();
    void batTapped();
    void crocodileIsReady();

private:
    Routine batSpawn();
    Routine hungryCrocEndGame();
    void normalFoodSpawn(Ref<HungryCrocBat> carrier);
    void specialFoodSpawn(Ref<HungryCrocBat> carrier);
    RoutineHandle spawning;
    Standstill standstill;
};

}  // namespace hungry_crocodile
