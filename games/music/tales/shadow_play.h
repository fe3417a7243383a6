#pragma once
#include "core/scene_components/taps.h"

namespace tales {

/// Where there are no films, friends throw their shadows on the screen. A tap shows who it is, the next one calls another.
class ShadowPlay : public SceneTap {
public:
    COMPONENT(ShadowPlay, SceneTap, wall, shadows, friends, voices, next)
    Ref<Object> wall;                             ///< on which they are seen
    std::vector<Ref<Animator>> shadows, friends;  ///< in the same order; the first shadow is there from the start
    std::vector<AudioClip> voices;                ///< of the friends
    AudioClip next;

    /// Everybody has been seen, so nobody needs to show how any more.
    bool isKnown() const { return met >= friends.size(); }

protected:
    void answer() override;

private:
    size_t who = 0, met = 0;
};

}  // namespace tales
