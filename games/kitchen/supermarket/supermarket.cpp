#include "games/kitchen/supermarket/supermarket.h"

#include <array>

#include "core/helpers/draw.h"
#include "core/scene_components/screen.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/camera.h"
#include "engine/figure.h"
#include "engine/touch.h"

namespace supermarket {

namespace {

constexpr float areaWidth = 18, toTheExit = 14, halfAisle = 25.5f, offscreen = 16, atTheHandle = 2.68f, aboveView = 15;
constexpr Vec2 shoppingPlace{-4.8f, -4.5f};
constexpr float closeBy = 1.15f;                    // the size of those who ask to be chosen
constexpr float restockTime = 4;                    // seconds in which a picked place stays empty
constexpr float inTheCart = 0.72f, packed = 0.55f;  // sizes
constexpr Vec2 piled[] = {{-0.62f, 1.02f}, {0.12f, 1.02f}, {0.86f, 1.02f}, {-0.26f, 1.68f}, {0.52f, 1.68f}};

auto& game() { return *SupermarketGame::instance; }
AudioClip spoken(int number) { return AudioClip("words/" + std::to_string(number)); }

template <class T>
std::vector<Ref<Object>> playButtonsOf(const std::vector<Ref<T>>& things) {
    std::vector<Ref<Object>> buttons;
    for (auto& thing : things) buttons.push_back(thing->object().child("Play"));
    return buttons;
}

}  // namespace

// ---- The shop

void PassingScenery::lateFrame() {
    object().setLocalPosition({-std::fmod(game().walked * share, width), object().localPosition().y});
}

void ShoppingCart::created() { object().child("Front")->get<Sprite>()->picture = look; }

Tween ShoppingCart::take(Ref<Object> thing, int place, float size) {
    auto pile = object().child("Goods");
    thing->setParent(pile);
    if (piled[place].y > piled[0].y) thing->setIndex(0);
    scaleTo(thing, size, 0.5f);
    return jump(thing, pile->position() + piled[place], 1, 1, 0.5f);
}

void StandPlace::put(const Picture& goods) {
    get<Sprite>()->picture = goods;
    show();
}

void StandPlace::pressed() {
    if (game().isBusy) return;
    if (game().isCartFree && game().isWanted(*this)) return game().collect(this);
    if (!motion::isAnyRunning(this)) punch(this, {0.3f, 0}, 0.5f);
    game().refuse();
}

void Stand::furnish(int department) {
    auto show = [&](std::string_view part, const std::vector<Picture>& pictures) {
        object().child(part)->get<Sprite>()->picture = pictures.at(department);
    };
    show("Look", game().standLooks);
    show("HighTray", game().trays);
    show("LowTray", game().trays);
    show("Sign/Picture", game().signs);
}

void Stand::stock(const std::vector<Picture>& goods) {
    for (auto& place : places()) place->put(randomOf(goods));
}

/// As long as the child chooses, the goods hop for joy.
void Stand::started() {
    every(randomFloat(0.3f, 1.5f), 1.3f, [this] {
        auto all = places();
        if (game().canPushStands) punch(randomOf(all), {0, 0.3f}, 0.6f);
    });
}

// ---- What is tapped

void Choice::released() {
    if (isTouchLost()) return;
    play(game().tapSound);
    if (touchingFinger().hasStayed) game().choose(*this);
}

void CheckoutBag::pressed() {
    playClick();
    get<Box>()->setOn(false);
    sold->show();
    game().onBagTap();
}

void Till::pressed() {
    play(game().machineSound);
    get<Animator>()->playAnew("tap");
}

// ---- The choices

std::string SupermarketGame::mistakeInScene() const {
    constexpr size_t choices = 3, places = 6;
    for (size_t count : {animals.size(), carts.size(), stands.size(), standLooks.size(), trays.size(), signs.size(),
                         choiceSounds.size(), beltStops.size()})
        if (count != choices)
            return "the shop needs three of each thing to choose from, three sounds and three stops of the belt";
    for (auto goods : {&fishes, &foodItems, &toys})
        if (goods->size() < places) return "a department needs as many goods as there are places on a stand";
    return "";
}

void SupermarketGame::started() {
    beginGame();
    for (int i = 0; i < 3; i++) {
        stands[i]->furnish(i);
        auto places = stands[i]->places();
        for (size_t place = 0; place < places.size(); place++) {
            places[place]->put(goodsOf(i)[place]);
            places[place]->get<Collider>()->setOn(false);
        }
        carts[i]->object().setPosition(carts[i]->position() + Vec2{0, aboveView});
    }
    run(comeIn());
}

void SupermarketGame::frame() {
    if (canPushStands) pushStands();
}

/// The finger can push the stands to the left a little, and back.
void SupermarketGame::pushStands() {
    float finger = pointer().position().x;
    if (isPointerPressed()) grip = walked + finger;
    if (!isPointerDown()) return;
    float to = std::clamp(grip - finger, standsAt, standsAt + 4);
    choosing->setLocalPosition(choosing->localPosition() - Vec2{to - walked, 0});
    walked = to;
}

Tween SupermarketGame::stroll(Ref<Object> level, float distance, float seconds) {
    float from = walked;
    Vec2 place = level->localPosition();
    return number(0, distance, seconds,
                  [this, level, from, place](float gone) {
                      walked = from + gone;
                      level->setLocalPosition(place - Vec2{gone, 0});
                  })
        .ease(Ease::sineInOut);
}

void SupermarketGame::walk(bool isOnTheWay) {
    isWalking = isOnTheWay;
    shopper->get<Figure>()->lookAround();
    shopper->animator->play(isPushing ? (isWalking ? "push" : "pushStand") : (isWalking ? "walk" : "idle"));
    if (!isPushing) return;
    shopper->cart->get<Animator>()->play(isWalking ? "roll" : "stand");
    if (isWalking)
        play(rollSound, {.loops = true});
    else
        hush(rollSound);
}

void SupermarketGame::react(const std::string& state, float seconds) {
    shopper->animator->playAnew(state);
    stopCalls();
    after(seconds, [this] { walk(isWalking); });
}

/// They wait behind the glass, and come in one after another.
Routine SupermarketGame::comeIn() {
    isBusy = true;
    constexpr float behindGlass[] = {-1.58f, -0.66f, 1.12f};
    std::vector<Vec2> places;
    for (auto& animal : animals) {
        animal->object().setLocalScale(0.56f);
        places.push_back(animal->position());
        animal->object().setPosition(entrance->position() + Vec2{behindGlass[places.size() - 1], 0.08f});
    }
    co_await seconds(0.7f);
    animals[1]->animator->play("wave");
    co_await seconds(0.5f);
    play(doorSound);
    entrance->play("open");
    co_await seconds(0.8f);
    for (int i : {1, 0, 2}) {
        auto animal = animals[i];
        animal->animator->play("walk");
        scaleTo(animal, closeBy, 1.2f).ease(Ease::linear);
        move(animal, places[i], 1.2f).ease(Ease::linear).then([animal] { animal->animator->play("wave"); });
        co_await seconds(0.4f);
    }
    co_await seconds(0.5f);
    run(letChoose(playButtonsOf(animals)));
}

/// A play button pops up with each choice.
Routine SupermarketGame::letChoose(std::vector<Ref<Object>> buttons) {
    playButtons = buttons;
    co_await popIn(playButtons, AudioClip("pop"), 0.2f);
    isBusy = false;
}

void SupermarketGame::choose(Choice& button) {
    int id = button.index;
    Ref<Object> tapped = button.objectPointer();
    if (std::ranges::find(playButtons, tapped) != playButtons.end()) tapped = tapped->parent();
    std::array<Ref<Object>, 3> choices{animals[id], carts[id], stands[id]};
    if (awaited() && choicesMade < 3 && tapped == choices[choicesMade]) {
        isBusy = true;
        for (auto& other : playButtons) other->hide();
        play(choiceSounds[choicesMade], {.delay = 0.3f});
        int choice = choicesMade++;
        if (choice == 0) run(animalChosen(id));
        if (choice == 1) run(cartChosen(id));
        if (choice == 2) run(standChosen(id));
    } else if (shopper && tapped == Ref<Object>(shopper)) {
        bool isOnItsWayToTheCarts = isWalking && !isPushing;  // it would slide along
        if (!isOnItsWayToTheCarts) react(!isPushing ? "giggle" : isWalking ? "pushGlad" : "pushHappy", 1.2f);
    } else if (auto animal = tapped->get<Shopper>()) {
        if (animal->animator->state() != "walk") animal->animator->playAnew("giggle");
    } else if (!isPushing || !isWalking) {
        tapped->get<Animator>()->playAnew("tap");
    }
    if (auto cart = tapped->get<ShoppingCart>()) play(cart->voice);
}

Routine SupermarketGame::animalChosen(int animalId) {
    shopper = animals.at(animalId);
    shopper->object().setParent(nullptr);
    shopper->animator->play("happy");
    for (auto& other : animals)
        if (other != shopper) other->animator->play("wave");
    co_await seconds(0.6f);
    walk(true);
    scaleTo(shopper, 1, 1.6f).ease(Ease::sineInOut);
    move(shopper, shoppingPlace, 1.6f).ease(Ease::sineInOut);
    co_await stroll(choosing, areaWidth, 2.1f);
    walk(false);
    co_await dropCarts();
    run(letChoose(playButtonsOf(carts)));
}

Routine SupermarketGame::dropCarts() {
    for (auto& cart : carts) {
        cart->show();
        co_await moveBy(cart, {0, -aboveView}, 0.4f).ease(Ease::quadIn);
        cart->get<Animator>()->play("catch");
        play(cart->voice);
    }
}

Routine SupermarketGame::cartChosen(int cartId) {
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
    co_await move(cart, shopper->position() + Vec2{atTheHandle, 0}, 0.7f);
    cart->object().setParent(shopper);
    shopper->cart = cart;
    isPushing = true;
    shopper->animator->play("pushHappy");
    cart->get<Animator>()->play("catch");
    co_await seconds(0.5f);
    walk(true);
    co_await stroll(choosing, areaWidth, 2.1f);
    walk(false);
    standsAt = walked;
    canPushStands = true;
    run(letChoose(playButtonsOf(stands)));
}

Routine SupermarketGame::standChosen(int standId) {
    canPushStands = false;
    goods = goodsOf(standId);
    stands[standId]->get<Animator>()->play("hop");
    shopper->animator->play("pushHappy");
    co_await seconds(0.6f);
    drawWish();
    for (auto& half : halves)
        for (auto& stand : half->allBelow<Stand>(true)) {
            stand->furnish(standId);
            stand->stock(onStands);
        }
    Picture sign = signs[standId];
    co_await wipeTo(choosing, aisle, sign);
    run(walkPastStands());
}

/// The animal walks out, doors close over the screen, and open to another part of the shop.
Routine SupermarketGame::wipeTo(Ref<Object> from, Ref<Object> to, Picture sign) {
    isBusy = true;
    walk(true);
    gateSign->picture = sign;
    move(shopper, shopper->position() + Vec2{offscreen, 0}, 1.6f).ease(Ease::quadIn);
    co_await seconds(0.6f);
    play(wipeSound);
    gate->object().show();
    gate->play("shut");
    co_await seconds(1.3f);
    from->hide();
    to->show();
    motion::stopAll(shopper);
    shopper->object().setPosition(shoppingPlace - Vec2{offscreen / 2, 0});
    gate->play("part");
    play(wipeSound);
    co_await move(shopper, shoppingPlace, 0.9f);
    gate->object().hide();
    walk(false);
    isBusy = false;
}

// ---- The aisle

bool SupermarketGame::isWanted(const StandPlace& item) const {
    return foundCount < enough && item.get<Sprite>()->picture == wishes.back();
}

std::vector<Ref<Object>> SupermarketGame::wantedInView() const {
    constexpr float side = 5.5f;  // of a tablet
    std::vector<Ref<Object>> wanted;
    for (auto& half : halves)
        for (auto& item : half->allBelow<StandPlace>())
            if (std::abs(item->position().x) < side && isWanted(*item)) wanted.push_back(item);
    std::ranges::sort(wanted, std::greater{}, [](auto& item) { return item->position().x; });
    return wanted;
}

/// Something that was not wanted yet; and something else, which lies beside it on the stands.
void SupermarketGame::drawWish() {
    int next = foundCount, count = static_cast<int>(goods.size());
    std::swap(goods[next], goods[randomInt(next, count)]);
    onStands = {goods[next], goods[drawOther(count, {next})]};
    wishes.push_back(goods[next]);
}

void SupermarketGame::showWish() {
    wish->child("Item")->get<Sprite>()->picture = foundCount == enough ? tickMark : wishes.back();
    wish->setLocalScale(0);
    wish->show();
    scaleTo(wish, 1, 0.4f).ease(Ease::backOut);
}

/// What is wanted now lies on all stands that are still to come.
void SupermarketGame::restockUnseen() {
    constexpr float halfStand = 3.3f;
    float unseen = mainCamera()->view().max.x + halfStand;
    for (auto& half : halves)
        for (auto& stand : half->allBelow<Stand>())
            if (std::abs(stand->position().x) > unseen) stand->stock(onStands);
}

void SupermarketGame::collect(Ref<StandPlace> item) {
    foundCount++;
    isCartFree = false;
    play(rightSound);
    copyAt(objectTemplate("core/effects/success"), item->position() + Vec2{0, 0.7f});
    auto found = copyAt(goodTemplate, item->position());
    found->get<Sprite>()->picture = item->get<Sprite>()->picture;
    inCart.push_back(found);
    item->hide();
    item->after(restockTime, [item] { item->show(); });
    react("pushGlad", 1.4f);
    shopper->cart->take(found, foundCount - 1, inTheCart).then([this] {
        play(setDownSound);
        play(spoken(foundCount));
        shopper->cart->get<Animator>()->play("roll");
        isCartFree = true;
        if (foundCount < enough) {
            drawWish();
            restockUnseen();
        }
        showWish();
    });
}

void SupermarketGame::refuse() {
    play(wrongSound);
    if (foundCount == enough) return;
    react("pushDoubt", 0.9f);
    punchScale(wish, {0.2f, 0.2f}, 0.5f);  // this is what I want
}

Routine SupermarketGame::walkPastStands() {
    showWish();
    walk(true);
    float pace = 0;
    while (foundCount < enough || pace > 0) {
        pace = std::clamp(pace + (foundCount < enough ? 2 : -1.5f) * frameSeconds(), 0.f, 1.f);
        float step = pace * halfAisle / static_cast<float>(halfTime) * frameSeconds();
        walked += step;
        for (auto& half : halves) {
            float x = half->localPosition().x - step;
            bool isGone = x < -halfAisle;
            half->setLocalPosition({isGone ? x + 2 * halfAisle : x, 0});
            if (isGone) restockUnseen();
        }
        co_await nextFrame();
    }
    run(goToCheckout());
}

// ---- The checkout

Routine SupermarketGame::goToCheckout() {
    isBusy = true;
    walk(false);
    shopper->animator->play("pushHappy");
    play(leaveSound);
    co_await seconds(0.8f);
    wish->hide();
    float side = -1;
    for (auto& other : animals)
        if (other != shopper) {  // they wait at the door
            other->object().setParent(checkout);
            other->object().setLocalScale(1);
            other->object().setPosition(exit->position() + Vec2{4.7f * side, -1.4f});
            other->object().add<StaysWhole>();
            side = 1;
        }
    Picture sign = tillSign;
    co_await wipeTo(aisle, checkout, sign);
    bob->play("wave");
    play(AudioClip("words/hello"));
    co_await seconds(0.4f);
    run(ride());
}

void SupermarketGame::runBelt(bool isRunning) {
    belt->play(isRunning ? "run" : "still");
    if (isRunning)
        play(beltSound, {.loops = true});
    else
        hush(beltSound);
}

/// The next thing jumps out of the cart and rides to the scanner.
Routine SupermarketGame::ride() {
    auto item = inCart.at(scannedCount++);
    bob->get<Figure>()->lookAt(item);
    item->setParent(checkout);
    scaleTo(item, 0.9f, 0.5f);
    co_await jump(item, beltStops[0]->position(), 1.2f, 1, 0.5f);
    play(setDownSound);
    runBelt(true);
    co_await move(item, beltStops[1]->position(), 0.55f).ease(Ease::linear);
    runBelt(false);
    run(scan());
}

Routine SupermarketGame::scan() {
    auto item = inCart.at(scannedCount - 1);
    bob->play("scan");
    co_await seconds(0.1f);
    beam->show();
    play(scanSound);
    punchScale(item, {0.12f, 0.12f}, 0.4f);
    co_await seconds(0.35f);
    beam->hide();
    bob->play("pack");
    bag->setPosition(beltStops[1]->position());
    bag->setLocalScale(1);
    bag->show();
    item->setParent(bag);
    item->setIndex(1);
    scaleTo(item, 0.8f, 0.5f);
    play(packSound);
    co_await jump(item, bag->position() + Vec2{0, 0.8f}, 1.3f, 1, 0.5f);
    punchScale(bag, {0.12f, -0.12f}, 0.5f);
    play(packSound);
    co_await seconds(0.15f);
    bob->play("idle");
    bag->get<Box>()->setOn(true);
}

void SupermarketGame::onBagTap() { run(sendOn()); }

Routine SupermarketGame::sendOn() {
    runBelt(true);
    co_await move(bag, beltStops[2]->position(), 0.55f).ease(Ease::linear);
    runBelt(false);
    auto full = copyAt(bag, bag->position());
    full->get<CheckoutBag>()->remove();
    bag->hide();
    bag->get<CheckoutBag>()->sold->hide();
    inCart[scannedCount - 1]->destroy();
    play(packedSound);
    co_await shopper->cart->take(full, scannedCount - 1, packed);
    play(setDownSound);
    shopper->cart->get<Animator>()->play("catch");
    play(spoken(scannedCount));
    if (scannedCount == enough)
        run(pay());
    else
        run(ride());
}

Routine SupermarketGame::pay() {
    bob->get<Figure>()->lookAround();
    bob->play("take_money");
    play(cashSound);
    drawer->show();
    co_await seconds(0.4f);
    shopper->animator->play("point");
    constexpr int price = 3;
    for (int paid = 0; paid < price; paid++) {
        auto money = copyAt(coin, shopper->position() + Vec2{1, 1.6f});
        jump(money, drawer->position(), 1.5f, 1, 0.6f).then([this, money] {
            play(coinSound, {.overlaps = true});
            money->destroy();
        });
        co_await seconds(0.3f);
    }
    co_await seconds(0.5f);
    walk(false);
    drawer->hide();
    till->play("hop");
    play(machineSound);
    bob->play("delighted");
    for (size_t i = 0; i < wishes.size(); i++) receipt->child("Goods")->child(i)->get<Sprite>()->picture = wishes[i];
    play(receiptSound);
    co_await moveBy(receipt, {0, 3.45f}, 1.3f).ease(Ease::linear);
    play(AudioClip("words/thank-you"));
    shopper->animator->play("pushHappy");
    play(happySound);
    co_await seconds(0.8f);
    run(leave());
}

/// With the full cart to the open door, where the others wait.
Routine SupermarketGame::leave() {
    bob->play("wave");
    walk(true);
    move(shopper, shoppingPlace + Vec2{2.6f, 0}, 2.8f).ease(Ease::sineInOut);
    constexpr float wavingArm = 0.8f;
    float way = viewBeside(toTheExit, bob->object());
    if (way < toTheExit) way -= wavingArm;
    co_await stroll(checkout, way, 2.8f);
    walk(false);
    play(doorSound);
    exit->play("open");
    for (auto& one : animals) one->animator->play(one == shopper ? "pushHappy" : "happy");
    play(AudioClip("words/bye-bye"));
    gameOver();
}

// ---- What the child can do now

Ref<Object> SupermarketGame::awaited() const {
    if (isBusy) return nullptr;
    if (choicesMade < 3) return playButtons.at(1);
    if (aisle->isActive()) return isCartFree ? help->keepTo(wantedInView()) : nullptr;
    if (bag->isActive() && bag->get<Box>()->isOn()) return bag;
    return nullptr;
}

HelpingHand::Move SupermarketGame::nextMove() { return {awaited(), nullptr}; }

}  // namespace supermarket
