#pragma once
#include "core/game_frame/mini_game_manager.h"
#include "engine/animator.h"
#include "engine/collider.h"
#include "engine/sprite.h"

namespace supermarket {

/// An animal that wants to go shopping, with the cart that it will push.
class NewCharacterScript : public Component {
public:
    COMPONENT(NewCharacterScript, Component, cart, animator)
    Ref<Object> cart;
    Ref<Animator> animator;
};

/// Chooses an animal, a cart or a shelf, whatever is asked for at the moment.
class PlayButtonTap : public Component {
public:
    COMPONENT(PlayButtonTap, Component, buttonId)
    int buttonId = 0;
    float downPosX = 0;
    void pressed() override;
    void released() override;
};

/// A place on the shelves of the aisle.
class ShoppingObjectsClick : public Component {
public:
    COMPONENT(ShoppingObjectsClick, Component)
    void pressed() override;
};

/// The bag at the checkout, which waits for a tap once it is packed.
class PackTap : public Component {
public:
    COMPONENT(PackTap, Component, sold)
    Ref<Object> sold;
    void pressed() override;
};

class CounterMachineTap : public Component {
public:
    COMPONENT(CounterMachineTap, Component)
    void pressed() override;
};

class SceneManagerShoppingGame : public MiniGameManager {
public:
    MANAGER(SceneManagerShoppingGame, MiniGameManager, foodItems, fishes, toys, animals, carts, animalPlayButtons,
            cartPlayButtons, selfPlayButtons, firstLevelParent, shopppingLevel, billingLevel, levelEndAnimObject, shoppingBg,
            bagObjectsSprite, bagMovePoses, bag, bobAnimator, cashMachineAnimator, tickMark, parallaxSpeed, BagTapHint, tapSound,
            wrongSound, rightSound, packSound, scanSound, leaveSound, wipeSound, setDownSound, beltSound, cashSound, happySound,
            machineSound)
    std::vector<Picture> foodItems, fishes, toys;
    std::vector<Ref<NewCharacterScript>> animals;
    std::vector<Ref<Object>> carts, animalPlayButtons, cartPlayButtons, selfPlayButtons;
    Ref<Object> firstLevelParent, shopppingLevel, billingLevel, levelEndAnimObject;
    std::vector<Ref<Object>> shoppingBg;  ///< the two halves of the endless aisle
    Ref<Sprite> bagObjectsSprite;
    std::vector<Ref<Object>> bagMovePoses;  ///< start of the belt, scanner, end of the belt, set down
    Ref<Object> bag;
    Ref<Animator> bobAnimator, cashMachineAnimator;
    Picture tickMark;
    int parallaxSpeed = 4;  ///< seconds in which half of the aisle goes by
    Ref<Object> BagTapHint;
    AudioClip tapSound, wrongSound, rightSound, packSound, scanSound, leaveSound, wipeSound, setDownSound, beltSound, cashSound,
        happySound, machineSound;
    bool disableTap = false;
    bool canTap = true;  ///< nothing is flying to the cart
    int tapCount = 0;    ///< choices made
    int totalCollectableObject = 5, objectCollectCounter = 0, billItemCount = 0;
    Ref<NewCharacterScript> selectedAnimal;
    Ref<Sprite> selectedFoodShowingPlate;              ///< shows what is wanted
    std::vector<Picture> selectedShoppingItemSprites;  ///< the goods of the chosen shelf
    std::vector<Picture> selectedShoppingSprite;       ///< the wanted one and another
    std::vector<Picture> shoppingObjectsSprite;        ///< all that was wanted: the bill

    void started() override;
    void choose(int id);
    /// An item has been found and flies to the cart.
    void collect(Ref<ShoppingObjectsClick> item);
    void OnBagTap();

private:
    Routine MoveThreeAnimals();
    Routine AnimalPlayButtonActiveAnim(std::vector<Ref<Object>> buttons);
    Routine OnAnimalsButtonTap(int animalId);
    Routine OnCartButtonTap(int cartId);
    Routine OnSelfButtonTap(int selfId);
    Routine wipeTo(Ref<Object> from, Ref<Object> to);
    void ChooseShoppingItems();
    void SetShoppingItemsOfSelfs(Ref<Object> segment);
    Routine Parallax();
    Routine BillingLevelEnterAnimation();
    Routine BillingCycle();
    Routine sendOn();
    Routine EndOfBilling();
    Vec2 animalPosAfterMovement;
};

}  // namespace supermarket
