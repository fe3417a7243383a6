#include "rewards/pizza_making/pizza_making.h"

#include "core/ads/ad_manager.h"
#include "core/game_frame/closing_circle.h"
#include "core/game_manager/game_manager.h"
#include "engine/camera.h"
#include "engine/figure.h"

namespace pizza_making {

void PizzaOrder::answer() {
    SoundManager::instance->playButtonSound();
    get<Collider>()->setOn(false);
    game().transitGameToPizzaMakingPart();
}

void ShopProp::answer() {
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
    guestExitPlace = guest->position();
    book->readyStickerPanel();
    help->next = [this]() -> HelpingHand::Move {
        if (book->isOpen()) return {book->stickerToTake(), {}};
        return GameManager::instance->worldLock ? HelpingHand::Move{} : asked;
    };
    ask(pizzaFull);
    after(0.2f, [this] {
        play(greeting);
        shopBaker->play("wave");
    });
}

void PizzaMakingGame::ask(Ref<Object> thing, Ref<Object> goal) {
    asked = {thing, goal};
    help->hurry();
}

void PizzaMakingGame::transitGameToPizzaMakingPart() {
    ask();
    run(orderPizza());
}

Routine PizzaMakingGame::orderPizza() {
    auto circle = transitCircle->get<ClosingCircle>();
    co_await circle->close(0.6f);
    pizzaShopPart->hide();
    pizzaMakingPart->show();
    run(appearPhase1());
    co_await circle->open(0.6f);
}

// ---- From step to step

void PizzaMakingGame::showStep(int step) {
    phases.at(step)->show();
    if (step > 0) phases.at(step - 1)->hide();
}

Tween PizzaMakingGame::slideIn(Ref<Object> thing, Vec2 from) {
    thing->show();
    Vec2 home = thing->localPosition();
    thing->setLocalPosition(home + from);
    randomAppearSoundPlay();
    return moveLocal(thing, home, 0.8f).ease(Ease::backOut);
}

Tween PizzaMakingGame::slideOut(Ref<Object> thing, Vec2 by) {
    Vec2 home = thing->localPosition();
    randomAppearSoundPlay();
    return moveLocal(thing, home + by, 0.7f).ease(Ease::quadIn).then([thing, home] {
        thing->hide();
        thing->setLocalPosition(home);
    });
}

Tween PizzaMakingGame::goOnTo(float x, float seconds) {
    constexpr float besideTheStep = 4.8f;
    baker->play("run");
    Vec2 place{x + besideTheStep, baker->position().y};
    move(baker, place, seconds).ease(Ease::quadInOut).then([this] { baker->play("idle"); });
    return move(mainCamera(), {x, 0}, seconds).ease(Ease::quadInOut);
}

// ---- The guest takes the box

void PizzaMakingGame::onNextButtonPhase6Tap() {
    ask();
    nextButtonPhase6->hide();
    selectedSticker = {};
    GameManager::instance->worldLock = true;
    run(deliver());
}

Routine PizzaMakingGame::deliver() {
    co_await slideOut(stickerBookButton, {-8, 0});
    auto circle = transitCircle->get<ClosingCircle>();
    transitCircle->setPosition(mainCamera()->position());
    co_await circle->close(0.6f);
    pizzaBox->object().setParent(pizzaShopPart);
    pizzaBox->setPosition(pizzaBoxModifiedTransform->position());
    pizzaBox->object().setLocalTurn(pizzaBoxModifiedTransform->localTurn());
    pizzaBox->object().setLocalScale(pizzaBoxModifiedTransform->localScale());
    pizzaMakingPart->hide();
    pizzaFull->hide();
    pizzaShopPart->show();
    mainCamera()->setPosition({});
    transitCircle->setPosition({});
    co_await circle->open(0.6f);

    play(greeting);
    guest->play("bunny walk no hand");
    showWhole(guess->child(1)->getBelow<Sprite>(), selectedTopping->picture(), 1.3f);
    guess->get<Animator>()->play("appear");
    guess->show();
    co_await move(guest, guestMovePlace->position(), 1).ease(Ease::linear);
    guess->hide();
    guest->play("bunny idle no hand");
    co_await jump(pizzaBox, pizzaToHandTransform->position(), 1, 1, 0.7f);
    pizzaBox->object().setParent(guestPizzaHand);
    guest->play("happy with pizza anim");
    run(removeGuest());
}

Routine PizzaMakingGame::removeGuest() {
    play(happySound);
    copyAt(objectTemplate("core/effects/hearts"), guest->position() + Vec2{0, 3.5f});
    constexpr int bites = 3;
    for (int i = 0; i < bites; i++) {
        auto slice = copyAt(bite, pizzaBox->position() + Vec2{0, 0.4f});
        showWhole(slice->child(0)->get<Sprite>(), selectedTopping->picture(), 0.6f);
        co_await jump(slice, guest->get<Figure>()->point("mouth"), 0.9f, 1, 0.45f);
        slice->destroy();
        guest->play("eat");
        play(AudioClip("munch"), {.overlaps = true});
        co_await seconds(0.3f);
    }
    turnGuest();
    guest->play("bunny pizza walk");
    co_await move(guest, guestExitPlace, 1.6f).ease(Ease::linear);
    guest->play("happy with pizza anim");
    int sheet = book->checkAvailableSticker();
    if (sheet >= 0) {
        Picture sticker = book->win(sheet);
        co_await showStickerCollectPanel(sticker);
    }
    co_await seconds(0.5f);
    co_await transitCircle->get<ClosingCircle>()->close(1);
    GameManager::instance->goToScene(object().scene().name, false);
}

/// He walks off the other way; what he holds is not mirrored.
void PizzaMakingGame::turnGuest() {
    pizzaBox->object().setParent(pizzaShopPart);
    guest->object().setLocalScale(guest->object().localScale() * Vec2{-1, 1});
    pizzaBox->object().setParent(guestPizzaHand);
}

Routine PizzaMakingGame::showStickerCollectPanel(Picture sticker) {
    play(panelOnSound);
    showWhole(stickerObjectImage, sticker, 3.4f);
    stickerCollectPanel->show();
    co_await seconds(1.4f);
    randomAppearSoundPlay();
    Vec2 size = stickerObjectImage->object().localScale();
    scaleTo(stickerObjectImage, size * 0.3f, 0.6f);
    co_await move(stickerObjectImage, stickerObjectMovePlace->position(), 0.6f);
    stickerCollectPanel->hide();
    stickerObjectMovePlace->getBelow<Animator>()->play("calender");
}

}  // namespace pizza_making
