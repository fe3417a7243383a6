#include "games/vehicles/car_decoration/station.h"

#include "engine/animator.h"

namespace car_decoration {

namespace {
constexpr float below = -3.5f, slide = 0.5f;
}  // namespace

void Station::enter(Ref<DecoratedCar> with) {
    car = with;
    show();
    object().setLocalPosition({0, below});
    moveLocal(this, {}, slide).then([this] { isPlayable = true; });
    arrived();
}

void Station::leave() {
    isPlayable = false;
    departing();
    moveLocal(this, {0, below}, slide).then([this] { hide(); });
}

void Station::enjoy() {
    motion::finishAll(car);
    punchScale(car, {0.1f, 0.1f}, 0.3f);
    auto driver = car->object().child("Driver")->get<Animator>();
    if (driver->state() == "drive") driver->play(randomInt(0, 2) ? "drive_happy" : "drive_giggle");
}

}  // namespace car_decoration
