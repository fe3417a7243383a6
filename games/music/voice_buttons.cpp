#include "games/music/voice_buttons.h"

#include "core/sound_manager/sound_manager.h"

void VoiceButtons::press(int index) {
    SoundManager::instance->playOn(colliders[index]->get<AudioSource>());
    select(index);
}

void VoiceButtons::select(int index) {
    colliders.at(chosen)->object().setLocalScale(1);
    colliders.at(index)->object().setLocalScale(0.95f);
    mark->setParent(colliders[index]->object().child("Mark"), false);
    chosen = index;
}
