#include "games/matching/arrange_by_size/arrange_by_size.h"

#include "core/game_manager/game_manager.h"
#include "core/game_manager/input_lock.h"
#include "core/helpers/draw.h"
#include "core/scene_components/screen.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/animator.h"

namespace arrange_by_size {

// ---- Dishes and fruits

void Dish::created() {
    Drop::created();
    sprite = get<Sprite>();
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
    return dish.fruit == sprite->picture && distance(dish.defaultScale, object().localScale()) < 0.00001f;
}

void Fruit::placed(Ref<Dish> dish) {
    dish->fill(this);
    after(0.5f, [] { ArrangeBySizeGame::instance->dropComplete(); });
    hide();
}

// ---- The stand

void Shelf::show(const Picture& fruit) {
    for (auto& dish : dishes) dish->show(dish->fruit = fruit);
}

void Shelf::clear() {
    for (auto& dish : dishes) dish->clear();
}

Routine Shelf::sing(std::vector<AudioClip> scale) {
    for (size_t i = 0; i < scale.size(); i++) {
        punch(dishes.at(dishes.size() - 1 - i), {0, 0.3f}, 0.5f);
        play(scale[i], {.overlaps = true});
        co_await seconds(0.15f);
    }
}

void ArrangeBySizeGame::started() {
    onNewShape.listen(this, &ArrangeBySizeGame::layOut);
    run(story());
}

/// Shows what belongs on the shelves and takes it away, shelf after shelf.
Routine ArrangeBySizeGame::story() {
    beginGame();
    for (auto& fruit : fruits) fruit->hide();
    waiting = draw(static_cast<int>(fruitPictures.size()), static_cast<int>(shelves.size()));
    for (size_t i = 0; i < shelves.size(); i++) shelves[i]->show(fruitPictures[waiting[i]]);
    for (auto& shelf : shelves) {
        co_await seconds(0.3f);
        playClick();
        shelf->clear();
    }
    co_await seconds(0.5f);
    co_await deal();
}

/// The last one stays the last.
int ArrangeBySizeGame::takeNext() {
    auto next = waiting.begin();
    if (waiting.size() > 1) next += randomInt(0, static_cast<int>(waiting.size()) - 1);
    int kind = *next;
    waiting.erase(next);
    return kind;
}

void ArrangeBySizeGame::layOut() {
    for (size_t i = 0; i < fruits.size(); i++) {
        fruits[i]->homePlace = fruitPlaces.at(i)->position();
        if (!fruits[i]->isDragged) fruits[i]->setPosition(fruits[i]->homePlace);
    }
}

Routine ArrangeBySizeGame::deal() {
    for (auto& fruit : fruits) fruit->setCollider(false);
    shuffle(fruitPlaces);
    layOut();
    {
        InputLock::Hold still(GameManager::instance->worldLock);
        co_await seconds(0.3f);
        int kind = takeNext();
        for (auto& fruit : fruits) fruit->sprite->picture = fruitPictures.at(kind);
        co_await popIn({fruits.begin(), fruits.end()}, popSound);
        choose(fruitPictures[kind]);
        chosen->dishes.at(0)->show(fruitShadows.at(kind));
        co_await seconds(0.1f);
    }
    if (!isTutorialComplete) {
        co_await seconds(0.3f);
        showHint(fruits.at(0), chosen->dishes[0]);
        co_await seconds(0.1f);
    }
    for (auto& fruit : fruits) fruit->setCollider(true);
}

void ArrangeBySizeGame::choose(const Picture& fruit) {
    for (auto& shelf : shelves) {
        bool isChosen = shelf->dishes.at(0)->fruit == fruit;
        if (isChosen) chosen = shelf;
        fade(shelf->light, isChosen, 0.3f);
    }
}

void ArrangeBySizeGame::dropComplete() {
    if (!countDrop(static_cast<int>(fruits.size()))) return;
    chosen->run(chosen->sing(scale));
    run(roundCount == gameRound ? welcomeGuest() : deal());
}

/// It gets a fruit like the largest of the last shelf, where all of them stay.
Routine ArrangeBySizeGame::welcomeGuest() {
    constexpr int inFront = 100;
    constexpr float outOfView = 13;
    play(cheerSound);
    auto visitor = copyAt(randomOf(guests), {outOfView, guestPlace->position().y}, guestPlace);
    co_await move(visitor, guestPlace->position(), 1);
    visitor->get<Animator>()->play("happy");
    gameOver();
    co_await seconds(0.4f);
    auto treat = fruits.back();
    treat->setPosition(chosen->dishes.back()->position());
    treat->show();
    shiftOrder(treat, inFront);
    scaleTo(treat, 0.8f, 0.6f);
    co_await jump(treat, visitor->get<Figure>()->point("mouth"), 1, 1, 0.6f);
    visitor->get<Animator>()->play("eat");
    play(biteSound);
    scaleTo(treat, 0, 1).ease(Ease::quadIn);
}

}  // namespace arrange_by_size
