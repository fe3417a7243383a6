#include "games/vehicles/car_race/car_race.h"

#include "core/game_manager/game_manager.h"
#include "core/helpers/small_hands.h"
#include "core/localization/localization_manager.h"
#include "core/motion/rolling.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/camera.h"

namespace car_race {

namespace {
constexpr float viewHeight = -0.3f;                ///< of the view's middle, during the race
constexpr float finish = 705, othersFinish = 710;  ///< who arrives together with the child comes after it
}  // namespace

// ---- The garages

void CarRaceGame::started() {
    beginGame();
    letEachFingerHold();
}

void CarRaceGame::enterRace() {
    myCar = garages->selectedCar->object().add<RaceCar>();
    planJourney();
    run(rollOut());
}

void CarRaceGame::planJourney() {
    auto& places = garages->environment;
    auto next = [&](int by) { return places[(garages->selectedGarageId + by) % places.size()]; };
    journey = object().add<Journey>();
    journey->start = next(0);
    journey->places = {next(1), next(2)};
    journey->begins = {0.35f, 0.68f};
}

Routine CarRaceGame::rollOut() {
    constexpr float raceSize = 0.75f, drive = 3;
    co_await move(myCar, {myCar->position().x, startPlace->position().y}, 0.4f).ease(Ease::linear);
    copyAt(objectTemplate("core/effects/puff"), myCar->object().child("Pipe")->position());
    myCar->driver->play("drive_happy");
    garages->startEngine();
    co_await seconds(0.5f);
    scaleTo(myCar, myCar->object().localScale() * raceSize, 0.8f).after(0.6f);
    move(mainCamera(), {startPlace->position().x, mainCamera()->position().y}, drive).ease(Ease::sineInOut);
    co_await move(myCar, startPlace->position(), drive).ease(Ease::sineInOut);
    hush(garages->engine);
    raceView->show();
}

std::vector<Ref<Object>> CarRaceGame::otherCars() const {
    auto others = garages->allCars();
    std::erase(others, Ref<Object>(myCar));
    shuffle(others);
    return others;
}

void CarRaceGame::endAt(Vec2 middle) {
    endCircle->setPosition(middle);
    gameOver();
}

std::string CarRaceGame::mistakeInScene() const {
    return drivers.size() == garages->allCars().size() ? "" : "the driver of each car needs a portrait";
}

// ---- Before the start

void Race::started() {
    lineUp();
    for (size_t i = 0; i < cars.size(); i++) portraits.at(i)->picture = cars[i]->portrait;
    exhibit(car(), thirstyCar, 1.15f);
    layTrack();
    run(countDown());
}

/// The others roll in from behind, one after another.
void Race::lineUp() {
    constexpr float outOfView = 20, apart = 0.25f;
    auto others = CarRaceGame::instance->otherCars();
    auto mine = CarRaceGame::instance->myCar;
    for (size_t i = 0; i < startPlaces.size(); i++) {
        Vec2 place = startPlaces[i]->position();
        auto other = copyAt(others.at(i), {outOfView, place.y})->add<RaceCar>();
        other->object().setLocalScale(mine->object().localScale());
        other->drivesItself = true;
        other->lane = place.y == laneHeight(1) ? 1 : 2;
        if (other->lane == 1) shiftOrder(other, -laneGap);
        for (auto& wheel : other->object().allBelow<Rolling>()) wheel->setOn(true);
        move(other, place, 1.2f).after(apart * static_cast<float>(i)).ease(Ease::quadOut);
        cars.push_back(other);
    }
    CarRaceGame::instance->garages->letOthersGo();
    cars.push_back(mine);
}

/// A likeness in front of everything else.
void Race::exhibit(Ref<RaceCar> car, Ref<Object> place, float size) {
    auto likeness = copyLooks(car, place);
    likeness->setLocalScale(size);
    moveToLayer(likeness, Layer("UI"));
    if (car->lane == 1) shiftOrder(likeness, laneGap);
}

/// Cookies in one of the lanes, now and then fuel, and sometimes something in the way.
void Race::layTrack() {
    constexpr int pieces = 55;
    constexpr float first = 53, apart = 15;
    for (int i = 0; i < pieces; i++) {
        int lane = randomInt(1, 3);
        auto piece = copyAt(pieceTemplate, {first + apart * static_cast<float>(i), laneHeight(lane)}, track);
        if (lane == 1) shiftOrder(piece, -laneGap);
        piece->child("Fuel")->setShown(i % 2 == 1);
        placeTrouble(piece->child("Trouble"), lane);
    }
}

/// Among the cookies or, if those lie in the front lane, also in the back one.
void Race::placeTrouble(Ref<Object> trouble, int cookieLane) {
    int lane = cookieLane == 1 ? 1 : randomInt(1, 3);
    trouble->setShown(randomInt(0, 5) == 0);
    trouble->setPosition({trouble->position().x + randomFloat(-6, 8), laneHeight(lane)});
    trouble->child(randomInt(0, 2))->hide();
    if (lane != cookieLane) shiftOrder(trouble, -laneGap);
}

Routine Race::countDown() {
    co_await seconds(0.5f);
    constexpr float closer = 0.9f, headStart = 2;
    move(mainCamera(), {car()->position().x + lead, viewHeight}, 0.8f).ease(Ease::sineInOut);
    scaleTo(mainCamera(), closer, 0.8f).ease(Ease::sineInOut);
    co_await seconds(0.8f);
    countdown->show();
    for (auto count : {"3", "2", "1", ""}) {
        countdownText->text = count;
        startFlag->setShown(!*count);
        countdown->setLocalScale(0.4f);
        scaleTo(countdown, 1, 0.3f).ease(Ease::backOut);
        play(countSound, {.overlaps = true});
        co_await seconds(1);
    }
    countdown->hide();
    isStopped = false;
    for (auto& one : cars)
        if (one->drivesItself) one->after(headStart, &RaceCar::startDriving);
    refuel();
    for (auto& part : {pedal, laneButton, pedalHand, laneHand}) part->show();
}

// ---- Driving

void Race::frame() {
    showProgress();
    if (isStopped) return;
    noteArrivals();
    followPedal();
    remindOfPedal();
    soundEngine();
    CarRaceGame::instance->journey->getOn(car()->position().x / finish);
    car()->setPosition({car()->position().x + speed * frameLength, car()->position().y});
    ahead = mix(ahead, hasEnded() ? lookBack : lead, 0.03f);
    mainCamera()->setPosition({car()->position().x + ahead, viewHeight});
}

void Race::followPedal() {
    constexpr float topSpeed = 8, rolling = 0.05f, braking = 0.08f;
    if (car()->isBlocked()) speed = std::max(0.f, speed - 0.5f);
    if (hasEnded())
        speed = std::max(0.f, speed - braking);
    else if (!pedal->get<SpeedPedal>()->held.isWorking())
        speed = std::max(0.f, speed - rolling);
    else if (speed < topSpeed)
        speed += 0.1f;
}

void Race::remindOfPedal() {
    constexpr float patience = 5;
    standstill = speed > 0 || hasEnded() ? 0 : standstill + frameLength;
    if (standstill > patience) pedalHand->show();
}

void Race::soundEngine() {
    constexpr float loud = 3;
    if (speed > loud && !hasEnded())
        play(CarRaceGame::instance->garages->engine, {.loops = true});
    else
        hush(CarRaceGame::instance->garages->engine);
}

void Race::pressPedal() {
    playClick();
    hideHands();
    auto pipe = car()->object().child("Pipe");
    copyAt(smoke, pipe->position(), pipe);
}

void Race::changeLane() {
    hideHands();
    if (isLaneChanging || isStopped) return;
    isLaneChanging = true;
    auto ready = [this] { isLaneChanging = false; };
    if (randomInt(0, 3) == 1) CarRaceGame::instance->garages->honk();
    if (!car()->canChangeLane()) return car()->bump(ready);
    car()->changeLane(ready);
    arrowUp->setShown(car()->lane == 2);
    arrowDown->setShown(car()->lane == 1);
}

void Race::hideHands() {
    pedalHand->hide();
    laneHand->hide();
}

/// Who follows closely is shown further behind, so that all drivers are seen.
void Race::showProgress() {
    constexpr float wayLength = 6, near = 10, closeUp = 5;
    float start = CarRaceGame::instance->startPlace->position().x;
    for (size_t i = 0; i < cars.size(); i++) {
        float place = cars[i]->position().x, shown = place;
        for (auto& other : cars) shown -= closeUp * std::clamp(other->position().x - place, 0.f, near);
        float share = std::clamp((shown - start) / (finish - start), 0.f, 1.f);
        portraits[i]->object().setLocalPosition({wayLength * (share - 0.5f), portraits[i]->object().localPosition().y});
    }
}

void Race::countCookie() {
    cookieCount->text = std::to_string(++cookies);
    punchScale(cookieSign, {0.2f, 0.2f}, 0.3f);
}

/// A finger that lay there before the car could drive counts, too.
void SpeedPedal::frame() {
    bool isDown = !Race::instance->isStopped && (presses > 0 || isFingerOn(*get<Collider>()));
    if (isDown && held.fingers() == 0) Race::instance->pressPedal();
    held.by(isDown ? 1 : 0);
    normal->setShown(!isDown);
    down->setShown(isDown);
}

// ---- Fuel

void Race::refuel() {
    constexpr float full = -130, lasts = 20.3f, canFlies = 0.4f;
    fuel.stop();
    punchScale(gauge, {0.3f, 0.3f}, 0.3f).after(canFlies);
    fuel = number(full, -full, lasts, [this](float turn) { needle->setLocalTurn(turn); }).ease(Ease::linear).then([this] {
        if (!isOver) runOutOfFuel();
    });
}

void Race::runOutOfFuel() {
    isStopped = true;
    speed = 0;
    hideHands();
    hush(CarRaceGame::instance->garages->engine);
    play(engineDies, {.overlaps = true});
    emptyTank->show();
}

void Race::buyFuel() {
    play(fillingSound, {.overlaps = true});
    run(fillUp());
}

Routine Race::fillUp() {
    refillButton->hide();
    filling->play("getfuel");
    co_await seconds(3);
    refillButton->show();
    emptyTank->hide();
    isStopped = false;
    refuel();
}

// ---- The finish

void Race::noteArrivals() {
    for (auto& one : cars) {
        if (one->hasArrived || one->position().x <= (one->drivesItself ? othersFinish : finish)) continue;
        one->hasArrived = true;
        arrived.push_back(one);
        play(brakeSound, {.overlaps = true});
        one->driver->play("drive_happy");
        if (!one->drivesItself) endDrive();
    }
    if (arrived.size() < winPlaces.size() || std::exchange(isOver, true)) return;
    endDrive();
    run(award());
}

/// The child's car rolls out.
void Race::endDrive() {
    fuel.stop();
    hideHands();
    pedal->hide();
    laneButton->hide();
}

/// Whichever place the child's car has got is cheered; if it has none, the first is.
void Race::showWinners() {
    gauge->hide();
    podium->show();
    play(cheer, {.overlaps = true});
    cheeredPlace = winPlaces.front();
    for (size_t i = 0; i < winPlaces.size(); i++) {
        auto one = arrived.at(i);
        exhibit(one, winPlaces[i], 0.85f);
        one->hide();  // from the road
        if (!one->drivesItself) cheeredPlace = winPlaces[i];
    }
    cheeredPlace->add<Animator>()->play("hop");
    after(0.6f, [this] {
        auto hearts = copyAt(objectTemplate("core/effects/hearts"), cheeredPlace->position() + Vec2{0, 1.6f}, cheeredPlace);
        hearts->setIndex(0);  // behind the car: its driver beams
    });
}

Routine Race::award() {
    std::string word = LocalizationManager::instance->getLocalizedValue("cookies", allCookies);
    auto count = [this, word](int number) { allCookies->text = std::to_string(number) + " " + word; };
    count(0);
    co_await seconds(0.8f);  // the child sees itself arrive
    showWinners();
    co_await seconds(1);
    for (int i = 1; i <= cookies; i++) {
        count(i);
        co_await nextFrame();
    }
    co_await seconds(3);
    CarRaceGame::instance->endAt(cheeredPlace->position() + Vec2{0, 2.2f});
}

void Race::goHome() { GameManager::instance->goToScene("0_HomeScreen"); }
void Race::replay() { GameManager::instance->goToScene("CarRace"); }

}  // namespace car_race
