#include "games/music/piano_party/band_member.h"

#include "core/game_manager/game_manager.h"
#include "core/helpers/small_hands.h"
#include "engine/touch.h"
#include "games/music/piano_party/scene_manager_piano_party.h"

namespace piano_party {

void BandMember::started() {
    characterAnim = object().child(0)->get<Animator>();
    perform();
}

void BandMember::playAnimationRespectToPosition(bool isIdleAnimation) {
    SceneManagerPianoParty& scene = *SceneManagerPianoParty::instance;
    scene.band->leave(std::exchange(part, {}));
    auto spot = scene.spotAt(position());
    if (!spot) return;
    if (isIdleAnimation) return characterAnim->play(spot->state + "_idle");
    part = spot->loop ? spot->loop : singingClip;
    scene.band->join(part);
    characterAnim->playFrom(spot->state, scene.band->time());
}

void BandMember::pressed() {
    if (SceneManagerPianoParty::instance->isMovingObjects() || GameManager::instance->disableClickOnScreen) return;
    playAnimationRespectToPosition(true);
    Drag::pressed();
    characterAnim->play("lifted");
}

void BandMember::released() {
    bool isHeld = isDragged, isTapped = isOnlyTapped(), isWanted = isLetGo();
    GameManager::instance->isDragged = isDragged = false;
    if (!isHeld) return;
    if (isTapped) isPlayingInstrument = !isPlayingInstrument;
    auto isOther = [this](BandMember& one) { return &one != this; };
    auto partner = isWanted ? firstUnder<BandMember>(isOther, {0.001f, 2}) : nullptr;
    if (!partner) return glideHome();
    copyAt(GameManager::instance->particleEffect, position());
    onAccepted(this);
    SceneManagerPianoParty::instance->hasSwapped = true;
    Vec2 home = defaultPosition;
    hopTo(partner->defaultPosition);
    partner->hopTo(home);
}

void BandMember::hopTo(Vec2 spot) {
    defaultPosition = spot;
    if (isDragged) return;  // it gets there when the child lets it go
    isMoving = false;
    hopping.stop();
    hopping = run(hop());
}

Routine BandMember::hop() {
    playAnimationRespectToPosition(true);
    setCollider(false);
    characterAnim->play("leap");
    co_await jump(this, defaultPosition, 1.3f, 1, 0.5f);
    arrivedHome();
}

void BandMember::arrivedHome() {
    Drag::arrivedHome();
    perform();
}

}  // namespace piano_party
