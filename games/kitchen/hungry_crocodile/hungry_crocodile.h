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

/// A bat that carries food across the sky. Tapped, or frightened by the open mouth below, it lets go of it and flies off. The
/// last one holds on to a cake that is larger than itself.
class HungryCrocBat : public Component {
public:
    COMPONENT(HungryCrocBat, Component, foodItemHolder, batCollider, body)
    Ref<Object> foodItemHolder;  ///< its food hangs below this
    Ref<Collider> batCollider;
    Ref<Figure> body;
    int grip = 1;  ///< so many taps, and it lets go
    bool isGiant = false;

    void batMovement();
    void batFlyAway();
    void created() override;
    void started() override { batMovement(); }
    void frame() override;
    void pressed() override;
    void dragged() override;
    void released() override;

private:
    void letGo();
    void struggle();
    void leave();
    float sunk = 0;
};

/// Food that drifts in the river, frozen. The crocodile holds it between its teeth, and cracks it at every touch.
class IceBlock : public Component {
public:
    COMPONENT(IceBlock, Component, shards, cracks)
    static constexpr float height = -2.6f;  ///< on the water
    Ref<Object> shards;
    std::vector<Ref<Object>> cracks;  ///< one more after each bite
    void frame() override;
    void pressed() override { bite(); }
    /// Frees one piece of food.
    void bite();

private:
    float age = 0, patience = 0;
    size_t bites = 0;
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
    void caught();
    void contactBegan(Collider& other) override;

private:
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

/// Swims to and fro with its mouth open, follows a finger, leaps out of the water for it, and grows with all it eats.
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
    Ref<IceBlock> ice;  ///< between its teeth

    void created() override;
    void started() override;
    void frame() override;
    /// A finger wants it there.
    void lead(Vec2 finger);
    void letGo();
    bool isGoingRight() const { return !isGoingLeft; }
    /// With its mouth open, where the finger leads it.
    bool isHunting() const { return isHeld && isSwimming && crocCollider->isOn(); }
    bool isLeaping() const { return leapt < 1; }
    /// Seconds until what it has caught is in its mouth.
    float flightTime() const { return isLeaping() ? 0.3f : 1; }
    void stopSwimming();
    void faceRaft();
    void grow(float share);
    void takeOn(Ref<Rider> rider);
    bool isHelped() const { return riders > 0; }

private:
    Routine arrive();
    void turnRound(bool toLeft);
    void leap();
    void findRoom(float size);
    bool isSwimming = false, isLed = false, isHeld = false, isGoingLeft = true;
    float ledTo = 0, patience = 0;
    float ledUp = 0;              ///< the height of the finger
    float leapt = 1, height = 0;  ///< how far its leap is, over at 1, and how high it goes
    int riders = 0;
};

/// Whoever touches it calls the crocodile there, or lets it bite the ice between its teeth.
class River : public Component {
public:
    COMPONENT(River, Component)
    void pressed() override;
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
    MANAGER(HungryCrocodileManager, MiniGameManager, crocodile, foodItem, foodImage, specialFoodItems, specialBat, bat, ice,
            batListHolder, batSpeed, hats, riders, fillBar, waterCollider, hintArrow, lilyRaft, batSounds, swallow, chilli, belly,
            night, bubbleGum, nut, soap, waterSplash, hitSound, crocodileSound, happySound, laughing, crocodileDance)
    Ref<Crocodile> crocodile;
    Ref<Object> foodItem;
    std::vector<Picture> foodImage;  ///< the same number for each land
    std::vector<Ref<Object>> specialFoodItems;
    FigureName specialBat;  ///< how a bat with special food looks
    Ref<Object> bat, ice, batListHolder;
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
    void foodComes();
    void crocodileIsReady();
    void burp();

private:
    int land() const;  ///< which one it swims through
    bool isLastLand() const;
    Routine batSpawn();
    void placeHint();
    void sendBat();
    void sendIce();
    void spread(int count, Ref<Object> holder);
    Routine bigBurp();
    Routine hungryCrocEndGame();
    void normalFoodSpawn(Ref<HungryCrocBat> carrier);
    void specialFoodSpawn(Ref<HungryCrocBat> carrier);
    RoutineHandle spawning;
    int landsSeen = 0, burps = 0;
    size_t specialsSent = 0;
    bool hasSentBat = false;
    Ref<HungryCrocBat> giant;
    Standstill standstill;
};

}  // namespace hungry_crocodile
