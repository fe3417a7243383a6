#pragma once
#include "engine/animator.h"
#include "engine/audio.h"
#include "engine/picture.h"

namespace music_relay {

/// Whose voice a runner has in the lane where all legs begin.
enum class Voice { cow, cat, frog, piano };

/// Runs one leg. Each lane has its own way of moving, and things that lie in the way are picked up.
class Runner : public Component {
public:
    COMPONENT(Runner, Component, voice, instrument, face, puff)
    Voice voice = Voice::cow;
    Ref<Object> instrument;  ///< a template: what it lands on
    Picture face;            ///< beside the progress bar
    Ref<Object> puff;        ///< out of which it comes with other gear
    bool isRunning = false;

    void act(const std::string& state);
    /// With a pop it has the gear for that lane.
    void enterLane(int lane);
    /// The sound set of a lane for this runner.
    int soundSet(int lane) const;
    void frame() override;
    void sing();
    /// Off its run it sings a note to whoever taps it.
    void pressed() override;
    std::string mistakeInScene() const override;
};

/// Lives in a lane, or comes to visit, and plays what is heard there. While nobody runs, it does so for whoever taps it.
class Resident : public Component {
public:
    COMPONENT(Resident, Component, lane)
    int lane = 0;
    void created() override;
    void pressed() override;

private:
    bool isBusy = false;
};

/// Something to run through.
class Collectable : public Component {
public:
    COMPONENT(Collectable, Component)
};

}  // namespace music_relay
