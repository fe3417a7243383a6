/*
 * Lets Vuv dance to one looping song at a time and hands instruments to and fro. Both a tap on Vuv
 * and a tap on an instrument end in Vuv::begin(), which changes dance and song together. The
 * scene's instrument pointer tells which one has to be put back.
 */
#include "games/music/musical_tap/vuv.h"

#include "core/sound_manager/in_beat.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/in_step.h"
#include "games/music/musical_tap/musical_tap.h"

namespace musical_tap {

void Vuv::begin(const std::string& dance, const AudioClip& music) {
    get<Animator>()->play(dance);
    // The old song must be hushed before song is overwritten, since nothing else remembers it.
    hush(song);
    ::play(music, {.loops = true});
    song = music;
    begun = playedTime();
}

void Vuv::frame() {
    auto dancer = get<Animator>();
    keepInBeat(*dancer, playedTime() - begun, dancer->length());
}

void Vuv::play() {
    // Empties Vuv's hands first; with no instrument there, the pointer is null and nothing is put
    // back.
    if (auto instrument = std::exchange(MusicalTapGame::instance->instrument, nullptr)) instrument->putBack();
    // Draws 0 to 6, so there must be at least seven songs and dances named by those numbers.
    int dance = randomInt(0, 7);
    begin(std::to_string(dance), songs.at(dance));
}

void Instrument::play() {
    MusicalTapGame& scene = *MusicalTapGame::instance;
    scene.vuv->begin(dance, music);
    hide();
    inHands->show();
    scene.tutorial->hide();
    if (auto before = std::exchange(scene.instrument, this)) before->putBack();
}

void Instrument::putBack() {
    inHands->hide();
    show();
}

}  // namespace musical_tap
