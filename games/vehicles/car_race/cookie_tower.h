#pragma once
#include "engine/animator.h"

namespace car_race {

/// All cookies that the child has caught, piled up behind its driver. The pile sways with all that the car does, and falls only
/// in the end, over everybody who is hungry.
class CookieTower : public Component {
public:
    COMPONENT(CookieTower, Component, cookie, crumbs)
    Ref<Object> cookie, crumbs;  ///< templates

    /// As high as so many cookies make it: each further one adds a little less.
    void grow(int caught);
    /// In its own space.
    Vec2 top() const;
    void push(float by);
    bool hasFallen() const { return pushes >= 3; }
    /// The third push lets it fall.
    void pushOver(const std::vector<Ref<Animator>>& hungry);
    void frame() override;

private:
    void fall(const std::vector<Ref<Animator>>& hungry);
    std::vector<Ref<Object>> pile;
    float lean = 0, swing = 0;  ///< of its top, and how fast that changes
    Vec2 before, pace;          ///< of the car
    int pushes = 0;
};

}  // namespace car_race
