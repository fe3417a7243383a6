#include "games/music/musical_tap/props.h"

#include "core/sound_manager/sound_manager.h"
#include "engine/touch.h"
#include "games/music/musical_tap/scene_manager_vuv_musical.h"

namespace musical_tap {

void RockTap::started() {
    spriteRenderer = get<Sprite>();
    normSprite = spriteRenderer->picture;
}

void RockTap::play() {
    auto scene = SceneManagerVuvMusical::instance;
    scene->run(scene->DoRockAnim());
}

void BeeTapVuv::play() {
    state = 0;
    thisCollider->setOn(false);
    connectedObj->play();
}

void HoneyTap::play() {
    step.stop();
    step = run(PlayAnim());
}

Routine HoneyTap::PlayAnim() {
    ::play(SceneManagerVuvMusical::instance->honeyBeeAudios.at(connectedObj->state));
    thisCollider->setOn(false);
    animator->play(std::to_string(connectedObj->state));
    co_await seconds(animDuration);
    if (connectedObj->state == 1) {
        connectedObj->state = 2;
        connectedObj->thisCollider->setOn(true);
    } else if (connectedObj->state == 0)
        connectedObj->state = 1;
    thisCollider->setOn(true);
}

void GladeTap::play() {
    ::play(audioClip, {.overlaps = true});
    copyAt(glitter, touchingFinger().position());
}

}  // namespace musical_tap
