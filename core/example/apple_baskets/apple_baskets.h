#pragma once
#include "core/drag/drag.h"
#include "core/game_frame/mini_game_manager.h"
#include "core/game_frame/shared_cake.h"
#include "core/game_frame/touch_each.h"
#include "core/motion/steered.h"
#include "engine/sprite.h"

namespace apple_baskets {

/// Takes apples of its own colour.
class Basket : public Drop {
public:
    COMPONENT(Basket, Drop, colour)  // its name, its base, the fields that scenes set and copies take over
    Colour colour;
    void take(Ref<Object> fruit);

private:
    int fruits = 0;
};

/// The child carries it to the basket of its colour.
class Apple : public Drag {
public:
    COMPONENT(Apple, Drag, colour)
    Colour colour;
    void released() override;
};

/// Begins the game, shows how it goes, and ends it with a cake of all that lies in the baskets.
class AppleBaskets : public MiniGameManager {
public:
    MANAGER(AppleBaskets, MiniGameManager, crunch, rounds, appleBaskets, lemonBasket, tree, worm, cake, layers, icing, friends,
            touchEach)
    AudioClip crunch;
    std::vector<Ref<Object>> rounds;  ///< each shows its own fruit
    Ref<Object> appleBaskets;
    Ref<Steered> lemonBasket;
    Ref<Object> tree, worm;
    Ref<SharedCake> cake;
    std::vector<Ref<Sprite>> layers;  ///< of the cake, the lowest first
    Ref<Object> icing;
    std::vector<Ref<Object>> friends;
    Ref<TouchEach> touchEach;
    void started() override;
    void fruitLanded();

protected:
    HelpingHand::Move nextMove() override;

private:
    Routine shakeTree();
    Routine bakeCake();
    Routine bakeLayer(Ref<Object> basket);
    size_t touched = 0, baked = 0;
};

}  // namespace apple_baskets
