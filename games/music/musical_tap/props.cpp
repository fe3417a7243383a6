/*
 * Gives the glade's rocks, bee, pot and ground their answers to a touch. Rocks pass it on to the
 * scene, while bee and pot share one story animation that the pot alone controls. tell() starts a
 * movement and wait() settles where the bee is once it has ended.
 */
#include "games/music/musical_tap/props.h"

#include "core/sound_manager/sound_manager.h"
#include "engine/touch.h"
#include "games/music/musical_tap/musical_tap.h"

namespace musical_tap {

void SingingRock::started() {
    sprite = get<Sprite>();
    normPicture = sprite->picture;
}

void SingingRock::play() { MusicalTapGame::instance->singRocks(); }

void HoneyBee::play() { pot->takeBee(); }

void HoneyPot::takeBee() {
    // Off at once, so that a second tap cannot start the dive again.
    bee->get<Collider>()->setOn(false);
    tell("dive", diveSound);
}

void HoneyPot::play() { isBeeInside ? tell("out", outSound) : tell("drop", dropSound); }

void HoneyPot::tell(const std::string& movement, const AudioClip& sound) {
    ::play(sound);
    story->play(movement);
    // The bee can be tapped while a drop still falls. Without this stop, the drop's wait would end
    // later and put the bee outside again.
    busy.stop();
    busy = run(wait(movement == "dive"));
}

Routine HoneyPot::wait(bool endsInside) {
    get<Collider>()->setOn(false);
    co_await seconds(story->length());
    isBeeInside = endsInside;
    bee->get<Collider>()->setOn(!endsInside);
    get<Collider>()->setOn(true);
}

void Glade::play() {
    ::play(audioClip, {.overlaps = true});
    copyAt(glitter, touchingFinger().position());
}

}  // namespace musical_tap
