#include "rewards/pizza_making/kitchen.h"

#include "core/game_manager/game_manager.h"
#include "engine/figure.h"
#include "engine/touch.h"
#include "rewards/pizza_making/pizza_making.h"

namespace pizza_making {

namespace {
auto& game() { return *SceneManagerPizzaMaking::instance; }
constexpr Vec2 above{0, 10}, below{0, -10}, toTheLeft{-14, 0}, toTheRight{14, 0};
}  // namespace

// ---- The dough

void Rolling_pin_drag::rolled(int strokes) {
    constexpr float growth = 0.01f, turn = 1.5f, paling = 0.015f;
    if (!canDrag) return;
    float size = flat_doe->localScale().x;
    if (size >= 1) {
        canDrag = false;
        stop();
        return game().OnPhase1Complete();
    }
    play(sound);
    face->play("giggle");
    auto times = static_cast<float>(strokes);
    flat_doe->setLocalScale(std::min(1.f, size + growth * times));
    flat_doe->setLocalTurn(flat_doe->localTurn() + turn * times);
    face->object().setTurn(0);
    flat_doe_shadow->colour.a = std::max(0.f, flat_doe_shadow->colour.a - paling * times);
}

void Rolling_pin_drag::rest() { hush(sound); }

Routine SceneManagerPizzaMaking::AppearPhase1() {
    showStep(0);
    co_await seconds(0.8f);
    co_await slideIn(flat_plane, toTheLeft);
    co_await slideIn(flat_doe, above);
    co_await slideIn(rolling_pin, below);
    rolling_pin->get<Box>()->setOn(true);
    ask(rolling_pin, flat_doe);
}

/// The baker tosses the dough, and it comes down as the base of a pizza.
Routine SceneManagerPizzaMaking::RemovePhase1() {
    ask();
    rolling_pin->get<Box>()->setOn(false);
    slideOut(rolling_pin, below);
    baker->play("happy");
    turnBy(flat_doe, 360, 0.7f);
    co_await slideOut(flat_doe, above);
    co_await slideOut(flat_plane, toTheLeft);
    run(AppearPhase2());
}

// ---- The sauce

void OnSauseCupTap::tapped() {
    if (!game().canTapOnCup) return;
    SoundManager::instance->PlayButtonSound();
    tick->show();
    game().OnCupTap(this);
}

Routine SceneManagerPizzaMaking::AppearPhase2() {
    showStep(1);
    co_await slideIn(flat_plane2, toTheRight);
    co_await slideIn(pizza, above);
    co_await slideIn(sause_board, toTheLeft);
    canTapOnCup = true;
    ask(sause_board->getBelow<OnSauseCupTap>());
}

void SceneManagerPizzaMaking::OnCupTap(Ref<OnSauseCupTap> cup) {
    canTapOnCup = false;
    ask();
    run(pour(cup));
}

Routine SceneManagerPizzaMaking::pour(Ref<OnSauseCupTap> cup) {
    for (auto& part : spoon->spoonColorSprites) part->colour = cup->sauce;
    co_await slideIn(spoon, toTheRight);
    spoon->get<Animator>()->play("sauce pouring");
    play(saucePouring);
    co_await seconds(0.5f);
    pizza->pizza_sauce_white->colour = cup->sauce.faded(0);
    pizza->sauce_splash->colour = cup->sauce;
    pizza->sauce_splash->show();
    pizza->sauce_splash->object().setLocalScale(0);
    co_await scaleTo(pizza->sauce_splash, 1, 1);
    spoon->get<Collider>()->setOn(true);
    spoon->AnimateSpoon();
    ask(spoon, pizza);
}

/// Invites to take it.
void Spoon::AnimateSpoon() { run(wiggle()); }

Routine Spoon::wiggle() {
    while (true) {
        co_await seconds(0.5f);
        play(spoonSound);
        co_await shakeTurn(this, 10, 0.64f);
    }
}

void Spoon::pressed() {
    if (!candrag) return;
    stopRoutines();
    play(rubSound, {.loops = true});
    prevMousePos = touchingFinger().position();
    if (std::exchange(isFirstTime, false)) game().OnSpoonTap();
}

void Spoon::dragged() {
    constexpr float stroke = 0.2f;
    if (!candrag) return;
    Vec2 finger = touchingFinger().position();
    setPosition(finger);
    int strokes = static_cast<int>(distance(finger, prevMousePos) / stroke);
    if (!strokes) return;
    prevMousePos = finger;
    if (game().pizza->get<Collider>()->holds(finger)) game().pizza->spread(strokes);
}

void Spoon::released() {
    hush(rubSound);
    if (candrag) AnimateSpoon();
}

void SceneManagerPizzaMaking::OnSpoonTap() { slideOut(sause_board, toTheLeft); }

/// The sauce grows out of its splash, and covers better and better.
void Pizza::spread(int strokes) {
    constexpr float each = 0.01f, least = 0.5f;
    full = std::min(1.f, full + each * static_cast<float>(strokes));
    pizza_sauce_white->colour.a = full;
    pizza_sauce_white->object().setLocalScale(mix(least, 1, full));
    if (full < 1) return;
    game().spoon->candrag = false;
    game().spoon->released();
    game().OnSauseFillComplete();
}

// ---- What lies on it

void Pizza::putOn(Ref<Object> ToppingLayer) {
    auto ground = get<ToppingGround>();
    for (auto& piece : ground->holder->allBelow<Topping>()) piece->get<Collider>()->setOn(false);
    ground->holder = ToppingLayer;
}

void Pizza::tapped() {
    if (touchingFinger().hasStayed && !GameManager::instance->disableClickOnScreen) put(touchingFinger().position());
}

void Pizza::put(Vec2 place) {
    if (game().canCreateToppings) game().newTopping(place)->letGo();
}

Tween Pizza::leap(Vec2 to, float height, float seconds) {
    pizza_Shadow->show();
    pizza_Shadow->setLocalScale(1);
    scaleTo(pizza_Shadow, 1.3f, seconds / 2).then([this, seconds] { scaleTo(pizza_Shadow, 1.05f, seconds / 2); });
    return jump(this, to, height, 1, seconds).then([this] { pizza_Shadow->hide(); });
}

void ToppinSelect::chosen() {
    if (game().canSelectToppings) game().select(this);
}

/// A finger that leaves the panel sideways pulls a piece out of it.
void ToppinSelect::dragged() {
    if (!isWon || !game().canSelectToppings || touchingFinger().hasStayed) return;
    if (!pulled) {
        game().select(this);
        pulled = game().newTopping(touchingFinger().position());
    }
    pulled->follow(touchingFinger().position());
}

void ToppinSelect::released() {
    if (!pulled) return Gift::released();
    pulled->letGo();
    pulled = nullptr;
}

void SceneManagerPizzaMaking::select(Ref<ToppinSelect> box) {
    if (selectedTopping != box) SoundManager::instance->PlayButtonSound();
    if (selectedTopping) selectedTopping->tick->hide();
    selectedTopping = box;
    box->tick->show();
    canCreateToppings = true;
    if (box->isItCheeseBox) cheese_melt->picture = meltPizzaImages.at(box->id);
    if (toppingsPutCount == 0) ask(pizza);
}

Ref<ToppingsPizza> SceneManagerPizzaMaking::newTopping(Vec2 at) {
    constexpr float length = 1.1f, cheeseLength = 1.6f;
    auto piece = copyAt(toppingsPrefab, at)->get<ToppingsPizza>();
    Picture picture = selectedTopping->picture();
    piece->get<Sprite>()->picture = picture;
    piece->stuckSize = scaleFor(picture, selectedTopping->isItCheeseBox ? cheeseLength : length);
    piece->object().setLocalScale(piece->stuckSize);
    piece->object().setLocalTurn(randomFloat(-30, 30));
    baker->get<Figure>()->lookAt(piece);
    return piece;
}

/// What falls beside the pizza later on has counted all the same.
void SceneManagerPizzaMaking::countTopping() {
    play(putSound, {.overlaps = true});
    auto& next = resetCheese ? nextButton1 : nextButton2;
    if (++toppingsPutCount == 1) resetbtn1->show();
    if (toppingsPutCount < (resetCheese ? maxCheesPutCount : maxToppingPutCount)) return;
    next->show();
    ask(next);
    help->takeTime();
}

void ToppingsPizza::letGo() {
    Topping::letGo();
    if (isDropped && !std::exchange(isCounted, true)) game().countTopping();
}

/// A tap on a piece puts the next one on top of it.
void ToppingsPizza::released() {
    bool wasTapped = touchingFinger().hasStayed && !isTouchLost();
    Topping::released();
    if (wasTapped && isDropped) game().pizza->put(touchingFinger().position());
}

Routine SceneManagerPizzaMaking::AppearPhase3() {
    ask();
    co_await slideOut(spoon, toTheRight);
    PizzaAndPlane->setParent(phases.at(2));
    showStep(2);
    cheeseList->fill(cheeses, static_cast<int>(cheeses.size()));
    scaleTo(PizzaAndPlane, 1.2f, 1);
    moveBy(PizzaAndPlane, {-7, 0}, 1);
    co_await seconds(0.5f);
    co_await slideIn(cheesePanel, toTheRight);
    canSelectToppings = true;
    ask(cheeseList->gifts.at(0));
}

/// The stage ends at once: what is tapped while the panel leaves counts for none.
void SceneManagerPizzaMaking::OnCheesePutComplete() {
    nextButton1->hide();
    resetbtn1->hide();
    baker->play("happy");
    ask();
    canSelectToppings = canCreateToppings = resetCheese = false;
    toppingsPutCount = 0;
    pizza->putOn(pizza->toppingParent);
    run(AppearToppingPanel());
}

Routine SceneManagerPizzaMaking::AppearToppingPanel() {
    toppingPanel->show();
    toppingList->fill(allGifts()->toppingSprites, GameManager::instance->gameData.avalableToppinsCount);
    toppingPanel->hide();
    co_await slideOut(cheesePanel, toTheRight);
    co_await slideIn(toppingPanel, toTheRight);
    canSelectToppings = true;
    co_await toppingList->present(hasNewTopping);
    if (!canCreateToppings) ask(toppingList->gifts.at(hasNewTopping ? toppingList->wonCount() - 1 : 0));
}

void SceneManagerPizzaMaking::OnPizzaResetButtonClick() {
    resetbtn1->hide();
    (resetCheese ? nextButton1 : nextButton2)->hide();
    toppingsPutCount = 0;
    SoundManager::instance->PlayButtonSound();
    for (auto& piece : pizza->get<ToppingGround>()->holder->allBelow<ToppingsPizza>()) piece->fall();
    ask(pizza);
}

void SceneManagerPizzaMaking::OnToppingsPutComplete() {
    nextButton2->hide();
    resetbtn1->hide();
    baker->play("happy");
    ask();
    canSelectToppings = canCreateToppings = false;
    for (auto& one : pizza->object().allBelow<Collider>()) one->setOn(false);
    run(AppearPhase4());
}

}  // namespace pizza_making
