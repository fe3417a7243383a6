#include "games/vehicles/car_row.h"

#include "core/motion/rolling.h"

void CarRow::slide(int by) {
    constexpr float spacing = 7;
    int to = middle + by;
    if (isSliding || !isResting || to < 0 || to >= static_cast<int>(cars.size())) return;
    isSliding = true;
    middle = to;
    showWays();
    moveBy(tables, {-spacing * static_cast<float>(by), 0}, 0.5f).then([this] { isSliding = false; });
}

void CarRow::showWays() {
    previous->setShown(middle > 0);
    next->setShown(middle + 1 < static_cast<int>(cars.size()));
}

void CarRow::play() {
    if (!isResting) return;
    auto car = chosen();
    car->setParent(nullptr);
    for (auto& wheel : car->allBelow<Rolling>()) wheel->setOn(true);
    hide();
    onPlay();
}
