#pragma once
#include "engine/group.h"

/// Changes the place around a game as it goes on: each of `places`, which the scene hides, fades in over the one before when its
/// share of the way is done.
class Journey : public Component {
public:
    COMPONENT(Journey, Component, start, places, begins)
    Ref<Object> start;  ///< where it begins, if that shall be hidden, too
    std::vector<Ref<Group>> places;
    std::vector<float> begins;  ///< the share at which each of them comes

    void getOn(float share);
    /// All journeys of the scene: sky, ground and what else changes with them.
    static void getAllOn(float share);
    std::string mistakeInScene() const override;

private:
    size_t shown = 0;
};
