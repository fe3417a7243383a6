#include "games/vehicles/car_line/sky_ride.h"

#include <algorithm>

#include "core/drag/onlooker.h"
#include "core/motion/zoom.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/camera.h"
#include "games/vehicles/car_line/car_line.h"

namespace car_line {

Routine SkyRide::drive(Ref<Car> first) {
    constexpr float convoy = 5.5f, small = 0.5f;
    constexpr int beforeRoad = 8;
    auto& game = *SceneManagerCarLineGame::instance;
    pen->line = road;
    co_await seeMoreSky();
    isWaiting = true;
    game.stopLineDraw = false;
    for (auto& guest : findAll<Guest>()) shiftOrder(guest, beforeRoad);
    showHowToDraw();
    co_await until([this] { return bool(way); });
    game.stopLineDraw = true;
    lowerIntoView();
    Rect view = mainCamera()->view();
    Vec2 start = first->position();
    way->leadThrough(start, {view.max.x + convoy, way->points.back().y});
    scaleTo(first, small, 1.2f);
    cheerAll();
    co_await lap(first);
    first->setPosition({view.min.x - 1, start.y});
    co_await move(first, start, 0.7f).ease(Ease::linear);
    lap(first);  // on and on, until the circle has closed
    play(AudioClip("cheer"));
    cheerAll();
    co_await seconds(1);
}

/// There is room for a great loop.
Tween SkyRide::seeMoreSky() {
    constexpr float size = 5.4f, higher = 1.2f, seconds = 0.6f;
    zoomTo(mainCamera(), size, seconds).ease(Ease::sineInOut);
    return move(mainCamera(), {mainCamera()->position().x, higher}, seconds).ease(Ease::sineInOut);
}

/// The cars are seen on the highest place of the road, too.
void SkyRide::lowerIntoView() {
    constexpr float room = 0.9f;
    float highest = std::ranges::max(way->points, {}, &Vec2::y).y;
    float over = std::max(0.f, highest + room - mainCamera()->view().max.y);
    for (auto& point : way->points) point.y -= over;
}

Tween SkyRide::lap(Ref<Car> first) {
    constexpr float speed = 8;
    play(rideSound, {.overlaps = true});
    for (auto& car : SceneManagerCarLineGame::instance->cars) car->driver->play("drive_happy");
    float length = way->length();
    return number(0, length, length / speed, [this, first](float done) { carry(first, done); }).ease(Ease::linear);
}

void SkyRide::roadBegun() {
    hint.stop();
    hand->killExistingAnimation();
}

bool SkyRide::takes(Ref<DrawnRoad> drawn) {
    constexpr float least = 3;
    if (!isWaiting) return false;
    if (drawn->length() < least) {
        drawn->object().destroy();
        hint = after(2, &SkyRide::showHowToDraw);
        return true;
    }
    isWaiting = false;
    way = drawn;
    return true;
}

/// Up, once around, and on.
void SkyRide::showHowToDraw() {
    constexpr float round = 1.5f, wide = 3.6f;
    std::vector<Vec2> points;
    Vec2 middle = mainCamera()->position() + Vec2{0.6f, 2.6f};
    for (float share = -1; share <= 1; share += 0.05f) {
        float turn = 360 * share;
        points.push_back(middle + Vec2{wide * share, 0} + turned({0, -round}, std::clamp(turn + 180, 0.f, 360.f)));
    }
    hand->doMoveAlongPath(points);
}

void SkyRide::carry(Ref<Car> car, float done) const {
    constexpr float wheelbase = 0.5f;
    Vec2 rear = way->placeAt(done - wheelbase), front = way->placeAt(done + wheelbase);
    car->setPosition(way->placeAt(done));
    car->object().setTurn((front - rear).angle());
}

}  // namespace car_line
