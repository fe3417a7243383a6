#pragma once
#include "core/motion/parallax.h"
#include "engine/animator.h"
#include "games/music/pressed_colliders.h"

namespace music_room {

/// Crosses the sky: out to one place, and back from another one to where it began.
class SkyVisitor : public Component {
public:
    COMPONENT(SkyVisitor, Component, newPosition, newPosition2, speed)
    Vec2 newPosition, newPosition2;
    float speed = 3;
    bool isMoving = false;

    void startAgain();
    void frame() override;

private:
    Vec2 currentPosition, tempPosition;
};

/// A train full of animals that sing and hop. Now and then a visitor flies by.
class Train : public PressedColliders {
public:
    COMPONENT(Train, PressedColliders, visitors)
    std::vector<Ref<SkyVisitor>> visitors;  ///< the last of the colliders; before them come the animals

    void started() override;

protected:
    void press(int index) override;

private:
    Routine jumpAnimal(int index);
    Routine startMovingBirds();
    std::vector<RoutineHandle> hops;  ///< of each animal
};

/// Scenery that the train passes.
class PassingScenery : public Parallax {
public:
    COMPONENT(PassingScenery, Parallax)
};

}  // namespace music_room
