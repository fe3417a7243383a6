#include "games/matching/arrange_by_size/arrange_by_size.h"

#include "core/game_manager/game_manager.h"
#include "core/helpers/draw.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/animator.h"

namespace arrange_by_size {

namespace {
constexpr float smallest = 0.75f;  // the size that begins each shelf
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
    run(sing(chosenRow));
    if (roundCount == gameRound)
        welcomeGuest();
    else
        resetGame();
}

Routine ArrangeBySizeGame::sing(Row row) {
    for (size_t i = 0; i < scale.size(); i++) {
        punch(row.at(row.size() - 1 - i), {0, 0.3f}, 0.5f);
        play(scale[i], {.overlaps = true});
        co_await seconds(0.15f);
    }
}

void ArrangeBySizeGame::welcomeGuest() {
    play(cheerKidSound);
    auto guest = copyAt(randomOf(characters), {12, -7});
    moveLocal(guest, {5, -7}, 1).then([this, guest] {
        guest->getBelow<Animator>()->play("happy");
        gameOver();
    });
}

}  // namespace arrange_by_size
