/*
 * Keeps the pin on its upright track and counts strokes from `countedAt`, up or down.
 */
#include "core/drag/rolling_pin.h"

#include "core/drag/drag.h"
#include "engine/touch.h"

void RollingPin::pressed() {
    isHeld = true;
    countedAt = position().y;
    grip = countedAt - touchingFinger().position().y;
    Drag::onHeld(this);
}

void RollingPin::dragged() {
    if (!isHeld) return;
    float y = std::clamp(touchingFinger().position().y + grip, startPlace.y, startPlace.y + way);
    setPosition({startPlace.x, y});
    // 0.5 / 0.2 gives 2 strokes; below one stroke `countedAt` stays, so slow rolling adds up.
    int strokes = static_cast<int>(std::abs(y - countedAt) / stroke);
    if (!strokes) return;
    countedAt = y;
    rolled(strokes);
}

void RollingPin::released() {
    if (isHeld) stop();
}

void RollingPin::stop() {
    isHeld = false;
    rest();
}
