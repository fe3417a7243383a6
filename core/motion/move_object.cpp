/*
 * Takes one step towards `goal` each frame and, with `loop`, swaps the ends in the frame after an
 * arrival. fixEnds() sets both ends from the present place, and fullCount keeps the rounds asked
 * for while loopCount runs down.
 */
#include "core/motion/move_object.h"

#include "core/motion/turn_about.h"
#include "engine/game.h"

void MoveObject::started() {
    fullCount = loopCount;
    fixEnds();
}

void MoveObject::startAgain() {
    loopCount = fullCount;
    fixEnds();
    isMoving = true;
}

void MoveObject::fixEnds() {
    start = position();
    if (isRelativeMovement) newPosition = start + Vec2{distanceX, distanceY};
    hasArrived = isReturning = false;
    goal = newPosition;
}

void MoveObject::frame() {
    if (!isMoving) return;
    if (loop && hasArrived) turnBack();
    // Tested after turnBack() and before the step, so the last round ends exactly on `start`.
    if (loop && fullCount != 0 && loopCount < 1) isMoving = false;
    if (!isMoving) return;
    float step = speed * frameSeconds();
    hasArrived = distance(position(), goal) <= step;
    setPosition(towards(position(), goal, step));
    if (!loop && hasArrived) isMoving = false;
}

void MoveObject::turnBack() {
    // The way out doesn't count; a round is done on return.
    if (isReturning && fullCount > 0) loopCount--;
    isReturning = !isReturning;
    goal = isReturning ? start : newPosition;
    if (reverse) turnAbout(object());
}
