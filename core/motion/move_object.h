#pragma once
#include "engine/object.h"

/// Carries its object in a straight line to a place, once or back and forth.
class MoveObject : public Component {
public:
    COMPONENT(MoveObject, Component, newPosition, speed, isRelativeMovement, distanceX, distanceY, loop, loopCount, reverse,
              isMoving)
    Vec2 newPosition;  ///< the far end, in the world
    float speed = 0;
    bool isRelativeMovement = false;  ///< the far end is the start plus the distances
    float distanceX = 0, distanceY = 0;
    bool loop = false;
    int loopCount = 0;     ///< so many times there and back; 0 for ever
    bool reverse = false;  ///< faces the way it goes
    bool isMoving = false;

    /// The whole movement anew, from where the object is.
    void startAgain();
    void started() override;
    void frame() override;

private:
    void fixEnds();
    void turnBack();

    Vec2 start, goal;
    int fullCount = 0;
    bool hasArrived = false, isReturning = false;
};
