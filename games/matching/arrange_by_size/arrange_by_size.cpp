#include "games/matching/arrange_by_size/arrange_by_size.h"

#include "core/drag/onlooker.h"
#include "core/game_manager/game_manager.h"
#include "core/helpers/draw.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/animator.h"

namespace arrange_by_size {

namespace {
constexpr float smallest = 0.75f;                              // the size that begins each shelf
constexpr float street = -4.2f, farAway = 13, besides = 8.2f;  // where guests walk, come from and rest
}  // namespace

// ---- Dishes and fruits

void Dish::created() {
    Drop::created();
    sprite = get<Sprite>();
}

void Dish::started() {
    Drop::started();
    scale = object().localScale();
}

void Dish::show(const Picture& picture) {
    sprite->picture = picture;
    sprite->setOn(true);
}

void Dish::fill(Ref<Drag> item) {
    ownItem = item;
    show(fruit);
    dropComplete();
}

void Fruit::created() {
    Drag::created();
    sprite = get<Sprite>();
}

bool Fruit::fits(const Dish& dish) const {
    return dish.fruit == sprite->picture && distance(dish.scale, object().localScale()) < 0.00001f;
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

void Fruit::onCompleteDrag() { ArrangeBySizeGame::instance->dropComplete(); }

// ---- The stand

void ArrangeBySizeGame::started() { run(story()); }

/// Shows what belongs on the shelves and takes it away, shelf after shelf.
Routine ArrangeBySizeGame::story() {
    beginGame();
    for (auto& fruit : fruits) fruit->hide();
    auto rows = {firstDropLine, secondDropLine, thirdDropLine};
    for (auto& row : rows) {
        Picture fruit = fruitPictures.at(fruitIndexSelect());
        for (auto& dish : row) dish->show(dish->fruit = fruit);
    }
    for (auto& row : rows) {
        co_await seconds(0.3f);
        SoundManager::instance->playButtonSound();
        for (auto& dish : row) dish->clear();
    }
    co_await seconds(0.5f);
    resetGame();
}

int ArrangeBySizeGame::fruitIndexSelect() {
    int fruit = drawOther(static_cast<int>(fruitPictures.size()), selectedFruitIndex);
    selectedFruitIndex.push_back(fruit);
    return fruit;
}

void ArrangeBySizeGame::resetGame() {
    for (auto& fruit : fruits) {
        fruit->resetPos();
        fruit->setTouchable(false);
    }
    swapPlaces(fruits, gameElementCount);
    int waiting = static_cast<int>(selectedFruitIndex.size());
    run(activateDragItem(waiting > 1 ? randomInt(0, waiting - 1) : 0));  // the last fruit stays the last
}

Routine ArrangeBySizeGame::activateDragItem(int chosen) {
    GameManager::instance->worldLock = true;
    co_await seconds(0.3f);
    int index = selectedFruitIndex.at(chosen);
    for (auto& fruit : fruits) {
        fruit->sprite->picture = fruitPictures.at(index);
        fruit->setDefaultPos();
    }
    co_await popIn({fruits.begin(), fruits.end()}, balloonPopSound);

    chooseRow(fruitPictures[index]);
    chosenRow.at(0)->show(fruitShadows.at(index));
    co_await seconds(0.1f);
    GameManager::instance->worldLock = false;
    selectedFruitIndex.erase(selectedFruitIndex.begin() + chosen);

    if (!isTutorialComplete) {
        co_await seconds(0.3f);
        for (auto& fruit : fruits)
            if (fruit->object().localScale().x == smallest) showHint(fruit, chosenRow.at(0));
        co_await seconds(0.1f);
    }
    for (auto& fruit : fruits) fruit->setTouchable(true);
}

HelpingHand::Move ArrangeBySizeGame::nextMove() {
    for (auto& fruit : fruits)
        for (auto& dish : chosenRow)
            if (fruit->object().isShown() && fruit->get<Collider>()->isWorking() && fruit->fits(*dish)) return {fruit, dish};
    return {};
}

void ArrangeBySizeGame::chooseRow(const Picture& fruit) {
    Row rows[] = {firstDropLine, secondDropLine, thirdDropLine};
    for (int i = 0; i < 3; i++) {
        bool isChosen = rows[i].at(0)->fruit == fruit;
        if (isChosen) chosenRow = rows[i];
        fade(lights.at(i), isChosen, 0.3f);
    }
}

void ArrangeBySizeGame::dropComplete() {
    if (!countDrop(gameElementCount)) return;
    run(serve(chosenRow));
    if (roundCount < gameRound) resetGame();
}

/// While the child goes on with the next fruit, somebody eats what is on the full shelf.
Routine ArrangeBySizeGame::serve(Row row) {
    bool isLast = roundCount == gameRound;
    auto guest = copyAt(guests.at(roundCount - 1), {farAway, street});
    guests[roundCount - 1] = guest;
    guest->get<Animator>()->play("run");
    float table = isLast ? 3.9f : 5.7f;  // beside the fruits, as long as there are any
    auto coming = move(guest, {table, street}, 1.2f).ease(Ease::quadOut);
    co_await sing(row);
    co_await coming;
    co_await feed(row, guest->get<Figure>());
    if (isLast)
        co_await party();
    else {
        guest->get<Animator>()->play("happy");
        co_await seconds(1);
        jump(guest, {besides, street}, 1, 3, 1.2f);
    }
}

Routine ArrangeBySizeGame::sing(Row row) {
    for (size_t i = 0; i < scale.size(); i++) {
        punch(row.at(row.size() - 1 - i), {0, 0.3f}, 0.5f);
        play(scale[i], {.overlaps = true});
        co_await seconds(0.15f);
    }
}

/// Bite by bite; the last guest takes all in one.
Routine ArrangeBySizeGame::feed(Row row, Ref<Figure> guest) {
    auto mouth = guest->get<Animator>();
    bool isLast = guest == guests.back()->get<Figure>();
    for (auto& dish : row) {
        mouth->play("open");
        auto flight = sendToMouth(*dish, *guest);
        if (isLast && dish != row.back()) {
            co_await seconds(0.2f);
            continue;
        }
        co_await flight;
        mouth->play("eat");
        play(isLast ? gulp : crunch, {.overlaps = true});
        punchScale(guest, {0.08f, -0.05f}, 0.5f);
        co_await seconds(isLast ? 1.2f : 0.6f);
    }
}

Tween ArrangeBySizeGame::sendToMouth(Dish& dish, const Figure& guest) {
    auto fruit = copyAt(bite, dish.position());
    fruit->get<Sprite>()->picture = dish.fruit;
    fruit->setLocalScale(dish.scale);
    dish.clear();
    scaleTo(fruit, dish.scale * 0.5f, 0.45f);
    return jump(fruit, guest.point("mouth"), 1.2f, 1, 0.45f).then([fruit] { fruit->destroy(); });
}

/// The fruits are there again, as the child has put them, and each has its note.
Routine ArrangeBySizeGame::playMelody() {
    for (auto& light : lights) fade(light, 1, 0.3f);
    for (auto& row : {thirdDropLine, secondDropLine, firstDropLine})
        for (size_t i = 0; i < row.size(); i++) {
            row[i]->show(row[i]->fruit);
            punchScale(row[i], {0.3f, 0.3f}, 0.5f);
            play(scale.at(scale.size() - 1 - i), {.overlaps = true});
            co_await seconds(0.17f);
        }
    for (auto& row : {firstDropLine, secondDropLine})
        for (auto& dish : row) punch(dish, {0, 0.3f}, 0.5f);
    run(sing(thirdDropLine));
}

/// All who have eaten here dance in front of the stand.
Routine ArrangeBySizeGame::party() {
    play(cheerKidSound);
    cheerAll();
    for (int i = 0; i < gameRound; i++) {
        auto guest = guests.at(i);
        jump(guest, {3.2f * static_cast<float>(i) - 3.2f, street}, 1, 2, 0.8f).then([guest] {
            guest->get<Animator>()->play("dance");
        });
        copyAt(objectTemplate("core/effects/confetti"), {3.2f * static_cast<float>(i) - 3.2f, 3});
    }
    co_await seconds(0.8f);
    co_await playMelody();
    gameOver();
}

}  // namespace arrange_by_size
