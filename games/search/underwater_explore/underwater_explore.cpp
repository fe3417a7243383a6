#include "games/search/underwater_explore/underwater_explore.h"

#include "core/back/back_button.h"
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

bool isLit(Vec2 place) {
    return std::ranges::any_of(collidersAt(place), [](auto& one) { return bool(one->template get<LampLight>()); });
}

}  // namespace

// ---- The fish

void HiddenFish::pressed() {
    auto& sea = *Sea::instance;
    if (!sea.isNight || sea.isDone) return dance();
    if (sea.isFishOnItsWay || !isLit(touchingFinger().position())) return blink();
    sea.isFishOnItsWay = true;
    motion::stopAll(this);
    if (sea.sought == Ref<HiddenFish>(this))
        run(swimIntoSubmarine());
    else
        run(flee());
}

void HiddenFish::letEyesShine(bool isDark) {
    for (auto& eye : object().allBelow<OnPoint>(true)) {
        eye->object().setShown(isDark);
        moveToLayer(eye, Layer("Character"));  // in front of the night, also after a ride in the submarine
    }
}

/// In the dark only its eyes are seen, and in the light it waits while another one swims.
void HiddenFish::blink() {
    play(AudioClip("fish"));
    for (auto& eye : object().allBelow<OnPoint>())
        if (!motion::isAnyRunning(eye)) punchScale(eye, eye->object().localScale() * Vec2{0.15f, -0.8f}, 0.35f);
}

void HiddenFish::dance() { object().child(0)->get<Animator>()->play("happy"); }

Routine HiddenFish::swimIntoSubmarine() {
    Ref<Sea> sea = Sea::instance;
    auto submarine = sea->submarine;
    play(randomOf(sea->fishSounds));
    copyAt(objectTemplate("core/effects/success"), position());
    Drag::onAccepted(this);
    letEyesShine(false);
    dance();
    moveToLayer(this, Layer("MenuObject"));
    shiftOrder(this, insideSubmarine);
    scaleTo(this, 0.4f, 0.7f);
    submarine->waitForGuest();
    co_await move(this, submarine->porthole->position(), 0.7f);
    play(sea->matchSound);
    sea->foundCount++;
    object().setParent(submarine->porthole);
    setPosition(submarine->porthole->position());
    submarine->setReady(false);
    co_await move(submarine, submarine->harbour(), 0.7f);
    co_await scaleTo(this, 0, 0.2f);  // from the porthole into the cabin
    shiftOrder(this, -insideSubmarine);
    moveToLayer(this, Layer("Objects"));
    sea->found();
}

Routine HiddenFish::flee() {
    Ref<Sea> sea = Sea::instance;
    play(sea->wrongSound);
    Drag::onRefused(this);
    play(sea->fleeSound);
    co_await swim();
    std::erase(sea->swimming, Ref<HiddenFish>(this));
    sea->waiting.push_back(this);
    sea->enterNext(object().parent());
    sea->isFishOnItsWay = false;
    sea->putAway(this);
}

// ---- The submarine

void Submarine::created() { setReady(false); }

void Submarine::started() {
    spawning = run(bubbleSpawn());
    bob();
}

void Submarine::setReady(bool isReady) {
    get<Collider>()->setOn(isReady);
    light->setShown(isReady);
}

Vec2 Submarine::harbour() const { return {std::max(-6.8f, mainCamera()->view().min.x + 2.7f), cruisingHeight}; }

void Submarine::bob() {
    stopBobbing();
    number(cruisingHeight, 2, 0.5f,
           [this](float y) {
               setPosition({position().x, y});
           })
        .ease(Ease::linear)
        .loops(0, Loop::backAndForth);
}

void Submarine::stopBobbing() {
    stopCalls(&Submarine::bob);
    motion::stopAll(this);
}

void Submarine::waitForGuest() {
    stopBobbing();
    get<Collider>()->setOn(false);
    isFollowing = false;
}

void Submarine::pressed() {
    auto& sea = *Sea::instance;
    Drag::onHeld(this);
    isFollowing = wasHeld = true;
    stopBobbing();
    previousPlace = position();
    measuring = run(measureSpeed());
    bubbleSpawnDelay = 0.2f;
    spawning.stop();
    spawning = run(bubbleSpawn());
    play(sea.submarineSound);
}

void Submarine::dragged() {
    if (!isFollowing) return;
    auto& sea = *Sea::instance;
    setPosition({withinReach(touchingFinger().position().x), cruisingHeight});
    propellerSpeed = std::clamp(dragSpeed, 2.f, 20.f);
    sea.bubbleSpeedMax = 10;
    sea.bubbles = static_cast<int>(dragSpeed);
}

void Submarine::released() {
    if (!Sea::instance) return;  // the scene closes
    auto& sea = *Sea::instance;
    measuring.stop();
    if (isFollowing) after(0.5f, &Submarine::bob);
    bubbleSpawnDelay = 2;
    propellerSpeed = 2;
    sea.bubbles = 10;
    sea.bubbleSpeedMax = 25;
}

/// As far out as it is seen as a whole, and farther on a wide screen.
float Submarine::withinReach(float x) const {
    constexpr float halfLength = 1.7f;
    float extra = screenWidth() > 2 * screenHeight ? 3 : 0, seen = mainCamera()->view().max.x - halfLength;
    return std::clamp(x, -std::min(7.8f + extra, seen), std::min(8 + extra, seen));
}

/// Where it waits to be moved, it comes along when the screen is folded.
void Submarine::frame() {
    propeller->setLocalTurn(propeller->localTurn() + propellerSpeed);
    if (get<Collider>()->isOn()) setPosition({withinReach(position().x), position().y});
}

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
        if (std::ssize(findAll<BubbleTap>()) < sea.bubbles) copyAt(bubble, propeller->position(), bubbleParent);
        co_await seconds(bubbleSpawnDelay);
    }
}

// ---- Its bubbles

void BubbleTap::started() {
    scaleTo(this, 1, 0.5f);
    move(this, {randomFloat(-10, -5), 6}, randomFloat(5, Sea::instance->bubbleSpeedMax)).then([this] { destroy(); });
}

void BubbleTap::frame() {
    constexpr float near = 1.8f;  // one finger reaches both
    if (auto wayBack = findFirst<DoubleTapToBack>(); wayBack && distance(position(), wayBack->position()) < near) destroy();
}

void BubbleTap::pressed() {
    play(AudioClip("bubble-burst"), {.overlaps = true});
    copyAt(Sea::instance->bubbleBurst, position(), object().parent());
    destroy();
}

// ---- The game

void Sea::started() {
    beginGame();
    letEachFingerHold();  // one keeps the lamp on a fish, another one taps it
    seekNext();
    run(nightfall());
}

void Sea::seekNext() {
    int count = static_cast<int>(allFish.size());
    for (int i = 0; i < count; i++) {
        int j = randomInt(0, count);
        std::swap(allFish[i], allFish[j]);
        std::swap(fishPictures[i], fishPictures[j]);
    }
    sought = allFish.at(0);
    enterAll();
}

/// The sought one is always among them.
void Sea::enterAll() {
    swimming.clear();
    waiting = allFish;
    shuffle(places);
    for (auto& place : places) enterNext(place);
}

void Sea::enterNext(Ref<Object> place) {
    auto fish = waiting.front();
    waiting.erase(waiting.begin());
    swimming.push_back(fish);
    fish->object().setParent(place);
    fish->setPosition(place->position() - HiddenFish::wayIn);
    fish->show();
    fish->letEyesShine(!isDone);
    fish->swim();
}

void Sea::putAway(Ref<HiddenFish> fish) {
    fish->object().setParent(school);
    fish->setPosition(school->position());
    fish->object().setLocalScale(1);
    fish->hide();
}

/// Night falls, and closes in on the child.
Routine Sea::nightfall() {
    co_await seconds(1.8f);
    fade(night, 1, 0.8f);
    co_await seconds(0.6f);
    run(showSought());
    isNight = true;
    co_await scaleTo(daylight, 0, 1);
}

Routine Sea::showSought() {
    play(magnifierSound);
    scaleTo(magnifier, 1.7f, 0.6f);
    co_await move(magnifier, magnifierPlace->position(), 0.4f).ease(Ease::linear);
    run(changePicture());
    co_await seconds(foundCount > 0 ? 1.3f : 0.9f);
    play(magnifierSound);
    scaleTo(magnifier, 1.2f, 0.6f);
    co_await moveLocal(magnifier, {}, 0.6f).ease(Ease::linear);  // to its corner
    if (isDone) co_return;
    submarine->setReady(true);
    if (!submarine->wasHeld) help->hurry();  // who knows how looks for the fish without help
}

Routine Sea::changePicture() {
    if (foundCount > 0) {
        play(correctSound);
        tick->show();
        number(bar->fill, bar->fill + 1.f / fishToFind, 0.5f, [this](float fill) { bar->fill = fill; });
        if (foundCount == fishToFind) {
            endCircle->setPosition(sought->position());
            gameOver();
            co_return;
        }
        co_await seconds(0.5f);
        soughtPicture->hide();
        tick->hide();
    }
    soughtPicture = fishPictures.at(0);
    soughtPicture->show();
}

/// The submarine goes to where its light falls on who is sought, and then that one is tapped.
HelpingHand::Move Sea::nextMove() {
    if (!submarine->get<Collider>()->isOn() || isFishOnItsWay) return {};
    Vec2 fish = sought->position();
    float wholeInBeam = 0.7f - 0.5f * fish.y;  // which is wider below
    if (std::abs(submarine->position().x - fish.x) < wholeInBeam) return {sought};
    lightGoal->setPosition({fish.x, submarine->porthole->position().y});
    return {submarine->propeller->parent(), lightGoal};
}

void Sea::found() {
    for (auto& fish : swimming) putAway(fish);
    submarine->bob();
    isDone = foundCount == fishToFind;
    if (isDone) {
        run(celebrate());
    } else {
        isFishOnItsWay = false;
        seekNext();
        run(showSought());
    }
}

/// It is day again, and everybody who hid in the dark comes to dance.
Routine Sea::celebrate() {
    fade(night, 0, 1);
    enterAll();
    co_await seconds(1.3f);
    magnifierPlace->setPosition({0.3f, 1.4f});  // above all who dance
    run(showSought());
    for (int round = 0; round < 2; round++) {
        for (auto& fish : swimming) fish->dance();
        co_await seconds(1.2f);
    }
}

}  // namespace underwater_explore
