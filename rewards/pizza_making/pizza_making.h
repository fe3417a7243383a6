#pragma once
#include "core/hint_hand/helping_hand.h"
#include "core/sound_manager/sound_manager.h"
#include "rewards/gifts/visit.h"
#include "rewards/pizza_making/box.h"
#include "rewards/pizza_making/kitchen.h"
#include "rewards/pizza_making/sticker_book.h"

namespace pizza_making {

/// Orders a pizza, once a visit.
class PizzaOrder : public SceneTap {
public:
    COMPONENT(PizzaOrder, SceneTap)

protected:
    void answer() override;
};

/// A thing of the shop that does something when it is tapped, each time to its end.
class ShopProp : public SceneTap {
public:
    COMPONENT(ShopProp, SceneTap, sound)
    OPERATIONS(ShopProp, onAnimationEnd)
    AudioClip sound;
    bool canPlay = true;
    /// Called by the movement's last key.
    void onAnimationEnd() { canPlay = true; }

protected:
    void answer() override;
};

/// Giggles even while the pizza is carried away and nothing else answers.
class Ticklish : public Component {
public:
    COMPONENT(Ticklish, Component, laugh)
    AudioClip laugh;
    void pressed() override;
};

/// The guest orders, the child makes a pizza in six steps, and the guest dances off with it.
class PizzaMakingGame : public Manager {
public:
    MANAGER(PizzaMakingGame, Manager, music, help, transitCircle, pizzaShopPart, pizzaMakingPart, phases, shopBaker, baker, guest,
            guestMovePlace, pizzaToHandTransform, guestPizzaHand, pizzaBoxModifiedTransform, bite, pizzaFull, guess, flatPlane,
            flatDough, rollingPin, pizzaAndPlane, flatPlane2, pizza, spoon, sauceBoard, cheesePanel, toppingPanel, cheeseList,
            toppingList, toppingsTemplate, nextButton1, nextButton2, resetButton1, cheeses, meltingPictures, cheeseMelt, grill,
            pizzaBox, pizzaMovePlace, sachetsBar, sachets, sachetsMovePlace, pizzaBoxStickyTape, stamp, stampLine, stampSprite,
            stickerBookButton, stickerTemplate, nextButtonPhase6, book, stickerCollectPanel, stickerObjectImage,
            stickerObjectMovePlace, greeting, happySound, panelOnSound, randomAppearSound, arrival, putSound, saucePouring,
            stamping, stickyTapeSound)
    OPERATIONS(PizzaMakingGame, onCheesePutComplete, onToppingsPutComplete, onPizzaResetButtonClick, onStampButtonTap,
               onNextButtonPhase6Tap)

    // ---- The shop and the way through the kitchen
    AudioClip music;
    Ref<HelpingHand> help;
    Ref<Object> transitCircle, pizzaShopPart, pizzaMakingPart;
    std::vector<Ref<Object>> phases;  ///< what each of the six steps shows
    Ref<Animator> shopBaker;
    Ref<Animator> baker;  ///< runs along behind the worktop
    Ref<Animator> guest;
    Vec2 guestExitPlace;  ///< where the guest came in
    Ref<Object> guestMovePlace, pizzaToHandTransform, guestPizzaHand, pizzaBoxModifiedTransform;
    Ref<Object> bite;       ///< a slice with the child's topping
    Ref<Object> pizzaFull;  ///< the pizza that invites the child to begin
    Ref<Object> guess;      ///< the guest's thought of what may be on it

    // ---- Dough, sauce, cheese and toppings
    Ref<Object> flatPlane, flatDough, rollingPin, pizzaAndPlane, flatPlane2;
    Ref<Pizza> pizza;
    Ref<Spoon> spoon;
    Ref<Object> sauceBoard, cheesePanel, toppingPanel;
    Ref<GiftList> cheeseList, toppingList;
    Ref<Object> toppingsTemplate;
    Ref<Object> nextButton1, nextButton2, resetButton1;
    std::vector<Picture> cheeses, meltingPictures;  ///< as they are put there, and as they melt
    Ref<Sprite> cheeseMelt;
    bool canTapOnCup = false, canSelectToppings = false, canCreateToppings = false, resetCheese = true;
    int toppingsPutCount = 0;
    int maxCheesePutCount = 5, maxToppingPutCount = 3;  ///< so many before the child can go on
    Ref<ToppingChoice> selectedTopping;

    // ---- Grill and box
    Ref<Grill> grill;
    Ref<PizzaBox> pizzaBox;
    Ref<Object> pizzaMovePlace, sachetsBar, sachets, sachetsMovePlace, pizzaBoxStickyTape;
    Ref<Object> stamp, stampLine, stickerBookButton, stickerTemplate, nextButtonPhase6;
    Ref<Sprite> stampSprite;  ///< its print on the box
    Ref<Object> selectedStampImage;
    bool canTapOnSachets = false, canTapOnStamp = false, canSelectStamps = false;
    bool isStickerPanelAppeared = false, canSelectSticker = false, isStampPanelDisappeared = false;
    Picture selectedSticker;

    // ---- Stickers
    Ref<StickerBook> book;
    Ref<Object> stickerCollectPanel, stickerObjectMovePlace;
    Ref<Sprite> stickerObjectImage;

    AudioClip greeting, happySound, panelOnSound, arrival, putSound, saucePouring, stamping, stickyTapeSound;
    std::vector<AudioClip> randomAppearSound;

    void started() override;
    void transitGameToPizzaMakingPart();
    void onPhase1Complete() { run(removePhase1()); }
    void onCupTap(Ref<SauceCup> cup);
    void onSpoonTap();
    void onSauceFillComplete() { run(appearPhase3()); }
    void select(Ref<ToppingChoice> box);
    Ref<PizzaTopping> newTopping(Vec2 at);
    void countTopping();
    void onCheesePutComplete();
    void onToppingsPutComplete();
    void onPizzaResetButtonClick();
    void onPizzaReady() { run(appearPhase5()); }
    void onSachetsBarTap(Vec2 finger);
    void appearStickyTape();
    void pizzaPackOffAnimPlay() { run(closeBox()); }
    void onStampButtonTap();
    void onStampSelect(Ref<Object> image);
    void onStickerButtonTap(const Picture& picture);
    void makeSticker(Vec2 pos);
    void onNextButtonPhase6Tap();
    void randomAppearSoundPlay() { play(randomOf(randomAppearSound), {.overlaps = true}); }
    /// What the hand shows from now on; nothing while the game goes on by itself.
    void ask(Ref<Object> thing = {}, Ref<Object> goal = {});

private:
    Routine transit(Ref<Object> from, Ref<Object> to);
    Routine orderPizza();
    Routine appearPhase1();
    Routine removePhase1();
    Routine appearPhase2();
    Routine pour(Ref<SauceCup> cup);
    Routine appearPhase3();
    Routine appearToppingPanel();
    Routine appearPhase4();
    Routine appearPhase5();
    Routine packSachet(Vec2 from);
    Routine closeBox();
    Routine appearPhase6();
    Routine doStampAnimation();
    Routine disappearStampFunctionality();
    Routine deliver();
    Routine removeGuest();
    void turnGuest();
    Routine showStickerCollectPanel(Picture sticker);

    /// Comes from so far away to where the scene has put it.
    Tween slideIn(Ref<Object> thing, Vec2 from);
    /// Leaves, and will come in from there again.
    Tween slideOut(Ref<Object> thing, Vec2 by);
    /// The baker runs along with the view.
    Tween goOnTo(float x, float seconds);
    void showStep(int step);

    HelpingHand::Move asked;
    bool hasNewTopping = false;
};

inline PizzaMakingGame& game() { return *PizzaMakingGame::instance; }

}  // namespace pizza_making
