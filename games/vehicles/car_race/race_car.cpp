#include "games/vehicles/car_race/race_car.h"

#include "core/sound_manager/sound_manager.h"
#include "engine/collider.h"
#include "engine/visual.h"
#include "games/vehicles/car_race/car_race.h"

namespace car_race {

namespace {
constexpr float near = 8;  ///< from middle to middle
}  // namespace

void RaceCar::created() {
    driver = object().child("Driver")->get<Animator>();
    portrait = CarRaceGame::instance->drivers.at(get<DecoratedCar>()->carId - 1);
    // For fingers: the car, and all of who sits in it
    auto body = object().add<Box>(), who = object().add<Box>();
    body->size = Vec2{5.2f, 2};
    body->offset = Vec2{0, 1};
    Rect seen = boundsOf(driver->object());
    who->size = seen.size() / object().scale().y;
    who->offset = (seen.middle() - position()) / object().scale().y;
    auto belly = createObject("Belly", &object())->add<Box>();  // for what lies on the road
    belly->size = Vec2{3, 1.2f};
    belly->offset = Vec2{0, 0.9f};
}

void RaceCar::pressed() {
    CarRaceGame::instance->garages->honk();
    driver->playAnew("drive_giggle");
}

void RaceCar::startDriving() { topSpeed = randomFloat(7, 8); }

void RaceCar::frame() {
    constexpr float wayEnd = 720, pickUp = 4;
    if (topSpeed == 0 || Race::instance->isStopped) return;
    setPosition({std::min(wayEnd, position().x + speed * frameLength), position().y});
    speed = std::min(speed + pickUp * frameLength, topSpeed);
    if (!isBlocked()) return;
    if (canChangeLane())
        changeLane();
    else
        speed = std::max(0.f, speed - 0.5f);
}

bool RaceCar::isBlocked() const {
    return std::ranges::any_of(Race::instance->cars, [this](auto& other) {
        float ahead = other->position().x - position().x;
        return other->lane == lane && ahead > 0 && ahead < near;
    });
}

bool RaceCar::canChangeLane() const {
    return std::ranges::all_of(Race::instance->cars, [this](auto& other) {
        return other->lane == lane || std::abs(other->position().x - position().x) > near;
    });
}

void RaceCar::changeLane(std::function<void()> then) {
    auto& race = *Race::instance;
    lane = 3 - lane;
    shiftOrder(this, lane == 2 ? laneGap : -laneGap);
    number(position().y, race.laneHeight(lane), 0.5f, [this](float y) { setPosition({position().x, y}); }).then(std::move(then));
}

void RaceCar::bump(std::function<void()> then) {
    float y = position().y, aside = y + (lane == 2 ? 0.25f : -0.25f);
    auto steer = [this](float now) { setPosition({position().x, now}); };
    number(y, aside, 0.1f, steer).loops(2, Loop::backAndForth).then(std::move(then));
}

void RaceCar::stumble() {
    shake(this, {0.1f, 0.1f}, 0.3f);
    shakeTurn(this, 4, 0.4f);
    driver->play("drive_scared");
}

}  // namespace car_race
