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

class Shopper;

/// Friends ride in it, and balance on their heads what is bought. At the checkout a tap lays the next thing on the belt.
class ShoppingCart : public Component {
public:
    COMPONENT(ShoppingCart, Component, look, voice)
    Picture look;
    AudioClip voice;
    void created() override;
    void pressed() override;
    /// What was bought flies to its place on their heads.
    Tween take(Ref<Object> thing, int place, float size);
    /// A friend hops in.
    void seat(Ref<Shopper> rider);
    /// All who ride in it.
    void cheer();

private:
    std::vector<Ref<Shopper>> riders;
};

/// An animal that wants to go shopping.
class Shopper : public Component {
public:
    COMPONENT(Shopper, Component, animator)
    Ref<ShoppingCart> cart;  ///< the one that it pushes
    Ref<Animator> animator;
};

/// An animal, a cart or a stand, to be chosen when it is asked for. At all other times it merely answers.
class Choice : public Component {
public:
    COMPONENT(Choice, Component, buttonId)
    int buttonId = 0;
    float downPosX = 0;
    void pressed() override;
    void released() override;
};

/// A place on a stand.
class StandPlace : public Component {
public:
    COMPONENT(StandPlace, Component)
    void created() override { home = object().localPosition(); }
    void pressed() override;
    void dragged() override;
    void released() override;
    void put(const Picture& goods, float size);
    bool isTaken() const { return !get<Sprite>()->isOn(); }

private:
    Vec2 home;  ///< what is wanted hops to other places
};

/// Two boards with goods of one department.
class Stand : public Component {
public:
    COMPONENT(Stand, Component)
    void started() override;
    /// Looks like its department, with six of its goods.
    void furnish(int department, const std::vector<Picture>& goods);
    /// The last wish: so large that nothing fits above it.
    void putGiant(const Picture& wanted);
    /// Among its goods is one that must not be missing.
    void offer(const Picture& wanted);
    std::vector<Ref<StandPlace>> places() const { return object().allBelow<StandPlace>(true); }
};

class Till : public Component {
public:
    COMPONENT(Till, Component)
    void pressed() override;
};

class SceneManagerShoppingGame : public MiniGameManager {
public:
    MANAGER(SceneManagerShoppingGame, MiniGameManager, foodItems, fishes, toys, bouncing, lifting, instruments, standLooks, trays,
            signs, floors, walls, floor, wall, animals, carts, stands, aisle, towers, shop, billingLevel, beltStart, bag,
            bagBacks, bagFronts, good, bobAnimator, cashMachineAnimator, conveyorBelt, beam, receipt, meadow, pool, wish,
            tapSound, wrongSound, rightSound, packSound, scanSound, choiceSounds, leaveSound, setDownSound, beltSound,
            packedSound, happySound, cashSound, machineSound, rollSound, receiptSound)
    std::vector<Picture> foodItems, fishes, toys;
    std::vector<Picture> bouncing, lifting, instruments;           ///< what the toys among them do at the picnic
    std::vector<Picture> standLooks, trays, signs, floors, walls;  ///< of the departments
    Ref<Sprite> floor, wall;
    std::vector<Ref<Shopper>> animals;
    std::vector<Ref<ShoppingCart>> carts;
    std::vector<Ref<Stand>> stands;   ///< to choose where to begin
    std::vector<Ref<Stand>> aisle;    ///< the large ones, which take turns
    std::vector<Ref<Object>> towers;  ///< stand in the way, one for each department
    Ref<Object> shop;                 ///< all that stands in it and goes by as one walks
    Ref<Object> billingLevel;
    Ref<Object> beltStart;
    Ref<Object> bag;
    std::vector<Picture> bagBacks, bagFronts;  ///< each item gets a bag of its own colour
    Ref<Object> good;                          ///< what flies, lies in the cart and rides on the belt
    Ref<Animator> bobAnimator, cashMachineAnimator, conveyorBelt;
    Ref<Object> beam, receipt;
    Ref<Object> meadow;  ///< where all that was bought is enjoyed
    Ref<Object> pool;    ///< there, for the fish
    Ref<Object> wish;    ///< the bubble over the animal
    AudioClip tapSound, wrongSound, rightSound, packSound, scanSound;
    std::vector<AudioClip> choiceSounds;  ///< after the animal, the cart and the stand
    AudioClip leaveSound, setDownSound, beltSound, packedSound, happySound, cashSound, machineSound, rollSound, receiptSound;

    bool disableTap = false;
    int tapCount = 0;  ///< choices made
    int totalCollectableObject = 5, objectCollectCounter = 0, billItemCount = 0;
    std::vector<Ref<Object>> onBelt;  ///< for a finger that sweeps over them
    bool isCartWaiting = false;       ///< for the child to lay the first thing on the belt
    bool isPushWanted = false;        ///< for the cart to go on to the next stand
    bool canScroll = false;           ///< the finger can push the stands aside
    float walked = 0;                 ///< how far the shop has gone by
    Ref<Shopper> selectedAnimal;
    std::vector<Picture> shoppingObjectsSprite;  ///< all that was wanted: the bill

    void started() override;
    void frame() override;
    std::string mistakeInScene() const override;
    void choose(Choice& button);
    bool isWanted(const StandPlace& item) const;
    float sizeOf(const Picture& goods) const;
    /// What the animal wants now, on the stand before it.
    Ref<StandPlace> wanted() const;
    /// An item has been found. It follows the finger, and flies to the cart from wherever it is let go.
    void collect(Ref<StandPlace> item);
    void carry(Vec2 place);
    void putInCart();
    void refuse();
    void onScrollViewObjectTap();
    /// What the hand taps when the child stands still; none while the game plays by itself.
    Ref<Object> awaited() const;

protected:
    HelpingHand::Move nextMove() override;

private:
    const std::vector<Picture>& goodsOf(int which) const { return which == 0 ? fishes : which == 1 ? foodItems : toys; }
    Routine greet();
    Routine goOutside(Ref<Shopper> other, float side);
    Routine onAnimalsButtonTap(int animalId);
    Routine cartAppearAnimationPlay();
    Routine onCartButtonTap(int cartId);
    Routine onStandButtonTap(int standId);
    /// The shop goes by so far.
    Tween stroll(float distance, float seconds);
    void dragArea();
    void walk(bool isWalking);
    void react(const std::string& state, float seconds);
    Routine goShopping();
    Routine crashInto(Ref<Object> tower);
    void wishFor(const Picture& goods);
    void repaint(Ref<Sprite> ground, const Picture& look);
    Routine billingLevelEnterAnimation();
    void comeNearer(Vec2 middle, float size);
    void runBelt(bool isRunning);
    Routine unload();
    void sweep();
    Routine billingCycle(Ref<Object> item, int place);
    Routine landOnBobsHead(Ref<Object> item);
    Routine endOfBilling();
    Routine leave();
    void hopAbout(Ref<StandPlace> wanted);
    void playWith(Ref<Object> thing);
    Routine bounce(Ref<Object> ball);
    void liftUp(Ref<Object> thing, Ref<Shopper> player);
    void holdUp(Ref<Object> thing, Ref<Shopper> player);
    void tieTo(const std::string& point, Ref<Object> thing, Ref<Shopper> player, Vec2 offset = {});
    Routine swim(Ref<Object> fish);
    Routine makeMusic(Ref<Object> instrument, Ref<Shopper> player);
    Routine enjoy();

    int department = 0, packedItems = 0, swimming = 0;
    float levelCurrentPosX = 0, offset = 0;
    bool isPushing = false;  ///< both hands are on the cart
    bool isWalking = false;
    Ref<Object> inHand;
    std::vector<Ref<Object>> inCart;
    std::vector<Ref<Shopper>> withoutToy;  ///< at the picnic
};

}  // namespace supermarket
