#include "games/music/musical_tap/vuv.h"

#include "core/sound_manager/sound_manager.h"
#include "games/music/musical_tap/musical_tap.h"

namespace musical_tap {

void Vuv::started() { playLoop(tapSounds.at(1)); }

void Vuv::playLoop(const AudioClip& clip) {
    hush(selectedSound);
    ::play(clip, {.loops = true});
    selectedSound = clip;
}

void Vuv::play() {
    if (auto instrument = std::exchange(MusicalTapGame::instance->selectedInstrument, nullptr)) instrument->putBack();
    int dance = randomInt(0, 7);
    animator->play(std::to_string(dance));
    playLoop(tapSounds.at(dance));
}

void Vuv::playAnim(int id) {
    static const std::vector<std::string> states{"dram", "sing", "pompom", "jhunjhuni"};
    playLoop(instrumentSounds.at(id));
    if (id < static_cast<int>(states.size())) animator->play(states[id]);
}

// ---- What Vuv plays

void Instrument::play() {
    MusicalTapGame& scene = *MusicalTapGame::instance;
    scene.tappedOnInstruments = false;
    scene.vuv->playAnim(id);
    hide();
    inHands->show();
    scene.tutorial->hide();
    if (auto before = std::exchange(scene.selectedInstrument, this)) before->putBack();
}

void Instrument::putBack() {
    inHands->hide();
    object().setPosition(ownPlace);
    object().show();
}

}  // namespace musical_tap
