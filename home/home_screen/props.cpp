#include "home/home_screen/props.h"

#include <algorithm>

#include "core/drag/drag.h"
#include "core/game_manager/game_manager.h"
#include "core/pet/pet.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/log.h"
#include "engine/touch.h"
#include "home/home_screen/home_screen.h"

namespace {

bool isWorldLocked() { return GameManager::instance->worldLock; }
bool answersFinger() { return !isWorldLocked() && !isPointerOverInterface(); }

}  // namespace

// ---- Touches

void HomeTap::pressed() {
    isDown = answersFinger();
    downPos = touchingFinger().position();
}

void HomeTap::released() {
    constexpr float farthest = 0.5f;
    bool isTap = std::exchange(isDown, false) && !isTouchLost() && distance(downPos, touchingFinger().position()) < farthest;
    if (isTap && answersFinger() && !GameManager::instance->buttonLock) tapped();
}

void HomePress::pressed() {
    if (answersFinger()) answer();
}

void HomePress::restFor(float seconds) {
    auto collider = get<Collider>();
    collider->setOn(false);
    after(seconds, [collider] { collider->setOn(true); });
}

// ---- Badges

void RewardBadge::started() {
    auto image = get<Sprite>();
    image->setOn(false);
    after(0.3f, [this, image] {
        auto& flags = GameManager::instance->gameData.showRewardNotification;
        bool isAnyNew = std::ranges::find(flags, true) != flags.end();
        image->setOn(id < 0 ? isAnyNew : id < static_cast<int>(flags.size()) && flags[id]);
    });
}

// ---- The spooky island

void HomeProp::answer() {
    AudioClip clip = audioClip;
    const char* movement = "Tap";
    if (isHouse) {
        bool isDracula = std::exchange(playTap, !playTap);
        movement = isDracula ? "Tap" : "dracula dara";
        clip = isDracula ? houseClipDracula : houseClipDara;
        animDuration = isDracula ? 6 : 3.1f;
    }
    restFor(animDuration);
    animator->play(movement);
    play(clip ? clip : randomOf(HomeScreen::instance->monsterSounds), {.overlaps = true});
}

void VampireCoffin::onAnimComplete() {
    mummyCoffin->show();
    object().parent()->hide();
}

void SpookyScene::enabled() {
    HomeScreen::onArrived.listen(this, [this](int) { play(); });
    for (auto& animator : {spookyHome, draculaCoffin, mummyCoffinAnimator}) animator->reset();
    mummyCoffinAnimator->object().parent()->hide();
    draculaCoffin->object().parent()->show();
    commonObjTapHome->playTap = true;
}
void SpookyScene::disabled() { HomeScreen::onArrived.forget(this); }

void SpookyScene::play() {
    spookyHome->play("dracula dara");
    draculaCoffin->play("dracula_sleep");
}

// ---- Things that open and close

void FigureCurtain::tapped() { run(changeFigure()); }

/// A child that has gone on to another island in the meantime finds it awake when it comes back.
void FigureCurtain::disabled() { get<Collider>()->setOn(true); }

Routine FigureCurtain::changeFigure() {
    auto collider = get<Collider>();
    collider->setOn(false);
    charIndex = (charIndex + 1) % static_cast<int>(characters.size());
    curtain->reset();
    curtain->play("curtain_close");
    play(curtainSound, {.overlaps = true});
    co_await realSeconds(animDuration);
    play(curtainSound, {.overlaps = true});
    for (int i = 0; i < static_cast<int>(characters.size()); i++) characters[i]->setShown(i == charIndex);
    co_await realSeconds(animDuration);
    collider->setOn(true);
}

void ShutteredWindow::pressed() {
    if (isWorldLocked()) return;
    state = !state;
    windowOpen->setShown(state);
    windowClose->setShown(!state);
    zazMask->setShown(state);
    zazCollider->setOn(state);
    play(clip1, {.overlaps = true});
}

// ---- Apples and bushes

void BurstingApple::pressed() {
    constexpr float ripe = 1.3f;
    if (isWorldLocked()) return;
    Vec2 size = object().localScale();
    if (size == Vec2{1, 1}) {
        scaleTo(this, ripe, 1).ease(Ease::sineIn);
        SoundManager::instance->playButtonSound(1);
    } else if (size.x == ripe) {
        copyAt(blastTemplate, position());
        object().setLocalScale(0);
        scaleTo(this, 1, 0.1f).after(2);
    }
}

void HidingBush::pressed() {
    constexpr float hidden = -3, ducking = 0.5f, waiting = 1.5f;
    if (isWorldLocked() || motion::isAnyRunning(tuvo)) return;
    Vec2 place = tuvo->localPosition();
    moveLocal(tuvo, {place.x, hidden}, ducking).then([this, place] { moveLocal(tuvo, place, ducking).after(waiting); });
}

// ---- Figures and other things that move

void ClickObjectToPlayAnimation::tapped() {
    auto collider = get<Collider>();
    collider->setOn(false);
    animator->play(animationClipName);
    play(audioClip, {.loops = loopStatus, .overlaps = true});
    after(animDuration, [this, collider] {
        hush(audioClip);
        collider->setOn(true);
    });
}

void HomeFriend::answer() {
    get<Collider>()->setOn(false);
    play(nameSound, {.overlaps = true});
    motion::finishAll(this);
    punchScale(this, {0.05f, 0.05f}, 0.2f);
    after(0.5f, &HomeFriend::react);
}

void HomeFriend::react() {
    play(clip1, {.overlaps = true});
    if (charName == "Bunny") {
        play(clip2, {.overlaps = true, .delay = 0.7f});
        play(clip2, {.overlaps = true, .delay = 1.9f});
    }
    if (charName == "Character 3") after(3, &HomeFriend::onAnimationComplete);
    animator->play(animationName);
}

// ---- Tales or cars

void TalesOrCars::started() {
    LocalizationManager::onLanguageChanged.listen(this, &TalesOrCars::refresh);
    refresh();
}

void TalesOrCars::refresh() {
    bool hasTales = GameManager::instance->gameData.language == static_cast<int>(Language::english);
    videoIsland->setShown(hasTales);
    vehicleIsland->setShown(!hasTales);
    text->key = hasTales ? "Tales" : "Cars";
    text->setLocalizeFont();
}

// ---- The pets' island

void HomePet::setUpPetCareCharacter() {
    get<Pet>()->beChosen();
    get<Pet>()->dress();
}

void PetcareHome::started() { log("PetcareHome Start"); }
void PetcareHome::logVisit() { log("PetcareHome"); }
