#include "games/music/musical_tap/props.h"

#include "core/sound_manager/sound_manager.h"
#include "engine/touch.h"
#include "games/music/musical_tap/scene_manager_musical_tap.h"

namespace musical_tap {

void SingingRock::started() {
    spriteRenderer = get<Sprite>();
    normSprite = spriteRenderer->picture;
}

void SingingRock::play() {
    auto scene = SceneManagerMusicalTap::instance;
    scene->run(scene->doRockAnim());
}

void HoneyBee::play() {
    state = 0;
    thisCollider->setOn(false);
    connectedObj->play();
}

void HoneyPot::play() {
    step.stop();
    step = run(playAnim());
}

Routine HoneyPot::playAnim() {
    ::play(SceneManagerMusicalTap::instance->honeyBeeAudios.at(connectedObj->state));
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

void Glade::play() {
    ::play(audioClip, {.overlaps = true});
    copyAt(glitter, touchingFinger().position());
}

}  // namespace musical_tap
