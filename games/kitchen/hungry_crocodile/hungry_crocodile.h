#pragma once
#include "core/game_frame/mini_game_manager.h"
#include "core/hint_hand/standstill.h"
#include "engine/animator.h"
#include "engine/body.h"
#include "engine/collider.h"
#include "engine/event.h"
#include "engine/figure.h"
#include "engine/group.h"
#include "engine/sprite.h"

namespace hungry_crocodile {

enum class FoodItemsTypes { normal, chilli, bubbleGum, nut, soap };

/// A bat that carries food across the sky. Tapped, it lets go of it and flies up and away. What is frozen must be freed first,
/// and the last bat holds on to a cake that is larger than itself.
class HungryCrocBat : public Component {
public:
    COMPONENT(HungryCrocBat, Component, foodItemHolder, batCollider, body, ice)
    Ref<Object> foodItemHolder;  ///< its food hangs below this
    Ref<Collider> batCollider;
    Ref<Figure> body;
    Ref<Object> ice;
    int grip = 1;  ///< so many taps, and it lets go
    bool isGiant = false;

    void batMovement();
    void batFlyAway();
    /// What it carries is in a block of ice.
    void freeze();
    void created() override;
    void started() override { batMovement(); }
    void frame() override;
    void pressed() override;

private:
    void struggle();
    void leave();
    float sunk = 0;
};

/// It hangs from its bat, falls, and is eaten, bounces off or sinks.
class HungryCrocFoodItem : public Component {
public:
    COMPONENT(HungryCrocFoodItem, Component, foodType, foodBody, foodCollider)
    FoodItemsTypes foodType = FoodItemsTypes::normal;
    bool isGiant = false;  ///< as much as all that is still missing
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

/// Too full. Each tap on it lets some air out.
class FullBelly : public Component {
public:
    COMPONENT(FullBelly, Component)
    void pressed() override;
};

/// Lives on the bank, and comes along when the crocodile travels on.
class Rider : public Component {
public:
    COMPONENT(Rider, Component, aboard)
    int aboard = 0;  ///< its order on the crocodile's back, as seen from that on the bank

    void hopOn();
};

/// Swims to and fro with its mouth open, follows a finger, and grows rounder with all it eats.
class Crocodile : public Component {
public:
    COMPONENT(Crocodile, Component, crocSpeed, crocodileAnimator, eatingPoint, crocCollider, body, seats)
    float crocSpeed = 11;  ///< seconds from one end of its swim to the other
    float crocOffsetLeft = 0, crocOffsetRight = 0;
    Ref<Animator> crocodileAnimator;
    Ref<Object> eatingPoint;
    Ref<Collider> crocCollider;  ///< catches food
    Ref<Object> body;            ///< turns to where it swims
    std::vector<Ref<Object>> seats;

    void created() override;
    void started() override;
    void frame() override;
    /// A finger wants it there.
    void lead(float x);
    void letGo() { isLed = false; }
    void stopSwimming();
    void faceRaft();
    void grow(float share);
    void takeOn(Ref<Rider> rider);
    bool isHelped() const { return riders > 0; }

private:
    Routine arrive();
    void turnRound(bool toLeft);
    bool isSwimming = false, isLed = false, isGoingLeft = true;
    float ledTo = 0;
    int riders = 0;
};

/// Whoever touches it calls the crocodile there.
class River : public Component {
public:
    COMPONENT(River, Component)
    void pressed() override { dragged(); }
    void dragged() override;
    void released() override;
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

class HungryCrocodileManager : public MiniGameManager {
public:
    MANAGER(HungryCrocodileManager, MiniGameManager, crocodile, foodItem, foodImage, specialFoodItems, specialBat, bat,
            batListHolder, batSpeed, hats, riders, fillBar, waterCollider, hintArrow, lilyRaft, batSounds, swallow, chilli, belly,
            night, bubbleGum, nut, soap, waterSplash, hitSound, crocodileSound, happySound, laughing, crocodileDance)
    Ref<Crocodile> crocodile;
    Ref<Object> foodItem;
    std::vector<Picture> foodImage;  ///< the same number for each land
    std::vector<Ref<Object>> specialFoodItems;
    FigureName specialBat;  ///< how a bat with special food looks
    Ref<Object> bat, batListHolder;
    float batSpeed = 15;  ///< seconds that a bat takes to cross
    int batCount = 0;     ///< alive
    int eatCount = 0;
    std::vector<Ref<Object>> hats;   ///< what the crocodile wears in each further land
    std::vector<Ref<Rider>> riders;  ///< who come along from each land but the last
    Ref<Sprite> fillBar;
    Ref<Collider> waterCollider;
    bool isEatingAniOn = false;  ///< the crocodile is busy with special food
    bool isFirstTap = false;
    bool isGameEnd = false;
    Ref<Object> hintArrow;
    Ref<Object> lilyRaft;  ///< comes up for the last dance
    Ref<Collider> belly;   ///< can be touched when it is full
    Ref<Group> night;      ///< is blown away in the end
    Event<> batFlyAway;
    std::vector<AudioClip> batSounds;
    AudioClip swallow, chilli, bubbleGum, nut, soap, waterSplash, hitSound, crocodileSound, happySound, laughing, crocodileDance;

    void started() override;
    void frame() override;
    void foodItemSpawn(Ref<HungryCrocBat> carrier);
    void fillBarControl();
    void batTapped();
    void crocodileIsReady();
    void burp();
    bool isFrozen(const HungryCrocBat& carrier) const;

private:
    int land() const;  ///< which one it swims through
    bool isLastLand() const;
    Routine batSpawn();
    void sendBat();
    Routine bigBurp();
    Routine hungryCrocEndGame();
    void normalFoodSpawn(Ref<HungryCrocBat> carrier);
    void specialFoodSpawn(Ref<HungryCrocBat> carrier);
    RoutineHandle spawning;
    int landsSeen = 0, burps = 0;
    Ref<HungryCrocBat> giant;
    Standstill standstill;
};

}  // namespace hungry_crocodile
