#pragma once
#include "games/vehicles/car_line/car.h"

namespace car_line {

/// Cars that drive one behind the other: each goes exactly where the first one has gone.
class Convoy : public Component {
public:
    COMPONENT(Convoy, Component)
    /// The first one leads. The others come up from behind.
    void begin(std::vector<Ref<Car>> nextCars);
    void lateFrame() override;

private:
    struct Pose {
        Vec2 place;
        float turn = 0;
    };
    Pose behind(float way) const;

    std::vector<Ref<Car>> cars;
    std::vector<Pose> trace;  ///< of the first one
    float delay = 0;          ///< how far the others are from their places
};

}  // namespace car_line
