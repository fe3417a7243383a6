#pragma once
#include "core/drag/drag.h"
#include "core/game_frame/mini_game_manager.h"
#include "engine/sprite.h"

namespace cart_to_engine {

class Cart;

/// The engine, or one of the two places behind it where a cart is missing. All of them know the engine's paint.
class TrainPart : public Drop {
public:
    COMPONENT(TrainPart, Drop, pattern, roof, body, pipe, front, places, empty)
    Ref<Sprite> body, pattern, roof, pipe, front;
    std::vector<Ref<TrainPart>> places;  ///< of the engine
    Ref<Object> empty;                   ///< of a place: the grey cart that waits for a real one
    Ref<Object> passenger;               ///< who sits there

    bool isPaintedLike(const Cart& cart) const;
};

/// A cart that the child couples to the engine that looks like it.
class Cart : public Drag {
public:
    COMPONENT(Cart, Drag, pattern, rim, body, shadow)
    Ref<Sprite> body, pattern, rim;
    Ref<Object> shadow;

    void pressed() override;
    void released() override;

private:
    void arrivedHome() override;
    void couple(Ref<TrainPart> place);
};

/// Three engines come, and each takes two carts along: one of its colour, then one with its pattern.
class CartToEngineGame : public MiniGameManager {
public:
    MANAGER(CartToEngineGame, MiniGameManager, bodyColours, trimColours, patterns, passengers, engine, cart, rail, yaySound,
            trainSound, helloSound, boingSound, byeByeSound)
    std::vector<Colour> bodyColours;
    std::vector<Colour> trimColours;  ///< of the patterns and roofs that go with them
    std::vector<Picture> patterns;
    std::vector<Ref<Object>> passengers;  ///< those who like to ride
    Ref<TrainPart> engine;                ///< a template, as is the cart
    Ref<Cart> cart;
    Ref<Object> rail;  ///< carries the carts in and out
    Ref<TrainPart> train;
    std::vector<Ref<Cart>> carts;
    int engineColour = 0, enginePattern = 0;  ///< how the engine is painted
    AudioClip yaySound, trainSound, helloSound, boingSound, byeByeSound;

    void started() override;
    void coupled(Ref<TrainPart> place);
    void letDrag(bool isAllowed);
    std::string mistakeInScene() const override;

protected:
    HelpingHand::Move nextMove() override;

private:
    Routine story();
    Routine trainComes();
    Routine callNextCarts();
    Routine trainLeaves();
    void choosePaint();
    void paintEngine();
    void seatPassengers();
    void addCart(int i, int colour, int pattern);
    Routine bringCarts();
    Routine takeCartsAway();
};

}  // namespace cart_to_engine
