#pragma once
#include "core/drag/belonging.h"
#include "core/game_frame/mini_game_manager.h"

namespace apple_baskets {

/// Takes apples of its own colour.
class Basket : public Drop {
public:
    COMPONENT(Basket, Drop, colour)  // its name, its base, the fields that scenes set and copies take over
    Colour colour;
    int apples = 0;
};

/// The child carries it to the basket of its colour.
class Apple : public Belonging<Basket> {
public:
    COMPONENT(Apple, Belonging<Basket>, colour)
    Colour colour;

protected:
    bool fits(const Basket& basket) const override { return basket.colour == colour; }
    void placed(Ref<Basket> basket) override { run(landIn(basket)); }

private:
    Routine landIn(Ref<Basket> basket);
};

/// Begins the game, shows how it goes, and ends it with the last apple.
class AppleBasketsGame : public MiniGameManager {
public:
    MANAGER(AppleBasketsGame, MiniGameManager, crunch)
    AudioClip crunch;
    void started() override;
    void appleLanded();
};

}  // namespace apple_baskets
