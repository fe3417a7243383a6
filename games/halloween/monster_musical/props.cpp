#include "games/halloween/monster_musical/props.h"

#include "core/game_manager/game_manager.h"
#include "core/helpers/draw.h"
#include "core/sound_manager/sound_manager.h"

namespace monster_musical {

namespace {
const SceneManagerMonsterMusical& street() { return *SceneManagerMonsterMusical::instance; }
bool isStreetOpen() { return !GameManager::instance->disableClickOnScreen && street().canTapOnObject(); }
}  // namespace

bool CommonObjectTapMonster::canAnswer() const { return CommonObjectTap::canAnswer() && isStreetOpen(); }

AudioClip CommonObjectTapMonster::voice() const {
    if (audioClip) return audioClip;
    return randomOf(playLongRandom ? street().monsterSoundsLong : street().monsterSounds);
}

void WindowTap::stir() {
    object().child(0)->show();
    CommonObjectTapMonster::stir();
}

void CarpetDanceingMonsterMusical::stir() {
    animator->play(randomOf(danceAnimationName));
    animatorFloor->play(tileAnimationName);
}

void BalloonTapMonsterMusical::started() {
    CommonObjectTapMonster::started();
    auto& looks = street().balloonSprites;
    selectedBalloonSpriteId = static_cast<int>(std::ranges::find(looks, body->picture) - looks.begin());
}

void BalloonTapMonsterMusical::stir() {
    auto& looks = street().balloonSprites;
    selectedBalloonSpriteId = drawOther(static_cast<int>(looks.size()), {selectedBalloonSpriteId});
    body->picture = looks.at(selectedBalloonSpriteId);
    CommonObjectTapMonster::stir();
}

// ---- The crocodile's door

void DoorTap::started() { crocodile->get<Collider>()->setOn(false); }

void DoorTap::pressed() {
    if (!isStreetOpen() || !crocodile->isAtHome()) return;
    play(audioClip);
    setTouchable(false);
    isOpen = !isOpen;
    run(isOpen ? letOut() : letIn());
}

Routine DoorTap::letOut() {
    thisAnimator->play("door open");
    co_await seconds(1);
    co_await walk(cocoOutPos);
    crocodile->defaultPosition = crocodile->position();
    thisAnimator->play("door closed");
    crocodile->thisAnimator->play("crocodile peeping");
    play(hello);
    setTouchable(true);
}

Routine DoorTap::letIn() {
    crocodile->StopSong();
    crocodile->StopMusic();
    crocodile->thisAnimator->play("idle");
    thisAnimator->play("door open");
    co_await seconds(1);
    co_await walk(cocoInPos);
    thisAnimator->play("door closed");
    play(audioClip);
    get<Collider>()->setOn(true);
}

Routine DoorTap::walk(Ref<Object> to) {
    crocodile->thisAnimator->play("walk");
    scaleTo(crocodile, to->localScale(), 1).ease(Ease::linear);
    co_await move(crocodile, to->position(), 1).ease(Ease::linear);
}

void DoorTap::setTouchable(bool isTouchable) {
    get<Collider>()->setOn(isTouchable);
    crocodile->get<Collider>()->setOn(isTouchable);
}

// ---- The ghost behind the pumpkin

void FrontPumkinTap::pressed() {
    if (!isStreetOpen()) return;
    pumkin->pressed();
    run(flyAway());
}

Routine FrontPumkinTap::flyAway() {
    get<Collider>()->setOn(false);
    Vec2 home = whiteGhost->position(), size = whiteGhost->localScale();
    play(audioClip);
    scaleTo(whiteGhost, size * 2, 3).ease(Ease::linear);
    co_await move(whiteGhost, ghostExitPos->position(), 1).ease(Ease::linear);
    Vec2 away(static_cast<float>(randomInt(17, 27)), 10);
    co_await move(whiteGhost, away, 2).ease(Ease::linear);
    whiteGhost->setPosition(home);
    whiteGhost->setLocalScale(size);
    get<Collider>()->setOn(true);
}

// ---- The hole in the street

void ManholeMonsterMusical::pressed() {
    get<Collider>()->setOn(false);
    run(isTap ? DelayForCollider() : TapOneTime());
}

Routine ManholeMonsterMusical::TapOneTime() {
    isTap = true;
    play(firstTapAudioClip, {.overlaps = true});
    manholeAnimator->play("tap2");
    co_await seconds(2.3f);
    manholeAnimator->play("monster_idle");
    get<Collider>()->setOn(true);
}

Routine ManholeMonsterMusical::DelayForCollider() {
    manholeAnimator->play("tap_light_glow");
    play(nextTapAudioClip, {.overlaps = true});
    co_await seconds(12);
    isTap = false;
    get<Collider>()->setOn(true);
}

}  // namespace monster_musical
