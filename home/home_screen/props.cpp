/*
 * Makes the things on the islands answer a finger, and keeps badges, titles and the pet in step
 * with the game data. Some answer when the finger comes down, others wait until it lifts and drop
 * a touch that slid too far or meets a lock. Several then switch off their own collider through
 * restFor, so that another touch cannot start over a running answer. The spooky scene needs no
 * touch: it resets when enabled and plays on arrival.
 */
#include "home/home_screen/props.h"

#include <algorithm>

#include "core/drag/drag.h"
#include "core/game_manager/game_manager.h"
#include "core/pet/pet.h"
#include "core/player/arrivals.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/log.h"
#include "engine/touch.h"
#include "home/home_screen/home_screen.h"

// ---- Touches

void HomeProp::restFor(float seconds) {
    auto collider = get<Collider>();
    // The collider is the lock. Each call sets a timer of its own, so where two rests overlap the
    // first to run out ends both.
    collider->setOn(false);
    after(seconds, [collider] { collider->setOn(true); });
}

void HomeTap::pressed() { downPos = touchingFinger().position(); }

void HomeTap::released() {
    constexpr float farthest = 0.5f;  // here a small hand may slide farther than elsewhere
    // A finger that has not stayed must lift less than 0.5 from where it came down: 0.45 is a tap,
    // 0.55 is not.
    bool isTap = touchingFinger().hasStayed || distance(downPos, touchingFinger().position()) < farthest;
    if (isTap && !isTouchLost() && !GameManager::instance->buttonLock) tapped();
}

// ---- Badges

void RewardBadge::started() {
    get<Sprite>()->setOn(false);
    after(0.3f, &RewardBadge::showState);
    arrivals::onRecord.listen(this, &RewardBadge::showState);
}

void RewardBadge::showState() {
    auto& flags = GameManager::instance->gameData.showRewardNotification;
    bool isAnyNew = std::ranges::find(flags, true) != flags.end();
    // With flags {false, true, false}, id 1 and a badge without an id are lit. An id past the end
    // stays dark, as the size is asked before the flag is read.
    get<Sprite>()->setOn(id < 0 ? isAnyNew : id < static_cast<int>(flags.size()) && flags[id]);
}

// ---- The spooky island

void Coffin::answer() {
    static const std::vector<AudioClip> monsters{"monster", "giggle", "dracula-laugh"};
    restFor(busy);
    get<Animator>()->play("Tap");
    play(randomOf(monsters), {.overlaps = true});
}

void HauntedHouse::answer() {
    bool isDara = std::exchange(isDaraNext, !isDaraNext);
    auto animator = get<Animator>();
    animator->play(isDara ? "greet_dracula" : "Tap");
    play(AudioClip(isDara ? "dara-laugh" : "dracula-laugh"), {.overlaps = true});
    restFor(animator->length());
}

void SpookyScene::enabled() {
    // play() does not ask which island was reached, so this listens only while its own is enabled.
    HomeScreen::onArrived.listen(this, &SpookyScene::play);
    for (auto& animator : {house->get<Animator>(), vampire, mummy}) animator->reset();
    showCoffin(vampire);
    house->isDaraNext = false;
}
void SpookyScene::disabled() { HomeScreen::onArrived.forget(this); }

void SpookyScene::play() {
    house->get<Animator>()->play("greet_dracula");
    vampire->play("sleep_in_coffin");
}

void SpookyScene::showCoffin(const Ref<Animator>& coffin) {
    for (auto& one : {vampire, mummy}) one->object().parent()->setShown(one == coffin);
}

// ---- Things that open and close

void FigureCurtain::tapped() { run(changeFigure()); }

Routine FigureCurtain::changeFigure() {
    constexpr float closing = 0.8f, opening = 0.8f;
    // The rest covers both halves, 1.6 s, and the figures change between them. With three figures,
    // shown runs 0, 1, 2, 0. The list must not be empty, as its size is the divisor.
    restFor(closing + opening);
    auto curtain = get<Animator>();
    curtain->reset();
    curtain->play("curtain_close");
    play(AudioClip("curtain"), {.overlaps = true});
    co_await realSeconds(closing);
    play(AudioClip("curtain"), {.overlaps = true});
    figures[shown]->hide();
    shown = (shown + 1) % figures.size();
    figures[shown]->show();
}

void ShutteredWindow::pressed() {
    bool isOpen = !open->isShown();
    open->setShown(isOpen);
    inside->setShown(isOpen);
    shut->setShown(!isOpen);
    play(AudioClip("door"), {.overlaps = true});
}

// ---- Apples and bushes

void BurstingApple::pressed() {
    constexpr float ripe = 1.3f;
    Vec2 size = object().localScale();
    // The scale is the apple's whole state: exactly 1 is ready, exactly 1.3 is ripe, and at other
    // sizes a touch does nothing. Both motions must therefore end on these very numbers.
    if (size == Vec2{1, 1}) {
        scaleTo(this, ripe, 1).ease(Ease::sineIn);
        playRight();
    } else if (size.x == ripe) {
        copyAt(blastTemplate, position());
        object().setLocalScale(0);
        scaleTo(this, 1, 0.1f).after(2);
    }
}

void HidingBush::pressed() {
    constexpr float hidden = -3, ducking = 0.5f, waiting = 1.5f;
    if (motion::isAnyRunning(tuvo)) return;
    // Read only at rest: taken midway, a lower place would become the one to return to.
    Vec2 place = tuvo->localPosition();
    moveLocal(tuvo, {place.x, hidden}, ducking).then([this, place] { moveLocal(tuvo, place, ducking).after(waiting); });
}

// ---- Figures and other things that move

void IslandToy::created() { voice = object().add<AudioSource>(); }

void IslandToy::tapped() {
    restFor(busy);
    get<Animator>()->play(does);
    SoundManager::instance->playOn(voice, sound);
    after(busy, [this] { voice->stop(); });
}

void HomeFriend::answer() {
    constexpr float sayingItsName = 0.5f;
    // This timer and that of react() both last 0.5 s, and this one is set first. Were it to run
    // out later, it would switch on the collider that react() has just switched off.
    restFor(sayingItsName);
    play(says, {.overlaps = true});
    motion::finishAll(this);
    punchScale(this, {0.05f, 0.05f}, 0.2f);
    after(sayingItsName, &HomeFriend::react);
}

void HomeFriend::react() {
    play(laugh, {.overlaps = true});
    if (boing)
        for (float jump : {0.7f, 1.9f}) play(boing, {.overlaps = true, .delay = jump});
    auto animator = get<Animator>();
    animator->play(does);
    restFor(animator->length());
}

// ---- Tales or cars

void TalesOrCars::started() {
    LocalizationManager::onLanguageChanged.listen(this, &TalesOrCars::refresh);
    // The event tells only of changes, so the language at the start is looked up here.
    refresh();
}

void TalesOrCars::refresh() {
    bool hasTales = GameManager::instance->gameData.language == static_cast<int>(Language::english);
    videoIsland->setShown(hasTales);
    vehicleIsland->setShown(!hasTales);
    text->key = hasTales ? "Tales" : "Cars";
    text->translate();
}

// ---- The pets' island

void HomePet::started() {
    get<Pet>()->beChosen();
    get<Pet>()->dress();
}

void PetcareHome::started() { log("PetcareHome Start"); }
void PetcareHome::logVisit() { log("PetcareHome"); }
