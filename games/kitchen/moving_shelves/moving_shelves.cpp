#include "games/kitchen/moving_shelves/moving_shelves.h"

#include "core/drag/joins_in.h"
#include "core/game_manager/game_manager.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/figure.h"

namespace moving_shelves {

constexpr float leftEnd = -0.6f, rightEnd = 12.6f, speedOnShelf = 1.8f, interval = 1.5f;
constexpr Vec2 aboveBasket{-2, 2}, inBasket{-2, -2.05f};

namespace {

MovingShelvesGame& game() { return *MovingShelvesGame::instance; }

}  // namespace

// ---- Food

void ShelfFood::started() {
    float end = goesLeft ? leftEnd : rightEnd;
    rideTo(end, std::abs(end - position().x) / speedOnShelf);
}

void ShelfFood::pressed() {
    PassingFood::pressed();
    if (!isDragged) return wobble();
    sprite->masked = face->masked = Masked::always;
    game().monkeyFigure->get<Figure>()->lookAt(this);
}

/// What the post hides cannot be touched.
void ShelfFood::frame() {
    constexpr float post = 0.25f, width = 2.2f;
    PassingFood::frame();
    float hidden = std::clamp(post - (position().x - width / 2), 0.f, width);
    auto box = get<Box>();
    box->size = {width - hidden, box->size->y};
    box->offset = {hidden / 2, 0};
}

void ShelfFood::become(int food) {
    foodIndex = food;
    sprite->picture = game().food[food];
    face->object().setLocalPosition(game().faces[food]);
}

void ShelfFood::setOrder(int order) { sprite->order = face->order = order; }

/// The monkey does not think of anything yet, but a finger is answered all the same.
void ShelfFood::wobble() {
    playClick();
    punchScale(this, {0.25f, 0.25f}, 0.5f);
}

bool ShelfFood::offer() {
    auto taker = firstUnder<Drop>([&](auto&) { return foodIndex == game().wanted; }, {1, 1});
    if (!taker) return false;
    accept();
    taker->dropComplete();
    dropIntoBasket();
    game().found();
    return true;
}

void ShelfFood::dropIntoBasket() {
    object().setParent(game().basket);
    scaleTo(this, 1.2f, 0.5f);
    move(this, aboveBasket, 0.5f).then([this] {
        setOrder(game().nextOrder++);
        scaleTo(this, 0.7f, 0.3f);
        float beside = 0.42f * static_cast<float>(game().foodCount % 3 - 1);
        move(this, inBasket + Vec2{beside, 0}, 0.3f).then([] {
            play(game().yaySound, {.overlaps = true});
            game().monkeyFigure->play("happy");
        });
    });
}

void ShelfFood::tumbleAway() {
    game().monkeyFigure->play("wrong");
    after(1, &ShelfFood::sayNo);
    PassingFood::tumbleAway(1, 0.1f);
}

/// Where its shelf ends, it is out of view again.
void ShelfFood::arrivedHome() {
    PassingFood::arrivedHome();
    sprite->masked = face->masked = Masked::inside;
}

void ShelfFood::sayNo() { play(game().noSound, {.overlaps = true}); }

/// The shelves are full from the start.
void ShelfFiller::started() {
    for (int earlier = 4; earlier > 0; earlier--) putOnShelves(static_cast<float>(earlier) * interval * speedOnShelf);
    run(fill());
}

Routine ShelfFiller::fill() {
    for (;;) {
        putOnShelves(0);
        co_await seconds(interval);
    }
}

void ShelfFiller::putOnShelves(float alreadyGone) {
    for (int shelf = 0; shelf < static_cast<int>(starts.size()); shelf++) {
        bool isWanted = ++count % 7 == 0 && game().wanted >= 0, goesLeft = shelf == 1;
        auto one = copyAt(food, starts[shelf] + Vec2{goesLeft ? -alreadyGone : alreadyGone, 0}, this)->get<ShelfFood>();
        one->become(isWanted ? game().wanted : randomInt(0, static_cast<int>(game().food.size())));
        one->goesLeft = goesLeft;
    }
}

// ---- The monkey

void MovingShelvesGame::started() {
    beginGame();
    run(arrive());
}

Routine MovingShelvesGame::arrive() {
    InputLock::Hold still(GameManager::instance->worldLock);
    monkeyFigure->play("walk");
    co_await moveLocal(monkey, {-4, monkey->localPosition().y}, 2.8f);
    monkeyFigure->play("idle");
    co_await think();
}

Routine MovingShelvesGame::think() {
    if (thoughtFood) {
        co_await seconds(1);
        thoughtFood->destroy();
        bubble->hide();
        tick->hide();
    }
    co_await seconds(0.4f);
    bubble->show();
    wanted = randomInt(0, static_cast<int>(food.size()));
    thoughtFood = copy(thoughtFoodTemplate, bubble);
    thoughtFood->get<Sprite>()->picture = food[wanted];
    thoughtFood->child(0)->setLocalPosition(faces[wanted]);
}

HelpingHand::Move MovingShelvesGame::wantedFood() const {
    for (auto& one : findAll<ShelfFood>())
        if (one->foodIndex == wanted && std::abs(one->position().x - 3.2f) < 1.6f) return {one, basket->child("Inside")};
    return {};
}

void MovingShelvesGame::found() {
    isTutorialComplete = true;
    hideHint();
    monkeyFigure->get<Figure>()->lookAround();
    monkeyFigure->play("right");
    wanted = -1;
    foodCount++;
    tick->show();
    if (foodCount < enough) {
        run(think());
    } else {
        still.emplace(GameManager::instance->worldLock);
        run(celebrate());
    }
}

Routine MovingShelvesGame::celebrate() {
    JoinsIn::call();
    co_await seconds(1);
    bubble->hide();
    tick->hide();
    play(cheerSound, {.overlaps = true});
    gameOver({monkey}, walkHome());
}

/// With its full basket.
Routine MovingShelvesGame::walkHome() {
    constexpr float away = -16, hop = 0.35f;
    after(hop / 2, [this] { monkey->setLocalScale({-1, 1}); });
    co_await jump(monkey, monkey->position(), 0.6f, 1, hop);
    monkeyFigure->play("walk");
    co_await moveLocal(monkey, {away, monkey->localPosition().y}, 3).ease(Ease::quadIn);
}

}  // namespace moving_shelves
