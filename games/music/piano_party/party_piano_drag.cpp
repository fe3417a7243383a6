#include "games/music/piano_party/party_piano_drag.h"

#include "core/game_manager/game_manager.h"
#include "engine/touch.h"
#include "games/music/piano_party/scene_manager_piano_party.h"

namespace piano_party {

void PartyPianoDrag::started() {
    characterAnim = object().child(0)->get<Animator>();
    perform();
}

void PartyPianoDrag::PlayAnimationRespectToPosition(bool isIdelAnim) {
    SceneManagerPianoParty& scene = *SceneManagerPianoParty::instance;
    scene.band->leave(std::exchange(part, {}));
    auto spot = scene.SpotAt(position());
    if (!spot) return;
    if (isIdelAnim) return characterAnim->play(spot->state + "_idle");
    part = spot->loop ? spot->loop : singingClip;
    scene.band->join(part);
    characterAnim->playFrom(spot->state, scene.band->time());
}

void PartyPianoDrag::pressed() {
    if (SceneManagerPianoParty::instance->IsMovingObjects() || GameManager::instance->disableClickOnScreen) return;
    PlayAnimationRespectToPosition(true);
    Drag::pressed();
    characterAnim->play("lifted");
}

void PartyPianoDrag::released() {
    bool isHeld = isDragged, isWanted = isLetGo();
    GameManager::instance->isDragged = isDragged = false;
    if (!isHeld) return;
    if (isWanted && touchingFinger().hasStayed) isPlayingInstrument = !isPlayingInstrument;
    auto isOther = [this](PartyPianoDrag& one) { return &one != this; };
    auto partner = isWanted ? firstUnder<PartyPianoDrag>(isOther, {0.001f, 2}) : nullptr;
    if (!partner) return glideHome();
    copyAt(GameManager::instance->particleEffect, position());
    onAccepted(this);
    SceneManagerPianoParty::instance->hasSwapped = true;
    Vec2 home = defaultPosition;
    HopTo(partner->defaultPosition);
    partner->HopTo(home);
}

void PartyPianoDrag::HopTo(Vec2 spot) {
    defaultPosition = spot;
    if (isDragged) return;  // it gets there when the child lets it go
    isMoving = false;
    hopping.stop();
    hopping = run(hop());
}

Routine PartyPianoDrag::hop() {
    PlayAnimationRespectToPosition(true);
    setCollider(false);
    characterAnim->play("leap");
    co_await jump(this, defaultPosition, 1.3f, 1, 0.5f);
    arrivedHome();
}

void PartyPianoDrag::arrivedHome() {
    Drag::arrivedHome();
    perform();
}

}  // namespace piano_party
