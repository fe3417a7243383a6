#include "games/vehicles/car_race/race_car.h"

#include <array>
#include <cmath>

#include "core/sound_manager/sound_manager.h"
#include "engine/collider.h"
#include "engine/visual.h"
#include "games/vehicles/car_race/car_race.h"

namespace car_race {

namespace {
constexpr float near = 5.5f;  ///< from middle to middle
}  // namespace

void RaceCar::created() {
    driver = object().child("Driver")->get<Animator>();
    portrait = SceneManagerCarRace::instance->drivers.at(get<DecoratedCar>()->carId - 1);
    auto box = object().add<Box>();
    box->size = Vec2{3, 1.2f};
    box->offset = Vec2{0, 0.9f};
}

void RaceCar::pressed() {
    play(randomOf(SceneManagerCarRace::instance->carHornSounds), {.overlaps = true});
    driver->play("drive_giggle");
}

void RaceCar::startDriving() {
    constexpr float mood = 9;
    every(0, mood, &RaceCar::choosePlace);
    aiCarSpeed = 5;
}

/// One is seen right ahead of the child's car, one is far ahead and one far behind; now and then they overtake each other.
void RaceCar::choosePlace() {
    constexpr std::array places{6.5f, -13.f, 19.f};
    auto& cars = Race::instance->cars;
    auto turn = std::ranges::find(cars, Ref<RaceCar>(this)) - cars.begin() + overtakings++;
    ownPlace = places.at(static_cast<size_t>(turn) % places.size());
}

void RaceCar::frame() {
    constexpr float standstill = finish + 15, pickUp = 4, clear = 4.2f, usual = 7.8f;
    auto& race = *Race::instance;
    if (ownPlace == 0 || race.isOutOfFuel) return;
    float ahead = position().x - race.cars.back()->position().x;
    float pace = usual + std::clamp((ownPlace - ahead) / 3, -3.f, 4.f);
    // Nobody stays behind the child's car, where faces are hidden.
    if (std::abs(ahead) < clear) pace += ownPlace < ahead ? -1.5f : 1.5f;
    setPosition({std::min(standstill, position().x + aiCarSpeed * frameLength), position().y});
    aiCarSpeed = std::min(aiCarSpeed + pickUp * frameLength, pace);
    if (!isBlocked()) return;
    if (canChangeLane())
        changeLane();
    else
        aiCarSpeed = std::max(0.f, aiCarSpeed - 0.5f);
}

bool RaceCar::isBlocked() const {
    return std::ranges::any_of(Race::instance->cars, [this](auto& other) {
        float ahead = other->position().x - position().x;
        return other->laneNo == laneNo && ahead > 0 && ahead < near;
    });
}

bool RaceCar::canChangeLane() const {
    return std::ranges::all_of(Race::instance->cars, [this](auto& other) {
        return other->laneNo == laneNo || std::abs(other->position().x - position().x) > near;
    });
}

void RaceCar::changeLane(std::function<void()> then) {
    auto& race = *Race::instance;
    laneNo = 3 - laneNo;
    shiftOrder(this, laneNo == 2 ? laneGap : -laneGap);
    number(position().y, race.laneHeight(laneNo), 0.5f, [this](float y) {
        setPosition({position().x, y});
    }).then(std::move(then));
}

void RaceCar::bump(std::function<void()> then) {
    float way = laneNo == 2 ? 0.25f : -0.25f;
    punch(this, {0, way}, 0.2f).then(std::move(then));
}

/// Every other time head over heels, around its middle.
void RaceCar::leap() {
    constexpr float flying = 1.1f, high = 1.9f, steep = 22, middle = 1, degrees = 57.29578f;
    auto& race = *Race::instance;
    if (std::exchange(race.isLaneChanging, true)) return;
    driver->play("drive_happy");
    bool isRolling = leaps++ % 2 == 1;
    float ground = race.laneHeight(laneNo);
    number(-1, 1, flying,
           [this, ground, isRolling](float way) {
               float height = high * (1 - way * way),
                     turn = isRolling ? 180 * (way + 1) : -steep * way * (1 - std::pow(way, 4.f));
               object().setLocalTurn(turn);
               setPosition({position().x, ground + height + middle * (1 - std::cos(turn / degrees))});
           })
        .ease(Ease::linear)
        .then([this] {
            object().setLocalTurn(0);
            Race::instance->isLaneChanging = false;
            copyAt(objectTemplate("core/effects/puff"), position());
        });
}

void RaceCar::floatAlong(Ref<Object> balloons) {
    constexpr float rising = 0.8f, floating = 3.6f, high = -0.4f, sway = 0.4f;
    constexpr float moment = 0.1f;
    if (std::exchange(Race::instance->isLaneChanging, true)) {  // first it gets to its lane
        after(moment, [this, balloons] { floatAlong(balloons); });
        return;
    }
    driver->play("drive_happy");
    auto bunch = copyAt(balloons, position(), this);
    if (laneNo == 1) shiftOrder(bunch, -laneGap);
    auto setHeight = [this](float y) { setPosition({position().x, y}); };
    number(position().y, high, rising, setHeight).ease(Ease::sineInOut);
    number(high, high + sway, floating / 4, setHeight).after(rising).ease(Ease::sineInOut).loops(4, Loop::backAndForth);
    after(rising + floating, [this, bunch, setHeight] {
        play(AudioClip("pop"), {.overlaps = true});
        copyAt(objectTemplate("core/effects/pop"), bunch->position() + Vec2{0, 3});
        bunch->destroy();
        number(position().y, Race::instance->laneHeight(laneNo), 0.5f, setHeight).ease(Ease::quadIn).then([this] {
            Race::instance->isLaneChanging = false;
            copyAt(objectTemplate("core/effects/puff"), position());
        });
    });
}

void RaceCar::grow() {
    constexpr float lasts = 9, size = 1.6f;
    if (std::exchange(isGiant, true)) return;
    Vec2 usual = object().localScale();
    driver->play("drive_happy");
    scaleTo(this, usual * size, 0.6f).ease(Ease::backOut);
    for (auto& other : Race::instance->cars)
        if (other != this) other->stumble();
    after(lasts, [this, usual] { scaleTo(this, usual, 0.5f).then([this] { isGiant = false; }); });
}

void RaceCar::stumble() {
    shake(this, {0.1f, 0.1f}, 0.3f);
    shakeTurn(this, 4, 0.4f);
    driver->play("drive_scared");
}

}  // namespace car_race
