#pragma once
#include "core/drag/drag.h"
#include "core/game_frame/mini_game_manager.h"
#include "engine/sprite.h"

namespace cart_to_engine {

class Cart;

/// The engine, or one of the two places behind it where a cart is missing. All of them know the engine's paint.
class TrainPart : public Drop {
public:
    COMPONENT(TrainPart, Drop, ePattern, eTopBox, eBody, ePipe, eFront, eCarts, eCart)
    Ref<Sprite> eBody;
    Ref<Sprite> ePattern, eTopBox, ePipe, eFront;
    std::vector<Ref<TrainPart>> eCarts;  ///< of the engine: its places
    Ref<Object> eCart;                   ///< of a place: the grey cart that waits for a real one
    Ref<Object> player;                  ///< who sits there

    bool isPaintedLike(const Cart& cart) const;
};

/// A cart that the child couples to the engine that looks like it.
class Cart : public Drag {
public:
    COMPONENT(Cart, Drag, cPattern, cTopBox, cBody, shadow)
    Ref<Sprite> cBody;
    Ref<Sprite> cPattern, cTopBox;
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
    MANAGER(CartToEngineGame, MiniGameManager, coloursM, coloursP, patterns, players, engine, cart, cartParent, yaySound,
            trainSound, helloSound, boingSound, byeByeSound)
    std::vector<Colour> coloursM;  ///< of bodies,
    std::vector<Colour> coloursP;  ///< and of the patterns and roofs that go with them
    std::vector<Picture> patterns;
    std::vector<Ref<Object>> players;  ///< those who like to ride
    Ref<TrainPart> engine;             ///< a template, as is the cart
    Ref<Cart> cart;
    Ref<Object> cartParent;  ///< carries the carts in and out
    Ref<TrainPart> engineInstantiated;
    std::vector<Ref<Cart>> cartInstantiated;
    int eColourIndexNo = 0, patternIndexNo = 0;  ///< how the engine is painted
    AudioClip yaySound, trainSound, helloSound, boingSound, byeByeSound;

    void started() override;
    void coupled(Ref<TrainPart> place);
    void colliderActivateDeactivate(bool status);
    std::string mistakeInScene() const override;

protected:
    HelpingHand::Move nextMove() override;

private:
    Routine story();
    Routine startGame();
    Routine callNextCarts();
    Routine resetGame();
    Routine ride();
    std::vector<Ref<TrainPart>> trains;  ///< that are complete
    void coloursAndPatternsSet();
    void engineSet();
    void playersSet();
    void cartSet(int i, int cIndex, int pIndex);
    void cartSet1();
    void cartSet2();
    void byeBye();
    Routine bringCarts();
    Routine takeCartsAway();
    void everyPlayer(const std::string& state);
};

}  // namespace cart_to_engine
