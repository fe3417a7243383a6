#include "games/arcade/fruit_slicing/fruit_slicing.h"

#include "core/game_manager/game_manager.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/camera.h"
#include "engine/particles.h"
#include "games/arcade/fruit_slicing/half_fruits.h"

namespace fruit_slicing {

constexpr Vec2 belowView{0, 15};

void SceneManagerFruitSlicing::started() {
    Sliceable::onSliced.listen(this, &SceneManagerFruitSlicing::sliced);
    createFruit = run(createWatermelonBalloon());
    after(0.1f, [this] { play(beginSound); });
    rest = 4;  // the first hint comes with the first fruit
}

// ---- Throwing

Routine SceneManagerFruitSlicing::createWatermelonBalloon() {
    zaz->get<Animator>()->play("wave");
    co_await seconds(1);
    co_await moveBy(zaz, -belowView, 0.4f).ease(Ease::backIn);
    for (bool isLeft = true;; isLeft = !isLeft) {
        constexpr float giant = 1.9f, middle = 0.7f;
        constexpr float widest = 6.4f;  // on a phone it lies between those who watch
        Rect field = mainCamera()->view();
        // Each in its own half, so that none hides another.
        field.min.x = isLeft ? std::max(field.min.x, -widest) : middle;
        field.max.x = isLeft ? -middle : std::min(field.max.x, widest);
        auto fruit = thrower->throwFruit(field, orchard);
        if (isButtonThere && !fruit->isBomb) fruit->object().setLocalScale(fruit->object().localScale() * giant);
        co_await seconds(isButtonThere ? 1.1f : 0.65f);
    }
}

void SceneManagerFruitSlicing::sliced(Ref<Sliceable> thing) {
    if (thing->isBomb) {
        play(chilliSound, {.overlaps = true});
        punch(&mainCamera()->object(), {0.35f, 0.15f}, 0.8f);
        if (!isButtonComing) cutFruit = std::max(0, cutFruit - 2);
        for (auto& one : friends) one->get<Animator>()->play("scared");
        run(bombTapZazAnimation());
    } else {
        rest = 0;
        if (std::ranges::find(slicedKinds, thing->kind) == slicedKinds.end()) slicedKinds.push_back(thing->kind);
        for (auto& one : friends) one->cheer();
        play(sliceSound, {.overlaps = true});
        cutFruit = std::min(cutFruit + 1, maxFruitToCut);
        if (cutFruit == maxFruitToCut && !std::exchange(isButtonComing, true)) run(nextButtonAppear());
    }
    fillBar();
    fillCrate(thing);
}

/// The factory needs halves. A chilli scares some of them off.
void SceneManagerFruitSlicing::fillCrate(Ref<Sliceable> cut) {
    constexpr float small = 0.58f;
    auto& places = crate->children();
    size_t wanted = places.size() * static_cast<size_t>(cutFruit) / static_cast<size_t>(maxFruitToCut);
    if (halves.size() < wanted) {
        Ref<Object> place = places[halves.size()];
        auto half = copyAt(kept, cut->position(), place)->get<Sprite>();
        half->picture = cut->kinds[cut->kind].half;
        half->order -= static_cast<int>(halves.size());
        scaleTo(half, small, 0.5f);
        jump(half, place->position(), 1.5f, 1, 0.5f);
        halves.push_back(half);
    }
    while (halves.size() > wanted) {
        auto half = halves.back();
        halves.pop_back();
        jump(half, half->position() + Vec2{half->position().x < 0 ? -3.f : 3.f, -5}, 3, 1, 0.9f).then([half] {
            half->destroy();
        });
    }
}

void SceneManagerFruitSlicing::fillBar() {
    float share = static_cast<float>(cutFruit) / static_cast<float>(maxFruitToCut);
    number(progressBar->fill, share, 0.3f, [this](float fill) { progressBar->fill = fill; });
    journey->getOn(share);
}

/// That was hot! Nothing can be cut while he says so.
Routine SceneManagerFruitSlicing::bombTapZazAnimation() {
    GameManager::instance->disableClickOnScreen = true;
    co_await moveBy(zaz, belowView, 0.5f).ease(Ease::linear);
    play(hotSound);
    zaz->get<Animator>()->play("zaz chili oil");
    for (auto& smoke : chilliSmoke) smoke->get<Particles>()->play();
    co_await seconds(1);
    co_await moveBy(zaz, -belowView, 0.5f).ease(Ease::linear);
    GameManager::instance->disableClickOnScreen = false;
}

// ---- On to the factory

Routine SceneManagerFruitSlicing::nextButtonAppear() {
    moveBy(progressBar->object().parent(), {0, 5}, 1).ease(Ease::linear);
    auto button = &nextButton->object();
    button->setLocalScale(0);
    button->show();
    play(buttonSound);
    co_await scaleTo(button, 1, 0.8f).ease(Ease::backOut);
    isButtonThere = true;
    // From now on all fruits are giants, faster and higher, with fewer chillies.
    thrower->gravity *= 3;
    thrower->forceRangeMin *= 2;
    thrower->forceRangeMax *= 1.5f;
    thrower->bombComePos *= 2;
}

void SceneManagerFruitSlicing::nextLevelAppear() {
    if (!isButtonThere || std::exchange(hasGone, true)) return;
    nextButton->hide();
    createFruit.stop();
    blades->setOn(false);
    SceneManagerMatchTheHalfFruits::instance->deal(slicedKinds);
    constexpr Vec2 onBelt{-3.7f, -2.35f};
    crate->setParent(levelParent);  // what the child has cut comes along
    moveLocal(crate, onBelt, 1).ease(Ease::sineInOut);
    move(levelParent, {0, levelParent->position().y}, 1).ease(Ease::sineInOut).then([] {
        SceneManagerMatchTheHalfFruits::instance->setHandTutorial();
    });
}

// ---- How it is done

/// After a while without a cut a hand swipes through a fruit that is in sight.
void SceneManagerFruitSlicing::frame() {
    constexpr float patience = 5;
    rest += frameSeconds();
    Ref<Sliceable> best;
    if (rest > patience && !isButtonComing && !GameManager::instance->disableClickOnScreen)
        for (auto& fruit : findAll<Sliceable>())
            if (fruit->cut && !fruit->isBomb && fruit->position().y > -2.5f && std::abs(fruit->position().x) < 5.5f) best = fruit;
    swiper->setShown(bool(best));
    if (best) swiper->setPosition(best->position());
}

}  // namespace fruit_slicing
