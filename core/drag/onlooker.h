#pragma once
#include "core/scene_components/taps.h"

/// A friend beside the game. It watches what the child carries, is glad when that finds its place, is surprised when it does
/// not, and giggles when it is tapped. It needs a figure; a collider lets it be tapped.
class Onlooker : public SceneTap {
public:
    COMPONENT(Onlooker, SceneTap, right, wrong, touched, laugh)
    std::string right = "happy", wrong = "no", touched = "giggle";  ///< states of its figure
    AudioClip laugh;

    void cheer() { react(right); }
    void created() override;
    std::string mistakeInScene() const override;

protected:
    void answer() override;

private:
    void watch(Ref<Object> carried);
    void react(const std::string& state);
    Call goingOn;
};

/// All friends beside the game.
void cheerAll();
