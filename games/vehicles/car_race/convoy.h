#pragma once
#include <deque>

#include "engine/animator.h"

namespace car_race {

/// Whoever the child has fed comes along, each in a wagon that goes wherever the child's car has gone, also through the air.
class Convoy : public Component {
public:
    COMPONENT(Convoy, Component, wagon)
    Ref<Object> wagon;  ///< a template

    /// The one who sits in a new wagon now.
    Ref<Animator> take(const std::string& figure);
    /// Behind the middle of the car.
    float length() const;
    void lateFrame() override;

private:
    struct Mark {
        Vec2 place;
        float turn;
        int lane;
    };
    const Mark& markAt(float x) const;
    std::deque<Mark> track;  ///< of the car, the newest mark first
    std::vector<Ref<Object>> wagons;
    std::vector<int> lanes;  ///< of the wagons
};

}  // namespace car_race
