#include "games/vehicles/car_row.h"

#include "core/helpers/small_hands.h"
#include "core/motion/rolling.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/camera.h"

constexpr float spacing = 7;

void CarRow::slide(int by) {
    int to = middle + by;
    if (isSliding || !isResting || to < 0 || to >= static_cast<int>(cars.size())) return;
    isSliding = true;
    middle = to;
    showWays();
    Vec2 way{-spacing * static_cast<float>(by), 0};  // its own, as its garage may turn away meanwhile
    moveLocal(tables, tables->localPosition() + way, 0.5f).then([this] { isSliding = false; });
}

void CarRow::open() {
    if (!std::exchange(isOpen, true)) slide(static_cast<int>(cars.size()) / 2);
}

int CarRow::wishedWay() const {
    constexpr float swipe = 150;  // pixels
    auto& finger = pointer();
    Vec2 way = finger.screen - finger.start;
    if (std::abs(way.x) > std::max(swipe, std::abs(way.y))) return way.x < 0 ? 1 : -1;
    Vec2 away = finger.position() - position();
    bool isBeside = std::abs(away.x) > spacing / 2 && std::abs(away.y) < spacing / 2;
    if (!isAboutThere(finger) || !isBeside) return 0;
    auto touched = touchableAt(finger.position());
    if (touched && touched->getAbove<CarRow>().get() != this) return 0;
    return away.x > 0 ? 1 : -1;
}

void CarRow::frame() {
    if (!isPointerReleased() || isPointerOverInterface() || !mainCamera()->view().holds(position())) return;
    int by = wishedWay(), former = middle;
    if (by != 0) slide(by);
    if (middle != former) playClick();
}

void CarRow::showWays() {
    previous->setShown(middle > 0);
    next->setShown(middle + 1 < static_cast<int>(cars.size()));
}

void CarRow::play() {
    if (!isResting) return;
    if (int by = wishedWay()) return slide(by);  // a swipe that ends on the car
    motion::finishAll(tables);
    auto car = chosen();
    car->setParent(nullptr);
    for (auto& wheel : car->allBelow<Rolling>()) wheel->setOn(true);
    hide();
    onPlay();
}
