#include "rewards/pizza_making/box.h"

#include "core/game_manager/game_manager.h"
#include "core/toppings/pile.h"
#include "engine/touch.h"
#include "rewards/pizza_making/pizza_making.h"

namespace pizza_making {

constexpr float grillX = 24, tableX = 48;
constexpr float bakingTime = 7;  // seconds
// From beside the box to where nobody sees them
constexpr Vec2 offTable{0, -8}, offLeft{-8, 0}, offRight{8, 0};

// ---- The grill

Routine PizzaMakingGame::bringToGrill() {
    scaleTo(pizzaOnPeel, 1, 0.5f);
    co_await slideOut(toppingPanel, {14, 0});
    pizzaOnPeel->setParent(steps.at(3));
    showStep(3);
    pizza->object().setParent(steps.at(3));
    goOnTo(grillX, 1.8f);
    scaleTo(pizza, 0.7f, 0.6f);
    co_await pizza->leap({grillX - 6, 1}, 2, 1.2f);
    co_await move(pizza, {grillX, 1}, 0.3f);
    grill->canCook = true;
    ask(grill->ovenSwitch);
}

void GrillSwitch::tapped() {
    playClick();
    game().grill->flipSwitch();
}

/// A second tap takes the pizza out early, but not one that came with the first.
void Grill::flipSwitch() {
    constexpr double doubleTap = 1;
    if (!canCook || isBaked) return;
    if (!hasBegun) return startBaking();
    if (gameSeconds() - begin > doubleTap) stopBaking();
}

void Grill::startBaking() {
    hasBegun = true;
    begin = gameSeconds();
    game().ask();
    ovenSwitch->picture = switchPictures.at(1);
    play(grillSound, {.loops = true});
    get<Animator>()->play("hot");
    glasses->play("on");
    browning.push_back(number(0, 1, bakingTime, [this](float share) { progressMask->fill = share; }));
    cooking = run(bake());
}

/// Each stage takes half of the time that is left, the last one all of it.
Routine Grill::bake() {
    for (size_t i = 0; i < stages.size(); i++) {
        float time = bakingTime * (i == 0 ? 0.5f : 0.25f);
        for (auto& layer : stages[i].layers) {
            layer->object().show();
            browning.push_back(fade(layer, 1, time));
        }
        co_await seconds(time);
    }
    finish();
}

void Grill::stopBaking() {
    cooking.stop();
    for (auto& tween : browning) tween.stop();
    finish();
}

void Grill::finish() {
    isBaked = true;
    hush(grillSound);
    get<Animator>()->play("cold");
    glasses->play("off");
    ovenSwitch->picture = switchPictures.at(0);
    game().pizzaBaked();
}

// ---- Into the box

Routine PizzaMakingGame::pack() {
    pizza->object().setParent(steps.at(4), true);
    steps.at(4)->show();
    co_await move(pizza, {grillX + 6, 1}, 0.7f);
    goOnTo(tableX, 2);
    auto leap = pizza->leap({tableX - 5, 1}, 2, 1.4f);
    co_await seconds(0.7f);
    slideIn(pizzaBox, offTable);
    co_await leap;
    steps.at(3)->hide();
    play(arrival, {.overlaps = true});
    constexpr float sizeInTheBox = 0.92f;
    scaleTo(pizza, sizeInTheBox, 0.8f);
    co_await pizza->leap(placeInBox->position(), 1.5f, 0.8f);
    pizza->object().setParent(pizzaBox);
    co_await slideIn(sachetBar, offLeft);
    canPackSachet = true;
    ask(sachetBar);
}

void SachetBar::tapped() { game().takeSachet(touchingFinger().position()); }

void PizzaMakingGame::takeSachet(Vec2 finger) {
    if (!std::exchange(canPackSachet, false)) return;
    playClick();
    ask();
    run(packSachet(finger));
}

Routine PizzaMakingGame::packSachet(Vec2 from) {
    auto sachet = copyAt(sachets, from, steps.at(4));
    play(arrival, {.overlaps = true});
    slideOut(sachetBar, offLeft);
    scaleTo(sachet, 0.65f, 0.7f);
    co_await jump(sachet, sachetPlace->position(), 1.5f, 1, 1);
    sachet->setParent(pizzaBox);
    pizzaBox->get<Box>()->setOn(true);
    ask(pizzaBox);
}

void PizzaBox::tapped() {
    if (!std::exchange(isClosing, true)) {
        playClick();
        return game().bringTape();
    }
    if (game().chosenSticker) return game().stickAt(touchingFinger().position());
    punchScale(this, {0.06f, -0.08f}, 0.4f);
    play(AudioClip("giggle"));
}

void PizzaMakingGame::bringTape() {
    play(arrival, {.overlaps = true});
    ask();
    slideIn(tape, offRight).then([this] {
        tape->get<Collider>()->setOn(true);
        ask(tape);
    });
}

void PizzaMakingGame::takeTape() {
    playClick();
    tape->get<Collider>()->setOn(false);
    run(closeBox());
}

/// The pizza does not want to, and giggles when it is tapped.
Routine PizzaMakingGame::closeBox() {
    ask();
    auto box = pizzaBox->get<Box>();  // the open lid lies above it
    box->size = Vec2{4.7f, 4.7f};
    box->offset = Vec2{};
    auto lid = pizzaBox->get<Animator>();
    lid->play("close");
    play(stickyTapeSound, {.delay = 2.9f});  // when the tape goes over it
    co_await seconds(lid->length());
    pizza->hide();
    baker->play("clap");
    co_await slideOut(tape, offRight);
    pizzaBox->object().setParent(steps.at(5));
    run(bringStamp());
}

// ---- The stamp

Routine PizzaMakingGame::bringStamp() {
    showStep(5);
    play(arrival, {.overlaps = true});
    co_await slideIn(stamp, offRight);
    canStamp = true;
    ask(stamp);
}

void PizzaMakingGame::showStamps() {
    if (!std::exchange(canStamp, false)) return;
    playClick();
    canChooseSticker = false;
    ask();
    slideIn(stampLine, offTable).then([this] {
        canChooseStamp = true;
        canChooseSticker = isBookThere;
        ask(stampLine->getBelow<StampChoice>());
    });
}

void StampChoice::tapped() { game().chooseStamp(&object()); }

void PizzaMakingGame::chooseStamp(Ref<Object> image) {
    if (!std::exchange(canChooseStamp, false)) return;
    playClick();
    canChooseSticker = false;
    if (chosenStamp) chosenStamp->get<Sprite>()->colour.a = 1;
    chosenStamp = image;
    image->get<Sprite>()->colour.a = 0.6f;
    ask();
    run(stampBox());
}

Routine PizzaMakingGame::stampBox() {
    co_await slideOut(stampLine, offTable);
    Vec2 home = stamp->position();
    playSlide();
    co_await jump(stamp, print->position(), 2, 1, 0.7f);
    print->picture = chosenStamp->get<Sprite>()->picture;
    print->show();
    play(stamping);
    punchScale(pizzaBox, {0.05f, -0.05f}, 0.4f);
    auto back = jump(stamp, home, 2, 1, 0.7f);
    if (!std::exchange(isBookThere, true)) co_await slideIn(stickerBookButton, offLeft);
    co_await back;
    canStamp = true;
    canChooseSticker = true;
    ask(stickerBookButton);
}

// ---- Stickers on the box

void PizzaMakingGame::takeSticker(const Picture& picture) {
    chosenSticker = picture;
    if (!std::exchange(isStampAway, true)) run(clearStamps());
    ask(pizzaBox);
}

Routine PizzaMakingGame::clearStamps() {
    canChooseStamp = canStamp = false;
    if (stampLine->isShown()) co_await slideOut(stampLine, offTable);
    co_await slideOut(stamp, offRight);
}

/// Whole on the lid, also where only its rim was tapped.
void PizzaMakingGame::stickAt(Vec2 pos) {
    constexpr float length = 1.3f;
    constexpr Vec2 half{length / 2, length / 2};
    Rect lid = pizzaBox->get<Collider>()->bounds();
    auto sticker = copyAt(stickerTemplate, Rect{lid.min + half, lid.max - half}.nearest(pos), pizzaBox);
    showWhole(sticker->getBelow<Sprite>(), chosenSticker, length);
    punchScale(sticker, {0.2f, 0.2f}, 0.3f);
    std::erase_if(stickersOnBox, [](auto& one) { return !one; });
    stickersOnBox.push_back(sticker->getBelow<Sprite>());
    for (auto& hidden : hiddenInPile(stickersOnBox)) hidden->object().parent()->destroy();
    play(putSound, {.overlaps = true});
    boxDone->show();
    ask(boxDone);
    help->takeTime();
}

}  // namespace pizza_making
