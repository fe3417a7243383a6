#pragma once
#include "core/hint_hand/helping_hand.h"
#include "core/sound_manager/sound_manager.h"
#include "rewards/gifts/visit.h"
#include "rewards/pizza_making/box.h"
#include "rewards/pizza_making/kitchen.h"
#include "rewards/pizza_making/sticker_book.h"

namespace pizza_making {

/// Orders a pizza, once a visit.
class PizzaButtonTap : public SceneTap {
public:
    COMPONENT(PizzaButtonTap, SceneTap)

protected:
    void answer() override;
};

/// A thing of the shop that does something when it is tapped, each time to its end.
class ObjectTapAndAnimation : public SceneTap {
public:
    COMPONENT(ObjectTapAndAnimation, SceneTap, sound)
    OPERATIONS(ObjectTapAndAnimation, OnAnimationEnd)
    AudioClip sound;
    bool canPlay = true;
    /// Called by the movement's last key.
    void OnAnimationEnd() { canPlay = true; }

protected:
    void answer() override;
};

/// The guest giggles even while he carries his pizza away and nothing else answers.
class GuestTap : public Component {
public:
    COMPONENT(GuestTap, Component, laugh)
    AudioClip laugh;
    void pressed() override;
};

/// The guest orders, the child makes a pizza in six steps, and the guest dances off with it.
class SceneManagerPizzaMaking : public Manager {
public:
    MANAGER(SceneManagerPizzaMaking, Manager, bgmusic, help, transitCircle, pzzaShopPart, pizzaMakingPart, phases, shopBaker,
            baker, bunny, bunnyMovePos, pizzaToHandTransform, bunnyPizzaHand, pizzaBoxModifiedTransform, pizzaFull, guess,
            flat_plane, flat_doe, rolling_pin, PizzaAndPlane, flat_plane2, pizza, spoon, sause_board, cheesePanel, toppingPanel,
            cheeseList, toppingList, toppingsPrefab, nextButton1, nextButton2, resetbtn1, cheeses, meltPizzaImages, cheese_melt,
            grill, pizzaBox, pizzaMovePos, sachetsBar, sachets, sachetsMovePos, pizzaBoxceluTape, stamp, stampLine, stampSprite,
            stickerCalander, stickerPrefab, nextButtonPhase6, book, stickerCollectPanel, stickerObjectImage, stickerObjectMovePos,
            greeting, happySound, panel_on_Sound, ran_appear_Sound, arrival, putSound, saucePouring, stamping, cello_tap_Sound)
    OPERATIONS(SceneManagerPizzaMaking, OnCheesePutComplete, OnToppingsPutComplete, OnPizzaResetButtonClick, OnStampButtonTap,
               OnNextButtonPhase6Tap)

    // ---- The shop and the way through the kitchen
    AudioClip bgmusic;
    Ref<HelpingHand> help;
    Ref<Object> transitCircle, pzzaShopPart, pizzaMakingPart;
    std::vector<Ref<Object>> phases;  ///< what each of the six steps shows
    Ref<Animator> shopBaker;
    Ref<Animator> baker;  ///< runs along behind the worktop
    Ref<Animator> bunny;  ///< the guest
    Vec2 bunnyExitPos;    ///< where the guest came in
    Ref<Object> bunnyMovePos, pizzaToHandTransform, bunnyPizzaHand, pizzaBoxModifiedTransform;
    Ref<Object> pizzaFull;  ///< the pizza that invites the child to begin
    Ref<Object> guess;      ///< the guest's thought of what may be on it

    // ---- Dough, sauce, cheese and toppings
    Ref<Object> flat_plane, flat_doe, rolling_pin, PizzaAndPlane, flat_plane2;
    Ref<Pizza> pizza;
    Ref<Spoon> spoon;
    Ref<Object> sause_board, cheesePanel, toppingPanel;
    Ref<GiftList> cheeseList, toppingList;
    Ref<Object> toppingsPrefab;
    Ref<Object> nextButton1, nextButton2, resetbtn1;
    std::vector<Picture> cheeses, meltPizzaImages;  ///< as they are put there, and as they melt
    Ref<Sprite> cheese_melt;
    bool canTapOnCup = false, canSelectToppings = false, canCreateToppings = false, resetCheese = true;
    int toppingsPutCount = 0;
    int maxCheesPutCount = 5, maxToppingPutCount = 3;  ///< so many before the child can go on
    Ref<ToppinSelect> selectedTopping;

    // ---- Grill and box
    Ref<Grill> grill;
    Ref<PizzaBox> pizzaBox;
    Ref<Object> pizzaMovePos, sachetsBar, sachets, sachetsMovePos, pizzaBoxceluTape;
    Ref<Object> stamp, stampLine, stickerCalander, stickerPrefab, nextButtonPhase6;
    Ref<Sprite> stampSprite;  ///< its print on the box
    Ref<Object> selectedStampImage;
    bool canTapOnSachets = false, canTapOnStamp = false, canSelectStamps = false;
    bool isStickerPanelAppeared = false, canSelectSticker = false, isStampPanelDisappeared = false;
    Picture selectedSticker;

    // ---- Stickers
    Ref<StickerBook> book;
    Ref<Object> stickerCollectPanel, stickerObjectMovePos;
    Ref<Sprite> stickerObjectImage;

    AudioClip greeting, happySound, panel_on_Sound, arrival, putSound, saucePouring, stamping, cello_tap_Sound;
    std::vector<AudioClip> ran_appear_Sound;

    void started() override;
    void TransitGameToPizzaMakingPart();
    void OnPhase1Complete() { run(RemovePhase1()); }
    void OnCupTap(Ref<OnSauseCupTap> cup);
    void OnSpoonTap();
    void OnSauseFillComplete() { run(AppearPhase3()); }
    void select(Ref<ToppinSelect> box);
    Ref<ToppingsPizza> newTopping(Vec2 at);
    void countTopping();
    void OnCheesePutComplete();
    void OnToppingsPutComplete();
    void OnPizzaResetButtonClick();
    void OnPizzaReady() { run(AppearPhase5()); }
    void OnSachetsBarTap(Vec2 finger);
    void AppearCelotap();
    void PizzaPackOffAnimPlay() { run(closeBox()); }
    void OnStampButtonTap();
    void OnStampSelect(Ref<Object> image);
    void OnStickerButtonTap(const Picture& picture);
    void InstantiateSticker(Vec2 pos);
    void OnNextButtonPhase6Tap();
    void RandomAppearSoundPlay() { play(randomOf(ran_appear_Sound), {.overlaps = true}); }
    /// What the hand shows from now on; nothing while the game goes on by itself.
    void ask(Ref<Object> thing = {}, Ref<Object> goal = {});

private:
    Routine transit(Ref<Object> from, Ref<Object> to);
    Routine orderPizza();
    Routine AppearPhase1();
    Routine RemovePhase1();
    Routine AppearPhase2();
    Routine pour(Ref<OnSauseCupTap> cup);
    Routine AppearPhase3();
    Routine AppearToppingPanel();
    Routine AppearPhase4();
    Routine AppearPhase5();
    Routine packSachet(Vec2 from);
    Routine closeBox();
    Routine AppearPhase6();
    Routine DoStampAnimation();
    Routine DisappearStampFunctionality();
    Routine deliver();
    Routine RemoveBunny();
    void turnGuest();
    Routine ShowStickerCollectPanel(Picture sticker);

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

}  // namespace pizza_making
