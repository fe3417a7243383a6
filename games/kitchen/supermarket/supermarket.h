#pragma once
#include "core/game_frame/mini_game_manager.h"
#include "engine/animator.h"
#include "engine/collider.h"
#include "engine/sprite.h"

namespace supermarket {

/// A layer of the shop that goes by without end while somebody walks through it.
class PassingScenery : public Component {
public:
    COMPONENT(PassingScenery, Component, share, width)
    float share = 1;   ///< how far it moves at one step of the walk
    float width = 24;  ///< after so much it looks the same again
    void lateFrame() override;
};

/// What is bought lies in it.
class ShoppingCart : public Component {
public:
    COMPONENT(ShoppingCart, Component, look, voice)
    Picture look;
    AudioClip voice;
    void created() override;
    /// Flies there and lies on the pile.
    Tween take(Ref<Object> thing, int place, float size);
};

/// An animal that wants to go shopping.
class Shopper : public Component {
public:
    COMPONENT(Shopper, Component, animator)
    Ref<ShoppingCart> cart;  ///< the one that it pushes
    Ref<Animator> animator;
};

/// An animal, a cart or a stand, or its play button, to be chosen when it is asked for. At all other times it merely answers.
class Choice : public Component {
public:
    COMPONENT(Choice, Component, index)
    int index = 0;
    void released() override;
};

/// A place on a stand.
class StandPlace : public Component {
public:
    COMPONENT(StandPlace, Component)
    void pressed() override;
    void put(const Picture& goods);
};

/// Two boards with goods of one department.
class Stand : public Component {
public:
    COMPONENT(Stand, Component)
    void started() override;
    /// Looks like its department.
    void furnish(int department);
    /// Any of these lies at each place.
    void stock(const std::vector<Picture>& goods);
    std::vector<Ref<StandPlace>> places() const { return object().allBelow<StandPlace>(true); }
};

/// The bag at the checkout, which waits for a tap once it is packed.
class CheckoutBag : public Component {
public:
    COMPONENT(CheckoutBag, Component, sold)
    Ref<Object> sold;
    void pressed() override;
};

class Till : public Component {
public:
    COMPONENT(Till, Component)
    void pressed() override;
};

class SupermarketGame : public MiniGameManager {
public:
    MANAGER(SupermarketGame, MiniGameManager, foodItems, fishes, toys, standLooks, trays, signs, animals, carts, stands, choosing,
            aisle, checkout, gate, gateSign, tillSign, halves, beltStops, bag, goodTemplate, bob, till, belt, beam, drawer, coin,
            receipt, entrance, exit, wish, tickMark, halfTime, tapSound, wrongSound, rightSound, packSound, scanSound,
            choiceSounds, leaveSound, wipeSound, setDownSound, beltSound, packedSound, happySound, cashSound, machineSound,
            rollSound, doorSound, coinSound, receiptSound)
    std::vector<Picture> foodItems, fishes, toys;
    std::vector<Picture> standLooks, trays, signs;  ///< of the departments
    std::vector<Ref<Shopper>> animals;
    std::vector<Ref<ShoppingCart>> carts;
    std::vector<Ref<Stand>> stands;
    Ref<Object> choosing, aisle, checkout;
    Ref<Animator> gate;  ///< doors that close over the screen
    Ref<Sprite> gateSign;
    Picture tillSign;
    std::vector<Ref<Object>> halves;     ///< the two halves of the endless aisle
    std::vector<Ref<Object>> beltStops;  ///< start of the belt, scanner, end of the belt
    Ref<Object> bag;
    Ref<Object> goodTemplate;  ///< what flies, lies in the cart and rides on the belt
    Ref<Animator> bob, till, belt;
    Ref<Object> beam, drawer;
    Ref<Object> coin;  ///< jumps into the drawer
    Ref<Object> receipt;
    Ref<Animator> entrance, exit;
    Ref<Object> wish;  ///< the bubble over the animal
    Picture tickMark;
    int halfTime = 9;  ///< seconds in which half of the aisle goes by
    AudioClip tapSound, wrongSound, rightSound, packSound, scanSound;
    std::vector<AudioClip> choiceSounds;  ///< after the animal, the cart and the stand
    AudioClip leaveSound, wipeSound, setDownSound, beltSound, packedSound, happySound, cashSound, machineSound, rollSound,
        doorSound, coinSound, receiptSound;

    bool isBusy = false;
    bool isCartFree = true;  ///< nothing is flying to the cart
    int choicesMade = 0;     ///< choices made
    int enough = 5, foundCount = 0, scannedCount = 0;
    bool canPushStands = false;  ///< the finger can push the stands aside
    float walked = 0;            ///< how far the shop has gone by
    Ref<Shopper> shopper;
    std::vector<Picture> goods;     ///< the goods of the chosen department, those already wanted first
    std::vector<Picture> onStands;  ///< what is wanted now, and something else: all that the stands have
    std::vector<Picture> wishes;    ///< all that was wanted: the bill

    void started() override;
    void frame() override;
    std::string mistakeInScene() const override;
    void choose(Choice& button);
    bool isWanted(const StandPlace& item) const;
    /// An item has been found and flies to the cart.
    void collect(Ref<StandPlace> item);
    void refuse();
    void onBagTap();
    /// What the hand taps when the child stands still; none while the game plays by itself.
    Ref<Object> awaited() const;

protected:
    HelpingHand::Move nextMove() override;

private:
    const std::vector<Picture>& goodsOf(int which) const { return which == 0 ? fishes : which == 1 ? foodItems : toys; }
    Routine comeIn();
    Routine letChoose(std::vector<Ref<Object>> buttons);
    Routine animalChosen(int animalId);
    Routine dropCarts();
    Routine cartChosen(int cartId);
    Routine standChosen(int standId);
    /// The shop goes by so far.
    Tween stroll(Ref<Object> level, float distance, float seconds);
    void pushStands();
    void walk(bool isWalking);
    void react(const std::string& state, float seconds);
    Routine wipeTo(Ref<Object> from, Ref<Object> to, Picture sign);
    /// What stays longest in view comes first.
    std::vector<Ref<Object>> wantedInView() const;
    void drawWish();
    void showWish();
    void restockUnseen();
    Routine walkPastStands();
    Routine goToCheckout();
    void runBelt(bool isRunning);
    Routine ride();
    Routine scan();
    Routine sendOn();
    Routine pay();
    Routine leave();

    float standsAt = 0, grip = 0;
    bool isPushing = false;  ///< both hands are on the cart
    bool isWalking = false;
    std::vector<Ref<Object>> playButtons;  ///< of what can be chosen now
    std::vector<Ref<Object>> inCart;
};

}  // namespace supermarket
