#include "games/kitchen/supermarket/supermarket.h"

#include "core/game_manager/game_manager.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/touch.h"

namespace supermarket {

namespace {

constexpr float area = 27, segmentWidth = 25.5f, wipeSize = 4;

auto& game() { return *SceneManagerShoppingGame::instance; }
bool isLocked() { return game().disableTap || GameManager::instance->disableClickOnScreen; }

}  // namespace

// ---- What is tapped

void PlayButtonTap::pressed() { downPosX = touchingFinger().position().x; }

void PlayButtonTap::released() {
    if (isLocked() || isTouchLost()) return;
    play(game().tapSound);
    if (std::abs(touchingFinger().position().x - downPosX) < 0.5f) game().choose(buttonId);
}

void ShoppingObjectsClick::pressed() {
    if (isLocked()) return;
    if (game().canTap && get<Sprite>()->picture == game().selectedShoppingSprite.at(0)) return game().collect(this);
    play(game().wrongSound);
    if (!motion::isAnyRunning(this)) punch(this, {0.5f, 0}, 0.5f);
}

void PackTap::pressed() {
    SoundManager::instance->PlayButtonSound();
    get<Box>()->setOn(false);
    sold->show();
    game().OnBagTap();
}

void CounterMachineTap::pressed() {
    if (!GameManager::instance->disableClickOnScreen) play(game().machineSound);
}

// ---- The choices

void SceneManagerShoppingGame::started() {
    beginGame();
    run(MoveThreeAnimals());
}

Routine SceneManagerShoppingGame::MoveThreeAnimals() {
    disableTap = true;
    for (auto& animal : animals) {
        Vec2 place = animal->position();
        animal->object().setPosition(place - Vec2{20, 0});
        animal->animator->play("walk");
        move(animal, place, 2).then([animal] { animal->animator->play("wave"); });
    }
    co_await seconds(2);
    run(AnimalPlayButtonActiveAnim(animalPlayButtons));
}

Routine SceneManagerShoppingGame::AnimalPlayButtonActiveAnim(std::vector<Ref<Object>> buttons) {
    for (auto& button : buttons) {
        SoundManager::instance->PlayButtonSound();
        button->show();
        co_await seconds(0.2f);
    }
    disableTap = false;
}

void SceneManagerShoppingGame::choose(int id) {
    disableTap = true;
    int choice = tapCount++;
    for (auto& button : choice == 0 ? animalPlayButtons : choice == 1 ? cartPlayButtons : selfPlayButtons) button->hide();
    if (choice == 0) run(OnAnimalsButtonTap(id));
    if (choice == 1) run(OnCartButtonTap(id));
    if (choice == 2) run(OnSelfButtonTap(id));
}

Routine SceneManagerShoppingGame::OnAnimalsButtonTap(int animalId) {
    selectedAnimal = animals.at(animalId);
    selectedFoodShowingPlate = selectedAnimal->cart->child("Plate/Item")->get<Sprite>();
    selectedAnimal->animator->play("happy");
    animalPosAfterMovement = animals[0]->position();
    selectedAnimal->object().setParent(nullptr);
    co_await seconds(1.5f);
    selectedAnimal->animator->play("walk");
    move(selectedAnimal, animalPosAfterMovement, 2);
    co_await moveBy(firstLevelParent, {-area, 0}, 2);
    selectedAnimal->animator->play("idle");
    for (auto& cart : carts) {
        SoundManager::instance->PlayButtonSound();
        co_await moveBy(cart, {0, -15}, 0.3f);
    }
    run(AnimalPlayButtonActiveAnim(cartPlayButtons));
}

Routine SceneManagerShoppingGame::OnCartButtonTap(int cartId) {
    auto cart = carts.at(cartId);
    co_await move(cart, selectedAnimal->cart->position(), 1);
    cart->hide();
    selectedAnimal->cart->get<Sprite>()->picture = cart->get<Sprite>()->picture;
    selectedAnimal->cart->show();
    selectedAnimal->animator->play("happy");
    co_await seconds(1.5f);
    selectedAnimal->animator->play("walk");
    co_await moveBy(firstLevelParent, {-area, 0}, 2);
    selectedAnimal->animator->play("idle");
    run(AnimalPlayButtonActiveAnim(selfPlayButtons));
}

Routine SceneManagerShoppingGame::OnSelfButtonTap(int selfId) {
    selectedShoppingItemSprites = selfId == 0 ? fishes : selfId == 1 ? foodItems : toys;
    co_await seconds(1);
    selectedAnimal->animator->play("walk");
    co_await moveBy(selectedAnimal, {14, 0}, 1.5f);
    ChooseShoppingItems();
    for (auto& segment : shoppingBg) SetShoppingItemsOfSelfs(segment);
    auto change = run(wipeTo(firstLevelParent, shopppingLevel));
    co_await change;
    run(Parallax());
}

/// Covers the screen, changes the place behind it and opens again.
Routine SceneManagerShoppingGame::wipeTo(Ref<Object> from, Ref<Object> to) {
    disableTap = true;
    play(wipeSound);
    levelEndAnimObject->show();
    levelEndAnimObject->setLocalScale(0);
    co_await scaleTo(levelEndAnimObject, wipeSize, 1);
    from->hide();
    to->show();
    selectedAnimal->object().setPosition(animalPosAfterMovement);
    co_await scaleTo(levelEndAnimObject, 0, 1);
    levelEndAnimObject->hide();
    disableTap = false;
}

// ---- The aisle

void SceneManagerShoppingGame::ChooseShoppingItems() {
    auto plate = selectedFoodShowingPlate;
    plate->object().parent()->show();
    if (objectCollectCounter == totalCollectableObject) {
        plate->picture = tickMark;
        return;
    }
    auto& goods = selectedShoppingItemSprites;
    int count = static_cast<int>(goods.size()), next = objectCollectCounter;
    std::swap(goods[next], goods[randomInt(next, count)]);
    int other = (next + randomInt(1, count)) % count;
    selectedShoppingSprite = {goods[next], goods[other]};
    shoppingObjectsSprite.push_back(goods[next]);
    plate->picture = goods[next];
    plate->object().setLocalScale(0);
    scaleTo(plate, 1, 0.4f).ease(Ease::backOut);
}

void SceneManagerShoppingGame::SetShoppingItemsOfSelfs(Ref<Object> segment) {
    for (auto& slot : segment->allBelow<ShoppingObjectsClick>(true))
        slot->get<Sprite>()->picture = selectedShoppingSprite.at(randomInt(0, 2));
}

void SceneManagerShoppingGame::collect(Ref<ShoppingObjectsClick> item) {
    play(rightSound);
    copyAt(GameManager::instance->particleEffect, item->position());
    objectCollectCounter++;
    canTap = false;
    auto flying = copyAt(item, item->position());
    flying->get<Collider>()->setOn(false);
    flying->get<Sprite>()->order = 400;
    item->hide();
    after(static_cast<float>(parallaxSpeed), [item] { item->show(); });
    move(flying, selectedAnimal->cart->position() + Vec2{0.2f, 1.4f}, 0.5f).then([this, flying] {
        canTap = true;
        ChooseShoppingItems();
        for (auto& segment : shoppingBg) SetShoppingItemsOfSelfs(segment);
        flying->destroy();
    });
}

Routine SceneManagerShoppingGame::Parallax() {
    selectedAnimal->animator->play("walk");
    while (objectCollectCounter < totalCollectableObject) {
        for (auto& segment : shoppingBg) {
            float x = segment->localPosition().x - segmentWidth / static_cast<float>(parallaxSpeed) * frameSeconds();
            segment->setLocalPosition({x < -segmentWidth ? x + 2 * segmentWidth : x, 0});
        }
        co_await nextFrame();
    }
    disableTap = true;
    run(BillingLevelEnterAnimation());
}

// ---- The checkout

Routine SceneManagerShoppingGame::BillingLevelEnterAnimation() {
    selectedAnimal->animator->play("happy");
    play(leaveSound);
    co_await seconds(1.5f);
    selectedAnimal->animator->play("walk");
    co_await moveBy(selectedAnimal, {14, 0}, 1.5f);
    selectedFoodShowingPlate->object().parent()->hide();
    selectedAnimal->cart->hide();
    auto change = run(wipeTo(shopppingLevel, billingLevel));
    co_await change;
    selectedAnimal->animator->play("idle");
    bobAnimator->play("wave");
    co_await seconds(1);
    run(BillingCycle());
}

Routine SceneManagerShoppingGame::BillingCycle() {
    bagObjectsSprite->picture = shoppingObjectsSprite.at(billItemCount++);
    bag->show();
    play(beltSound, {.loops = true});
    co_await move(bag, bagMovePoses[1]->position(), 1);
    hush(beltSound);
    bobAnimator->play("point");
    co_await seconds(0.2f);
    play(scanSound);
    co_await seconds(0.8f);
    bobAnimator->play("clap");
    play(packSound);
    punchScale(bag, {0.15f, -0.15f}, 0.6f);
    co_await seconds(1);
    BagTapHint->show();
    bag->get<Box>()->setOn(true);
}

void SceneManagerShoppingGame::OnBagTap() {
    BagTapHint->hide();
    run(sendOn());
}

Routine SceneManagerShoppingGame::sendOn() {
    co_await seconds(0.5f);
    play(beltSound, {.loops = true});
    co_await move(bag, bagMovePoses[2]->position(), 1);
    hush(beltSound);
    play(setDownSound);
    scaleTo(bag, 0.5f, 0.5f);
    co_await move(bag, bagMovePoses[3]->position() + Vec2{1.1f * static_cast<float>(billItemCount - 1), 0}, 0.5f);
    auto packed = copyAt(bag, bag->position());
    packed->get<Box>()->setOn(false);
    bag->hide();
    bag->setPosition(bagMovePoses[0]->position());
    bag->setLocalScale(1);
    bag->get<PackTap>()->sold->hide();
    if (billItemCount == totalCollectableObject)
        run(EndOfBilling());
    else
        run(BillingCycle());
}

Routine SceneManagerShoppingGame::EndOfBilling() {
    bobAnimator->play("point");
    co_await seconds(0.5f);
    cashMachineAnimator->play("hop");
    play(cashSound);
    co_await seconds(1.5f);
    bobAnimator->play("happy");
    selectedAnimal->animator->play("happy");
    play(happySound);
    co_await seconds(2);
    selectedAnimal->animator->play("happy");
    GameOver();
}

}  // namespace supermarket
