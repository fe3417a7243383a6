#pragma once
#include "core/game_frame/closing_circle.h"
#include "core/hint_hand/bare_spot.h"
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
    bool answersAlways() const override { return true; }
};

/// The guest orders, the child makes a pizza in six steps, and the guest dances off with it.
class PizzaMakingGame : public Manager {
public:
    MANAGER(PizzaMakingGame, Manager, music, help, circle, shop, kitchen, steps, shopBaker, baker, guest, guestPlace,
            handOverPlace, guestHands, counter, bite, orderedPizza, guess, slab, dough, rollingPin, pizzaOnPeel, peel, pizza,
            spoon, sauceBoard, cheesePanel, toppingPanel, cheeseList, toppingList, pieceTemplate, cheeseDone, toppingsDone,
            resetButton, cheeses, meltedPictures, meltedCheese, grill, pizzaBox, placeInBox, sachetBar, sachets, sachetPlace,
            tape, stamp, stampLine, print, stickerBookButton, stickerTemplate, boxDone, book, prizePanel, prize, album, greeting,
            happySound, prizeSound, slideSounds, arrival, putSound, saucePouring, stamping, stickyTapeSound)
    OPERATIONS(PizzaMakingGame, finishCheese, finishToppings, takeAllOff, takeTape, showStamps, handOver)

    // ---- The shop and the way through the kitchen
    AudioClip music;
    Ref<HelpingHand> help;
    Ref<ClosingCircle> circle;
    Ref<Object> shop, kitchen;
    std::vector<Ref<Object>> steps;  ///< what each of the six steps shows
    Ref<Animator> shopBaker;
    Ref<Animator> baker;  ///< runs along behind the worktop
    Ref<Animator> guest;
    Vec2 guestHome;  ///< where the guest came in
    Ref<Object> guestPlace, handOverPlace, guestHands, counter;
    Ref<Object> bite;          ///< a slice with the child's topping
    Ref<Object> orderedPizza;  ///< the pizza that invites the child to begin
    Ref<Object> guess;         ///< the guest's thought of what may be on it

    // ---- Dough, sauce, cheese and toppings
    Ref<Object> slab, dough, rollingPin, pizzaOnPeel, peel;
    Ref<Pizza> pizza;
    Ref<Spoon> spoon;
    Ref<Object> sauceBoard, cheesePanel, toppingPanel;
    Ref<GiftList> cheeseList, toppingList;
    Ref<Object> pieceTemplate;
    Ref<Object> cheeseDone, toppingsDone, resetButton;
    std::vector<Picture> cheeses, meltedPictures;  ///< as they are put there, and as they melt
    Ref<Sprite> meltedCheese;
    bool canPour = false, canChooseTopping = false, canPut = false, isCheeseStep = true;
    int putCount = 0;
    int enoughCheese = 5, enoughToppings = 3;  ///< so many before the child can go on
    Ref<ToppingChoice> chosenTopping;

    // ---- Grill and box
    Ref<Grill> grill;
    Ref<PizzaBox> pizzaBox;
    Ref<Object> placeInBox, sachetBar, sachets, sachetPlace, tape;
    Ref<Object> stamp, stampLine, stickerBookButton, stickerTemplate, boxDone;
    Ref<Sprite> print;  ///< what it leaves on the box
    Ref<Object> chosenStamp;
    bool canPackSachet = false, canStamp = false, canChooseStamp = false;
    bool isBookThere = false, canChooseSticker = false, isStampAway = false;
    Picture chosenSticker;

    // ---- Stickers
    Ref<StickerBook> book;
    Ref<Object> prizePanel, album;
    Ref<Sprite> prize;

    AudioClip greeting, happySound, prizeSound, arrival, putSound, saucePouring, stamping, stickyTapeSound;
    std::vector<AudioClip> slideSounds;

    void started() override;
    void startPizza();
    void doughRolled() { run(tossDough()); }
    void pourFrom(Ref<SauceCup> cup);
    void spoonTaken();
    void sauceSpread() { run(bringCheese()); }
    void select(Ref<ToppingChoice> box);
    Ref<PizzaTopping> newTopping(Vec2 at);
    void countTopping();
    void finishCheese();
    void finishToppings();
    void takeAllOff();
    void pizzaBaked() { run(pack()); }
    void takeSachet(Vec2 finger);
    void bringTape();
    void takeTape();
    void showStamps();
    void chooseStamp(Ref<Object> image);
    void takeSticker(const Picture& picture);
    void stickAt(Vec2 pos);
    void handOver();
    void playSlide() { play(randomOf(slideSounds), {.overlaps = true}); }
    /// What the hand shows from now on; nothing while the game goes on by itself.
    void ask(Ref<Object> thing = {}, Ref<Object> goal = {});

private:
    Routine enterKitchen();
    Routine bringDough();
    Routine tossDough();
    Routine bringSauce();
    Routine pour(Ref<SauceCup> cup);
    Routine bringCheese();
    Routine bringToppings();
    Routine bringToGrill();
    Routine pack();
    Routine packSachet(Vec2 from);
    Routine closeBox();
    Routine bringStamp();
    Routine stampBox();
    Routine clearStamps();
    Routine deliver();
    Routine eatAndLeave();
    void turnGuest();
    Picture toppingOnPizza() const;
    Routine showPrize(Picture sticker);

    /// Comes from so far away to where the scene has put it.
    Tween slideIn(Ref<Object> thing, Vec2 from);
    /// Leaves, and will come in from there again.
    Tween slideOut(Ref<Object> thing, Vec2 by);
    /// The baker runs along with the view.
    Tween goOnTo(float x, float seconds);
    void showStep(int step);

    HelpingHand::Move asked;
    /// The same for a hand: a tool that lies where it works is led to and fro.
    HelpingHand::Move shownMove();
    BareSpot across;
    std::vector<Ref<Sprite>> stickersOnBox;
    bool hasNewTopping = false;
};

inline PizzaMakingGame& game() { return *PizzaMakingGame::instance; }

}  // namespace pizza_making
