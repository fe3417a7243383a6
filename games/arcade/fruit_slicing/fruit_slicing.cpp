#include "games/arcade/fruit_slicing/fruit_slicing.h"

#include "core/game_manager/game_manager.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/camera.h"
#include "engine/particles.h"
#include "games/arcade/fruit_slicing/half_fruits.h"

namespace fruit_slicing {

constexpr Vec2 intoView{0, 15};  // Zaz's way up

void FruitSlicingGame::started() {
    Sliceable::onSliced.listen(this, &FruitSlicingGame::sliced);
    throwing = run(throwFruits());
    after(0.1f, [this] { play(beginSound); });
    rest = 4;  // the first hint comes with the first fruit
}

// ---- Throwing

Routine FruitSlicingGame::throwFruits() {
    co_await seconds(2.1f);
    co_await moveLocal(zaz, zaz->object().localPosition() - intoView, 0.4f).ease(Ease::backIn);
    while (true) {
        Rect field = mainCamera()->view();
        constexpr float widest = 8;  // one finger reaches no further
        field.min.x = std::max(field.min.x, -widest);
        field.max.x = std::min(field.max.x, widest);
        thrower->throwFruit(field, orchard);
        co_await seconds(1);
    }
}

void FruitSlicingGame::sliced(Ref<Sliceable> thing) {
    if (thing->isBomb) {
        play(chilliSound, {.overlaps = true});
        constexpr Vec2 push{0.35f, 0.15f};  // with more, long phones would show the factory beside the orchard
        punch(&mainCamera()->object(), push, 0.8f);
        if (!isButtonComing) cutFruit = std::max(0, cutFruit - 2);
        for (auto& one : friends) one->get<Animator>()->play("scared");
        run(showHowHotItIs());
    } else {
        rest = 0;
        for (auto& one : friends) one->cheer();
        play(sliceSound, {.overlaps = true});
        cutFruit = std::min(cutFruit + 1, fruitToCut);
        if (cutFruit == fruitToCut && !std::exchange(isButtonComing, true)) run(offerNext());
    }
    fillBar();
}

void FruitSlicingGame::fillBar() {
    float share = static_cast<float>(cutFruit) / static_cast<float>(fruitToCut);
    number(bar->fill, share, 0.3f, [this](float fill) { bar->fill = fill; });
}

/// That was hot! Nothing can be cut while he says so.
Routine FruitSlicingGame::showHowHotItIs() {
    InputLock::Hold still(GameManager::instance->worldLock);
    Vec2 hidden = zaz->object().localPosition();
    co_await moveLocal(zaz, hidden + intoView, 0.5f).ease(Ease::linear);
    play(hotSound);
    zaz->get<Animator>()->play("breathe_fire");
    for (auto& smoke : chilliSmoke) smoke->get<Particles>()->play();
    co_await seconds(1);
    co_await moveLocal(zaz, hidden, 0.5f).ease(Ease::linear);
}

// ---- On to the factory

Routine FruitSlicingGame::offerNext() {
    moveBy(bar->object().parent(), {0, 5}, 1).ease(Ease::linear);
    Ref<Object> button = nextButton->objectPointer();
    nextButton->get<Collider>()->setOn(false);
    button->setLocalScale(0);
    button->show();
    play(buttonSound);
    co_await scaleTo(button, 2.5f, 1).ease(Ease::backOut);
    moveLocal(button, {}, 1).ease(Ease::linear);
    co_await scaleTo(button, 1, 1);
    nextButton->get<Collider>()->setOn(true);
    button->getBelow<Animator>()->play("pulse");
    // From now on it is faster, with fewer chillies.
    thrower->gravity *= 3;
    thrower->leastSpeed *= 2;
    thrower->mostSpeed *= 1.5f;
    thrower->bombEvery *= 2;
}

void FruitSlicingGame::goOn() {
    nextButton->hide();
    throwing.stop();
    blades->setOn(false);
    move(level, {0, level->position().y}, 1).ease(Ease::sineInOut).then([] { HalfFruitsGame::instance->begin(); });
}

// ---- How it is done

/// Who swipes there now would cut one, too.
static bool isChilliNear(Vec2 place) {
    constexpr float near = 3;
    auto all = findAll<Sliceable>();
    return std::ranges::any_of(all, [&](auto& one) { return one->isBomb && distance(one->position(), place) < near; });
}

/// After a while without a cut a hand swipes through a fruit that is in sight, and begins anew with the next one.
void FruitSlicingGame::frame() {
    constexpr float patience = 5;
    constexpr Rect sight{{-5.5f, -2.5f}, {5.5f, 5}};  // above the friends, with room for the hand on any screen
    auto isInSight = [&](const Ref<Sliceable>& fruit) {
        return fruit && fruit->isWhole && !fruit->isBomb && sight.holds(fruit->position());
    };
    rest += frameSeconds();
    bool needsHelp = rest > patience && !isButtonComing && !GameManager::instance->worldLock;
    swiper->setShown(needsHelp && isInSight(example) && !isChilliNear(example->position()));
    if (swiper->isShown()) return swiper->setPosition(example->position());
    example = nullptr;
    for (auto& fruit : findAll<Sliceable>())
        if (isInSight(fruit) && fruit->isRising()) example = fruit;
}

}  // namespace fruit_slicing
