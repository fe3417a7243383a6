#pragma once
#include "core/drag/drag.h"
#include "core/game_frame/mini_game_manager.h"
#include "core/game_frame/shared_cake.h"

namespace apple_baskets {

/// Takes apples of its own colour.
class Basket : public Drop {
public:
    COMPONENT(Basket, Drop, colour)  // its name, its base, the fields that scenes set and copies take over
    Colour colour;
    int apples = 0;
};

/// The child carries it to the basket of its colour.
class Apple : public Drag {
public:
    COMPONENT(Apple, Drag, colour)
    Colour colour;
    void created() override;
    void frame() override;
    void released() override;

private:
    Routine landIn(Ref<Basket> basket);
    Vec2 home;  ///< in its row
};

/// Begins the game, shows how it goes, and ends it with the last apple.
class AppleBaskets : public MiniGameManager {
public:
    MANAGER(AppleBaskets, MiniGameManager, crunch, rounds, pie, worm, friends)
    AudioClip crunch;
    std::vector<Ref<Object>> rounds;  ///< each shows its own fruit
    Ref<SharedCake> pie;
    Ref<Object> worm;
    std::vector<Ref<Object>> friends;
    void started() override;
    void appleLanded();

protected:
    HelpingHand::Move nextMove() override;

private:
    Routine eatPie();
};

}  // namespace apple_baskets
