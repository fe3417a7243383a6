#include "rewards/pizza_making/kitchen.h"

#include "core/drag/beside_buttons.h"
#include "core/game_manager/game_manager.h"
#include "core/scene_components/screen.h"
#include "engine/figure.h"
#include "engine/touch.h"
#include "rewards/pizza_making/pizza_making.h"

namespace pizza_making {

// From the middle to where nobody sees them
constexpr Vec2 above{0, 10}, below{0, -10}, toTheLeft{-14, 0}, toTheRight{14, 0};

// ---- The dough

void DoughRoller::rolled(int strokes) {
    constexpr float growth = 0.01f, turn = 1.5f, paling = 0.015f;
    if (!canDrag) return;
    float size = dough->localScale().x;
    if (size >= 1) {
        canDrag = false;
        stop();
        return game().doughRolled();
    }
    play(sound);
    face->play("giggle");
    auto times = static_cast<float>(strokes);
    dough->setLocalScale(std::min(1.f, size + growth * times));
    dough->setLocalTurn(dough->localTurn() + turn * times);
    face->object().setTurn(0);
    doughShadow->colour.a = std::max(0.f, doughShadow->colour.a - paling * times);
}

void DoughRoller::rest() {
    hush(sound);
    play(AudioClip("drop"));
}

Routine PizzaMakingGame::bringDough() {
    showStep(0);
    co_await seconds(0.4f);
    slideIn(slab, toTheLeft);
    co_await seconds(0.4f);
    slideIn(dough, above);
    co_await seconds(0.4f);
    co_await slideIn(rollingPin, below);
    rollingPin->get<Box>()->setOn(true);
    ask(rollingPin, dough);
}

/// The baker tosses the dough, and it comes down as the base of a pizza.
Routine PizzaMakingGame::tossDough() {
    ask();
    rollingPin->get<Box>()->setOn(false);
    slideOut(rollingPin, below);
    baker->play("happy");
    turnBy(dough, 360, 0.7f);
    slideOut(dough, above);
    co_await seconds(0.3f);
    co_await slideOut(slab, toTheLeft);
    run(bringSauce());
}

// ---- The sauce

void SauceCup::tapped() {
    if (!game().canPour) return;
    playClick();
    tick->show();
    game().pourFrom(this);
}

Routine PizzaMakingGame::bringSauce() {
    showStep(1);
    slideIn(peel, toTheRight);
    co_await seconds(0.4f);
    slideIn(pizza, above);
    co_await seconds(0.2f);
    co_await slideIn(sauceBoard, toTheLeft);
    canPour = true;
    ask(sauceBoard->getBelow<SauceCup>());
}

void PizzaMakingGame::pourFrom(Ref<SauceCup> cup) {
    canPour = false;
    ask();
    run(pour(cup));
}

Routine PizzaMakingGame::pour(Ref<SauceCup> cup) {
    for (auto& part : spoon->sauceParts) part->colour = cup->sauce;
    co_await slideIn(spoon, toTheRight);
    spoon->get<Animator>()->play("pour");
    play(saucePouring);
    co_await seconds(0.5f);
    pizza->sauce->colour = cup->sauce.faded(0);
    pizza->sauceSplash->colour = cup->sauce;
    pizza->sauceSplash->show();
    pizza->sauceSplash->object().setLocalScale(0);
    co_await scaleTo(pizza->sauceSplash, 1, 1);
    spoon->get<Collider>()->setOn(true);
    spoon->invite();
    ask(spoon, pizza);
}

/// On a folded screen it may lie beyond its side.
void Spoon::started() {
    onNewShape.listen(this, [this] {
        if (!canDrag || !get<Collider>()->isOn()) return;
        motion::finishAll(this);
        setPosition(position() + wayIntoReach(*get<Collider>()));
    });
}

/// Invites to take it.
void Spoon::invite() { run(wiggle()); }

Routine Spoon::wiggle() {
    while (true) {
        co_await seconds(0.5f);
        play(spoonSound);
        co_await shakeTurn(this, 10, 0.64f);
    }
}

void Spoon::pressed() {
    if (!canDrag) return;
    stopRoutines();
    motion::stopAll(this);
    play(rubSound, {.loops = true});
    last = touchingFinger().position();
    if (std::exchange(isFirstTime, false)) game().spoonTaken();
}

void Spoon::dragged() {
    constexpr float stroke = 0.2f;
    if (!canDrag) return;
    Vec2 finger = touchingFinger().position();
    setPosition(finger);
    int strokes = static_cast<int>(distance(finger, last) / stroke);
    if (!strokes) return;
    last = finger;
    if (game().pizza->get<Collider>()->holds(finger)) game().pizza->spread(strokes);
}

void Spoon::released() {
    hush(rubSound);
    if (!canDrag) return;
    play(AudioClip("drop"));
    moveBy(this, wayIntoReach(*get<Collider>()), 0.2f);
    invite();
}

void PizzaMakingGame::spoonTaken() { slideOut(sauceBoard, toTheLeft); }

/// The sauce grows out of its splash, and covers better and better.
void Pizza::spread(int strokes) {
    constexpr float each = 0.01f, least = 0.5f;
    full = std::min(1.f, full + each * static_cast<float>(strokes));
    sauce->colour.a = full;
    sauce->object().setLocalScale(mix(least, 1, full));
    if (full < 1) return;
    game().spoon->canDrag = false;
    game().spoon->released();
    game().sauceSpread();
}

// ---- What lies on it

void Pizza::putOn(Ref<Object> layer) {
    auto ground = get<ToppingGround>();
    for (auto& piece : ground->holder->allBelow<Topping>()) piece->get<Collider>()->setOn(false);
    ground->holder = layer;
}

void Pizza::tapped() {
    if (touchingFinger().hasStayed) put(touchingFinger().position());
}

void Pizza::put(Vec2 place) {
    if (game().canPut) game().newTopping(place)->letGo();
}

Tween Pizza::leap(Vec2 to, float height, float seconds) {
    shadow->show();
    shadow->setLocalScale(1);
    scaleTo(shadow, 1.3f, seconds / 2).then([this, seconds] { scaleTo(shadow, 1.05f, seconds / 2); });
    return jump(this, to, height, 1, seconds).then([this] { shadow->hide(); });
}

void ToppingChoice::chosen() {
    if (game().canChooseTopping) game().select(this);
}

/// A finger that leaves the panel sideways pulls a piece out of it.
void ToppingChoice::dragged() {
    if (!isWon || !game().canChooseTopping || touchingFinger().hasStayed) return;
    if (!pulled) {
        game().select(this);
        pulled = game().newTopping(touchingFinger().position());
    }
    pulled->follow(touchingFinger().position());
}

void ToppingChoice::released() {
    if (!pulled) return Gift::released();
    pulled->letGo();
    pulled = nullptr;
}

void PizzaMakingGame::select(Ref<ToppingChoice> box) {
    playClick();
    if (chosenTopping) chosenTopping->tick->hide();
    chosenTopping = box;
    box->tick->show();
    canPut = true;
    if (box->isCheese) meltedCheese->picture = meltedPictures.at(box->id);
    if (putCount == 0) ask(pizza);
}

Ref<PizzaTopping> PizzaMakingGame::newTopping(Vec2 at) {
    constexpr float length = 1.1f, cheeseLength = 1.6f;
    auto piece = copyAt(pieceTemplate, at)->get<PizzaTopping>();
    Picture picture = chosenTopping->picture();
    piece->get<Sprite>()->picture = picture;
    piece->stuckSize = scaleFor(picture, chosenTopping->isCheese ? cheeseLength : length);
    piece->object().setLocalScale(piece->stuckSize);
    if (chosenTopping->isCheese) piece->get<Circle>()->radius = std::max(picture.size().x, picture.size().y) / 2;
    piece->object().setLocalTurn(randomFloat(-30, 30));
    baker->get<Figure>()->lookAt(piece);
    return piece;
}

/// What falls beside the pizza later on has counted all the same.
void PizzaMakingGame::countTopping() {
    play(putSound, {.overlaps = true});
    auto& next = isCheeseStep ? cheeseDone : toppingsDone;
    if (++putCount == 1) resetButton->show();
    if (putCount < (isCheeseStep ? enoughCheese : enoughToppings)) return;
    next->show();
    ask(next);
    help->takeTime();
}

void PizzaTopping::letGo() {
    Topping::letGo();
    if (isDropped && !std::exchange(isCounted, true)) game().countTopping();
}

/// A tap on a piece puts the next one on top of it.
void PizzaTopping::released() {
    bool wasTapped = touchingFinger().hasStayed && !isTouchLost();
    Topping::released();
    if (wasTapped && isDropped) game().pizza->put(touchingFinger().position());
}

Routine PizzaMakingGame::bringCheese() {
    ask();
    co_await slideOut(spoon, toTheRight);
    pizzaOnPeel->setParent(steps.at(2));
    showStep(2);
    cheeseList->fill(cheeses, static_cast<int>(cheeses.size()));
    scaleTo(pizzaOnPeel, 1.2f, 1);
    moveBy(pizzaOnPeel, {-7, 0}, 1);
    co_await seconds(0.5f);
    co_await slideIn(cheesePanel, toTheRight);
    canChooseTopping = true;
    ask(cheeseList->gifts.at(0));
}

/// The stage ends at once: what is tapped while the panel leaves counts for none.
void PizzaMakingGame::finishCheese() {
    cheeseDone->hide();
    resetButton->hide();
    baker->play("happy");
    ask();
    canChooseTopping = canPut = isCheeseStep = false;
    putCount = 0;
    pizza->putOn(pizza->toppingLayer);
    run(bringToppings());
}

Routine PizzaMakingGame::bringToppings() {
    toppingPanel->show();
    toppingList->fill(allGifts()->toppingPictures, GameManager::instance->gameData.avalableToppinsCount);
    toppingPanel->hide();
    co_await slideOut(cheesePanel, toTheRight);
    co_await slideIn(toppingPanel, toTheRight);
    canChooseTopping = true;
    co_await toppingList->present(hasNewTopping);
    if (!canPut) ask(toppingList->gifts.at(hasNewTopping ? toppingList->wonCount() - 1 : 0));
}

void PizzaMakingGame::takeAllOff() {
    resetButton->hide();
    (isCheeseStep ? cheeseDone : toppingsDone)->hide();
    putCount = 0;
    playClick();
    for (auto& piece : pizza->get<ToppingGround>()->holder->allBelow<PizzaTopping>()) piece->fall();
    ask(pizza);
}

void PizzaMakingGame::finishToppings() {
    toppingsDone->hide();
    resetButton->hide();
    baker->play("happy");
    ask();
    canChooseTopping = canPut = false;
    for (auto& one : pizza->object().allBelow<Collider>()) one->setOn(false);
    run(bringToGrill());
}

}  // namespace pizza_making
