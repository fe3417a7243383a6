#include "games/music/musical_tap/props.h"

#include "core/sound_manager/sound_manager.h"
#include "engine/touch.h"
#include "games/music/musical_tap/musical_tap.h"

namespace musical_tap {

void SingingRock::started() {
    sprite = get<Sprite>();
    normPicture = sprite->picture;
}

void SingingRock::play() {
    auto scene = MusicalTapGame::instance;
    scene->run(scene->doRockAnim());
}

void HoneyBee::play() {
    state = 0;
    collider->setOn(false);
    honeyPot->play();
}

void HoneyPot::play() {
    step.stop();
    step = run(playAnim());
}

Routine HoneyPot::playAnim() {
    ::play(MusicalTapGame::instance->honeyBeeAudios.at(honeyPot->state));
    collider->setOn(false);
    animator->play(std::to_string(honeyPot->state));
    co_await seconds(animDuration);
    if (honeyPot->state == 1) {
        honeyPot->state = 2;
        honeyPot->collider->setOn(true);
    } else if (honeyPot->state == 0)
        honeyPot->state = 1;
    collider->setOn(true);
}

void Glade::play() {
    ::play(audioClip, {.overlaps = true});
    copyAt(glitter, touchingFinger().position());
}

}  // namespace musical_tap
