#include "games/kitchen/supermarket/supermarket.h"

#include <array>

#include "core/game_frame/meal.h"
#include "core/game_manager/game_manager.h"
#include "core/helpers/draw.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/camera.h"
#include "engine/figure.h"
#include "engine/touch.h"

namespace supermarket {

namespace {

constexpr float areaWidth = 18, halfAisle = 25.5f, offscreen = 16, atTheHandle = 2.68f;
constexpr Vec2 shoppingPlace{-4.8f, -4};
constexpr float closeBy = 1.4f;   // the size of those who ask to be chosen
constexpr float patience = 4;     // seconds until the animal waits in front of what it wants
constexpr float restockTime = 4;  // seconds in which a picked place stays empty
constexpr float huge = 1.7f;
constexpr float inTheCart = 0.72f, packed = 0.55f;  // sizes
constexpr int inFrontOfAll = 800, slipperyItem = 2, perDepartment = 3;
constexpr Vec2 piled[] = {{-0.62f, 1.02f}, {0.12f, 1.02f}, {0.86f, 1.02f}, {-0.26f, 1.68f}, {0.52f, 1.68f}};

auto& game() { return *SceneManagerShoppingGame::instance; }
bool isLocked() { return game().disableTap || GameManager::instance->disableClickOnScreen; }
AudioClip spoken(int number) { return AudioClip("words/" + std::to_string(number)); }

}  // namespace

// ---- The shop

void PassingScenery::lateFrame() {
    object().setLocalPosition({-std::fmod(game().walked * share, width), object().localPosition().y});
}

void ShoppingCart::created() { object().child("Front")->get<Sprite>()->picture = look; }

void ShoppingCart::pressed() {
    constexpr int choices = 3;
    if (game().isCartWaiting && !isLocked()) return game().onScrollViewObjectTap();
    if (game().tapCount < choices) return;
    play(voice);
    punchScale(this, {0.05f, -0.07f}, 0.4f);
}

Tween ShoppingCart::take(Ref<Object> thing, int place, float size) {
    auto pile = object().child("Goods");
    thing->setParent(pile);
    if (piled[place].y > piled[0].y) thing->setIndex(0);
    scaleTo(thing, size, 0.5f);
    return jump(thing, pile->position() + piled[place], 1, 1, 0.5f);
}

void StandPlace::put(const Picture& goods) {
    get<Sprite>()->picture = goods;
    object().setLocalScale(game().sizeOf(goods));
    show();
}

void StandPlace::pressed() {
    if (isLocked()) return;
    if (game().canTap && game().isWanted(*this)) return game().collect(this);
    if (!motion::isAnyRunning(this)) punch(this, {0.3f, 0}, 0.5f);
    game().refuse();
}

void Stand::furnish(int department, const std::vector<Picture>& goods) {
    auto show = [&](std::string_view part, const std::vector<Picture>& pictures) {
        object().child(part)->get<Sprite>()->picture = pictures.at(department);
    };
    show("Look", game().standLooks);
    show("HighTray", game().trays);
    show("LowTray", game().trays);
    show("Sign/Picture", game().signs);
    restock(goods, 0);
}

void Stand::restock(const std::vector<Picture>& goods, int wanted) {
    auto all = places();
    auto chosen = draw(static_cast<int>(goods.size()), static_cast<int>(all.size()));
    if (std::ranges::find(chosen, wanted) == chosen.end()) chosen[randomInt(0, static_cast<int>(chosen.size()))] = wanted;
    for (size_t i = 0; i < all.size(); i++) all[i]->put(goods[chosen[i]]);
}

/// As long as the child chooses, the goods hop for joy.
void Stand::started() {
    every(randomFloat(0.3f, 1.5f), 1.3f, [this] {
        auto all = places();
        if (game().canScroll) punch(randomOf(all), {0, 0.3f}, 0.6f);
    });
}

// ---- What is tapped

void Choice::pressed() { downPosX = touchingFinger().position().x; }

void Choice::released() {
    if (isTouchLost() || GameManager::instance->disableClickOnScreen) return;
    play(game().tapSound, {.overlaps = true});
    if (std::abs(touchingFinger().position().x - downPosX) < 0.5f) game().choose(*this);
}

void Till::pressed() {
    if (GameManager::instance->disableClickOnScreen) return;
    play(game().machineSound);
    get<Animator>()->play("tap");
}

void Coin::pressed() {
    if (!isLocked()) game().pay(this);
}

// ---- The choices

std::string SceneManagerShoppingGame::mistakeInScene() const {
    constexpr size_t choices = 3, places = 6;
    for (size_t count :
         {animals.size(), carts.size(), stands.size(), standLooks.size(), trays.size(), signs.size(), choiceSounds.size()})
        if (count != choices) return "the shop needs three of each thing to choose from, and three sounds";
    for (auto goods : {&fishes, &foodItems, &toys})
        if (goods->size() < places) return "a department needs as many goods as there are places on a stand";
    return "";
}

void SceneManagerShoppingGame::started() {
    beginGame();
    for (int i = 0; i < 3; i++) {
        stands[i]->furnish(i, goodsOf(i));
        for (auto& place : stands[i]->places()) place->get<Collider>()->setOn(false);
        carts[i]->object().setPosition(carts[i]->position() + Vec2{offscreen, 0});
    }
    run(greet());
}

void SceneManagerShoppingGame::frame() {
    if (canScroll) dragArea();
    if (!onBelt.empty() && !isLocked()) sweep();
}

/// The finger can push the stands to the left a little, and back.
void SceneManagerShoppingGame::dragArea() {
    float finger = pointer().position().x;
    if (isPointerPressed()) offset = walked + finger;
    if (!isPointerDown()) return;
    float to = std::clamp(offset - finger, levelCurrentPosX, levelCurrentPosX + 4);
    firstLevelParent->setLocalPosition(firstLevelParent->localPosition() - Vec2{to - walked, 0});
    walked = to;
}

Tween SceneManagerShoppingGame::stroll(Ref<Object> level, float distance, float seconds) {
    float from = walked;
    Vec2 place = level->localPosition();
    return number(0, distance, seconds,
                  [this, level, from, place](float gone) {
                      walked = from + gone;
                      level->setLocalPosition(place - Vec2{gone, 0});
                  })
        .ease(Ease::sineInOut);
}

void SceneManagerShoppingGame::walk(bool isOnTheWay) {
    isWalking = isOnTheWay;
    selectedAnimal->get<Figure>()->lookAround();
    selectedAnimal->animator->play(isPushing ? (isWalking ? "push" : "pushStand") : (isWalking ? "walk" : "idle"));
    if (!isPushing) return;
    selectedAnimal->cart->get<Animator>()->play(isWalking ? "roll" : "stand");
    if (isWalking)
        play(rollSound, {.loops = true});
    else
        hush(rollSound);
}

void SceneManagerShoppingGame::react(const std::string& state, float seconds) {
    selectedAnimal->animator->play(state);
    stopCalls();
    after(seconds, [this] { walk(isWalking); });
}

/// They have just come in, and each wants to be the one.
Routine SceneManagerShoppingGame::greet() {
    for (auto& animal : animals) animal->object().setLocalScale(closeBy);
    for (int i : {1, 0, 2}) {
        animals[i]->animator->play("wave");
        co_await seconds(0.3f);
    }
}

void SceneManagerShoppingGame::choose(Choice& button) {
    int id = button.buttonId;
    Ref<Object> tapped = button.objectPointer();
    std::array<Ref<Object>, 3> choices{animals[id], carts[id], stands[id]};
    if (awaited() && tapCount < 3 && tapped == choices[tapCount]) {
        disableTap = true;
        play(choiceSounds[tapCount], {.delay = 0.3f});
        int choice = tapCount++;
        if (choice == 0) run(onAnimalsButtonTap(id));
        if (choice == 1) run(onCartButtonTap(id));
        if (choice == 2) run(onStandButtonTap(id));
    } else if (selectedAnimal && tapped == Ref<Object>(selectedAnimal)) {
        react(isPushing ? "pushGlad" : "giggle", 1.2f);
    } else if (tapped->get<Shopper>()) {
        tapped->get<Animator>()->play("giggle");
    } else if (!isPushing || !isWalking) {
        tapped->get<Animator>()->play("tap");
    }
}

Routine SceneManagerShoppingGame::onAnimalsButtonTap(int animalId) {
    selectedAnimal = animals.at(animalId);
    selectedAnimal->object().setParent(nullptr);
    selectedAnimal->animator->play("happy");
    for (auto& other : animals)
        if (other != selectedAnimal) other->animator->play("wave");
    co_await seconds(0.6f);
    walk(true);
    comeNearer({0.1f, -1.85f}, 0.62f);
    scaleTo(selectedAnimal, 1, 1.6f).ease(Ease::sineInOut);
    move(selectedAnimal, shoppingPlace, 1.6f).ease(Ease::sineInOut);
    co_await stroll(firstLevelParent, areaWidth, 2.1f);
    walk(false);
    co_await cartAppearAnimationPlay();
    disableTap = false;
}

Routine SceneManagerShoppingGame::cartAppearAnimationPlay() {
    for (auto& cart : carts) {
        cart->show();
        cart->get<Animator>()->play("roll");
        play(rollSound);
        co_await moveBy(cart, {-offscreen, 0}, 0.5f);
        cart->get<Animator>()->play("catch");
        play(cart->voice);
    }
}

Routine SceneManagerShoppingGame::onCartButtonTap(int cartId) {
    auto cart = carts.at(cartId);
    cart->get<Animator>()->play("hop");
    play(cart->voice);
    co_await seconds(0.4f);
    for (auto& other : carts)
        if (other != cart) {
            other->get<Animator>()->play("roll");
            moveBy(other, {offscreen, 0}, 1).ease(Ease::quadIn).then([other] { other->hide(); });
        }
    cart->get<Animator>()->play("roll");
    co_await move(cart, selectedAnimal->position() + Vec2{atTheHandle, 0}, 0.7f);
    cart->object().setParent(selectedAnimal);
    selectedAnimal->cart = cart;
    isPushing = true;
    selectedAnimal->animator->play("pushHappy");
    cart->get<Animator>()->play("catch");
    co_await seconds(0.5f);
    comeNearer({0, -0.7f}, 0.8f);
    walk(true);
    co_await stroll(firstLevelParent, areaWidth, 2.1f);
    walk(false);
    levelCurrentPosX = walked;
    canScroll = true;
    disableTap = false;
}

Routine SceneManagerShoppingGame::onStandButtonTap(int standId) {
    canScroll = false;
    department = standId;
    selectedShoppingItemSprites = goodsOf(standId);
    stands[standId]->get<Animator>()->play("hop");
    selectedAnimal->animator->play("pushHappy");
    co_await seconds(0.6f);
    run(refurnish());
    comeNearer({0, -0.55f}, 0.88f);  // the stands are high
    Picture sign = signs[department];
    co_await wipeTo(firstLevelParent, shoppingLevel, sign);
    aisle = run(parallax());
}

/// The rest of the list comes from other stands.
Routine SceneManagerShoppingGame::changeDepartment() {
    aisle.stop();
    wish->hide();
    department = (department + 1) % static_cast<int>(stands.size());
    collectedElsewhere = objectCollectCounter;
    selectedShoppingItemSprites = goodsOf(department);
    run(refurnish());
    Picture sign = signs[department];
    co_await wipeTo(shoppingLevel, shoppingLevel, sign);
    aisle = run(parallax());
}

/// While the doors are shut.
Routine SceneManagerShoppingGame::refurnish() {
    constexpr float doorsMeet = 1.5f;
    co_await seconds(doorsMeet);
    floor->picture = floors.at(department);
    wall->picture = walls.at(department);
    for (auto& half : shoppingBg)
        for (auto& stand : half->allBelow<Stand>(true)) stand->furnish(department, selectedShoppingItemSprites);
}

/// The animal walks out, doors close over the screen, and open to another part of the shop.
Routine SceneManagerShoppingGame::wipeTo(Ref<Object> from, Ref<Object> to, Picture sign) {
    disableTap = true;
    walk(true);
    wipeSign->picture = sign;
    move(selectedAnimal, selectedAnimal->position() + Vec2{offscreen, 0}, 1.6f).ease(Ease::quadIn);
    co_await seconds(0.6f);
    play(wipeSound);
    levelEndAnimObject->object().show();
    levelEndAnimObject->play("shut");
    co_await seconds(1.3f);
    from->hide();
    to->show();
    motion::stopAll(selectedAnimal);
    selectedAnimal->object().setPosition(shoppingPlace - Vec2{offscreen / 2, 0});
    levelEndAnimObject->play("part");
    play(wipeSound);
    co_await move(selectedAnimal, shoppingPlace, 0.9f);
    levelEndAnimObject->object().hide();
    walk(false);
    disableTap = false;
}

// ---- The aisle

/// The last wish is a huge one.
float SceneManagerShoppingGame::sizeOf(const Picture& goods) const {
    bool isLast = static_cast<int>(shoppingObjectsSprite.size()) == totalCollectableObject;
    return isLast && goods == shoppingObjectsSprite.back() ? huge : 1;
}

bool SceneManagerShoppingGame::isWanted(const StandPlace& item) const {
    return objectCollectCounter < totalCollectableObject && item.get<Sprite>()->picture == shoppingObjectsSprite.back();
}

Ref<StandPlace> SceneManagerShoppingGame::wantedInReach() const {
    constexpr float least = 0, most = 5.5f;
    for (auto& half : shoppingBg)
        for (auto& item : half->allBelow<StandPlace>())
            if (item->position().x > least && item->position().x < most && isWanted(*item)) return item;
    return nullptr;
}

/// The next wish: something that was not wanted yet, if possible one that is just coming by.
void SceneManagerShoppingGame::chooseShoppingItems() {
    auto bubble = wish->child("Item")->get<Sprite>();
    wish->setLocalScale(0);
    wish->show();
    scaleTo(wish, 1, 0.4f).ease(Ease::backOut);
    if (objectCollectCounter == totalCollectableObject) {
        bubble->picture = tickMark;
        return;
    }
    auto& goods = selectedShoppingItemSprites;
    int next = objectCollectCounter - collectedElsewhere, count = static_cast<int>(goods.size());
    int drawn = randomInt(next, count);
    for (int tries = 0; tries < count; tries++, drawn = drawn + 1 < count ? drawn + 1 : next) {
        shoppingObjectsSprite.push_back(goods[drawn]);
        if (wantedInReach()) break;
        shoppingObjectsSprite.pop_back();
    }
    if (static_cast<int>(shoppingObjectsSprite.size()) == objectCollectCounter) shoppingObjectsSprite.push_back(goods[drawn]);
    std::swap(goods[next], goods[drawn]);
    bubble->picture = goods[next];
    for (auto& half : shoppingBg)
        for (auto& item : half->allBelow<StandPlace>())
            if (sizeOf(item->get<Sprite>()->picture) > 1) scaleTo(item, huge, 0.5f).ease(Ease::backOut);
    restockUnseen();
}

/// On each stand that is still to come lies what is wanted.
void SceneManagerShoppingGame::restockUnseen() {
    for (auto& half : shoppingBg)
        for (auto& stand : half->allBelow<Stand>())
            if (std::abs(stand->position().x) > offscreen)
                stand->restock(selectedShoppingItemSprites,
                               std::min(objectCollectCounter, totalCollectableObject - 1) - collectedElsewhere);
}

void SceneManagerShoppingGame::collect(Ref<StandPlace> item) {
    objectCollectCounter++;
    canTap = false;
    isHalted = false;
    standstill.end();
    play(rightSound);
    copyAt(GameManager::instance->particleEffect, item->position() + Vec2{0, 0.7f});
    auto found = copyAt(good, item->position());
    found->get<Sprite>()->picture = item->get<Sprite>()->picture;
    inCart.push_back(found);
    item->hide();
    item->after(restockTime, [item] { item->show(); });
    walk(true);
    react("pushGlad", 1.4f);
    selectedAnimal->cart->take(found, objectCollectCounter - 1, inTheCart * sizeOf(found->get<Sprite>()->picture)).then([this] {
        play(setDownSound);
        play(spoken(objectCollectCounter));
        selectedAnimal->cart->get<Animator>()->play("roll");
        canTap = true;
        objectCollectCounter == perDepartment ? void(run(changeDepartment())) : chooseShoppingItems();
    });
}

void SceneManagerShoppingGame::refuse() {
    play(wrongSound);
    if (objectCollectCounter == totalCollectableObject) return;
    react(isWalking ? "pushDoubt" : "pushStand", 0.9f);
    punchScale(wish, {0.2f, 0.2f}, 0.5f);  // this is what I want
}

Routine SceneManagerShoppingGame::parallax() {
    chooseShoppingItems();
    co_await seconds(0.6f);
    walk(true);
    float pace = 0;
    while (objectCollectCounter < totalCollectableObject || pace > 0) {
        bool isStill = standstill.count() > patience;
        if (!isHalted && isStill && wantedInReach()) {
            isHalted = true;
            help->hurry();
            walk(false);
            selectedAnimal->get<Figure>()->lookAt(wantedInReach());
        } else if (isHalted && !wantedInReach()) {  // it came to rest too late
            isHalted = false;
            walk(true);
        }
        bool isGoing = !isHalted && objectCollectCounter < totalCollectableObject;
        pace = std::clamp(pace + (isGoing ? 2 : -1.5f) * frameSeconds(), 0.f, 1.f);
        float step = pace * halfAisle / static_cast<float>(parallaxSpeed) * frameSeconds();
        walked += step;
        for (auto& half : shoppingBg) {
            float x = half->localPosition().x - step;
            bool isGone = x < -halfAisle;
            half->setLocalPosition({isGone ? x + 2 * halfAisle : x, 0});
            if (isGone) restockUnseen();
        }
        co_await nextFrame();
    }
    run(billingLevelEnterAnimation());
}

// ---- The checkout

Routine SceneManagerShoppingGame::billingLevelEnterAnimation() {
    disableTap = true;
    walk(false);
    selectedAnimal->animator->play("pushHappy");
    play(leaveSound);
    co_await seconds(0.8f);
    wish->hide();
    Picture sign = tillSign;
    co_await wipeTo(shoppingLevel, billingLevel, sign);
    comeNearer({0.9f, -1.2f}, 0.76f);
    bobAnimator->play("bob hi");
    play(AudioClip("words/hello"));
    co_await seconds(0.4f);
    isCartWaiting = true;
    inCart[0]->get<Animator>()->play("pulse");
}

/// On a phone, which would show the things small in the middle.
void SceneManagerShoppingGame::comeNearer(Vec2 middle, float size) {
    constexpr float phone = 1.7f;  // times as wide as high
    auto camera = mainCamera();
    if (screenWidth() / screenHeight < phone) return;
    scaleTo(camera, size, 1).ease(Ease::sineInOut);
    move(camera, middle, 1).ease(Ease::sineInOut);
}

void SceneManagerShoppingGame::runBelt(bool isRunning) {
    conveyorBelt->play(isRunning ? "run" : "still");
    if (isRunning)
        play(beltSound, {.loops = true});
    else
        hush(beltSound);
}

void SceneManagerShoppingGame::onScrollViewObjectTap() {
    isCartWaiting = false;
    play(tapSound);
    run(unload());
}

/// All that was bought lies on the belt, in the order of the wishes.
Routine SceneManagerShoppingGame::unload() {
    constexpr float apart = 1.1f, onTheBelt = 0.95f;
    runBelt(true);
    for (size_t i = 0; i < inCart.size(); i++) {
        auto item = inCart[i];
        item->get<Animator>()->reset();
        item->setParent(billingLevel);
        shiftOrder(item, static_cast<int>(i) + 1);
        scaleTo(item, onTheBelt * sizeOf(item->get<Sprite>()->picture), 0.4f);
        jump(item, beltStart->position() + Vec2{apart * static_cast<float>(i), 0}, 1.2f, 1, 0.5f);
        play(setDownSound, {.overlaps = true});
        co_await seconds(0.12f);
    }
    co_await seconds(0.5f);
    runBelt(false);
    for (auto& item : inCart) {
        auto box = item->add<Box>();
        box->size = {1.2f, 2.2f};
        box->offset = {0, 0.7f};
    }
    onBelt = inCart;
}

/// Whatever the finger passes over is scanned.
void SceneManagerShoppingGame::sweep() {
    for (auto& finger : playingFingers())
        for (auto& item : std::vector(onBelt))
            if (item->get<Box>()->holds(finger.position())) {
                std::erase(onBelt, item);
                run(billingCycle(item, ++billItemCount));
            }
}

/// It is scanned, packed into a bag of its own colour, and back in the cart.
Routine SceneManagerShoppingGame::billingCycle(Ref<Object> item, int place) {
    item->get<Box>()->setOn(false);
    play(scanSound, {.overlaps = true});
    beam->setPosition({item->position().x, beam->position().y});
    beam->show();
    bobAnimator->play("bob scan");
    bobAnimator->get<Figure>()->lookAt(item);
    punchScale(item, {0.2f, 0.2f}, 0.3f);
    co_await seconds(0.2f);
    beam->hide();
    if (place == slipperyItem) co_await landOnBobsHead(item);
    auto full = copyAt(bag, item->position());
    full->child("Back")->get<Sprite>()->picture = bagBacks.at((place - 1) % bagBacks.size());
    full->child("Front")->get<Sprite>()->picture = bagFronts.at((place - 1) % bagFronts.size());
    shiftOrder(full, place);
    item->setParent(full);
    item->setIndex(1);
    item->setLocalPosition({0, 0.8f});
    item->setLocalScale(0.8f * sizeOf(item->get<Sprite>()->picture));
    punchScale(full, {0.15f, -0.15f}, 0.4f);
    play(packSound, {.overlaps = true});
    co_await seconds(0.25f);
    play(packedSound, {.overlaps = true});
    co_await selectedAnimal->cart->take(full, place - 1, packed);
    play(setDownSound, {.overlaps = true});
    selectedAnimal->cart->get<Animator>()->play("catch");
    play(spoken(++packedItems));
    if (packedItems == totalCollectableObject) run(endOfBilling());
}

/// That one does not want to be packed.
Routine SceneManagerShoppingGame::landOnBobsHead(Ref<Object> item) {
    constexpr int above = 200;
    shiftOrder(item, above);
    play(packedSound, {.overlaps = true});
    bobAnimator->play("scared");
    co_await jump(item, bobAnimator->get<Figure>()->point("hat"), 1.2f, 1, 0.5f);
    punchScale(item, {0.15f, -0.2f}, 0.4f);
    co_await seconds(0.4f);
    bobAnimator->play("giggle");
    play(AudioClip("bob-laugh"));
    co_await seconds(0.9f);
    shiftOrder(item, -above);
}

Routine SceneManagerShoppingGame::endOfBilling() {
    co_await seconds(0.6f);
    bobAnimator->get<Figure>()->lookAround();
    bobAnimator->play("bob cash");
    play(cashSound);
    drawer->show();
    co_await seconds(0.6f);
    selectedAnimal->animator->play("point");
    for (auto& coin : coins) {
        Vec2 place = coin->position();
        coin->object().setPosition(selectedAnimal->position() + Vec2{1, 1.6f});
        coin->show();
        play(coinSound);
        jump(coin, place, 1.5f, 1, 0.5f);
        co_await seconds(0.2f);
    }
    co_await seconds(0.3f);
    walk(false);
    coinsToPay = static_cast<int>(coins.size());
    co_await until([this] { return coinsToPay == 0; });
    co_await seconds(0.6f);
    drawer->hide();
    cashMachineAnimator->play("hop");
    play(machineSound);
    bobAnimator->play("bob happy");
    for (size_t i = 0; i < shoppingObjectsSprite.size(); i++)
        receipt->child("Goods")->child(i)->get<Sprite>()->picture = shoppingObjectsSprite[i];
    play(receiptSound);
    co_await moveBy(receipt, {0, 3.45f}, 0.9f).ease(Ease::linear);
    play(AudioClip("words/thank-you"));
    selectedAnimal->animator->play("pushHappy");
    play(happySound);
    co_await seconds(0.5f);
    run(leave());
}

void SceneManagerShoppingGame::pay(Ref<Coin> coin) {
    if (coinsToPay == 0) return;
    coin->get<Collider>()->setOn(false);
    play(tapSound);
    scaleTo(coin, 0.5f, 0.5f);
    jump(coin, drawer->position(), 1.2f, 1, 0.5f).then([this, coin] {
        coin->hide();
        play(coinSound);
        play(spoken(static_cast<int>(coins.size()) - --coinsToPay));
    });
}

/// Out to the meadow, where the others wait.
Routine SceneManagerShoppingGame::leave() {
    bobAnimator->play("wave");
    walk(true);
    move(selectedAnimal, selectedAnimal->position() + Vec2{offscreen, 0}, 2.4f).ease(Ease::quadIn);
    co_await seconds(0.6f);
    run(throughCircle(billingLevel, meadow));
    co_await seconds(0.8f);
    walk(false);
    comeNearer({0, -1.3f}, 0.74f);
    co_await enjoy();
    for (auto& one : animals) one->animator->play("dance");
    play(AudioClip("words/bye-bye"));
    gameOver();
}

/// Toys and fishes fly from friend to friend, for as long as they are seen.
Routine SceneManagerShoppingGame::throwAbout(std::vector<Ref<Object>> things) {
    for (size_t turn = 0;; turn++) {
        for (size_t i = 0; i < things.size(); i++) {
            auto& friendly = animals[(turn + i) % animals.size()];
            jump(things[i], friendly->position() - Vec2{0, 0.9f}, 1.6f, 1, 0.6f);
        }
        play(packedSound, {.overlaps = true});
        co_await seconds(0.7f);
    }
}

/// All that was bought lies on the blanket. Food is eaten, and they play with everything else.
Routine SceneManagerShoppingGame::enjoy() {
    constexpr Vec2 places[] = {{-4.3f, -3.1f}, {0, -2.7f}, {4.3f, -3.1f}};
    constexpr float large = 1.4f, middle = 2, apart = 2, onBlanket = -4.35f;
    selectedAnimal->cart->object().hide();
    std::vector<Ref<Object>> friends(animals.begin(), animals.end()), bought;
    for (size_t i = 0; i < friends.size(); i++) {
        motion::stopAll(friends[i]);
        friends[i]->setParent(nullptr);
        friends[i]->setPosition(places[i]);
        friends[i]->setLocalScale(large);
        animals[i]->animator->play("happy");
    }
    auto place = [=](size_t which) { return Vec2{apart * (static_cast<float>(which) - middle), onBlanket}; };
    co_await seconds(0.6f);
    for (auto& goods : shoppingObjectsSprite) {
        auto thing = copyAt(good, Vec2{0, 5.5f});
        thing->get<Sprite>()->picture = goods;
        thing->setLocalScale(1.5f * sizeOf(goods));
        shiftOrder(thing, inFrontOfAll);
        jump(thing, place(bought.size()), 0.5f, 1, 0.6f);
        play(packedSound, {.overlaps = true});
        bought.push_back(thing);
        co_await seconds(0.15f);
    }
    co_await seconds(0.5f);
    std::vector<Ref<Object>> food, things;
    for (auto& one : bought) {
        bool isFood = std::ranges::find(foodItems, one->get<Sprite>()->picture) != foodItems.end();
        (isFood ? food : things).push_back(one);
    }
    if (!food.empty()) {
        auto eating = run(get<Meal>()->share(food, friends));
        co_await eating;
    }
    if (!things.empty()) run(throwAbout(things));
    co_await seconds(0.7f);
}

// ---- What the child can do now

Ref<Object> SceneManagerShoppingGame::awaited() const {
    if (disableTap) return nullptr;
    if (tapCount == 0) return animals[1];
    if (tapCount == 1) return carts[1];
    if (tapCount == 2) return stands[1];
    if (isHalted) return wantedInReach();
    if (isCartWaiting) return selectedAnimal->cart;
    if (!onBelt.empty()) return onBelt.front();
    if (coinsToPay > 0)
        for (auto& coin : coins)
            if (coin->get<Collider>()->isWorking()) return coin;
    return nullptr;
}

HelpingHand::Move SceneManagerShoppingGame::nextMove() { return {awaited(), nullptr}; }

}  // namespace supermarket
