#include "games/arcade/fruit_slicing/half_fruits.h"

#include "core/game_manager/game_manager.h"
#include "core/helpers/draw.h"
#include "core/mouths/takes_after.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/particles.h"
#include "games/arcade/fruit_slicing/fruit_slicing.h"

namespace fruit_slicing {

// ---- The hooks

void HookDrag::created() {
    Drag::created();
    rope = object().getAbove<Rope>();
}

void HookDrag::pressed() {
    if (SceneManagerMatchTheHalfFruits::instance->isLocked) return;
    Drag::pressed();
    if (isDragged) rope->pulled = &object();
}

void HookDrag::frame() {
    // On its way home it hangs on its rope, not on the place where it was picked up.
    isMoving = false;
    Drag::frame();
}

Ref<OtherHalf> HookDrag::otherHalf() {
    constexpr Vec2 reach{1.6f, 2.4f};  // never as far as to the next place
    for (auto& collider : collidersInBox(half->object().position(), reach))
        if (auto other = collider->get<OtherHalf>(); other && other->fruitSpriteId == thisFruitSpriteId) return other;
    return nullptr;
}

void HookDrag::released() {
    auto& game = *SceneManagerMatchTheHalfFruits::instance;
    if (!isDragged) return;
    if (isLetGo() && !game.isLocked)
        if (auto other = otherHalf()) return game.match(this, other);
    bool isRefused = isLetGo();
    GameManager::instance->isDragged = isDragged = false;
    rope->pulled = nullptr;
    rope->comeBack(std::max(0.15f, rope->stretch() * 0.1f));
    arrivedHome();
    if (!isRefused) return;
    play(game.wrongSound);
    onRefused(this);
}

void HookDrag::putAway() {
    rope->pulled = nullptr;
    rope->comeBack(0.5f).then([this] {
        Vec2 way = box->position() - rope->top()->position();
        moveBy(rope->top(), way, 1).ease(Ease::quadIn).then([this] { rope->hide(); });
    });
}

// ---- Dealing

void SceneManagerMatchTheHalfFruits::started() {
    beginGame();
    mixPlaces();
    showFirstPair();
}

void SceneManagerMatchTheHalfFruits::deal(std::vector<int> sliced) {
    auto all = objectTemplate("games/arcade/fruit")->get<Sliceable>()->kinds;
    kindNumbers = std::move(sliced);
    for (int kind : draw(static_cast<int>(all.size()), static_cast<int>(all.size())))
        if (std::ranges::find(kindNumbers, kind) == kindNumbers.end()) kindNumbers.push_back(kind);
    kindNumbers.resize(hooks.size());
    for (size_t i = 0; i < hooks.size(); i++) {
        kinds.push_back(all.at(kindNumbers[i]));
        hooks[i]->half->picture = kinds[i].half;
        hooks[i]->thisFruitSpriteId = static_cast<int>(i);
        fruitPart2Containers.at(i)->half->picture = kinds[i].half;
        fruitPart2Containers[i]->missing->picture = kinds[i].half;
        fruitPart2Containers[i]->fruitSpriteId = static_cast<int>(i);
        fruitContainers.at(i)->picture = kinds[i].whole;
        fruitContainers[i]->object().setLocalScale(0);
    }
}

void SceneManagerMatchTheHalfFruits::mixPlaces() {
    auto first = fruitPart2Containers.front();  // near the hook that comes first
    fruitPart2Containers.erase(fruitPart2Containers.begin());
    shuffle(fruitPart2Containers);
    fruitPart2Containers.insert(fruitPart2Containers.begin(), first);
}

/// With a single one it is clear what belongs together, and it is the largest.
void SceneManagerMatchTheHalfFruits::showFirstPair() {
    constexpr float largest = 1.55f, large = 1.25f;
    for (size_t i = 0; i < hooks.size(); i++) {
        float size = i == 0 ? largest : large;
        Vec2 lower{0, size - 1};
        auto& other = fruitPart2Containers.at(i);
        for (auto& half : {hooks[i]->half, other->half, other->missing}) half->object().setLocalScale(size);
        hooks[i]->half->object().setLocalPosition(hooks[i]->half->object().localPosition() - lower);
        other->setPosition(other->position() + lower);
        if (i == 0) continue;
        hooks[i]->rope->hide();
        other->hide();
    }
}

/// Out of the crate.
Routine SceneManagerMatchTheHalfFruits::bringTheRest() {
    auto crate = SceneManagerFruitSlicing::instance->crate;
    copyAt(objectTemplate("core/effects/puff"), crate->position() + Vec2{0, 1.5f});
    scaleTo(crate, 0, 0.4f).ease(Ease::backIn).then([crate] { crate->hide(); });
    for (size_t i = 1; i < hooks.size(); i++) {
        auto top = hooks[i]->rope->top();
        hooks[i]->rope->show();
        play(AudioClip("pop"), {.overlaps = true});
        Vec2 home = top->position();
        top->setPosition(home + Vec2{0, 5});
        move(top, home, 0.5f).ease(Ease::backOut);
        fruitPart2Containers[i]->show();
        fruitPart2Containers[i]->object().setLocalScale(0.1f);
        scaleTo(fruitPart2Containers[i], 1, 0.4f).ease(Ease::backOut);
        co_await seconds(0.15f);
    }
    co_await seconds(0.4f);
}

HelpingHand::Move SceneManagerMatchTheHalfFruits::nextMove() {
    auto& orchard = *SceneManagerFruitSlicing::instance;
    if (orchard.canGoOn()) return {&orchard.nextButton->object(), nullptr};
    if (auto& waiting = get<TouchEach>()->waiting(); !waiting.empty()) return {waiting.front()};
    if (isLocked) return {};
    for (auto& hook : hooks)
        if (!hook->isDropped)
            for (auto& other : fruitPart2Containers)
                if (other->fruitSpriteId == hook->thisFruitSpriteId) return {hook, other};
    return {};
}

// ---- Two halves become one

void SceneManagerMatchTheHalfFruits::match(Ref<HookDrag> hook, Ref<OtherHalf> other) {
    isLocked = true;
    play(matchSound);
    GameManager::instance->isDragged = hook->isDragged = false;
    hook->isDropped = true;
    Drag::onAccepted(hook);
    other->missing->hide();
    hook->setPosition(other->half->object().position() + hook->position() - hook->half->object().position());
    copyAt(objectTemplate("core/effects/success"), other->position());
    run(doFruitCreateAnimation(hook, other));
}

Routine SceneManagerMatchTheHalfFruits::doFruitCreateAnimation(Ref<HookDrag> hook, Ref<OtherHalf> other) {
    constexpr float flight = 0.5f;
    co_await seconds(0.2f);
    hook->half->object().setParent(levelParent);
    other->half->object().setParent(levelParent);
    hook->putAway();
    blackHole->show();
    blackHole->setLocalScale(0);
    scaleTo(blackHole, 1, 0.25f).ease(Ease::backOut);
    play(holeSound);
    for (auto& half : {hook->half, other->half}) {
        shiftOrder(half, 500);
        move(half, animationPos->position(), flight).ease(Ease::quadIn);
        turnBy(half, 360, flight).ease(Ease::quadIn);
        scaleTo(half, 0.2f, flight).ease(Ease::quadIn);
    }
    co_await seconds(flight);
    hook->half->object().hide();
    other->half->object().hide();
    run(fruitAppearAnimation(hook->thisFruitSpriteId));
}

Routine SceneManagerMatchTheHalfFruits::fruitAppearAnimation(int id) {
    auto fruit = &fruitContainers.at(id)->object();
    play(wholeSound);
    fruit->setPosition(animationPos->position());
    scaleTo(blackHole, 0, 0.3f).then([this] { blackHole->hide(); });
    co_await scaleTo(fruit, 1.3f, 0.35f).ease(Ease::backOut);
    play(pipeSound);
    vacuum->play("pipe2");
    co_await moveBy(fruit, {0, 10}, 0.5f).ease(Ease::quadIn);
    fruit->setPosition({pourPos->position().x, fruit->position().y});
    fruit->setLocalScale(1 / 1.5f);
    auto drinking = run(pour(id));
    if (counter == 0) co_await bringTheRest();
    isLocked = false;
    journey->getOn(static_cast<float>(++counter) / static_cast<float>(fruitContainers.size()));
    if (counter < static_cast<int>(fruitContainers.size())) co_return;
    isLocked = true;
    co_await drinking;
    run(gotoNextLevel());
}

/// Out of the pipe again, as juice. Whoever drinks it takes on its colour.
Routine SceneManagerMatchTheHalfFruits::pour(int id) {
    auto full = copyAt(glass, vacuum->position());
    full->child("Juice")->get<Sprite>()->colour = kinds[id].juice;
    constexpr Vec2 beside{0.75f, -0.85f};  // the straw reaches the mouth, and the face is seen
    co_await jump(full, drinker->point("mouth") + beside, 0.4f, 1, 0.45f);
    drinker->get<Animator>()->play("eat");
    play(AudioClip("gulp"));
    turnBy(full, 25, 0.3f);
    co_await scaleTo(full, 0.2f, 0.4f).ease(Ease::quadIn);
    full->destroy();
    drinker->get<TakesAfter>()->taste(kindNumbers[id]);
    copyAt(objectTemplate("core/effects/success"), drinker->point("hat"));
    punchScale(drinker, {0.25f, -0.15f}, 0.6f);
    drinker->get<Animator>()->play("happy");
}

// ---- The squeezer

Routine SceneManagerMatchTheHalfFruits::gotoNextLevel() {
    constexpr float hall = 24, aside = -4.9f;
    co_await seconds(0.6f);
    drinker->get<Animator>()->play("run");  // it comes along
    moveLocal(drinker, drinker->object().localPosition() + Vec2{hall + aside, 0}, 1).ease(Ease::sineInOut);
    co_await move(levelParent, {-hall, levelParent->position().y}, 1).ease(Ease::sineInOut);
    drinker->get<Animator>()->play("idle");
    run(characterAAppear());
    co_await run(layOut());
    std::vector<Ref<Object>> fruits(fruitContainers.begin(), fruitContainers.end());
    std::function<void(Ref<Object>)> choose = [this](Ref<Object> fruit) {
        auto found = std::ranges::find_if(fruitContainers, [&](auto& one) { return &one->object() == &*fruit; });
        run(squeeze(static_cast<int>(found - fruitContainers.begin())));
    };
    auto choosing = run(get<TouchEach>()->go(fruits, choose));
    co_await choosing;
    co_await until([this] { return full == fruitContainers.size(); });
    co_await seconds(0.4f);
    for (; !squeezed.empty(); squeezed.pop_back()) {
        co_await waitForTouch(jar);
        co_await run(sip(squeezed.back(), layers.at(squeezed.size() - 1)));
    }
    for (auto& one : {character, drinker}) one->get<Animator>()->play("dance");
    audience->cheer();
    play(takeSound);
    circleMaskForGameEndTransition->setPosition(character->point("mouth"));
    gameOver();
}

Routine SceneManagerMatchTheHalfFruits::waitForTouch(Ref<Object> thing) {
    std::function<void(Ref<Object>)> nothing = [](Ref<Object>) {};
    auto waiting = run(get<TouchEach>()->go({thing}, nothing));
    co_await waiting;
}

/// What the child has made whole comes out of the pipe again.
Routine SceneManagerMatchTheHalfFruits::layOut() {
    for (size_t i = 0; i < fruitContainers.size(); i++) {
        auto fruit = &fruitContainers[i]->object();
        Vec2 place = slots.at(i)->position();
        fruit->setPosition({place.x, 7});
        fruit->setLocalScale(0.9f);
        play(wholeSound, {.overlaps = true});
        move(fruit, place, 0.4f).ease(Ease::backOut);
        co_await seconds(0.12f);
    }
    co_await seconds(0.3f);
}

/// Its juice lies on what the child has chosen before.
Routine SceneManagerMatchTheHalfFruits::squeeze(int id) {
    auto fruit = &fruitContainers.at(id)->object();
    auto layer = layers.at(squeezed.size());
    squeezed.push_back(id);
    play(wholeSound, {.overlaps = true});
    constexpr Vec2 inFunnel{0, 0.9f};
    shiftOrder(fruit, 100);
    scaleTo(fruit, 0.7f, 0.45f);
    co_await jump(fruit, squeezer->position() + inFunnel, 1, 1, 0.45f);
    squeezer->play("pipe");
    co_await scaleTo(fruit, 0, 0.2f);
    play(bowlSound, {.overlaps = true});
    auto squirt = copyAt(juice, pourPos->position(), levelParent);
    for (auto& drops : squirt->allBelow<Particles>()) drops->tints = {kinds[id].juice};
    layer->colour = kinds[id].juice;
    layer->object().setLocalScale({1, 0});
    layer->object().show();
    co_await scaleTo(layer, 1, 0.6f);
    audience->cheer();
    full++;
}

/// Whoever drinks it takes on its colour.
Routine SceneManagerMatchTheHalfFruits::sip(int id, Ref<Sprite> layer) {
    play(AudioClip("gulp"), {.overlaps = true});
    for (auto& one : {character, drinker}) one->get<Animator>()->play("eat");
    co_await scaleTo(layer, {1, 0}, 0.5f);
    layer->object().hide();
    for (auto& one : {character, drinker}) {
        one->get<TakesAfter>()->taste(kindNumbers[id]);
        copyAt(objectTemplate("core/effects/success"), one->point("hat"));
        punchScale(one, {0.2f, -0.12f}, 0.6f);
        one->get<Animator>()->play("happy");
    }
}

/// He is thirsty, and watches what the child mixes for him.
Routine SceneManagerMatchTheHalfFruits::characterAAppear() {
    constexpr float beside = 4.6f;
    auto animator = character->get<Animator>();
    character->show();
    play(stepSound);
    animator->play("walk");
    co_await move(character, {jar->position().x + beside, character->position().y}, 0.9f).ease(Ease::linear);
    animator->play("hungry");
    character->lookAt(jar);
}

}  // namespace fruit_slicing
