#pragma once
#include "engine/audio_source.h"
#include "engine/game.h"

namespace nail_salon {

/// A finished nail that sounds under a finger, so that both hands together can be played on.
class SingingNail : public Component {
public:
    COMPONENT(SingingNail, Component, note)
    AudioClip note;
    void created() override;
    void sing();
    void pressed() override { sing(); }

private:
    Ref<AudioSource> voice;
    double begin = -1;
};

}  // namespace nail_salon
