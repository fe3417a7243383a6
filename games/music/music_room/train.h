#pragma once
#include "engine/animator.h"
#include "games/music/pressed_colliders.h"

namespace music_room {

/// Crosses the sky: out to one place, and back from another one to where it began.
class SkyVisitor : public Component {
public:
    COMPONENT(SkyVisitor, Component, out, back)
    Vec2 out, back;

    void fly() { flight = run(cross()); }
    bool isFlying() const { return flight.isRunning(); }

private:
    Routine cross();
    Tween flyTo(Vec2 place);
    RoutineHandle flight;
};

/// A train full of animals that sing and hop. Now and then a visitor flies by.
class Train : public PressedColliders {
public:
    COMPONENT(Train, PressedColliders, visitors)
    std::vector<Ref<SkyVisitor>> visitors;  ///< sparkle when they are touched

    void started() override;

protected:
    void press(int index) override;

private:
    Routine hop(int index);
    Routine sendVisitors();
    std::vector<RoutineHandle> hops;  ///< of each animal
};

}  // namespace music_room
