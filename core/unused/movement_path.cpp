/*
 * Keeps a place in a list of points and walks an object along it. Each frame `FollowPath` moves
 * towards its current point; once near enough, it asks the path for the next, and the path steps
 * its index, counts rounds and says when the last is over. The index, direction and counter live
 * in the path, so followers that share one also share its progress.
 */
#include "core/unused/movement_path.h"

#include "core/motion/turn_about.h"
#include "engine/game.h"
#include "engine/log.h"

void MovementPath::created() {
    if (pathSequence.empty()) pathSequence.assign(object().children().begin(), object().children().end());
}

Ref<Object> MovementPath::currentPoint() const { return pathSequence.empty() ? nullptr : pathSequence.at(movingTo); }

Ref<Object> MovementPath::nextPoint() {
    // A single point is never stepped from, so its rounds aren't counted and it stays the goal.
    if (pathSequence.size() > 1) pathType == linear ? stepBackAndForth() : stepAround();
    // The counter goes up on setting out from the first point, so it is one ahead of the finished
    // rounds. With `cycleCount` 1 and three points back and forth, the visits are 0, 1, 2, 1, 0,
    // and leaving 0 the second time makes it 2, which completes the path.
    isCycleComplete = cycleCount > 0 && cycleCounter > cycleCount;
    return isCycleComplete ? nullptr : currentPoint();
}

void MovementPath::stepBackAndForth() {
    if (movingTo < 1) {
        movementDirection = 1;
        cycleCounter++;
    } else if (movingTo >= static_cast<int>(pathSequence.size()) - 1)
        movementDirection = -1;
    movingTo += movementDirection;
}

void MovementPath::stepAround() {
    int count = static_cast<int>(pathSequence.size());
    movingTo += movementDirection;
    if (movingTo >= count)
        movingTo = 0;
    else if (movingTo < 0) {
        // Backwards, a round begins with the wrap from point 0 to the last one; forwards, with the
        // step from 0 to 1.
        movingTo = count - 1;
        cycleCounter++;
    } else if (movementDirection > 0 && movingTo == 1)
        cycleCounter++;
}

void FollowPath::started() {
    if (!way) return logMistake(object().path() + ": there is no path to follow");
    // Remembered so that `startAgain` can put the path back where this follower found it.
    movementDirection = way->movementDirection;
    movingTo = way->movingTo;
    begin();
}

bool FollowPath::begin() {
    point = way->currentPoint();
    if (point)
        setPosition(point->position());
    else
        logMistake(object().path() + ": the path has no points to follow");
    return point != nullptr;
}

void FollowPath::startAgain() {
    if (isMoving) return;
    if (!way) return logMistake(object().path() + ": there is no path to follow");
    way->movementDirection = movementDirection;
    way->movingTo = movingTo;
    way->cycleCounter = 0;
    isMoving = begin();
}

void FollowPath::frame() {
    if (!isMoving || !point) return;
    float step = speed * frameSeconds();
    // `MoveTowards` covers `step` as a distance, the other kind as a share of what is left, hence
    // the clamp to 1.
    setPosition(Type == MoveTowards ? towards(position(), point->position(), step)
                                    : mix(position(), point->position(), std::clamp(step, 0.f, 1.f)));
    if (distance(position(), point->position()) < maxDistanceToGoal) reachPoint();
}

void FollowPath::reachPoint() {
    if (flip && point->index() == flipNodeNo) turnAbout(object());
    // When the path is complete there is no next point, and the old one is kept.
    if (auto next = way->nextPoint()) point = next;
    if (!way->isCycleComplete) return;
    turnAbout(object());
    isMoving = false;
    way->isCycleComplete = false;
}
