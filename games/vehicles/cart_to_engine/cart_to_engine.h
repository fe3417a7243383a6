#pragma once
#include "core/drag/drag.h"
#include "core/game_frame/mini_game_manager.h"
#include "engine/sprite.h"

namespace cart_to_engine {

class DragCartToEngine;

/// The engine, or one of the two places behind it where a cart is missing. All of them know the engine's paint.
class DropCartToEngine : public Drop {
public:
    COMPONENT(DropCartToEngine, Drop, ePattern, eTopBox, eMask, ePipe, eFront, eCarts, eCart)
    Ref<Sprite> eMask;  ///< the body
    Ref<Sprite> ePattern, eTopBox, ePipe, eFront;
    std::vector<Ref<DropCartToEngine>> eCarts;  ///< of the engine: its places
    Ref<Object> eCart;                          ///< of a place: the grey cart that waits for a real one
    Ref<Object> player;                         ///< who sits there

    bool isPaintedLike(const DragCartToEngine& cart) const;
};

/// A cart that the child couples to the engine that looks like it.
class DragCartToEngine : public Drag {
public:
    COMPONENT(DragCartToEngine, Drag, cPattern, cTopBox, cMask, shadow)
    Ref<Sprite> cMask;  ///< the body
    Ref<Sprite> cPattern, cTopBox;
    Ref<Object> shadow;

    void pressed() override;
    void released() override;

private:
    void arrivedHome() override;
    void couple(Ref<DropCartToEngine> place);
};

/// Three engines come, and each takes two carts along: one of its colour, then one with its pattern.
class SceneManagerCartToEngine : public MiniGameManager {
public:
    MANAGER(SceneManagerCartToEngine, MiniGameManager, colorsM, colorsP, patterns, players, engine, cart, cartParent, yaySound,
            trainSound, helloSound, boingSound, byebyeSound)
    std::vector<Colour> colorsM;  ///< of bodies,
    std::vector<Colour> colorsP;  ///< and of the patterns and roofs that go with them
    std::vector<Picture> patterns;
    std::vector<Ref<Object>> players;  ///< those who like to ride
    Ref<DropCartToEngine> engine;      ///< a template, as is the cart
    Ref<DragCartToEngine> cart;
    Ref<Object> cartParent;  ///< carries the carts in and out
    Ref<DropCartToEngine> engineInstantiated;
    std::vector<Ref<DragCartToEngine>> cartInstantiated;
    int eColorIndexNo = 0, patternIndexNo = 0;  ///< how the engine is painted
    AudioClip yaySound, trainSound, helloSound, boingSound, byebyeSound;

    void started() override;
    void coupled(Ref<DropCartToEngine> place);
    void ColliderActiveDeactive(bool status);
    std::string mistakeInScene() const override;

private:
    Routine story();
    Routine StartGame();
    Routine CallNextCarts();
    Routine ResetGame();
    void ColorsAndPatternsSet();
    void EngineSet();
    void playersSet();
    void CartSet(int i, int cIndex, int pIndex);
    void CartSet1();
    void CartSet2();
    void ByeBye();
    Routine bringCarts();
    Routine takeCartsAway();
    void everyPlayer(const std::string& state);
};

}  // namespace cart_to_engine
