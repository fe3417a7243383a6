#include "core/selection_wheel/selection_wheel.h"

#include <cmath>

#include "engine/collider.h"
#include "engine/log.h"
#include "engine/touch.h"

namespace {

/// Above -180, up to 180.
float halfTurn(float degrees) {
    degrees = std::fmod(degrees, 360.f);
    return degrees > 180 ? degrees - 360 : degrees <= -180 ? degrees + 360 : degrees;
}

}  // namespace

float ChoiceWheel::snapped(float degrees) const {
    float angle = halfTurn(degrees), size = std::abs(angle), over = std::fmod(size, angleOffset);
    return std::copysign(over > angleOffset / 2 ? size - over + angleOffset : size - over, angle);
}

float ChoiceWheel::angleOf(int index) const {
    return index < 0 || index >= totalCount ? 0 : angleOffset * static_cast<float>(index);
}

int ChoiceWheel::indexAt(int angle) const {
    int step = static_cast<int>(angleOffset);
    if (step == 0) {
        log("Error: angleOffset should not be zero.");
        return 0;
    }
    return angle < 0 ? totalCount + angle / step : angle / step;
}

// ---- The finger

float ChoiceWheel::fingerAngle() const {
    Vec2 way = touchingFinger().position() - position();
    return std::atan2(way.y, way.x) * 57.29578f;
}

void ChoiceWheel::pressed() {
    turning.stop();
    restAngle = snapped(object().localTurn());
    offsetAngle = fingerAngle() - object().localTurn();
}

void ChoiceWheel::dragged() { object().setLocalTurn(fingerAngle() - offsetAngle); }

void ChoiceWheel::released() {
    constexpr float top = 90;
    bool isTap = touchingFinger().hasStayed && !isTouchLost();
    restNear(object().localTurn() + (isTap ? top - fingerAngle() : 0));
}

void ChoiceWheel::restNear(float degrees) {
    float angle = snapped(degrees);
    turning = turnTo(this, angle, 0.3f);
    chosen(indexAt(static_cast<int>(std::lround(-angle))) % totalCount);
    if (scrollRect && angle != restAngle) moveListTo(angle);
}

// ---- The list

void ChoiceWheel::moveListTo(float angle) {
    int index = indexAt(static_cast<int>(-angle));
    if (index == 0) return;
    bool comesRound = index == 1 && previousAngle > 0 && angle < 0;
    previousAngle = angle;
    scrollRect->isLocked = true;
    // From the last item to the second the list starts near its end, so that it does not run all the way back.
    if (comesRound) moveList(static_cast<int>(items.size()) - 2, 0);
    moveList(index, movementDelay).then([this] { scrollRect->isLocked = false; });
}

Tween ChoiceWheel::moveList(int index, float seconds) {
    scrollRect->stop();
    return number(scrollRect->place(), -items.at(index)->localPosition().x, seconds,
                  [this](float to) { scrollRect->setPlace(to); });
}

void ChoiceWheel::turnToItem(int index, bool isBuffer) {
    auto collider = get<Collider>();
    float angle = angleOf(index);
    previousAngle = isBuffer ? angleOffset : halfTurn(angle);
    collider->setOn(false);
    turnTo(this, -angle, movementDelay).ease(Ease::linear).then([collider] { collider->setOn(true); });
}
