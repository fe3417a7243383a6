#include "games/matching/arrange_by_size/arrange_by_size.h"

#include "core/drag/onlooker.h"
#include "core/game_manager/game_manager.h"
#include "core/helpers/draw.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/animator.h"

namespace arrange_by_size {

namespace {
constexpr float smallest = 0.75f;   // the size that begins each row
constexpr float placeToPlace = 26;  // how far the cart rolls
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
}

void SceneManagerArrangeBySize::dropComplete() {
    if (countDrop(gameElementCount)) run(goOn());
}

/// Whoever waits here eats what is on the plates; then the cart rolls on.
Routine SceneManagerArrangeBySize::goOn() {
    co_await sing();
    co_await feed(guests.at(roundCount - 1));
    if (roundCount == gameRound) {
        co_await rideHome();
        co_return;
    }
    rollTo(roundCount);
    co_await seconds(0.6f);  // the next fruits are there when it comes to rest
    resetGame();
}

Routine SceneManagerArrangeBySize::sing() {
    for (size_t i = 0; i < scale.size(); i++) {
        punch(chosenRow.at(chosenRow.size() - 1 - i), {0, 0.3f}, 0.5f);
        play(scale[i], {.overlaps = true});
        co_await seconds(0.15f);
    }
}

/// Each bite makes it a little rounder.
Routine SceneManagerArrangeBySize::feed(Ref<Object> guest) {
    constexpr float flight = 0.4f, rounder = 1.07f;
    guest->get<Animator>()->play("open");
    for (auto& dish : chosenRow) {
        auto fruit = copyAt(bite, dish->position());
        fruit->get<Sprite>()->picture = dish->fruit;
        fruit->setLocalScale(dish->scale);
        dish->clear();
        scaleTo(fruit, dish->scale * 0.4f, flight);
        jump(fruit, guest->get<Figure>()->point("mouth"), 1.2f, 1, flight).then([this, fruit, guest] {
            fruit->destroy();
            play(crunch, {.overlaps = true});
            scaleTo(guest, guest->localScale() * Vec2{rounder, 1}, 0.2f).ease(Ease::backOut);
        });
        co_await seconds(0.28f);
    }
    co_await seconds(flight);
    guest->get<Animator>()->play("happy");
}

Tween SceneManagerArrangeBySize::rollTo(int place) {
    constexpr float lasts = 1.2f, turnsOfWheel = 3;
    float to = -placeToPlace * static_cast<float>(place), way = to < world->position().x ? -1.f : 1.f;
    play(rolling);
    pusher->get<Animator>()->play("walk");
    jump(cart, cart->position(), 0.15f, 6, lasts);
    for (auto& wheel : wheels) turnBy(wheel, way * turnsOfWheel * 360, lasts);
    return move(world, {to, 0}, lasts).ease(Ease::sineInOut).then([this] { pusher->get<Animator>()->play("happy"); });
}

/// Back they go, and at each place another one hops on.
Routine SceneManagerArrangeBySize::rideHome() {
    constexpr Vec2 seats[] = {{4.1f, -0.9f}, {0.7f, -0.9f}, {-3.4f, -0.7f}};
    for (auto& fruit : allDragItems) fruit->hide();
    plates->hide();
    play(cheerKidSound);
    for (int place = gameRound - 1; place >= 0; place--) {
        Ref<Object> guest = guests.at(place);
        guest->setParent(cart);
        jump(guest, seats[place], 1.2f, 1, 0.6f).then([guest] { guest->get<Animator>()->play("dance"); });
        co_await seconds(0.7f);
        if (place > 0) co_await rollTo(place - 1);
    }
    cheerAll();
    co_await sing();
    co_await seconds(1.5f);
    gameOver();
}

}  // namespace arrange_by_size
