#pragma once
#include "core/drag/drag.h"
#include "core/game_frame/mini_game_manager.h"
#include "core/motion/pulled.h"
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
    Ref<Object> load;  ///< what it has come with

    void pressed() override;
    void released() override;

private:
    void arrivedHome() override;
    void couple(Ref<TrainPart> place);
};

/// Stands by the rails and, when the last train stops, wants to come along: the child lifts it aboard.
class Straggler : public Component {
public:
    COMPONENT(Straggler, Component, place)
    Vec2 place;  ///< where it waits for that
    bool isWaiting = false;

    Routine wait();
    void pressed() override { isWaiting = false; }
};

/// Three engines come, and each takes two carts along: one of its colour, then one with its pattern. In the end the child pulls
/// all of them through a looping.
class SceneManagerCartToEngine : public MiniGameManager {
public:
    MANAGER(SceneManagerCartToEngine, MiniGameManager, coloursM, coloursP, patterns, players, watchers, engine, cart, cartParent,
            parade, looping, carriers, yaySound, trainSound, helloSound, boingSound, byeByeSound)
    std::vector<Colour> coloursM;  ///< of bodies,
    std::vector<Colour> coloursP;  ///< and of the patterns and roofs that go with them
    std::vector<Picture> patterns;
    std::vector<Ref<Object>> players;  ///< those who like to ride
    std::vector<Ref<Straggler>> watchers;
    Ref<TrainPart> engine;  ///< a template, as is the cart
    Ref<Cart> cart;
    Ref<Object> cartParent;  ///< carries the carts in and out
    Ref<Pulled> parade;      ///< goes as far as the child has pulled the trains
    Ref<Object> looping;
    std::vector<Ref<Object>> carriers;  ///< templates: what each cart comes with, from round to round
    Ref<TrainPart> engineInstantiated;
    bool isReady = false;  ///< waits for its whistle
    std::vector<Ref<Cart>> cartInstantiated;
    int eColourIndexNo = 0, patternIndexNo = 0;  ///< how the engine is painted
    AudioClip yaySound, trainSound, helloSound, boingSound, byeByeSound;

    void started() override;
    void frame() override;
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
    Routine takeAboard();
    Routine ride();
    Routine stopLastTrain();
    void uncouple(Ref<TrainPart> train, float behind);
    Routine climbAboard(Ref<Straggler> one, Vec2 seat);
    std::vector<Ref<TrainPart>> trains;  ///< that are complete
    /// An engine or a cart on its way through the looping.
    struct Rolling {
        Ref<Object> body;
        float behind;  ///< the first one
        bool wasOnTop = false;
    };
    std::vector<Rolling> rolling;
    void coloursAndPatternsSet();
    void engineSet();
    void playersSet();
    Tween leave(float seconds);
    void cartSet(int i, int cIndex, int pIndex);
    void cartSet1();
    void cartSet2();
    void byeBye();
    Routine bringCarts();
    Routine takeCartsAway();
    void everyPlayer(const std::string& state);
};

}  // namespace cart_to_engine
