#include "games/halloween/monster_musical/props.h"

#include "core/game_manager/game_manager.h"
#include "core/helpers/draw.h"
#include "core/sound_manager/sound_manager.h"

namespace monster_musical {

namespace {
const MonsterMusicalGame& street() { return *MonsterMusicalGame::instance; }
bool isStreetOpen() { return !GameManager::instance->worldLock && street().canTapOnObject(); }
}  // namespace

bool StreetThing::canAnswer() const { return PlayfulThing::canAnswer() && isStreetOpen(); }

AudioClip StreetThing::voice() const {
    if (audioClip) return audioClip;
    return randomOf(playLongRandom ? street().monsterSoundsLong : street().monsterSounds);
}

void WindowTap::stir() {
    object().child(0)->show();
    StreetThing::stir();
}

void CarpetDancer::stir() {
    animator->play(randomOf(danceAnimationName));
    animatorFloor->play(tileAnimationName);
}

void FaceBalloon::started() {
    StreetThing::started();
    auto& looks = street().balloonPictures;
    selectedBalloonSpriteId = static_cast<int>(std::ranges::find(looks, body->picture) - looks.begin());
}

void FaceBalloon::stir() {
    auto& looks = street().balloonPictures;
    selectedBalloonSpriteId = drawOther(static_cast<int>(looks.size()), {selectedBalloonSpriteId});
    body->picture = looks.at(selectedBalloonSpriteId);
    StreetThing::stir();
}

// ---- The crocodile's door

void CrocodileDoor::started() { crocodile->get<Collider>()->setOn(false); }

void CrocodileDoor::pressed() {
    if (!isStreetOpen() || !crocodile->isAtHome()) return;
    play(audioClip);
    setTouchable(false);
    isOpen = !isOpen;
    run(isOpen ? letOut() : letIn());
}

Routine CrocodileDoor::letOut() {
    thisAnimator->play("door open");
    co_await seconds(1);
    co_await walk(crocodileOutPlace);
    crocodile->homePlace = crocodile->position();
    thisAnimator->play("door closed");
    crocodile->thisAnimator->play("crocodile peeping");
    play(hello);
    setTouchable(true);
}

Routine CrocodileDoor::letIn() {
    crocodile->stopSong();
    crocodile->stopMusic();
    crocodile->thisAnimator->play("idle");
    thisAnimator->play("door open");
    co_await seconds(1);
    co_await walk(crocodileInPlace);
    thisAnimator->play("door closed");
    play(audioClip);
    get<Collider>()->setOn(true);
}

Routine CrocodileDoor::walk(Ref<Object> to) {
    crocodile->thisAnimator->play("walk");
    scaleTo(crocodile, to->localScale(), 1).ease(Ease::linear);
    co_await move(crocodile, to->position(), 1).ease(Ease::linear);
}

void CrocodileDoor::setTouchable(bool isTouchable) {
    get<Collider>()->setOn(isTouchable);
    crocodile->get<Collider>()->setOn(isTouchable);
}

// ---- The ghost behind the pumpkin

void GhostPumpkin::pressed() {
    if (!isStreetOpen()) return;
    pumpkin->pressed();
    run(flyAway());
}

Routine GhostPumpkin::flyAway() {
    get<Collider>()->setOn(false);
    Vec2 home = whiteGhost->position(), size = whiteGhost->localScale();
    play(audioClip);
    scaleTo(whiteGhost, size * 2, 3).ease(Ease::linear);
    co_await move(whiteGhost, ghostExitPlace->position(), 1).ease(Ease::linear);
    Vec2 away(static_cast<float>(randomInt(17, 27)), 10);
    co_await move(whiteGhost, away, 2).ease(Ease::linear);
    whiteGhost->setPosition(home);
    whiteGhost->setLocalScale(size);
    get<Collider>()->setOn(true);
}

// ---- The hole in the street

void Manhole::pressed() {
    get<Collider>()->setOn(false);
    run(wasOut ? delayForCollider() : tapOneTime());
}

Routine Manhole::tapOneTime() {
    wasOut = true;
    play(firstTapSound, {.overlaps = true});
    manhole->play("tap2");
    co_await seconds(2.3f);
    manhole->play("monster_idle");
    get<Collider>()->setOn(true);
}

Routine Manhole::delayForCollider() {
    manhole->play("tap_light_glow");
    play(nextTapSound, {.overlaps = true});
    co_await seconds(12);
    wasOut = false;
    get<Collider>()->setOn(true);
}

}  // namespace monster_musical
