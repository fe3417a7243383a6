#include "rewards/pizza_making/box.h"

#include "core/game_manager/game_manager.h"
#include "engine/touch.h"
#include "rewards/pizza_making/pizza_making.h"

namespace pizza_making {

constexpr float grillX = 24, tableX = 48;
// From beside the box to where nobody sees them
constexpr Vec2 offTable{0, -8}, offLeft{-8, 0}, offRight{8, 0};

// ---- The grill

Routine PizzaMakingGame::appearPhase4() {
    scaleTo(pizzaAndPlane, 1, 0.5f);
    co_await slideOut(toppingPanel, {14, 0});
    pizzaAndPlane->setParent(phases.at(3));
    showStep(3);
    pizza->object().setParent(phases.at(3));
    goOnTo(grillX, 1.8f);
    scaleTo(pizza, 0.7f, 0.6f);
    co_await pizza->leap({grillX - 6, 1}, 2, 1.2f);
    co_await move(pizza, {grillX, 1}, 0.3f);
    grill->canCook = true;
    ask(grill->grillPlayButton);
}

void GrillSwitch::tapped() {
    SoundManager::instance->playButtonSound();
    game().grill->onCookOffOnButtonTap();
}

/// A second tap takes the pizza out early, but not one that came with the first.
void Grill::onCookOffOnButtonTap() {
    constexpr double doubleTap = 1;
    if (!canCook || isCookingFinished) return;
    if (!isCookingStarted) return startCookingPizza();
    if (gameSeconds() - begin > doubleTap) stopCookingPizza();
}

void Grill::startCookingPizza() {
    isCookingStarted = true;
    begin = gameSeconds();
    game().ask();
    grillPlayButton->picture = grillButtonPictures.at(1);
    play(grillSound, {.loops = true});
    get<Animator>()->play("hot");
    glasses->play("on");
    browning.push_back(number(0, 1, maxCookTime, [this](float share) { progressMask->fill = share; }));
    cooking = run(cookPizza());
}

/// Each stage takes half of the time that is left, the last one all of it.
Routine Grill::cookPizza() {
    for (size_t i = 0; i < stages.size(); i++) {
        float time = maxCookTime * (i == 0 ? 0.5f : 0.25f);
        for (auto& layer : stages[i].layers) browning.push_back(fade(layer, 1, time));
        co_await seconds(time);
    }
    finish();
}

void Grill::stopCookingPizza() {
    cooking.stop();
    for (auto& tween : browning) tween.stop();
    finish();
}

void Grill::finish() {
    isCookingFinished = true;
    hush(grillSound);
    get<Animator>()->play("cold");
    glasses->play("off");
    grillPlayButton->picture = grillButtonPictures.at(0);
    game().onPizzaReady();
}

// ---- Into the box

Routine PizzaMakingGame::appearPhase5() {
    pizza->object().setParent(phases.at(4), true);
    phases.at(4)->show();
    co_await move(pizza, {grillX + 6, 1}, 0.7f);
    goOnTo(tableX, 2);
    auto leap = pizza->leap({tableX - 5, 1}, 2, 1.4f);
    co_await seconds(0.7f);
    slideIn(pizzaBox, offTable);
    co_await leap;
    phases.at(3)->hide();
    play(arrival, {.overlaps = true});
    constexpr float sizeInTheBox = 0.92f;
    scaleTo(pizza, sizeInTheBox, 0.8f);
    co_await pizza->leap(pizzaMovePlace->position(), 1.5f, 0.8f);
    pizza->object().setParent(pizzaBox);
    co_await slideIn(sachetsBar, offLeft);
    canTapOnSachets = true;
    ask(sachetsBar);
}

void SachetsTap::tapped() { game().onSachetsBarTap(touchingFinger().position()); }

void PizzaMakingGame::onSachetsBarTap(Vec2 finger) {
    if (!std::exchange(canTapOnSachets, false)) return;
    SoundManager::instance->playButtonSound();
    ask();
    run(packSachet(finger));
}

Routine PizzaMakingGame::packSachet(Vec2 from) {
    auto sachet = copyAt(sachets, from, phases.at(4));
    play(arrival, {.overlaps = true});
    slideOut(sachetsBar, offLeft);
    scaleTo(sachet, 0.65f, 0.7f);
    co_await jump(sachet, sachetsMovePlace->position(), 1.5f, 1, 1);
    sachet->setParent(pizzaBox);
    pizzaBox->get<Box>()->setOn(true);
    ask(pizzaBox);
}

void PizzaBox::tapped() {
    if (!std::exchange(isPizzaPacketOff, true)) {
        SoundManager::instance->playButtonSound();
        return game().appearStickyTape();
    }
    if (!game().book->isOpen() && game().selectedSticker) return game().makeSticker(touchingFinger().position());
    punchScale(this, {0.06f, -0.08f}, 0.4f);
    play(AudioClip("giggle"));
}

void PizzaMakingGame::appearStickyTape() {
    play(arrival, {.overlaps = true});
    ask();
    slideIn(pizzaBoxStickyTape, offRight).then([this] {
        pizzaBoxStickyTape->get<Collider>()->setOn(true);
        ask(pizzaBoxStickyTape);
    });
}

void StickyTapeTap::tapped() {
    SoundManager::instance->playButtonSound();
    get<Collider>()->setOn(false);
    game().pizzaPackOffAnimPlay();
}

/// The pizza does not want to, and giggles when it is tapped.
Routine PizzaMakingGame::closeBox() {
    ask();
    auto lid = pizzaBox->get<Animator>();
    lid->play("close");
    play(stickyTapeSound, {.delay = 2.9f});  // when the tape goes over it
    co_await seconds(lid->length());
    pizza->hide();
    baker->play("clap");
    co_await slideOut(pizzaBoxStickyTape, offRight);
    pizzaBox->object().setParent(phases.at(5));
    run(appearPhase6());
}

// ---- The stamp

Routine PizzaMakingGame::appearPhase6() {
    showStep(5);
    play(arrival, {.overlaps = true});
    co_await slideIn(stamp, offRight);
    canTapOnStamp = true;
    ask(stamp);
}

void PizzaMakingGame::onStampButtonTap() {
    if (!std::exchange(canTapOnStamp, false)) return;
    canSelectSticker = false;
    ask();
    slideIn(stampLine, offTable).then([this] {
        canSelectStamps = true;
        canSelectSticker = isStickerPanelAppeared;
        ask(stampLine->getBelow<StampChoice>());
    });
}

void StampChoice::tapped() { game().onStampSelect(&object()); }

void PizzaMakingGame::onStampSelect(Ref<Object> image) {
    if (!std::exchange(canSelectStamps, false)) return;
    SoundManager::instance->playButtonSound();
    canSelectSticker = false;
    if (selectedStampImage) selectedStampImage->get<Sprite>()->colour.a = 1;
    selectedStampImage = image;
    image->get<Sprite>()->colour.a = 0.6f;
    ask();
    run(doStampAnimation());
}

Routine PizzaMakingGame::doStampAnimation() {
    co_await slideOut(stampLine, offTable);
    Vec2 home = stamp->position();
    randomAppearSoundPlay();
    co_await jump(stamp, stampSprite->position(), 2, 1, 0.7f);
    stampSprite->picture = selectedStampImage->get<Sprite>()->picture;
    stampSprite->show();
    play(stamping);
    punchScale(pizzaBox, {0.05f, -0.05f}, 0.4f);
    auto back = jump(stamp, home, 2, 1, 0.7f);
    if (!std::exchange(isStickerPanelAppeared, true)) co_await slideIn(stickerBookButton, offLeft);
    co_await back;
    canTapOnStamp = true;
    canSelectSticker = true;
    ask(stickerBookButton);
}

// ---- Stickers on the box

void PizzaMakingGame::onStickerButtonTap(const Picture& picture) {
    if (!canSelectSticker) return;
    selectedSticker = picture;
    if (!std::exchange(isStampPanelDisappeared, true)) run(disappearStampFunctionality());
    ask(pizzaBox);
}

Routine PizzaMakingGame::disappearStampFunctionality() {
    canSelectStamps = canTapOnStamp = false;
    if (stampLine->isShown()) co_await slideOut(stampLine, offTable);
    co_await slideOut(stamp, offRight);
}

void PizzaMakingGame::makeSticker(Vec2 pos) {
    constexpr float length = 1.3f;
    auto sticker = copyAt(stickerTemplate, pos, pizzaBox);
    showWhole(sticker->getBelow<Sprite>(), selectedSticker, length);
    punchScale(sticker, {0.2f, 0.2f}, 0.3f);
    play(putSound, {.overlaps = true});
    nextButtonPhase6->show();
    ask(nextButtonPhase6);
    help->takeTime();
}

}  // namespace pizza_making
