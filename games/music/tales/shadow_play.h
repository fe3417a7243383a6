#pragma once
#include "core/scene_components/taps.h"

namespace tales {

/// Where there are no films, the projector throws somebody's shadow on the wall. Each tap brings the next one.
class ShadowPlay : public SceneTap {
public:
    COMPONENT(ShadowPlay, SceneTap, shadows, click)
    std::vector<Ref<Animator>> shadows;  ///< the first one is there from the start
    AudioClip click;

protected:
    void answer() override;

private:
    size_t shown = 0;
};

}  // namespace tales
