/*
 * Leads a visit from the shop to the kitchen and back, as coroutines that await one slide, jump or
 * walk after the other. A tap on the ordered pizza runs enterKitchen; handOver later runs deliver,
 * which brings the box back, lets the guest eat and loads the scene again. Both hold worldLock for
 * as long as they run. What the helping hand shows comes from asked, which ask sets, or empties
 * while the game goes on by itself.
 */
#include "rewards/pizza_making/pizza_making.h"

#include "core/ads/ad_manager.h"
#include "core/game_manager/game_manager.h"
#include "engine/camera.h"
#include "engine/figure.h"

namespace pizza_making {

void PizzaOrder::answer() {
    playClick();
    // Without its collider the pizza takes no second tap, which would run enterKitchen again while
    // the circle is still closing.
    get<Collider>()->setOn(false);
    game().startPizza();
}

void ShopProp::answer() {
    // The first tap finds true and leaves false behind, so further taps end here until
    // onAnimationEnd sets it again; a movement without that call would play only once.
    if (!std::exchange(canPlay, false)) return;
    get<Animator>()->play("play");
    play(sound, {.overlaps = true});
}

void Ticklish::pressed() {
    play(laugh);
    punchScale(this, {0.06f, -0.08f}, 0.4f);
    copyAt(objectTemplate("core/effects/hearts"), position() + Vec2{0, 3.5f});
}

// ---- The shop

void PizzaMakingGame::started() {
    hasNewTopping = beginVisit(Badge::pizza, music);
    AdManager::instance->showBanner();
    guestHome = guest->position();
    book->fill();
    help->next = [this]() -> HelpingHand::Move {
        // The book comes first because it holds worldLock itself while it is open; asked the other
        // way round, the hand would never show a sticker or the close button.
        if (book->isOpen()) return {book->canUseSticker ? book->stickerToTake() : book->closeButton};
        return GameManager::instance->worldLock ? HelpingHand::Move{} : shownMove();
    };
    ask(orderedPizza);
    after(0.2f, [this] {
        play(greeting);
        shopBaker->play("wave");
    });
}

HelpingHand::Move PizzaMakingGame::shownMove() {
    constexpr float besideTheMiddle = 1.8f;
    if (asked.thing == rollingPin) return {rollingPin, across.at(rollingPin->get<RollingPin>()->otherEnd())};
    if (asked.thing != Ref<Object>(spoon)) return asked;
    Vec2 middle = pizza->position();
    // The goal lies on the far side of the middle: with the pizza at x 0, a spoon at -0.5 is led
    // to 1.8 and one at 0.9 to -1.8, so the way is never shorter than 1.8.
    return {spoon, across.at(middle + Vec2{spoon->position().x < middle.x ? besideTheMiddle : -besideTheMiddle, 0})};
}

void PizzaMakingGame::ask(Ref<Object> thing, Ref<Object> goal) {
    asked = {thing, goal};
    help->hurry();
}

void PizzaMakingGame::startPizza() {
    ask();
    run(enterKitchen());
}

Routine PizzaMakingGame::enterKitchen() {
    InputLock::Hold still(GameManager::instance->worldLock);
    circle->setPosition(orderedPizza->position());
    co_await circle->close(0.6f);
    shop->hide();
    kitchen->show();
    run(bringDough());
    co_await circle->open(0.6f);
}

// ---- From step to step

void PizzaMakingGame::showStep(int step) {
    steps.at(step)->show();
    if (step > 0) steps.at(step - 1)->hide();
}

Tween PizzaMakingGame::slideIn(Ref<Object> thing, Vec2 from) {
    thing->show();
    // It must stand at its place when this is called: caught halfway through a slide, that spot
    // would become its home.
    Vec2 home = thing->localPosition();
    thing->setLocalPosition(home + from);
    playSlide();
    return moveLocal(thing, home, 0.8f).ease(Ease::backOut);
}

Tween PizzaMakingGame::slideOut(Ref<Object> thing, Vec2 by) {
    Vec2 home = thing->localPosition();
    playSlide();
    return moveLocal(thing, home + by, 0.7f).ease(Ease::quadIn).then([thing, home] {
        thing->hide();
        // Put back once it is out of sight, so that slideIn finds the right home next time.
        thing->setLocalPosition(home);
    });
}

Tween PizzaMakingGame::goOnTo(float x, float seconds) {
    constexpr float besideTheStep = 4.8f;
    baker->play("run");
    Vec2 place{x + besideTheStep, baker->position().y};
    // He takes the same time and ease as the camera, so its tween, the one returned, stands for
    // both; for x 10 he stops at 14.8.
    move(baker, place, seconds).ease(Ease::quadInOut).then([this] { baker->play("idle"); });
    return move(mainCamera(), {x, 0}, seconds).ease(Ease::quadInOut);
}

// ---- The guest takes the box

void PizzaMakingGame::handOver() {
    ask();
    boxDone->hide();
    chosenSticker = {};
    run(deliver());
}

Routine PizzaMakingGame::deliver() {
    InputLock::Hold still(GameManager::instance->worldLock);
    co_await slideOut(stickerBookButton, {-8, 0});
    circle->setPosition(mainCamera()->position());
    co_await circle->close(0.6f);
    pizzaBox->object().setParent(shop);
    pizzaBox->setPosition(counter->position());
    pizzaBox->object().setLocalTurn(counter->localTurn());
    pizzaBox->object().setLocalScale(counter->localScale());
    kitchen->hide();
    orderedPizza->hide();
    shop->show();
    mainCamera()->setPosition({});
    circle->setPosition({});
    co_await circle->open(0.6f);

    play(greeting);
    guest->play("walk");
    showWhole(guess->child(1)->getBelow<Sprite>(), toppingOnPizza(), 1.3f);
    guess->get<Animator>()->play("appear");
    guess->show();
    co_await move(guest, guestPlace->position(), 1).ease(Ease::linear);
    guess->hide();
    guest->play("idle");
    co_await jump(pizzaBox, handOverPlace->position(), 1, 1, 0.7f);
    pizzaBox->object().setParent(guestHands);
    guest->play("dance_with_box");
    // Awaited rather than run, so that the lock stays held until the scene changes.
    co_await eatAndLeave();
}

/// Not what was only looked at.
Picture PizzaMakingGame::toppingOnPizza() const {
    auto piece = pizza->toppingLayer->getBelow<PizzaTopping>(true);
    return piece ? piece->get<Sprite>()->picture : chosenTopping->picture();
}

Routine PizzaMakingGame::eatAndLeave() {
    play(happySound);
    copyAt(objectTemplate("core/effects/hearts"), guest->position() + Vec2{2.2f, 2});  // beside the box on its head
    constexpr int bites = 3;
    for (int i = 0; i < bites; i++) {
        auto slice = copyAt(bite, pizzaBox->position() + Vec2{0, 0.4f});
        showWhole(slice->child(0)->get<Sprite>(), toppingOnPizza(), 0.6f);
        co_await jump(slice, guest->get<Figure>()->point("mouth"), 0.9f, 1, 0.45f);
        slice->destroy();
        guest->play("eat");
        play(AudioClip("munch"), {.overlaps = true});
        co_await seconds(0.3f);
    }
    turnGuest();
    guest->play("carry_walk");
    co_await move(guest, guestHome, 1.6f).ease(Ease::linear);
    guest->play("dance_with_box");
    int sheet = book->nextSheet();
    if (sheet >= 0) {
        // win saves the sticker before it is shown, so leaving during the show does not lose it.
        Picture sticker = book->win(sheet);
        co_await showPrize(sticker);
    }
    co_await seconds(0.5f);
    circle->setPosition(guest->get<Figure>()->point("mouth"));
    co_await circle->close(1);
    GameManager::instance->goToScene(object().scene().name);
}

/// He walks off the other way; what he holds is not mirrored.
void PizzaMakingGame::turnGuest() {
    // Out of his hands while his x scale changes sign, or the box would be mirrored with him.
    pizzaBox->object().setParent(shop);
    guest->object().setLocalScale(guest->object().localScale() * Vec2{-1, 1});
    pizzaBox->object().setParent(guestHands);
}

Routine PizzaMakingGame::showPrize(Picture sticker) {
    play(prizeSound);
    showWhole(prize, sticker, 3.4f);
    prizePanel->show();
    co_await seconds(1.4f);
    playSlide();
    Vec2 size = prize->object().localScale();
    // Not awaited, so it shrinks during the flight, which takes the same 0.6 seconds.
    scaleTo(prize, size * 0.3f, 0.6f);
    co_await move(prize, album->position(), 0.6f);
    prizePanel->hide();
    album->getBelow<Animator>()->play("calender");
}

}  // namespace pizza_making
