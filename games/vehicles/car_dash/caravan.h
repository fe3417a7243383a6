#pragma once
#include <deque>

#include "engine/audio.h"
#include "engine/game.h"

namespace car_dash {

/// Wagons behind the child's car. They go wherever it has gone before them, also round the ring and through the air.
class Caravan : public Component {
public:
    COMPONENT(Caravan, Component)
    std::vector<Ref<Object>> wagons;

    void couple(Ref<Object> wagon);
    void lateFrame() override;

private:
    struct Step {
        Vec2 place;
        float turn;
        bool isInAir = false;
    };
    Step now() const;
    void beginWay();
    void comeDown();
    void remember();
    void join(Ref<Object> wagon, Ref<Object> ahead) const;
    std::deque<Step> way;  ///< of the car, the last step first
};

/// Hangs on balloons, higher than any road leads, and goes along with the car until the child lifts that up with its finger. Then
/// it rides in a wagon of its own.
class Stranded : public Component {
public:
    COMPONENT(Stranded, Component, calls)
    AudioClip calls;
    Ref<Object> rider;  ///< who it is
    void frame() override;
    void flyOff();

private:
    void hover();
    Routine climbAboard(Ref<Caravan> caravan);
    bool isSaved = false;
    float sinceCall = 0;
};

}  // namespace car_dash
