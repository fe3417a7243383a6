#pragma once
#include "engine/object.h"

/// A chain of points, by default its object's children, that things can follow.
class MovementPath : public Component {
public:
    enum Kind { linear, loop };  ///< back and forth, or round and round

    COMPONENT(MovementPath, Component, pathType, movementDirection, movingTo, pathSequence, cycleCount)
    Kind pathType = linear;
    int movementDirection = 1;  ///< 1 forwards, -1 backwards
    int movingTo = 0;           ///< the point that is being approached
    std::vector<Ref<Object>> pathSequence;
    int cycleCount = 0;  ///< after so many rounds the path is complete; 0 for never
    bool isCycleComplete = false;
    int cycleCounter = 0;

    Ref<Object> currentPoint() const;
    /// Goes on to the next point; none when the last round is complete.
    Ref<Object> nextPoint();
    void created() override;

private:
    void stepBackAndForth();
    void stepAround();
};

/// Moves its object from point to point along a path.
class FollowPath : public Component {
public:
    enum Kind { MoveTowards, LerpTowards };  ///< evenly, or by a share of what is left

    COMPONENT(FollowPath, Component, Type, way, speed, maxDistanceToGoal, flip, flipNodeNo, isMoving)
    Kind Type = MoveTowards;
    Ref<MovementPath> way;
    float speed = 1;
    float maxDistanceToGoal = 0.1f;  ///< nearer than this counts as reached
    bool flip = false;               ///< turns about at the point `flipNodeNo`
    int flipNodeNo = 0;
    bool isMoving = true;

    /// From the first point again, if it has stopped.
    void startAgain();
    void started() override;
    void frame() override;

private:
    bool begin();
    void reachPoint();

    Ref<Object> point;
    int movementDirection = 1, movingTo = 0;  ///< as the path had them at the start
};
