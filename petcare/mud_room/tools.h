#pragma once
#include "core/scene_components/taps.h"
#include "engine/particles.h"
#include "world/reaches.h"

namespace mud_room {

/// Goes back to its place from wherever the child lets go of it, unless the scene says `missed`, and nobody wears it on his head.
class Tool : public Movable {
public:
    COMPONENT(Tool, Movable)
    Tool() {
        missed = Missed::fliesHome;
        isThrown = false;
    }
};

/// Laughs when it is touched with what is meant for pets.
class Ticklish : public SceneTap {
public:
    virtual void beTickled() = 0;
};

/// A pet does something as long as this is held against it.
class PetTool : public Reaches {
public:
    COMPONENT(PetTool, Reaches, state, mood, sound, stream, humming, wipes, cleans)
    std::string state;
    std::string mood;       ///< what the pet says to it,
    AudioClip sound;        ///< and what is heard as long as it lasts
    Ref<Particles> stream;  ///< comes out of it while it is held,
    AudioClip humming;      ///< and is heard
    bool wipes = false;     ///< takes mud and foam away where it rubs
    bool cleans = false;    ///< at its first touch all mud begins to fade
    void pressed() override;
    void released() override;

protected:
    void touches(Object& thing) override;
    void leaves(Object& thing) override;
};

}  // namespace mud_room
