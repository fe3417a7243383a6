#include "games/kitchen/moving_shelves/moving_shelves.h"

#include "core/game_manager/game_manager.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/figure.h"

namespace moving_shelves {

constexpr float leftEnd = -0.6f, rightEnd = 12.6f, speedOnShelf = 1.4f, interval = 1.5f;
constexpr Vec2 aboveBasket{-2, 2}, inBasket{-2, -2.5f};

namespace {

MovingShelvesGame& game() { return *MovingShelvesGame::instance; }

}  // namespace

// ---- Food

void ShelfFood::started() {
    float end = moveDirection == MoveDirection::Left ? leftEnd : rightEnd;
    rideTo(end, std::abs(end - position().x) / speedOnShelf);
}

void ShelfFood::pressed() {
    PassingFood::pressed();
    if (!isDragged) return wobble();
    sprite->masked = face->masked = Masked::always;
    game().monkeyAnimator->get<Figure>()->lookAt(this);
}

void ShelfFood::become(int food) {
    foodIndex = food;
    sprite->picture = game().food[food];
    face->object().setLocalPosition(game().faces[food]);
}

void ShelfFood::setOrder(int order) { sprite->order = face->order = order; }

/// The monkey does not think of anything yet, but a finger is answered all the same.
void ShelfFood::wobble() {
    SoundManager::instance->playButtonSound(0);
    punchScale(this, {0.25f, 0.25f}, 0.5f);
}

bool ShelfFood::offer() {
    auto taker = firstUnder<MonkeyWithBasket>([&](auto&) { return foodIndex == game().thoughtFoodIndex; }, {1, 1});
    if (!taker) return false;
    accept();
    taker->dropComplete();
    dropIntoBasket();
    game().onDropComplete();
    return true;
}

void ShelfFood::dropIntoBasket() {
    object().setParent(game().basket);
    scaleTo(this, 1.2f, 0.5f);
    move(this, aboveBasket, 0.5f).then([this] {
        setOrder(game().layer++);
        scaleTo(this, 0.75f, 0.3f);
        float beside = 0.42f * static_cast<float>(game().foodCount % 3 - 1);
        move(this, inBasket + Vec2{beside, 0}, 0.3f).then([] {
            play(game().yaySound, {.overlaps = true});
            game().monkeyAnimator->play("a_happy");
        });
    });
}

void ShelfFood::tumbleAway() {
    game().monkeyAnimator->play("shopping_wrong");
    after(1, &ShelfFood::soundPlay);
    PassingFood::tumbleAway(1, 0.1f);
}

/// Where its shelf ends, it is out of view again.
void ShelfFood::arrivedHome() {
    PassingFood::arrivedHome();
    sprite->masked = face->masked = Masked::inside;
}

void ShelfFood::soundPlay() { play(game().noSound, {.overlaps = true}); }

void MonkeyWithBasket::pressed() {
    play(game().heheSound, {.overlaps = true});
    get<Character>()->animator->play("a_hello");
}

/// The shelves are full from the start.
void ShelfFiller::started() {
    for (int earlier = 8; earlier > 0; earlier--) putOnShelves(static_cast<float>(earlier) * interval * speedOnShelf);
    run(createFood());
}

Routine ShelfFiller::createFood() {
    for (;;) {
        putOnShelves(0);
        co_await seconds(interval);
    }
}

void ShelfFiller::putOnShelves(float alreadyGone) {
    for (int shelf = 0; shelf < static_cast<int>(pos.size()); shelf++) {
        bool isWanted = ++createdCount % 7 == 0 && game().thoughtFoodIndex >= 0, goesLeft = shelf == 1;
        auto one = copyAt(prefab, pos[shelf] + Vec2{goesLeft ? -alreadyGone : alreadyGone, 0}, this)->get<ShelfFood>();
        one->become(isWanted ? game().thoughtFoodIndex : randomInt(0, static_cast<int>(game().food.size())));
        one->moveDirection = goesLeft ? MoveDirection::Left : MoveDirection::Right;
    }
}

// ---- The monkey

void MovingShelvesGame::started() {
    enterWithMusic();
    GameManager::instance->worldLock = true;
    monkeyAnimator->play("walk");
    moveLocal(monkey, {-4, monkey->localPosition().y}, 2.8f).then([this] {
        monkeyAnimator->play("idle");
        run(thoughtFoodCreate());
    });
}

Routine MovingShelvesGame::thoughtFoodCreate() {
    if (thoughtFood) {
        co_await seconds(1);
        thoughtFood->destroy();
        bubble->hide();
        tick->hide();
    }
    co_await seconds(0.4f);
    bubble->show();
    thoughtFoodIndex = randomInt(0, static_cast<int>(food.size()));
    thoughtFood = copy(thoughtTemplate, bubble);
    thoughtFood->get<Sprite>()->picture = food[thoughtFoodIndex];
    thoughtFood->child(0)->setLocalPosition(faces[thoughtFoodIndex]);
    GameManager::instance->worldLock = false;
}

HelpingHand::Move MovingShelvesGame::wantedFood() const {
    for (auto& one : findAll<ShelfFood>())
        if (one->foodIndex == thoughtFoodIndex && std::abs(one->position().x - 3.2f) < 1.6f)
            return {one, basket->child("Inside")};
    return {};
}

void MovingShelvesGame::onDropComplete() {
    isTutorialComplete = true;
    hideHint();
    monkeyAnimator->get<Figure>()->lookAround();
    monkeyAnimator->play("shopping_correct");
    thoughtFoodIndex = -1;
    foodCount++;
    tick->show();
    if (foodCount < foodToCollect) {
        run(thoughtFoodCreate());
    } else {
        GameManager::instance->worldLock = true;
        run(walkHome());
    }
}

/// With its full basket, past its sister.
Routine MovingShelvesGame::walkHome() {
    constexpr float away = -16, way = 6;
    co_await seconds(1);
    bubble->hide();
    tick->hide();
    play(cheerSound, {.overlaps = true});
    monkeyAnimator->play("a_happy");
    co_await seconds(1.2f);
    monkeyAnimator->play("walk");
    scaleTo(monkey, {-1, 1}, 0.3f);  // turns round
    moveLocal(monkey, {away, monkey->localPosition().y}, way).ease(Ease::quadIn);
    gameOver();
}

}  // namespace moving_shelves
