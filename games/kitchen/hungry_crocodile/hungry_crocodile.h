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

enum class FoodKind { normal, chilli, bubbleGum, nut, soap };

/// A bat that carries a piece of food across the sky. Tapped, it lets go of it and flies up and away.
class FoodBat : public Component {
public:
    COMPONENT(FoodBat, Component, holder, body)
    Ref<Object> holder;  ///< its food hangs below this
    Ref<Figure> body;

    void flyAway();
    void created() override;
    void started() override;
    void pressed() override;

private:
    void leave();
};

/// It hangs from its bat, falls, and is eaten, bounces off or sinks.
class CrocodileFood : public Component {
public:
    COMPONENT(CrocodileFood, Component, kind)
    FoodKind kind = FoodKind::normal;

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
    COMPONENT(Crocodile, Component, lap, animator, mouth, body)
    float lap = 15;  ///< seconds from one end of its swim to the other
    Ref<Animator> animator;
    Ref<Object> mouth;
    Ref<Object> body;  ///< turns to where it swims

    void created() override;
    void started() override;
    void stopSwimming();
    void faceRaft();
    void grow(float share);

private:
    Routine arrive();
    Routine swim();
    Routine swimTo(float side);
    float endOfSwim(float side) const;
};

/// On the crocodile's figure, whose movements call it. It can be tickled.
class CrocodileFace : public Component {
public:
    COMPONENT(CrocodileFace, Component, hot)
    OPERATIONS(CrocodileFace, burn, cool, doneEating)
    FigureName hot;  ///< how it looks with chilli in its mouth

    void created() override;
    void pressed() override;
    void burn();
    void cool();
    void doneEating();

private:
    FigureName usual;
};

class HungryCrocodileGame : public MiniGameManager {
public:
    MANAGER(HungryCrocodileGame, MiniGameManager, crocodile, foodItem, foodPictures, specialFoods, specialBat, bat, bats,
            crossing, fillBar, waterCollider, hintArrow, lilyRaft, batSound, swallow, chilli, bubbleGum, nut, soap, waterSplash,
            hitSound, crocodileSound, happySound, laughing, crocodileDance)
    Ref<Crocodile> crocodile;
    Ref<Object> foodItem;
    std::vector<Picture> foodPictures;
    std::vector<Ref<Object>> specialFoods;
    FigureName specialBat;  ///< how a bat with special food looks
    Ref<Object> bat, bats;
    float crossing = 20;  ///< seconds that a bat takes to cross
    int batCount = 0;     ///< alive
    int eatCount = 0;
    Ref<Sprite> fillBar;
    Ref<Collider> waterCollider;
    bool isBusyEating = false;  ///< the crocodile is busy with special food
    bool isReady = false;       ///< the crocodile swims and has its mouth open
    bool hasTapped = false;
    bool isOver = false;
    Ref<Object> hintArrow;
    Ref<Object> lilyRaft;  ///< comes up for the last dance
    Event<> flyAway;
    AudioClip batSound, swallow, chilli, bubbleGum, nut, soap, waterSplash, hitSound, crocodileSound, happySound, laughing,
        crocodileDance;

    void started() override;
    void frame() override;
    void giveFood(Ref<FoodBat> bat);
    void eatenOne();
    void batTapped();

private:
    Routine sendBats();
    Routine lastDance();
    Routine danceOnRaft();
    RoutineHandle spawning;
    Standstill standstill;
};

}  // namespace hungry_crocodile
