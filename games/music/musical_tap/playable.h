#pragma once
#include "engine/object.h"

namespace musical_tap {

/// Whatever sounds as soon as a finger comes down on it.
class Playable : public Component {
public:
    COMPONENT(Playable, Component)
    void pressed() final { play(); }

protected:
    virtual void play() = 0;
};

}  // namespace musical_tap
