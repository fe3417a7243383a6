#include "games/music/musical_tap/vuv.h"

#include "core/sound_manager/sound_manager.h"
#include "games/music/musical_tap/scene_manager_musical_tap.h"

namespace musical_tap {

void Vuv::started() { playLoop(tapAudioClips.at(1)); }

void Vuv::playLoop(const AudioClip& clip) {
    hush(selectedAudioClip);
    ::play(clip, {.loops = true});
    selectedAudioClip = clip;
}

void Vuv::play() {
    if (auto instrument = std::exchange(SceneManagerMusicalTap::instance->selectedInstrument, nullptr)) instrument->putBack();
    int dance = randomInt(0, 7);
    animator->play(std::to_string(dance));
    playLoop(tapAudioClips.at(dance));
}

void Vuv::playAnim(int id) {
    static const std::vector<std::string> states{"dram", "sing", "pompom", "jhunjhuni"};
    playLoop(instrumentSounds.at(id));
    if (id < static_cast<int>(states.size())) animator->play(states[id]);
}

// ---- What Vuv plays

void Instrument::play() {
    SceneManagerMusicalTap& scene = *SceneManagerMusicalTap::instance;
    scene.tappedOnInstruments = false;
    scene.vuv->playAnim(id);
    hide();
    inHands->show();
    scene.tutorial->hide();
    if (auto before = std::exchange(scene.selectedInstrument, this)) before->putBack();
}

void Instrument::putBack() {
    inHands->hide();
    object().setPosition(thisPos);
    object().show();
}

}  // namespace musical_tap
