#pragma once
#include "engine/event.h"
#include "engine/interface/tappable.h"

namespace nail_salon {

/// What is to be copied comes close when it is tapped, and goes back with the next tap.
class CloserLook : public Tappable {
public:
    COMPONENT(CloserLook, Tappable, place, size)
    Vec2 place;
    float size = 1.7f;
    bool isClose = false;
    Event<> onLook;  ///< it comes close, or goes back

    void created() override;
    void disabled() override;

protected:
    void tapped() override;

private:
    void look(bool closely);
    void lift(bool toFront);
    Vec2 home;
    float homeSize = 1;
    bool isInFront = false;
};

}  // namespace nail_salon
