#pragma once
#include "engine/animator.h"

namespace car_race {

/// All cookies that the child has caught, piled up behind its driver. The pile sways with all that the car does, and everybody
/// who is hungry gets something of it.
class CookieTower : public Component {
public:
    COMPONENT(CookieTower, Component, cookie, crumbs)
    Ref<Object> cookie, crumbs;  ///< templates

    /// As high as so many cookies make it: each further one adds a little less.
    void grow(int caught);
    /// In its own space.
    Vec2 top() const;
    /// Its topmost cookie flies to somebody who eats it; false if there is none.
    bool treat(Ref<Animator> who, const std::string& eats);
    bool isEmpty() const { return pile.empty(); }
    void frame() override;

private:
    std::vector<Ref<Object>> pile;
    float lean = 0, swing = 0;  ///< of its top, and how fast that changes
    Vec2 before, pace;          ///< of the car
};

}  // namespace car_race
