#include "rewards/pizza_making/box.h"

#include "core/game_manager/game_manager.h"
#include "engine/touch.h"
#include "rewards/pizza_making/pizza_making.h"

namespace pizza_making {

namespace {
auto& game() { return *SceneManagerPizzaMaking::instance; }
constexpr float grillX = 24, tableX = 48;
constexpr Vec2 below{0, -8}, toTheLeft{-8, 0}, toTheRight{8, 0};
}  // namespace

// ---- The grill

Routine SceneManagerPizzaMaking::appearPhase4() {
    slideOut(toppingPanel, {14, 0});
    co_await seconds(0.3f);
    pizzaAndPlane->setParent(phases.at(3));
    showStep(3);
    co_await scaleTo(pizzaAndPlane, 1, 0.5f);
    pizza->object().setParent(phases.at(3));
    goOnTo(grillX, 1.4f);
    scaleTo(pizza, 0.7f, 0.6f);
    co_await pizza->leap({grillX, 1}, 2, 1.4f);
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
    game().pizza->face->object().hide();  // the sun has glasses and a smile for it
    grillPlayButton->picture = grillPlayButtonSprites.at(1);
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
    game().pizza->face->object().show();
    get<Animator>()->play("cold");
    glasses->play("off");
    grillPlayButton->picture = grillPlayButtonSprites.at(0);
    game().onPizzaReady();
}

// ---- Into the box

Routine SceneManagerPizzaMaking::appearPhase5() {
    pizza->object().setParent(phases.at(4), true);
    phases.at(4)->show();
    goOnTo(tableX, 1.5f);
    slideIn(pizzaBox, below);
    play(arrival, {.overlaps = true});
    co_await pizza->leap(pizzaMovePos->position(), 2, 1.6f);
    phases.at(3)->hide();
    pizza->object().setParent(pizzaBox);
    co_await slideIn(sachetsBar, toTheLeft);
    canTapOnSachets = true;
    ask(sachetsBar);
}

void SachetsTap::tapped() { game().onSachetsBarTap(touchingFinger().position()); }

void SceneManagerPizzaMaking::onSachetsBarTap(Vec2 finger) {
    if (!std::exchange(canTapOnSachets, false)) return;
    SoundManager::instance->playButtonSound();
    ask();
    run(packSachet(finger));
}

Routine SceneManagerPizzaMaking::packSachet(Vec2 from) {
    auto sachet = copyAt(sachets, from, phases.at(4));
    play(arrival, {.overlaps = true});
    slideOut(sachetsBar, toTheLeft);
    scaleTo(sachet, 0.65f, 0.5f);
    co_await jump(sachet, sachetsMovePos->position(), 1.5f, 1, 0.6f);
    sachet->setParent(pizzaBox);
    pizzaBox->get<Box>()->setOn(true);
    run(closeBox());
}

void PizzaBox::tapped() {
    if (isClosing) {
        punchScale(this, {0.06f, -0.08f}, 0.4f);
        play(AudioClip("giggle"));
    }
    if (!game().book->isOpen() && game().selectedSticker) game().instantiateSticker(touchingFinger().position());
}

/// The pizza does not want to: taps make it giggle until the tape holds.
Routine SceneManagerPizzaMaking::closeBox() {
    ask();
    pizzaBox->isClosing = true;
    auto lid = pizzaBox->get<Animator>();
    lid->play("close");
    play(stickyTapeSound, {.delay = 1.4f});  // when the tape goes over it
    constexpr float shut = 1.35f;
    co_await seconds(shut);
    run(lookOut());
    co_await seconds(lid->length() - shut);
    pizzaBox->isClosing = false;
    baker->play("clap");
    pizzaBox->object().setParent(phases.at(5));
    run(appearPhase6());
}

/// It does not want to miss how its box becomes beautiful, and makes itself a window in the lid.
Routine SceneManagerPizzaMaking::lookOut() {
    constexpr float size = 0.4f;
    constexpr Vec2 window{0.62f, -0.5f};
    auto face = &pizza->object();
    face->hide();
    copyAt(objectTemplate("core/effects/puff"), pizzaBox->object().world()(window));
    play(arrival, {.overlaps = true});
    shiftOrder(face, 100);
    face->show();
    pizza->pizzaShadow->show();
    face->setLocalPosition(window);
    face->setLocalScale(0.1f);
    co_await scaleTo(face, size, 0.4f).ease(Ease::backOut);
    pizza->face->play("giggle");
}

// ---- The stamp

Routine SceneManagerPizzaMaking::appearPhase6() {
    showStep(5);
    play(arrival, {.overlaps = true});
    co_await slideIn(stamp, toTheRight);
    canTapOnStamp = true;
    ask(stamp);
}

void SceneManagerPizzaMaking::onStampButtonTap() {
    if (!std::exchange(canTapOnStamp, false)) return;
    canSelectSticker = false;
    ask();
    slideIn(stampLine, below).then([this] {
        canSelectStamps = true;
        canSelectSticker = isStickerPanelAppeared;
        ask(stampLine->getBelow<StampChoice>());
    });
}

void StampChoice::tapped() { game().onStampSelect(&object()); }

void SceneManagerPizzaMaking::onStampSelect(Ref<Object> image) {
    if (!std::exchange(canSelectStamps, false)) return;
    SoundManager::instance->playButtonSound();
    canSelectSticker = false;
    if (selectedStampImage) selectedStampImage->get<Sprite>()->colour.a = 1;
    selectedStampImage = image;
    image->get<Sprite>()->colour.a = 0.6f;
    ask();
    run(doStampAnimation());
}

Routine SceneManagerPizzaMaking::doStampAnimation() {
    co_await slideOut(stampLine, below);
    Vec2 home = stamp->position();
    randomAppearSoundPlay();
    co_await jump(stamp, stampSprite->position(), 2, 1, 0.5f);
    stampSprite->picture = selectedStampImage->get<Sprite>()->picture;
    stampSprite->show();
    play(stamping);
    punchScale(pizzaBox, {0.05f, -0.05f}, 0.4f);
    pizza->face->play("giggle");
    co_await jump(stamp, home, 2, 1, 0.5f);
    canTapOnStamp = true;
    if (!std::exchange(isStickerPanelAppeared, true)) co_await slideIn(stickerBookButton, toTheLeft);
    canSelectSticker = true;
    ask(stickerBookButton);
}

// ---- Stickers on the box

void SceneManagerPizzaMaking::onStickerButtonTap(const Picture& picture) {
    if (!canSelectSticker) return;
    selectedSticker = picture;
    if (!std::exchange(isStampPanelDisappeared, true)) run(disappearStampFunctionality());
    ask(pizzaBox);
}

Routine SceneManagerPizzaMaking::disappearStampFunctionality() {
    canSelectStamps = canTapOnStamp = false;
    if (stampLine->isShown()) co_await slideOut(stampLine, below);
    co_await slideOut(stamp, toTheRight);
}

void SceneManagerPizzaMaking::instantiateSticker(Vec2 pos) {
    constexpr float length = 1.3f;
    auto sticker = copyAt(stickerPrefab, pos, pizzaBox);
    showWhole(sticker->getBelow<Sprite>(), selectedSticker, length);
    punchScale(sticker, {0.2f, 0.2f}, 0.3f);
    pizza->face->play("giggle");
    play(putSound, {.overlaps = true});
    nextButtonPhase6->show();
    ask(nextButtonPhase6);
    help->takeTime();
}

}  // namespace pizza_making
