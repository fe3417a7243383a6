#include "games/kitchen/supermarket/supermarket.h"

#include <array>
#include <utility>

#include "core/character/rising_note.h"
#include "core/game_frame/meal.h"
#include "core/game_frame/touch_each.h"
#include "core/game_manager/game_manager.h"
#include "core/helpers/draw.h"
#include "core/scene_components/screen.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/camera.h"
#include "engine/figure.h"
#include "engine/touch.h"

namespace supermarket {

namespace {

constexpr float areaWidth = 18, offscreen = 16, atTheHandle = 2.68f;
constexpr Vec2 shoppingPlace{-4.8f, -4};
constexpr float onPhone = 1.3f;   // the size of the shopper beside the larger stands there
constexpr float closeBy = 1.4f;   // the size of those who ask to be chosen
constexpr float apart = 22;       // from stand to stand
constexpr float rejoices = 0.7f;  // over each thing, so many seconds
constexpr float huge = 1.7f;
constexpr float inTheCart = 0.78f, packed = 0.55f;  // sizes
constexpr int inFrontOfAll = 800, slipperyItem = 2, perDepartment = 2;
constexpr Vec2 seats[] = {{-0.72f, 0.42f}, {0.5f, 0.42f}};  // in the cart
constexpr float seated = 0.66f;                             // the size of who rides there

/// On the heads of those who ride in the cart, by turns.
Vec2 piled(int place) {
    constexpr float head = 2.25f, storey = 0.82f;
    return seats[place % 2] + Vec2{0, head + storey * static_cast<float>(place / 2)};
}

auto& game() { return *SceneManagerShoppingGame::instance; }
bool isLocked() { return game().disableTap || GameManager::instance->disableClickOnScreen; }
bool isOnPhone() { return mainCamera()->get<OnWideScreen>()->isWide; }
AudioClip spoken(int number) { return AudioClip("words/" + std::to_string(number)); }

}  // namespace

// ---- The shop

void PassingScenery::lateFrame() {
    object().setLocalPosition({-std::fmod(game().walked * share, width), object().localPosition().y});
}

void ShoppingCart::created() { object().child("Front")->get<Sprite>()->picture = look; }

void ShoppingCart::pressed() {
    constexpr int choices = 3;
    if (game().isPushWanted) {
        game().isPushWanted = false;
        play(voice);
        return;
    }
    if (game().isCartWaiting && !isLocked()) return game().onScrollViewObjectTap();
    if (game().tapCount < choices) return;
    play(voice);
    punchScale(this, {0.05f, -0.07f}, 0.4f);
}

Tween ShoppingCart::take(Ref<Object> thing, int place, float size) {
    auto pile = object().child("Goods");
    thing->setParent(pile);
    scaleTo(thing, size, 0.5f);
    return jump(thing, pile->world()(piled(place)), 1, 1, 0.5f);
}

void ShoppingCart::seat(Ref<Shopper> rider) {
    auto pile = object().child("Goods");
    auto place = seats[riders.size() % std::size(seats)];
    riders.push_back(rider);
    rider->object().setParent(pile);
    rider->object().child("Shadow")->hide();
    rider->get<Collider>()->setOn(false);  // whoever touches it means the cart
    rider->animator->play("happy");
    scaleTo(rider, seated, 0.6f);
    jump(rider, pile->world()(place), 1.5f, 1, 0.6f).then([this] { get<Animator>()->play("catch"); });
}

void ShoppingCart::cheer() {
    for (auto& rider : riders) rider->animator->play("giggle");
}

void StandPlace::put(const Picture& goods, float size) {
    get<Sprite>()->picture = goods;
    get<Sprite>()->order = size > 1;  // in front of the board above it
    get<Sprite>()->setOn(true);
    object().setLocalPosition(home);
    object().setLocalScale(size);
    show();
}

void StandPlace::dragged() {
    if (isTaken()) game().carry(touchingFinger().position());
}

void StandPlace::released() {
    if (isTaken()) game().putInCart();
}

void StandPlace::pressed() {
    if (!isLocked() && game().isWanted(*this)) return game().collect(this);
    if (!motion::isAnyRunning(this)) punch(this, {0.3f, 0}, 0.5f);
    if (!isLocked()) game().refuse();
}

void Stand::furnish(int department, const std::vector<Picture>& goods) {
    auto show = [&](std::string_view part, const std::vector<Picture>& pictures) {
        object().child(part)->get<Sprite>()->picture = pictures.at(department);
    };
    show("Look", game().standLooks);
    show("HighTray", game().trays);
    show("LowTray", game().trays);
    show("Sign/Picture", game().signs);
    auto all = places();
    auto chosen = draw(static_cast<int>(goods.size()), static_cast<int>(all.size()));
    for (size_t i = 0; i < all.size(); i++) all[i]->put(goods[chosen[i]], 1);
}

void Stand::offer(const Picture& wanted) {
    auto all = places();
    if (std::ranges::none_of(all, [&](auto& place) { return place->template get<Sprite>()->picture == wanted; }))
        randomOf(all)->put(wanted, 1);
}

void Stand::putGiant(const Picture& wanted) {
    constexpr size_t above = 1, below = 4;
    auto all = places();
    all[above]->hide();
    all[below]->put(wanted, huge);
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

// ---- The choices

std::string SceneManagerShoppingGame::mistakeInScene() const {
    constexpr size_t choices = 3, places = 6;
    for (size_t count : {animals.size(), carts.size(), stands.size(), standLooks.size(), trays.size(), signs.size(),
                         towers.size(), choiceSounds.size()})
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
    shop->setLocalPosition(shop->localPosition() - Vec2{to - walked, 0});
    walked = to;
}

Tween SceneManagerShoppingGame::stroll(float distance, float seconds) {
    float from = walked;
    Vec2 place = shop->localPosition();
    return number(0, distance, seconds,
                  [this, from, place](float gone) {
                      walked = from + gone;
                      shop->setLocalPosition(place - Vec2{gone, 0});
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
    float side = -0.95f;
    for (auto& other : animals)
        if (other != selectedAnimal) run(goOutside(other, std::exchange(side, -side)));
    co_await seconds(0.4f);
    walk(true);
    comeNearer({0.1f, -1.3f}, 0.62f);
    scaleTo(selectedAnimal, 1, 0.9f).ease(Ease::sineInOut);
    move(selectedAnimal, shoppingPlace, 0.9f).ease(Ease::sineInOut).then([this] { walk(false); });
    co_await cartAppearAnimationPlay();
    disableTap = false;
}

/// They wait at the door until there is a cart to ride in.
Routine SceneManagerShoppingGame::goOutside(Ref<Shopper> other, float side) {
    constexpr float far = 0.55f;
    other->animator->play("walk");
    scaleTo(other, far, 1.1f);
    co_await move(other, {side, -0.95f}, 1.1f);
    other->animator->play("wave");
}

Routine SceneManagerShoppingGame::cartAppearAnimationPlay() {
    for (auto& cart : carts) {
        cart->show();
        cart->get<Animator>()->play("roll");
        play(rollSound);
        co_await moveBy(cart, {-offscreen, 0}, 0.35f);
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
    for (auto& other : animals)
        if (other != selectedAnimal) cart->seat(other);
    co_await seconds(0.9f);
    comeNearer({0, -0.7f}, 0.8f);
    walk(true);
    run(crashInto(copyAt(towers.front(), Vec2{apart / 2, -3.9f}, shop)));
    co_await stroll(areaWidth, 1.8f);
    walk(false);
    levelCurrentPosX = walked;
    canScroll = true;
    disableTap = false;
}

Routine SceneManagerShoppingGame::onStandButtonTap(int standId) {
    canScroll = false;
    department = standId;
    stands[standId]->get<Animator>()->play("hop");
    selectedAnimal->animator->play("pushHappy");
    co_await seconds(0.5f);
    comeNearer({0, -0.55f}, 0.88f);
    if (isOnPhone()) scaleTo(selectedAnimal, onPhone, 1).ease(Ease::sineInOut);
    run(goShopping());
}

// ---- The aisle

/// The last wish is a huge one.
float SceneManagerShoppingGame::sizeOf(const Picture& goods) const {
    bool isLast = static_cast<int>(shoppingObjectsSprite.size()) == totalCollectableObject;
    return isLast && goods == shoppingObjectsSprite.back() ? huge : 1;
}

bool SceneManagerShoppingGame::isWanted(const StandPlace& item) const {
    return wish->isShown() && item.get<Sprite>()->picture == shoppingObjectsSprite.back();
}

Ref<StandPlace> SceneManagerShoppingGame::wanted() const {
    for (auto& stand : aisle)
        for (auto& item : stand->object().allBelow<StandPlace>())
            if (std::abs(item->position().x) < apart / 2 && isWanted(*item)) return item;
    return nullptr;
}

void SceneManagerShoppingGame::wishFor(const Picture& goods) {
    wish->child("Item")->get<Sprite>()->picture = goods;
    wish->setPosition(selectedAnimal->get<Figure>()->point("hat") + Vec2{-1.1f, 0.1f});
    wish->setLocalScale(0);
    wish->show();
    scaleTo(wish, 1, 0.4f).ease(Ease::backOut);
}

/// From stand to stand, where the animal wants one thing each.
Routine SceneManagerShoppingGame::goShopping() {
    while (objectCollectCounter < totalCollectableObject) {
        if (objectCollectCounter > 0) {
            isPushWanted = true;
            selectedAnimal->cart->get<Animator>()->play("invite");
            showNextMove();
            co_await until([this] { return !isPushWanted; });
        }
        run(crashInto(copyAt(towers.at(department), Vec2{apart / 2, -3.9f}, shop)));
        if (objectCollectCounter > 0 && objectCollectCounter % perDepartment == 0)
            department = (department + 1) % static_cast<int>(stands.size());
        auto goods = goodsOf(department);
        std::erase_if(goods,
                      [this](auto& one) { return std::ranges::find(shoppingObjectsSprite, one) != shoppingObjectsSprite.end(); });
        shoppingObjectsSprite.push_back(randomOf(goods));
        auto next = aisle[objectCollectCounter % aisle.size()];
        Ref<Object> corner = next->object().parent();
        corner->setPosition({apart, 0});
        corner->show();
        next->furnish(department, goodsOf(department));
        next->offer(shoppingObjectsSprite.back());
        if (sizeOf(shoppingObjectsSprite.back()) > 1) next->putGiant(shoppingObjectsSprite.back());
        repaint(floor, floors.at(department));
        repaint(wall, walls.at(department));
        walk(true);
        co_await stroll(apart, 1.6f);
        walk(false);
        wishFor(shoppingObjectsSprite.back());
        disableTap = false;
        if (&goodsOf(department) != &foodItems) hopAbout(wanted());
        co_await until([this] { return !wish->isShown(); });
        co_await seconds(rejoices);
    }
    run(billingLevelEnterAnimation());
}

/// The cart bumps into it, and all of it flies ahead.
Routine SceneManagerShoppingGame::crashInto(Ref<Object> tower) {
    constexpr float flight = 1.1f;
    auto isHit = [this, tower] { return tower->position().x < selectedAnimal->cart->position().x + 1.9f; };
    co_await until(isHit);
    play(AudioClip("things-tumble"), {.overlaps = true});
    react("pushGlad", 1.2f);
    selectedAnimal->cart->get<Animator>()->play("catch");
    for (Ref<Object> piece : tower->children()) {
        turnBy(piece, randomFloat(-400, 400), flight);
        jump(piece, piece->position() + Vec2{randomFloat(-4, 9), -2.5f}, randomFloat(2.5f, 5), 1, flight);
        scaleTo(piece, 0, 0.2f).after(flight - 0.2f);
    }
    co_await seconds(flight);
    tower->destroy();
}

/// Fish and toys are lively: what is wanted changes places with its neighbours until it is caught.
void SceneManagerShoppingGame::hopAbout(Ref<StandPlace> caught) {
    if (!caught || sizeOf(caught->get<Sprite>()->picture) > 1) return;
    caught->after(1.6f, [this, caught] {
        if (inHand || !isWanted(*caught)) return;
        auto others = caught->object().parent()->allBelow<StandPlace>();
        auto other = randomOf(others);
        Vec2 here = caught->position(), there = other->position();
        if (other != caught) jump(other, here, 0.3f, 1, 0.35f);
        jump(caught, there, 0.8f, 1, 0.35f);
        hopAbout(caught);
    });
}

/// One walks out of one colour into the next.
void SceneManagerShoppingGame::repaint(Ref<Sprite> ground, const Picture& look) {
    if (ground->picture == look) return;
    auto before = copy(Ref<Object>(&ground->object()), ground->object().parent());
    fade(before->get<Sprite>(), 0, 1.2f).then([before] { before->destroy(); });
    ground->picture = look;
}

void SceneManagerShoppingGame::collect(Ref<StandPlace> item) {
    objectCollectCounter++;
    disableTap = true;
    play(rightSound);
    copyAt(GameManager::instance->particleEffect, item->position() + Vec2{0, 0.7f});
    auto found = copyAt(good, item->position());
    found->get<Sprite>()->picture = item->get<Sprite>()->picture;
    inCart.push_back(found);
    shiftOrder(found, inFrontOfAll);
    item->get<Sprite>()->setOn(false);
    inHand = found;
}

void SceneManagerShoppingGame::carry(Vec2 place) {
    constexpr float belowFinger = 0.7f;
    if (inHand) inHand->setPosition(place - Vec2{0, belowFinger});
}

void SceneManagerShoppingGame::putInCart() {
    if (!inHand) return;
    auto found = std::exchange(inHand, nullptr);
    shiftOrder(found, -inFrontOfAll);
    wish->hide();
    react("pushHappy", rejoices);
    selectedAnimal->cart->take(found, objectCollectCounter - 1, inTheCart * sizeOf(found->get<Sprite>()->picture)).then([this] {
        play(setDownSound);
        play(spoken(objectCollectCounter));
        selectedAnimal->cart->get<Animator>()->play("catch");
        selectedAnimal->cart->cheer();
    });
}

void SceneManagerShoppingGame::refuse() {
    play(wrongSound);
    react("pushDoubt", 0.9f);
    punchScale(wish, {0.2f, 0.2f}, 0.5f);  // this is what I want
}

// ---- The checkout

Routine SceneManagerShoppingGame::billingLevelEnterAnimation() {
    play(leaveSound);
    billingLevel->setPosition({apart, 0});
    billingLevel->show();
    walk(true);
    comeNearer({0.9f, -1.2f}, 0.76f);
    scaleTo(selectedAnimal, 1, 1).ease(Ease::sineInOut);
    co_await stroll(apart, 1.8f);
    walk(false);
    disableTap = false;
    bobAnimator->play("bob hi");
    play(AudioClip("words/hello"));
    co_await seconds(0.4f);
    isCartWaiting = true;
    inCart[0]->get<Animator>()->play("pulse");
}

/// On a phone, which would show the things small in the middle.
void SceneManagerShoppingGame::comeNearer(Vec2 middle, float size) {
    if (!isOnPhone()) return;
    auto camera = mainCamera();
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
    constexpr float apart = 1.1f, onTheBelt = 0.95f, largest = 1.2f;  // the cashier looks over it
    runBelt(true);
    for (size_t i = 0; i < inCart.size(); i++) {
        auto item = inCart[i];
        item->get<Animator>()->reset();
        item->setParent(billingLevel);
        shiftOrder(item, static_cast<int>(i) + 1);
        scaleTo(item, onTheBelt * std::min(sizeOf(item->get<Sprite>()->picture), largest), 0.4f);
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
    co_await seconds(0.3f);
    bobAnimator->get<Figure>()->lookAt(cashMachineAnimator);
    bobAnimator->play("bob cash");
    cashMachineAnimator->play("pulse");
    help->hurry();
    std::vector<Ref<Object>> till(1, cashMachineAnimator);
    co_await get<TouchEach>()->go(till, [this](Ref<Object>) { play(cashSound); });
    bobAnimator->get<Figure>()->lookAround();
    cashMachineAnimator->play("hop");
    play(machineSound);
    bobAnimator->play("bob happy");
    for (size_t i = 0; i < shoppingObjectsSprite.size(); i++)
        receipt->child("Goods")->child(i)->get<Sprite>()->picture = shoppingObjectsSprite[i];
    play(receiptSound);
    co_await moveBy(receipt, {0, 3.45f}, 0.6f).ease(Ease::linear);
    play(AudioClip("words/thank-you"));
    selectedAnimal->animator->play("pushHappy");
    play(happySound);
    co_await seconds(0.5f);
    run(leave());
}

/// Out to the meadow.
Routine SceneManagerShoppingGame::leave() {
    bobAnimator->play("wave");
    walk(true);
    move(selectedAnimal, selectedAnimal->position() + Vec2{offscreen, 0}, 2.4f).ease(Ease::quadIn);
    co_await seconds(0.6f);
    run(throughCircle(shop, meadow));
    co_await seconds(0.8f);
    walk(false);
    comeNearer({0, -1.3f}, 0.76f);
    co_await enjoy();
    for (auto& one : withoutToy) one->animator->play("dance");
    play(AudioClip("words/bye-bye"));
    gameOver();
}

/// Each thing does what it is good at, and goes on with it: fish leap in the pool, balls hop from head to head, a balloon lifts a
/// friend into the air, and a drum is played.
void SceneManagerShoppingGame::playWith(Ref<Object> thing) {
    auto isAmong = [&thing](auto& these) { return std::ranges::find(these, thing->get<Sprite>()->picture) != these.end(); };
    play(packedSound, {.overlaps = true});
    if (isAmong(fishes)) {
        run(swim(thing));
        return;
    }
    if (withoutToy.empty() || isAmong(bouncing)) {
        run(bounce(thing));
        return;
    }
    auto nearest =
        std::ranges::min_element(withoutToy, {}, [&](auto& one) { return std::abs(one->position().x - thing->position().x); });
    auto player = *nearest;
    withoutToy.erase(nearest);
    if (isAmong(lifting))
        liftUp(thing, player);
    else if (isAmong(instruments))
        run(makeMusic(thing, player));
    else
        holdUp(thing, player);
}

Routine SceneManagerShoppingGame::swim(Ref<Object> fish) {
    constexpr float water = 0.75f, large = 1.5f;
    float side = swimming++ % 2 == 0 ? -0.6f : 0.6f;
    Vec2 place = pool->position() + Vec2{side, water};
    scaleTo(fish, std::min(fish->localScale().x, large), 0.5f);
    shiftOrder(fish, -inFrontOfAll / 2);  // behind the rim of the pool
    while (true) {
        co_await jump(fish, place, 2, 1, 0.9f);
        copyAt(objectTemplate("core/effects/splash"), place + Vec2{0, 0.3f});
        play(AudioClip("splash"));
        co_await seconds(0.2f);
    }
}

Routine SceneManagerShoppingGame::makeMusic(Ref<Object> instrument, Ref<Shopper> player) {
    constexpr float beat = 0.5f;
    co_await jump(instrument, player->get<Figure>()->point("chest"), 1, 1, 0.5f);
    tieTo("chest", instrument, player, {0, -1.1f});
    player->animator->play("drums");
    while (true) {
        punchScale(instrument, {0.12f, -0.12f}, 0.3f);
        RisingNote::rise(objectTemplate("core/character/note"), player->get<Figure>()->point("hat"));
        co_await seconds(beat);
    }
}

Routine SceneManagerShoppingGame::bounce(Ref<Object> ball) {
    for (size_t next = 0;; next = (next + 1) % animals.size()) {
        turnBy(ball, -360, 0.7f);
        co_await jump(ball, animals[next]->get<Figure>()->point("hat") + Vec2{0, 0.2f}, 1.2f, 1, 0.7f);
        punchScale(animals[next], {0.04f, -0.06f}, 0.3f);
        play(setDownSound, {.overlaps = true});
    }
}

void SceneManagerShoppingGame::tieTo(const std::string& point, Ref<Object> thing, Ref<Shopper> player, Vec2 offset) {
    thing->setParent(player);
    thing->setLocalPosition({});
    auto place = thing->add<OnPoint>();
    place->point = point;
    place->offset = offset;
}

void SceneManagerShoppingGame::liftUp(Ref<Object> thing, Ref<Shopper> player) {
    constexpr float high = 0.6f, hover = 0.3f;
    player->animator->play("happy");
    scaleTo(thing, 1.35f, 0.5f);
    jump(thing, player->get<Figure>()->point("hat"), 1, 1, 0.5f).then([this, thing, player] {
        tieTo("hat", thing, player);
        player->object().child("Shadow")->setParent(nullptr);
        player->animator->play("dance");
        moveBy(player, {0, high}, 1).then([this, player] {
            moveBy(player, {0, hover}, 0.9f).ease(Ease::sineInOut).loops(0, Loop::backAndForth);
        });
    });
}

void SceneManagerShoppingGame::holdUp(Ref<Object> thing, Ref<Shopper> player) {
    scaleTo(thing, 1.4f, 0.6f);
    jump(thing, player->get<Figure>()->point("hat"), 1.2f, 1, 0.6f).then([this, thing, player] {
        tieTo("hat", thing, player, {0, 0.25f});
        thing->get<Animator>()->play("dance");
        player->animator->play("carry_dance");
        play(setDownSound, {.overlaps = true});
    });
}

/// All that was bought lies on the blanket. Food is eaten, and they play with everything else.
Routine SceneManagerShoppingGame::enjoy() {
    constexpr Vec2 places[] = {{-4.9f, -3.3f}, {0.1f, -3.1f}, {4.7f, -3.3f}};
    constexpr float onBlanket = -4.6f;
    constexpr float columns[] = {-4.1f, -2.6f, -1.1f, 0.3f, 2.3f};  // there is room for the huge one
    withoutToy = animals;
    pool->show();
    isPushing = false;
    std::vector<Ref<Object>> friends(animals.begin(), animals.end()), bought;
    for (size_t i = 0; i < friends.size(); i++) {
        motion::stopAll(friends[i]);
        friends[i]->setParent(nullptr);
        friends[i]->setPosition(places[i]);
        friends[i]->setLocalScale(1);
        friends[i]->child("Shadow")->show();
        friends[i]->get<Collider>()->setOn(true);
        animals[i]->animator->play("happy");
    }
    selectedAnimal->cart->object().hide();
    co_await seconds(0.6f);
    for (auto& goods : shoppingObjectsSprite) {
        auto thing = copyAt(good, Vec2{0, 5.5f});
        thing->get<Sprite>()->picture = goods;
        thing->setLocalScale(1.2f * sizeOf(goods));
        shiftOrder(thing, inFrontOfAll);
        jump(thing, {columns[bought.size()], onBlanket}, 0.5f, 1, 0.6f);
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
    auto playing = run(get<TouchEach>()->go(things, [this](Ref<Object> thing) { playWith(thing); }));
    co_await playing;
    co_await seconds(0.7f);
}

// ---- What the child can do now

Ref<Object> SceneManagerShoppingGame::awaited() const {
    if (isPushWanted) return selectedAnimal->cart;
    if (auto& waiting = get<TouchEach>()->waiting(); !waiting.empty()) return waiting.front();
    if (disableTap) return nullptr;
    if (tapCount == 0) return animals[1];
    if (tapCount == 1) return carts[1];
    if (tapCount == 2) return stands[1];
    if (wish->isShown()) return wanted();
    if (isCartWaiting) return selectedAnimal->cart;
    if (!onBelt.empty()) return onBelt.front();
    return nullptr;
}

HelpingHand::Move SceneManagerShoppingGame::nextMove() { return {awaited(), nullptr}; }

}  // namespace supermarket
