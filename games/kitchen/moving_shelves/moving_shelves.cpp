#include "games/kitchen/moving_shelves/moving_shelves.h"

#include "core/game_manager/game_manager.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/figure.h"

namespace moving_shelves {

constexpr float leftEnd = -0.6f, rightEnd = 12.6f, speedOnShelf = 1.4f, interval = 1.5f;
constexpr Vec2 aboveBasket{-2, 2}, inBasket{-2, -2.5f};

namespace {

SceneManagerMovingShelves& game() { return *SceneManagerMovingShelves::instance; }

}  // namespace

// ---- Food

void MovingShelvesDrag::started() {
    float end = moveDirection == MOVE_DIRECTION::Left ? leftEnd : rightEnd;
    rideTo(end, std::abs(end - position().x) / speedOnShelf);
}

void MovingShelvesDrag::pressed() {
    PassingFood::pressed();
    if (!isDragged) return wobble();
    spriteRenderer->masked = Masked::always;
    game().monkeyAnimator->get<Figure>()->lookAt(this);
}

/// The monkey does not think of anything yet, but a finger is answered all the same.
void MovingShelvesDrag::wobble() {
    SoundManager::instance->PlayButtonSound(0);
    punchScale(this, {0.25f, 0.25f}, 0.5f);
}

bool MovingShelvesDrag::offer() {
    auto taker = firstUnder<MovingShelvesDrop>([&](auto&) { return foodIndex == game().thoughtfoodIndex; }, {1, 1});
    if (!taker) return false;
    accept();
    taker->DropComplete();
    dropIntoBasket();
    game().OnDropComplete();
    return true;
}

void MovingShelvesDrag::dropIntoBasket() {
    object().setParent(game().basket);
    scaleTo(this, 1.2f, 0.5f);
    move(this, aboveBasket, 0.5f).then([this] {
        spriteRenderer->order = game().layer++;
        scaleTo(this, 0.75f, 0.3f);
        float beside = 0.42f * static_cast<float>(game().foodCount % 3 - 1);
        move(this, inBasket + Vec2{beside, 0}, 0.3f).then([] {
            play(game().yaySound, {.overlaps = true});
            game().monkeyAnimator->play("a_happy");
        });
    });
}

void MovingShelvesDrag::tumbleAway() {
    game().monkeyAnimator->play("shopping_wrong");
    after(1, &MovingShelvesDrag::soundPlay);
    PassingFood::tumbleAway(1, 0.1f);
}

void MovingShelvesDrag::soundPlay() { play(game().noSound, {.overlaps = true}); }

void MovingShelvesDrop::pressed() {
    play(game().heheSound, {.overlaps = true});
    get<Character>()->animator->play("a_hello");
}

/// The shelves are full from the start.
void FoodCreate::started() {
    for (int earlier = 8; earlier > 0; earlier--) putOnShelves(static_cast<float>(earlier) * interval * speedOnShelf);
    run(createFood());
}

Routine FoodCreate::createFood() {
    for (;;) {
        putOnShelves(0);
        co_await seconds(interval);
    }
}

void FoodCreate::putOnShelves(float alreadyGone) {
    for (int shelf = 0; shelf < static_cast<int>(pos.size()); shelf++) {
        bool isWanted = ++cheaker % 7 == 0 && game().thoughtfoodIndex >= 0, goesLeft = shelf == 1;
        auto one = copyAt(prefab, pos[shelf] + Vec2{goesLeft ? -alreadyGone : alreadyGone, 0})->get<MovingShelvesDrag>();
        one->foodIndex = isWanted ? game().thoughtfoodIndex : randomInt(0, static_cast<int>(game().food.size()));
        one->spriteRenderer->picture = game().food[one->foodIndex];
        one->moveDirection = goesLeft ? MOVE_DIRECTION::Left : MOVE_DIRECTION::Right;
    }
}

// ---- The monkey

void SceneManagerMovingShelves::started() {
    SoundManager::instance->PlayBackgroundMusic(bgSound, true);
    enterGame();
    GameManager::instance->disableClickOnScreen = true;
    monkeyAnimator->play("walk");
    moveLocal(monkey, {-4, monkey->localPosition().y}, 4).then([this] {
        monkeyAnimator->play("idle");
        run(ThoughtFoodCreate());
    });
}

Routine SceneManagerMovingShelves::ThoughtFoodCreate() {
    co_await seconds(1);
    if (thoughtFood) thoughtFood->destroy();
    bubble->hide();
    tick->hide();
    co_await seconds(1);
    bubble->show();
    thoughtfoodIndex = randomInt(0, static_cast<int>(food.size()));
    thoughtFood = copy(thoughtPrefab, bubble);
    thoughtFood->get<Sprite>()->picture = food[thoughtfoodIndex];
    GameManager::instance->disableClickOnScreen = false;
}

HelpingHand::Move SceneManagerMovingShelves::wantedFood() const {
    for (auto& one : findAll<MovingShelvesDrag>())
        if (one->foodIndex == thoughtfoodIndex && std::abs(one->position().x - 3.2f) < 1.6f)
            return {one, basket->child("Inside")};
    return {};
}

void SceneManagerMovingShelves::OnDropComplete() {
    isTutorialComplete = true;
    hideHint();
    monkeyAnimator->get<Figure>()->lookAround();
    monkeyAnimator->play("shopping_correct");
    thoughtfoodIndex = -1;
    foodCount++;
    tick->show();
    if (foodCount < numberOfFoodToCollect) {
        run(ThoughtFoodCreate());
    } else {
        GameManager::instance->disableClickOnScreen = true;
        run(sayGoodbye());
    }
}

Routine SceneManagerMovingShelves::sayGoodbye() {
    co_await seconds(1);
    bubble->hide();
    tick->hide();
    co_await seconds(1);
    monkeyAnimator->play("a_happy");
    play(cheerSound, {.overlaps = true});
    after(1.5f, [this] { monkeyAnimator->play("walk"); });
    co_await moveLocal(monkey, {-16, monkey->localPosition().y}, 4);
    GameOver();
}

}  // namespace moving_shelves
