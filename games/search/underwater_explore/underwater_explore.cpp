#include "games/search/underwater_explore/underwater_explore.h"

#include "core/drag/drag.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/animator.h"
#include "engine/camera.h"
#include "engine/figure.h"
#include "engine/touch.h"

namespace underwater_explore {

using Sea = UnderwaterExploreGame;

namespace {
constexpr int fishToFind = 5;
constexpr float cruisingHeight = 2.4f;
constexpr int insideSubmarine = 12;  ///< between its back and its hull

}  // namespace

// ---- The fish

void HiddenFish::enabled() {
    hidingPlace = object().parent();
    if (Sea::instance->isBigMaskOff) fishMove();
}

void HiddenFish::pressed() {
    auto& sea = *Sea::instance;
    if (!sea.isBigMaskOff || sea.isGameComplete) return dance();
    if (sea.isClicked) return;
    if (!isInLight()) return blink();
    sea.isClicked = true;
    motion::stopAll(this);
    if (sea.selectFish == Ref<HiddenFish>(this))
        run(swimIntoSubmarine());
    else
        run(flee());
}

void HiddenFish::letEyesShine(bool isDark) {
    for (auto& eye : object().allBelow<OnPoint>()) eye->object().setShown(isDark);
}

/// Only its eyes are seen.
void HiddenFish::blink() {
    play(randomOf(Sea::instance->fishRandomSound));
    for (auto& eye : object().allBelow<OnPoint>())
        if (!motion::isAnyRunning(eye)) punchScale(eye, eye->object().localScale() * Vec2{0.15f, -0.8f}, 0.35f);
}

void HiddenFish::dance() { object().child(0)->get<Animator>()->play("happy"); }

bool HiddenFish::isInLight() const {
    return std::ranges::any_of(collidersAt(pointer().position()),
                               [](auto& one) { return one->name().find("submarine_ray") != std::string::npos; });
}

Routine HiddenFish::swimIntoSubmarine() {
    Ref<Sea> sea = Sea::instance;
    auto submarine = sea->submarinePos;
    play(randomOf(sea->fishRandomSound));
    copyAt(objectTemplate("core/effects/success"), position());
    Drag::onAccepted(this);
    letEyesShine(false);
    dance();
    moveToLayer(this, Layer("MenuObject"));
    shiftOrder(this, insideSubmarine);
    scaleTo(this, 0.4f, 0.7f);
    co_await move(this, submarine->porthole->position(), 0.7f);
    play(sea->matchSound);
    sea->firstCorrect = true;
    sea->fishCount++;
    object().setParent(submarine->porthole);
    setPosition(submarine->porthole->position());
    submarine->submarineAnimationStop();
    submarine->setReady(false);
    co_await move(submarine, submarine->harbour(), 0.7f);
    shiftOrder(this, -insideSubmarine);
    moveToLayer(this, Layer("Objects"));
    sea->found(this);
}

Routine HiddenFish::flee() {
    Ref<Sea> sea = Sea::instance;
    play(sea->wrongSound);
    Drag::onRefused(this);
    play(sea->fishFleeSound);
    co_await fishMove();
    auto& waiting = sea->inactiveFish;
    std::erase(sea->activeFish, Ref<HiddenFish>(this));
    waiting.push_back(this);
    auto next = waiting.front();
    waiting.erase(waiting.begin());
    sea->enter(next, hidingPlace);
    sea->isClicked = false;
    sea->putAway(this);
    hide();
}

// ---- The submarine

void Submarine::created() {
    if (screenWidth() > 2 * screenHeight) subOffset = 3;
    setReady(false);
}

void Submarine::started() {
    spawning = run(bubbleSpawn());
    submarineAnimation();
}

void Submarine::setReady(bool isReady) {
    get<Collider>()->setOn(isReady);
    lightObj->setShown(isReady);
}

Vec2 Submarine::harbour() const { return {std::max(-6.8f, mainCamera()->view().min.x + 2.7f), cruisingHeight}; }

void Submarine::submarineAnimation() {
    submarineAnimationStop();
    number(cruisingHeight, 2, 0.5f,
           [this](float y) {
               setPosition({position().x, y});
           })
        .ease(Ease::linear)
        .loops(0, Loop::backAndForth);
}

void Submarine::submarineAnimationStop() {
    stopCalls(&Submarine::submarineAnimation);
    motion::stopAll(this);
}

void Submarine::pressed() {
    auto& sea = *Sea::instance;
    Drag::onHeld(this);
    submarineAnimationStop();
    previousPlace = position();
    measuring = run(measureSpeed());
    bubbleSpawnDelay = 0.2f;
    spawning.stop();
    spawning = run(bubbleSpawn());
    play(sea.submarineSound);
}

void Submarine::dragged() {
    if (!get<Collider>()->isOn()) return;
    auto& sea = *Sea::instance;
    constexpr float halfLength = 1.7f;
    float seen = mainCamera()->view().max.x - halfLength;
    setPosition(
        {std::clamp(pointer().position().x, -std::min(7.8f + subOffset, seen), std::min(8 + subOffset, seen)), cruisingHeight});
    propellerRotateSpeedControl();
    sea.bubbleSpeedMax = 10;
    sea.bubbles = static_cast<int>(dragSpeed);
}

void Submarine::released() {
    if (!Sea::instance) return;  // the scene closes
    auto& sea = *Sea::instance;
    measuring.stop();
    if (get<Collider>()->isOn()) after(0.5f, &Submarine::submarineAnimation);
    bubbleSpawnDelay = 2;
    sea.rotateSpeed = 2;
    sea.bubbles = 10;
    sea.bubbleSpeedMax = 25;
}

void Submarine::frame() { propeller->setLocalTurn(propeller->localTurn() + Sea::instance->rotateSpeed); }

void Submarine::propellerRotateSpeedControl() { Sea::instance->rotateSpeed = std::clamp(dragSpeed, 2.f, 20.f); }

Routine Submarine::measureSpeed() {
    constexpr float frameTime = 1 / 60.f;
    while (true) {
        co_await seconds(0.1f);
        dragSpeed = distance(previousPlace, position()) / frameTime;
        previousPlace = position();
    }
}

Routine Submarine::bubbleSpawn() {
    while (true) {
        auto& sea = *Sea::instance;
        if (sea.bubbleCount < sea.bubbles) {
            copyAt(bubble, propeller->position(), bubbleParent);
            sea.bubbleCount++;
        }
        co_await seconds(bubbleSpawnDelay);
    }
}

// ---- Its bubbles

void BubbleTap::started() {
    scaleTo(this, 1, 0.5f);
    move(this, {randomFloat(-10, -5), 6}, randomFloat(5, Sea::instance->bubbleSpeedMax)).then([this] { end(); });
}

void BubbleTap::pressed() {
    copyAt(Sea::instance->bubbleBurst, position(), object().parent());
    end();
}

void BubbleTap::end() {
    Sea::instance->bubbleCount--;
    destroy();
}

// ---- The game

void Sea::started() {
    SoundManager::instance->playMusic(music, true);
    fishShuffle();
    run(firstAnimation());
    magnifyDefaultPlace = magnifyGlass->position();
    enterGame();
}

void Sea::fishShuffle() {
    int count = static_cast<int>(fishList.size());
    for (int i = 0; i < count; i++) {
        int j = randomInt(0, count);
        std::swap(fishList[i], fishList[j]);
        std::swap(fishImages[i], fishImages[j]);
    }
    activeFish.clear();
    inactiveFish = fishList;
    selectFish = fishList.at(0);
    fishSpawn();
    if (isBigMaskOff)
        run(useMagnifyGlass());
    else
        after(2, [this] {
            for (auto& fish : activeFish) fish->fishMove();
        });
}

/// The sought one is always among them.
void Sea::fishSpawn() {
    shuffle(fishPlaces);
    for (auto& place : fishPlaces) {
        auto fish = inactiveFish.front();
        inactiveFish.erase(inactiveFish.begin());
        enter(fish, place);
    }
}

void Sea::enter(Ref<HiddenFish> fish, Ref<Object> place) {
    activeFish.push_back(fish);
    fish->object().setParent(place);
    fish->setPosition(place->position() - Vec2{25, 0});
    fish->show();
    fish->letEyesShine(!isGameComplete);
}

void Sea::putAway(Ref<HiddenFish> fish) {
    fish->object().setParent(fishParent);
    fish->setPosition(fishParent->position());
    fish->object().setLocalScale(1);
}

/// Night falls, and closes in on the child.
Routine Sea::firstAnimation() {
    co_await seconds(0.8f);
    fade(gradient, 1, 0.8f);
    co_await seconds(0.6f);
    run(useMagnifyGlass());
    isBigMaskOff = true;
    co_await scaleTo(bigMask, 0, 1);
}

Routine Sea::useMagnifyGlass() {
    play(magnifyMoveSound);
    scaleTo(magnifyGlass, 1.7f, 0.6f);
    co_await move(magnifyGlass, magnifyGlassPlace->position(), 0.4f).ease(Ease::linear);
    run(spriteChangeDelay());
    co_await seconds(firstCorrect ? 1.3f : 0.9f);
    play(magnifyMoveSound);
    scaleTo(magnifyGlass, 1.2f, 0.6f);
    co_await move(magnifyGlass, magnifyDefaultPlace, 0.6f).ease(Ease::linear);
    if (isGameComplete) co_return;
    submarinePos->setReady(true);
    help->hurry();
}

Routine Sea::spriteChangeDelay() {
    if (firstCorrect) {
        play(correctSound);
        correctTick->show();
        number(fillBar->fill, fillBar->fill + 1.f / fishToFind, 0.5f, [this](float fill) { fillBar->fill = fill; });
        if (fishCount == fishToFind) {
            gameOver();
            co_return;
        }
        co_await seconds(0.5f);
        selectFishImage->hide();
        correctTick->hide();
    }
    selectFishImage = fishImages.at(0);
    selectFishImage->show();
}

/// The submarine goes to where its light falls on who is sought, and then that one is tapped.
HelpingHand::Move Sea::nextMove() {
    if (!submarinePos->get<Collider>()->isOn() || isClicked) return {};
    Vec2 fish = selectFish->position();
    constexpr float isLit = 1;
    if (std::abs(submarinePos->position().x - fish.x) < isLit) return {selectFish};
    lightGoal->setPosition({fish.x, submarinePos->porthole->position().y});
    return {submarinePos->propeller->parent(), lightGoal};
}

void Sea::found(Ref<HiddenFish> fish) {
    for (auto& one : activeFish) {
        putAway(one);
        if (one != fish) one->hide();
    }
    submarinePos->submarineAnimation();
    run(gameObjectDelay(fish));
}

/// It is day again, and everybody who hid in the dark comes to dance.
Routine Sea::celebrate() {
    fade(gradient, 0, 1);
    activeFish.clear();
    inactiveFish = fishList;
    fishSpawn();
    co_await seconds(1.3f);
    copyAt(objectTemplate("core/effects/confetti"), Vec2{0, 5});
    magnifyGlassPlace->setPosition({0.3f, 1.4f});  // above all who dance
    run(useMagnifyGlass());
    for (int round = 0; round < 2; round++) {
        for (auto& fish : activeFish) fish->dance();
        co_await seconds(1.2f);
    }
}

Routine Sea::gameObjectDelay(Ref<HiddenFish> fish) {
    isGameComplete = fishCount == fishToFind;
    if (isGameComplete) {
        fish->hide();
        run(celebrate());
        co_return;
    }
    fish->hide();
    isClicked = false;
    fishShuffle();
}

}  // namespace underwater_explore
