#include "games/vehicles/car_race/race_car.h"

#include <array>
#include <cmath>

#include "core/sound_manager/sound_manager.h"
#include "engine/collider.h"
#include "engine/touch.h"
#include "engine/visual.h"
#include "games/vehicles/car_race/car_race.h"

namespace car_race {

constexpr float farBehind = -14;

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
    auto steering = Race::instance ? Race::instance->steering : nullptr;
    if (!steering || !steering->isWorking()) return;
    if (isAiCar && !Race::instance->isStopped) beTreated();
    handTouchTo(steering);
    steering->pressed();
}

void RaceCar::startDriving() {
    constexpr float mood = 12;
    every(0, mood, &RaceCar::choosePlace);
    aiCarSpeed = 5;
}

/// One is seen right ahead of the child's car, one is far ahead and one far behind; now and then they overtake each other.
void RaceCar::choosePlace() {
    constexpr std::array places{6.8f, farBehind, 19.f};
    auto& cars = Race::instance->cars;
    auto turn = std::ranges::find(cars, Ref<RaceCar>(this)) - cars.begin() + overtakings++;
    ownPlace = places.at(static_cast<size_t>(turn) % places.size());
}

/// Who eats takes it easy, and falls behind.
void RaceCar::beTreated() {
    if (Race::instance->tower->treat(driver, "drive_eat")) ownPlace = farBehind;
}

void RaceCar::frame() {
    constexpr float standstill = finish + 15, pickUp = 6, clear = 5.2f, usual = 7.8f, lastStretch = 40;
    auto& race = *Race::instance;
    if (isFloating) fly();
    if (ownPlace == 0 || race.isOutOfFuel) return;
    auto& mine = *race.cars.back();
    float ahead = position().x - mine.position().x;
    float tail = std::max(clear, race.convoy->length() + 2.5f);  // nobody drives into those who come along
    // A giant overtakes everybody, and so does a child that drives on to the finish.
    float aim = mine.isGiant || mine.position().x > finish - lastStretch ? std::min(ownPlace, -tail - 3) : ownPlace;
    if (mine.isFloating) aim = ahead > 0 ? std::max(aim, clear + 2) : std::min(aim, -tail - 2);  // nobody passes where it flies
    float pace = usual + std::clamp((aim - ahead) / 3, -3.f, 4.f);
    // Nobody stays beside the child's car, where one would hide the other: who cannot get past waits behind it.
    if (ahead < clear && ahead > -tail)
        pace = std::max(0.f, race.speed + (aim < ahead || isBlocked(near + 1) ? -5 : 5));
    else if (ahead < 0 && ahead > -tail - 3 && aim > ahead && isBlocked(clear + 11))
        pace = race.speed;
    if (laneNo == mine.laneNo && ahead > 0 && ahead < near + 2 && aim < ahead) {  // it makes way
        pace = usual;
        if (mine.isGiant || canChangeLane()) changeLane();
    }
    if (mine.isAiCarCompleted) {  // past all who have stopped behind the finish
        if (laneNo == mine.laneNo && canChangeLane()) changeLane();
        pace = laneNo == mine.laneNo && ahead > -tail - 3 ? 0 : usual;
    }
    setPosition({std::min(standstill, position().x + aiCarSpeed * frameLength), position().y});
    aiCarSpeed = std::min(aiCarSpeed + pickUp * frameLength, pace);
    if (!isBlocked()) return;
    if (canChangeLane())
        changeLane();
    else
        aiCarSpeed = std::max(0.f, aiCarSpeed - 0.5f);
}

bool RaceCar::isBlocked(float within) const {
    return std::ranges::any_of(Race::instance->cars, [this, within](auto& other) {
        float ahead = other->position().x - position().x;
        return other->laneNo == laneNo && ahead > 0 && ahead < within;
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

/// Every other time head over heels.
void RaceCar::leap() {
    constexpr float flying = 1.1f, high = 1.9f, lower = 0.9f;  // from the back lane, which is higher up in the view
    if (std::exchange(Race::instance->isLaneChanging, true)) return;
    leap(flying, laneNo == 1 ? lower : high, leaps++ % 2 == 1 ? 1 : 0);
}

void RaceCar::leapThroughFinish() {
    constexpr float flying = 2.4f, high = 3.1f, lower = 1.9f, moment = 0.05f;
    if (std::exchange(Race::instance->isLaneChanging, true)) {  // first it comes down
        after(moment, [this] { leapThroughFinish(); });
        return;
    }
    isHigh = true;
    leap(flying, laneNo == 1 ? lower : high, 2).then([this] { isHigh = false; });
}

/// Around its middle.
Tween RaceCar::leap(float seconds, float high, float turns) {
    constexpr float steep = 22, middle = 1, degrees = 57.29578f;
    driver->play("drive_happy");
    float ground = Race::instance->laneHeight(laneNo);
    after(seconds, [this] {
        object().setLocalTurn(0);
        Race::instance->isLaneChanging = false;
        copyAt(objectTemplate("core/effects/puff"), position());
    });
    return number(-1, 1, seconds,
                  [this, ground, high, turns](float way) {
                      float height = high * (1 - way * way),
                            turn = turns > 0 ? 180 * turns * (way + 1) : -steep * way * (1 - std::pow(way, 4.f));
                      object().setLocalTurn(turn);
                      setPosition({position().x, ground + height + middle * (1 - std::cos(turn / degrees))});
                  })
        .ease(Ease::linear);
}

void RaceCar::floatAlong(Ref<Object> balloons) {
    constexpr float lasts = 4.6f, moment = 0.1f;
    if (std::exchange(Race::instance->isLaneChanging, true)) {  // first it gets to its lane
        after(moment, [this, balloons] { floatAlong(balloons); });
        return;
    }
    driver->play("drive_happy");
    auto bunch = copyAt(balloons, position(), this);
    if (laneNo == 1) shiftOrder(bunch, -laneGap);
    isFloating = true;
    after(lasts, [this, bunch] {
        isFloating = false;
        play(AudioClip("pop"), {.overlaps = true});
        copyAt(objectTemplate("core/effects/pop"), bunch->position() + Vec2{0, 3});
        bunch->destroy();
        turnTo(this, 0, 0.4f);
        auto setHeight = [this](float y) { setPosition({position().x, y}); };
        number(position().y, Race::instance->laneHeight(laneNo), 0.5f, setHeight).ease(Ease::quadIn).then([this] {
            Race::instance->isLaneChanging = false;
            copyAt(objectTemplate("core/effects/puff"), position());
        });
    });
}

/// With its nose where it flies. Without a finger it sways.
void RaceCar::fly() {
    constexpr float low = -2.3f, high = 0.6f, middle = -0.7f, grip = 1, elasticity = 4, steep = 9;
    auto& steering = *Race::instance->steering;
    float sway = std::sin(static_cast<float>(gameSeconds()) * 3) * 0.4f;
    float aim = steering.isHeld ? std::clamp(steering.height - grip, low, high) : middle + sway;
    float way = aim - position().y;
    setPosition({position().x, position().y + way * elasticity * frameLength});
    object().setLocalTurn(mix(object().localTurn(), way * steep, elasticity * frameLength));
}

void RaceCar::grow() {
    constexpr float lasts = 7.5f, size = 1.6f;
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
