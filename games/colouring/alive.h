#pragma once
#include "core/scene_components/taps.h"

/// A coloured thing on a page. It is glad when it has got its colour and when it is tapped, and lets the child hear it.
class Alive : public SceneTap {
public:
    COMPONENT(Alive, SceneTap, sound, glad)
    AudioClip sound;
    std::string glad;  ///< a state of its animator; unless said otherwise figures are `happy`, and things `hop`

    void created() override;
    void started() override;
    void cheer();
    void greet();
    /// It cheers, and figures dance from then on.
    void celebrate();

protected:
    void answer() override { greet(); }

private:
    std::string usual;
};
