#include "games/matching/arrange_by_size/arrange_by_size.h"

#include <ranges>

#include "core/game_frame/touch_each.h"
#include "core/game_manager/game_manager.h"
#include "core/helpers/draw.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/animator.h"
#include "engine/touch.h"

namespace arrange_by_size {

namespace {
constexpr float smallest = 0.75f;   // the size that begins each row
constexpr float placeToPlace = 26;  // how far the cart rolls
constexpr Vec2 onCart{3.6f, -0.45f};
constexpr int behindPlates = 23;  // in the draw list

/// In the second round the largest plate stands on the left.
float sideOf(int round) { return round == 1 ? -1.f : 1.f; }
}  // namespace

// ---- Dishes and fruits

void Dish::created() {
    Drop::created();
    spriteRenderer = get<Sprite>();
}

void Dish::started() {
    Drop::started();
    scale = object().localScale();
}

void Dish::show(const Picture& picture) {
    spriteRenderer->picture = picture;
    spriteRenderer->setOn(true);
}

void Dish::fill(Ref<Drag> item) {
    dragItemRef = item;
    show(fruit);
    dropComplete();
}

void Fruit::created() {
    Drag::created();
    spriteRenderer = get<Sprite>();
}

bool Fruit::fits(const Dish& dish) const {
    return dish.fruit == spriteRenderer->picture && distance(dish.scale, object().localScale()) < 0.00001f;
}

void Fruit::released() {
    if (isLetGo())
        if (auto dish = firstUnder<Dish>([&](auto& one) { return fits(one); }, {1, 1})) {
            accept();
            dish->fill(this);
            after(0.5f, &Fruit::onCompleteDrag);
            hide();
        }
    Drag::released();
}

void Fruit::onCompleteDrag() { SceneManagerArrangeBySize::instance->dropComplete(); }

void Passenger::released() {
    constexpr float intoPlate = 0.8f, close = 1.5f;
    if (isLetGo() && distance(touchingFinger().position(), seat->position()) < close) {
        accept();
        jump(this, seat->position() - Vec2{0, intoPlate * seat->scale.y}, 0.5f, 1, 0.3f);
        get<Animator>()->play("dance");
        SceneManagerArrangeBySize::instance->seated();
    }
    Drag::released();
}

// ---- The cart

void SceneManagerArrangeBySize::started() { run(story()); }

/// Shows what belongs on the plates and takes it away, fruit after fruit.
Routine SceneManagerArrangeBySize::story() {
    beginGame();
    for (auto& fruit : allDragItems) fruit->hide();
    auto rows = {firstDropLine, secondDropLine, thirdDropLine};
    for (auto& row : rows) {
        Picture fruit = allFruitSprite.at(fruitIndexSelect());
        for (auto& dish : row) dish->fruit = fruit;
    }
    for (auto& row : rows) {
        for (auto& dish : row) dish->show(dish->fruit);
        co_await seconds(0.3f);
        SoundManager::instance->playButtonSound();
        for (auto& dish : row) dish->clear();
    }
    co_await seconds(0.5f);
    resetGame();
}

int SceneManagerArrangeBySize::fruitIndexSelect() {
    int fruit = drawOther(static_cast<int>(allFruitSprite.size()), selectedFruitIndex);
    selectedFruitIndex.push_back(fruit);
    return fruit;
}

void SceneManagerArrangeBySize::resetGame() {
    for (auto& fruit : allDragItems) {
        fruit->resetPos();
        fruit->setTouchable(false);
    }
    swapPlaces(allDragItems, gameElementCount);
    int waiting = static_cast<int>(selectedFruitIndex.size());
    run(activateDragItem(waiting > 1 ? randomInt(0, waiting - 1) : 0));  // the last fruit stays the last
}

Routine SceneManagerArrangeBySize::activateDragItem(int chosen) {
    GameManager::instance->disableClickOnScreen = true;
    co_await seconds(0.3f);
    int index = selectedFruitIndex.at(chosen);
    for (auto& fruit : allDragItems) {
        fruit->spriteRenderer->picture = allFruitSprite.at(index);
        fruit->setDefaultPos();
    }
    co_await popIn({allDragItems.begin(), allDragItems.end()}, balloonPopSound, 0.2f);

    chooseRow(allFruitSprite[index]);
    chosenRow.at(0)->show(allFruitShadow.at(index));
    co_await seconds(0.1f);
    GameManager::instance->disableClickOnScreen = false;
    selectedFruitIndex.erase(selectedFruitIndex.begin() + chosen);

    if (!isTutorialComplete) {
        co_await seconds(0.3f);
        for (auto& fruit : allDragItems)
            if (fruit->object().localScale().x == smallest) showHint(fruit, chosenRow.at(0));
        co_await seconds(0.1f);
    }
    for (auto& fruit : allDragItems) fruit->setTouchable(true);
}

HelpingHand::Move SceneManagerArrangeBySize::nextMove() {
    if (auto& waiting = get<TouchEach>()->waiting(); !waiting.empty()) return {waiting.front()};
    for (auto& one : passengers)
        if (one->isWorking() && !one->isDropped && one->get<Collider>()->isOn()) return {one, one->seat};
    for (auto& fruit : allDragItems)
        for (auto& dish : chosenRow)
            if (fruit->object().isShown() && fruit->get<Collider>()->isWorking() && fruit->fits(*dish)) return {fruit, dish};
    return {};
}

void SceneManagerArrangeBySize::chooseRow(const Picture& fruit) {
    for (auto& row : {firstDropLine, secondDropLine, thirdDropLine}) {
        bool isChosen = row.at(0)->fruit == fruit;
        if (isChosen) chosenRow = row;
        for (auto& dish : row) dish->get<Box>()->setOn(isChosen);
    }
    for (auto& dish : chosenRow) dish->setPosition({dish->position().x * sideOf(roundCount), dish->position().y});
}

void SceneManagerArrangeBySize::dropComplete() {
    if (countDrop(gameElementCount)) run(goOn());
}

/// Whoever waits here eats what is on the plates; then the cart rolls on.
Routine SceneManagerArrangeBySize::goOn() {
    co_await sing();
    ridersJumpDown();
    plates->hide();
    for (auto& dish : chosenRow) {
        auto& fruit = living.emplace_back(copyAt(bite, dish->position()));
        fruit->get<Sprite>()->picture = dish->fruit;
        fruit->setLocalScale(dish->scale);
        dish->clear();
    }
    eater = guests.at(roundCount - 1);
    // The row comes alive, and is another thing at each place.
    if (roundCount == 1) co_await pileUp();  // he would stand in its way
    jump(eater, onCart, 1.5f, 1, 0.5f);
    if (roundCount == 2) co_await crawl();
    if (roundCount == 3) co_await grow();
    co_await feed();
    eater->setParent(nullptr);
    riders.push_back(eater);
    ridersJumpUp();
    co_await seconds(0.5f);
    plates->setLocalScale({sideOf(roundCount), 1});
    plates->show();
    if (roundCount == gameRound) {
        co_await callPassengers();
        co_return;
    }
    rollTo(roundCount);
    co_await seconds(0.6f);  // the next fruits are there when it comes to rest
    resetGame();
}

void SceneManagerArrangeBySize::ridersJumpUp() {
    for (size_t i = 0; i < riders.size(); i++) {
        shiftOrder(riders[i], -behindPlates);
        float size = 1.1f + 0.1f * static_cast<float>(i);  // so that one sees them over their fruit
        scaleTo(riders[i], {std::copysign(size, riders[i]->localScale().x), size}, 0.5f);
        float place = chosenRow.at(i + 1)->position().x * sideOf(roundCount - 1) * sideOf(roundCount);
        jump(riders[i], {place, onCart.y}, 1.2f, 1, 0.5f);
        riders[i]->get<Animator>()->play("happy");
    }
}

/// Before the cart, where they are in nobody's way while the next one eats.
void SceneManagerArrangeBySize::ridersJumpDown() {
    constexpr float apart = 3, left = -3, ground = -4.5f;
    for (size_t i = 0; i < riders.size(); i++) {
        shiftOrder(riders[i], behindPlates);
        jump(riders[i], {left + apart * static_cast<float>(i), ground}, 1.2f, 1, 0.5f);
        riders[i]->get<Animator>()->play("dance");
    }
}

Routine SceneManagerArrangeBySize::sing() {
    for (size_t i = 0; i < scale.size(); i++) {
        punch(chosenRow.at(chosenRow.size() - 1 - i), {0, 0.3f}, 0.5f);
        play(scale[i], {.overlaps = true});
        co_await seconds(0.15f);
    }
}

/// A tower, in the order in which the child touches them. It sways, and falls into the hungry mouth.
Routine SceneManagerArrangeBySize::pileUp() {
    float top = onCart.y + 0.1f;
    auto climb = [this, &top](Ref<Object> fruit) {
        constexpr float place = -1, size = 0.58f, height = 1.65f;
        float half = fruit->localScale().y * size * height / 2;
        scaleTo(fruit, fruit->localScale() * size, 0.35f);
        jump(fruit, {place, top + half}, 1, 1, 0.35f);
        top += 2 * half;
        play(balloonPopSound, {.overlaps = true});
    };
    auto climbing = run(get<TouchEach>()->go(living, climb));
    help->hurry();
    co_await climbing;
    co_await seconds(0.35f);
    std::ranges::sort(living, {}, [](auto& fruit) { return -fruit->position().y; });
    for (size_t i = 0; i < living.size(); i++) shake(living[i], {0.16f * static_cast<float>(living.size() - i), 0}, 1.2f);
    co_await seconds(0.4f);
}

/// A caterpillar that crawls towards the mouth.
Routine SceneManagerArrangeBySize::crawl() {
    constexpr int steps = 3;
    float place = -5.4f;
    for (auto& fruit : living) {
        place += fruit->localScale().x * 0.64f;
        moveLocal(fruit, {place, fruit->position().y}, 0.3f);
        place += fruit->localScale().x * 0.64f;
    }
    co_await seconds(0.3f);
    for (int i = 0; i < steps; i++)
        for (auto& fruit : living) {
            jump(fruit, fruit->position() + Vec2{0.25f, 0}, 0.6f, 1, 0.3f);
            co_await seconds(0.1f);
        }
    co_await seconds(0.2f);
}

/// One giant fruit.
Routine SceneManagerArrangeBySize::grow() {
    constexpr Vec2 place{-2, 1.6f};
    constexpr float giant = 2.3f;
    for (auto& fruit : living) jump(fruit, place, 1, 1, 0.4f);
    co_await seconds(0.4f);
    copyAt(objectTemplate("core/effects/puff"), place);
    for (size_t i = 1; i < living.size(); i++) living[i]->destroy();
    living.resize(1);
    scaleTo(living[0], giant, 0.5f).ease(Ease::backOut);
    play(cheerKidSound);
    co_await seconds(1);
}

/// The child hands them over, unless they fall by themselves, and the guest grows until the cart creaks.
Routine SceneManagerArrangeBySize::feed() {
    eaten = served = 0;
    for (auto& fruit : living) served += fruit->localScale().x;
    hungrySize = eater->localScale();
    eater->get<Animator>()->play("hungry");
    if (roundCount == 1) {
        co_await seconds(0.5f);
        for (auto& fruit : living) {
            run(eat(fruit));
            co_await seconds(0.2f);
        }
    } else {
        auto eating = run(get<TouchEach>()->go(living, [this](Ref<Object> fruit) { run(eat(fruit)); }));
        co_await eating;
    }
    co_await until([this] { return eaten > served - 0.01f; });
    living.clear();
    eater->get<Animator>()->play("happy");
    play(cheerKidSound);
    co_await jump(eater, {0, onCart.y}, 0.8f, 1, 0.4f);
    shakeTurn(cart, 3, 0.7f);
    auto gift = gifts.at(roundCount - 1);
    gift->show();
    punchScale(gift, {0.3f, 0.3f}, 0.6f);
    copyAt(objectTemplate("core/effects/success"), gift->position());
    co_await seconds(1.2f);
}

/// The larger the fruit, the more of a difference it makes.
Routine SceneManagerArrangeBySize::eat(Ref<Object> fruit) {
    constexpr float largest = 1.4f, flight = 0.45f;
    float size = fruit->localScale().x;
    auto figure = eater->getBelow<Figure>();
    play(balloonPopSound, {.overlaps = true});
    figure->lookAt(fruit);
    scaleTo(fruit, fruit->localScale() * 0.5f, flight).ease(Ease::quadIn);
    co_await jump(fruit, figure->point("mouth"), 1, 1, flight);
    fruit->destroy();
    eater->get<Animator>()->play("eat");
    play(AudioClip("munch"), {.overlaps = true});
    eaten += size;
    punch(cart, {0, -0.12f * size}, 0.4f);
    co_await scaleTo(eater, hungrySize * mix(1.f, largest, eaten / served), 0.4f).ease(Ease::backOut);
}

Tween SceneManagerArrangeBySize::rollTo(int place, float lasts) {
    constexpr float turnsOfWheel = 3;
    float to = -placeToPlace * static_cast<float>(place), way = to < world->position().x ? -1.f : 1.f;
    play(rolling);
    pusher->get<Animator>()->play("walk");
    jump(cart, cart->position(), 0.15f, static_cast<int>(5 * lasts), lasts);
    for (auto& wheel : wheels) turnBy(wheel, way * turnsOfWheel * 360 * lasts, lasts);
    return move(world, {to, 0}, lasts).ease(Ease::sineInOut).then([this] { pusher->get<Animator>()->play("happy"); });
}

/// Those who have eaten want a ride. Each fits on one plate.
Routine SceneManagerArrangeBySize::callPassengers() {
    for (auto& fruit : allDragItems) fruit->hide();
    for (size_t i = 0; i < passengers.size(); i++) passengers[i]->seat = chosenRow.at(i);
    swapPlaces(passengers, gameElementCount);
    for (auto& one : riders) one->hide();
    co_await popIn({passengers.begin(), passengers.end()}, balloonPopSound, 0.15f);
    for (auto& one : passengers) {
        one->defaultPosition = one->position();
        one->get<Collider>()->setOn(true);
    }
    help->hurry();
}

void SceneManagerArrangeBySize::seated() {
    hideHint();
    if (++dropCount == static_cast<int>(passengers.size())) run(rideHome());
}

/// Back through all places.
Routine SceneManagerArrangeBySize::rideHome() {
    constexpr float lasts = 3.6f;
    co_await seconds(0.5f);
    plates->hide();
    for (auto& one : passengers) one->object().setParent(cart);
    play(cheerKidSound);
    co_await rollTo(0, lasts);
    help->hurry();
    std::vector<Ref<Object>> choir(passengers.begin(), passengers.end());
    auto concert = run(get<TouchEach>()->go(choir, [this](const Ref<Object>& singer) { singNote(singer); }));
    co_await concert;
    co_await seconds(0.7f);
    for (auto& one : choir) singNote(one);
    gameOver();
}

/// The smaller the higher.
void SceneManagerArrangeBySize::singNote(Ref<Object> singer) {
    auto place = std::ranges::find(passengers, singer->get<Passenger>()) - passengers.begin();
    play(scale.at(scale.size() - 1 - place), {.overlaps = true});
    jump(singer, singer->position(), 0.9f, 1, 0.5f);
    singer->get<Animator>()->playFrom("happy", 0);
    copyAt(objectTemplate("core/effects/hearts"), singer->position() + Vec2{0, 2});
}

}  // namespace arrange_by_size
