#include "games/vehicles/car_race/car_race.h"

#include "core/game_frame/touch_each.h"
#include "core/game_manager/game_manager.h"
#include "core/motion/rolling.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/camera.h"
#include "engine/touch.h"
#include "engine/window.h"

namespace car_race {

namespace {
constexpr Vec2 lead{3, -0.3f};  ///< from the car to the middle of the view, which keeps its height
constexpr int places = 3;       ///< that the race leads through
constexpr size_t podium = 3;    ///< its steps

/// How much of the usual view is seen: little of a tall tablet's, less of a long phone's.
float closeUp() { return screenWidth() > 1.6f * screenHeight ? 0.82f : 0.9f; }

/// Nothing lies on the road where the child's car flies, nor beside the giant cookie.
bool isBelowFlight(float x) {
    constexpr float longest = 38, beside = 7;
    auto isBeside = [x](auto thing) { return thing && std::abs(x - thing->position().x) < beside; };
    if (isBeside(findFirst<GiantCookie>()) || isBeside(findFirst<CookieRamp>())) return true;
    return std::ranges::any_of(findAll<Lift>(),
                               [x](auto& lift) { return x > lift->position().x - 4 && x < lift->position().x + longest; });
}
}  // namespace

// ---- The garages

void SceneManagerCarRace::started() { beginGame(); }

void SceneManagerCarRace::onCarSelect() {
    myCar = garages->selectedCar->object().add<RaceCar>();
    run(rollOut());
}

Routine SceneManagerCarRace::rollOut() {
    constexpr float raceSize = 0.75f;
    co_await move(myCar, {myCar->position().x, carTargetPos->position().y}, 0.4f).ease(Ease::linear);
    copyAt(objectTemplate("core/effects/puff"), myCar->position());
    myCar->driver->play("drive_happy");
    co_await seconds(0.3f);
    followCam = true;
    play(carSound, {.loops = true});
    after(0.5f, [this] { play(randomOf(carHornSounds), {.overlaps = true}); });
    scaleTo(myCar, myCar->object().localScale() * raceSize, 0.8f).after(0.6f);
    co_await move(myCar, carTargetPos->position(), 1.6f).ease(Ease::quadInOut);
    hush(carSound);
    followCam = false;
    levelCanvas->show();
}

void SceneManagerCarRace::frame() {
    constexpr float cameraFollowElasticity = 5;
    if (!followCam) return;
    Vec2 at = mainCamera()->position();
    mainCamera()->setPosition({mix(at.x, myCar->position().x, cameraFollowElasticity * frameLength), at.y});
}

std::vector<Ref<Object>> SceneManagerCarRace::randomCarCompetitorList() const {
    auto others = garages->allCars();
    std::erase(others, Ref<Object>(myCar));
    shuffle(others);
    return others;
}

void SceneManagerCarRace::onGameEnd(Vec2 middle) {
    circleMaskForGameEndTransition->setPosition(middle);
    gameOver();
}

// ---- Before the start

void Race::started() {
    lineUp();
    createCoinAndRoad();
    run(displayGameStartTimer());
}

void Race::lineUp() {
    auto others = SceneManagerCarRace::instance->randomCarCompetitorList();
    auto mine = SceneManagerCarRace::instance->myCar;
    for (size_t i = 0; i < aiPosHolders.size(); i++) {
        Vec2 place = aiPosHolders[i]->position();
        auto other = copyAt(others.at(i), {20, place.y})->add<RaceCar>();
        other->object().setLocalScale(mine->object().localScale());
        other->isAiCar = true;
        other->laneNo = place.y == laneHeight(1) ? 1 : 2;
        if (other->laneNo == 1) shiftOrder(other, -laneGap);
        for (auto& wheel : other->object().allBelow<Rolling>()) wheel->setOn(true);
        float delay = 0.25f * static_cast<float>(i);
        move(other, place, 1.2f).after(delay).ease(Ease::quadOut);
        cars.push_back(other);
    }
    SceneManagerCarRace::instance->garages->letOthersGo();
    cars.push_back(mine);
    exhibit(mine, carOnFuelPop, 1.15f);
    auto tail = mine->object().child("Tail");
    tower = copyAt(cookieTower, tail->position(), tail)->get<CookieTower>();
    for (size_t i = 0; i < cars.size(); i++) portraits.at(i)->picture = cars[i]->portrait;
}

/// A likeness in front of everything else.
Ref<Object> Race::exhibit(Ref<RaceCar> car, Ref<Object> place, float size) {
    auto likeness = copyLooks(car, place);
    likeness->setLocalScale(size);
    moveToLayer(likeness, Layer("UI"));
    if (car->laneNo == 1) shiftOrder(likeness, laneGap);
    return likeness;
}

/// Cookies in one of the lanes, now and then fuel, and sometimes something in the way.
void Race::createCoinAndRoad() {
    constexpr float first = start + 12, apart = 12;
    for (int i = 0; first + apart * static_cast<float>(i) < finish; i++) {
        int lane = randomInt(1, 3);
        float x = first + apart * static_cast<float>(i);
        if (isBelowFlight(x)) continue;
        auto piece = copyAt(coinPrefab, {x, laneHeight(lane)}, coinHolder);
        if (lane == 1) shiftOrder(piece, -laneGap);
        piece->child("Fuel")->setShown(i % 2 == 1);
        placeTrouble(piece->child("Trouble"), 3 - lane);
        if (isBelowFlight(x + apart)) piece->child("Trouble")->hide();  // who is stuck there would be flown into
    }
}

void Race::placeTrouble(Ref<Object> trouble, int lane) {
    trouble->setShown(randomInt(0, 5) == 0);
    trouble->setPosition({trouble->position().x + randomFloat(-5, 5), laneHeight(lane)});
    trouble->child(randomInt(0, 2))->hide();
    shiftOrder(trouble, lane == 2 ? laneGap : -laneGap);
}

Routine Race::displayGameStartTimer() {
    co_await seconds(0.2f);
    move(mainCamera(), {car()->position().x + lead.x, lead.y}, 0.8f).ease(Ease::sineInOut);
    scaleTo(mainCamera(), closeUp(), 0.8f).ease(Ease::sineInOut);
    co_await seconds(0.8f);
    countdown->show();
    steering->object().show();  // who cannot wait lets the motor roar
    hand->show();
    for (auto count : {"3", "2", "1", ""}) {
        gameStartText->text = count;
        startFlag->setShown(!*count);
        countdown->setLocalScale(0.4f);
        scaleTo(countdown, 1, 0.3f).ease(Ease::backOut);
        play(countAudio, {.overlaps = true});
        co_await seconds(0.6f);
    }
    countdown->hide();
    isStopped = false;
    for (auto& one : cars)
        if (one->isAiCar) one->startDriving();
    refuel();
}

// ---- Driving

void Race::frame() {
    if (cars.empty()) return;
    showProgress();
    showHand();
    if (isStopped) return;
    checkWinResult();
    steer();
    drive();
    travel();
    follow();
}

/// Once around the world.
void Race::travel() {
    float share = (car()->position().x - start) / (finish - start);
    if (place + 1 >= places || share * places < static_cast<float>(place + 1)) return;
    place++;
    SceneManagerCarRace::instance->garages->travelOn();
}

/// Into the lane where the finger is. It has to leave the car for that, which is as high as both.
void Race::steer() {
    constexpr float aboveCar = 2.6f, belowCar = 0.2f, patience = 0.6f;
    if (!steering->isHeld || isLaneChanging) return;
    float height = steering->height - laneHeight(car()->laneNo);
    if (car()->laneNo == 2 ? height < aboveCar : height > belowCar) return;
    isLaneChanging = true;
    auto ready = [this] { isLaneChanging = false; };
    if (randomInt(0, 3) == 1) play(randomOf(SceneManagerCarRace::instance->carHornSounds), {.overlaps = true});
    if (car()->canChangeLane())
        car()->changeLane(ready);
    else
        car()->bump([this, ready] { after(patience, ready); });
}

void Race::drive() {
    constexpr float topSpeed = 8, loud = 3;
    if (!car()->isGiant && car()->isBlocked()) speed = std::max(0.f, speed - 0.5f);
    if (!steering->isHeld)
        speed = std::max(0.f, speed - 0.05f);
    else if (speed < topSpeed)
        speed += 0.1f;
    if (speed > loud && !car()->isAiCarCompleted)
        play(carRace, {.loops = true});
    else
        hush(carRace);
    car()->setPosition({car()->position().x + speed * frameLength, car()->position().y});
}

/// More is seen while the child's car needs the room, also of those who come along. From the finish it looks back at those who
/// follow.
void Race::follow() {
    constexpr float tall = 0.8f;
    float elasticity = car()->isGiant ? 8 : 3;
    bool isTall = car()->isGiant || car()->isHigh;
    float size = car()->isFloating || isTall ? 1 : closeUp(), height = lead.y + (isTall ? tall : 0);
    auto camera = mainCamera();
    camera->object().setLocalScale(mix(camera->object().localScale().x, size, elasticity * frameLength));
    float behind = convoy->length() == 0 ? 0 : screenWidth() > 1.6f * screenHeight ? 1.8f : 1;
    ahead = mix(ahead, car()->isAiCarCompleted ? -lead.x : lead.x - behind, elasticity * frameLength);
    camera->setPosition({car()->position().x + ahead, mix(camera->position().y, height, elasticity * frameLength)});
}

void Race::showHand() {
    constexpr float patience = 3, pace = 2.5f;
    constexpr Vec2 grip{0.4f, 1};
    standstill = speed > 0 || steering->isHeld || isOutOfFuel || car()->isAiCarCompleted ? 0 : standstill + frameLength;
    if (standstill > patience) hand->show();
    float way = isStopped ? 0 : 0.5f - std::cos(standstill * pace) / 2;
    hand->setPosition(Vec2{car()->position().x, mix(laneHeight(2), laneHeight(1) + 1, way)} + grip);
}

void Race::takeWheel() {
    hand->hide();
    play(revSound, {.overlaps = true});
    if (isStopped) shake(car(), {0.06f, 0.04f}, 0.4f);
    auto pipe = car()->object().child("Pipe");
    copyAt(smoke, pipe->position(), pipe);
}

void Steering::pressed() {
    isHeld = true;
    dragged();
    Race::instance->takeWheel();
}

void Steering::dragged() { height = touchingFinger().position().y; }

void Race::showProgress() {
    constexpr float wayLength = 6, closeUp = 5, apart = 1.2f;  // who leads by little is seen to lead
    std::vector<std::pair<float, Ref<Sprite>>> places;
    float mine = car()->position().x;
    for (size_t i = 0; i < cars.size(); i++) {
        float shown = mine + closeUp * std::clamp(cars[i]->position().x - mine, -30.f, 30.f);
        float share = std::clamp((shown - start) / (finish - start), 0.f, 1.f);
        places.emplace_back(wayLength * (share - 0.5f), portraits[i]);
    }
    // Side by side, so that all faces are seen.
    std::ranges::sort(places, {}, &std::pair<float, Ref<Sprite>>::first);
    for (size_t i = 1; i < places.size(); i++) places[i].first = std::max(places[i].first, places[i - 1].first + apart);
    float over = std::max(0.f, places.back().first - wayLength / 2);
    for (auto& [x, portrait] : places) portrait->object().setLocalPosition({x - over, portrait->object().localPosition().y});
}

void Race::updateCoin() { tower->grow(++totalCookieCollected); }

// ---- Fuel

void Race::refuel() {
    constexpr float full = 130, lasts = 20.3f, isLow = -40;
    fuel.stop();
    punchScale(uiFuelPos, {0.3f, 0.3f}, 0.3f);
    fuel = number(full, -full, lasts,
                  [this](float turn) {
                      fuelIndicator->setLocalTurn(turn);
                      uiFuelPos->setShown(turn < isLow);  // the child has enough to look at
                  })
               .ease(Ease::linear)
               .then([this] {
                   if (!gameComplete) runOutOfFuel();
               });
}

void Race::runOutOfFuel() {
    isStopped = isOutOfFuel = true;
    speed = 0;
    hand->hide();
    hush(carRace);
    play(carReset, {.overlaps = true});
    fuelEndPop->show();
}

void Race::buyFuelWithCoin() {
    play(dailyBonus, {.overlaps = true});
    run(buyFuelWithCoinCoroutine());
}

Routine Race::buyFuelWithCoinCoroutine() {
    fuelPanelCoinButton->hide();
    carOnFuelPopAnim->play("getfuel");
    co_await seconds(3);
    fuelPanelCoinButton->show();
    fuelEndPop->hide();
    isStopped = isOutOfFuel = false;
    refuel();
}

// ---- The finish

void Race::checkWinResult() {
    for (auto& one : cars) {
        if (one->isAiCarCompleted || one->position().x <= finish) continue;
        one->isAiCarCompleted = true;
        winResult.push_back(one);
        play(carBrake, {.overlaps = true});
        one->driver->play("drive_happy");
        if (one->isAiCar) continue;
        copyAt(objectTemplate("core/effects/confetti"), mainCamera()->position() + Vec2{0, 5.4f});
        fuel.stop();
        uiFuelPos->hide();
        steering->object().hide();
        steering->isHeld = false;  // a finger that stays there drives no further
    }
    if (!car()->isAiCarCompleted || winResult.size() < podium || std::exchange(gameComplete, true)) return;
    fuel.stop();
    hush(carRace);
    run(celebrate());
}

/// Whichever place it is: the child's car is the one that is cheered.
void Race::honour(Ref<RaceCar> one, Ref<Object> place) {
    if (!one->isAiCar) tower->object().setParent(place);  // its likeness has none
    auto likeness = exhibit(one, place, 0.85f);
    auto driver = likeness->child("Driver")->add<Animator>();
    driver->play("drive_happy");
    one->hide();  // from the road
    if (one->isAiCar) return;
    tower->object().setParent(likeness->child("Tail"));
    tower->object().setLocalPosition({});
    tower->object().setLocalScale(1);
    tower->object().setLocalTurn(0);
    moveToLayer(tower, Layer("UI"));
    if (one->laneNo == 1) shiftOrder(tower, laneGap);
    ownPlace = place;
    ownDriver = driver;
    place->add<Animator>()->play("hop");
    after(0.6f, [place] { copyAt(objectTemplate("core/effects/hearts"), place->position() + Vec2{0, 1.6f}, place); });
}

void Race::showWinners() {
    uiFuelPos->hide();
    winPop->show();
    play(winPopSound, {.overlaps = true});
    for (size_t i = 0; i < winPos.size(); i++) {
        bool isHonoured = i < winResult.size() && (i < podium || !winResult[i]->isAiCar);
        winPos[i]->setShown(isHonoured);
        if (isHonoured) honour(winResult[i], winPos[i]);
    }
}

Routine Race::celebrate() {
    constexpr int least = 9;  // nobody goes hungry
    co_await seconds(1.2f);   // the child sees itself arrive
    showWinners();
    tower->grow(std::max(least, totalCookieCollected));
    co_await seconds(0.8f);
    co_await shareTower();
    SceneManagerCarRace::instance->onGameEnd(ownPlace->position() + Vec2{0, 1});
}

/// Whoever the child touches gets something of its tower, and the rest is for its own driver.
Routine Race::shareTower() {
    constexpr float joy = 2.6f, bite = 0.35f;
    std::vector<Ref<Object>> hungry;
    for (auto& one : guests) {
        one->play("hungry");
        hungry.push_back(&one->object());
    }
    for (auto& one : winPos)
        if (one->isShown() && one != ownPlace) hungry.push_back(one);
    sharingHand->setPosition(guests.back()->position() + Vec2{0, 1.5f});
    sharingHand->show();
    std::function<void(Ref<Object>)> part = [this](Ref<Object> guest) { treat(guest); };
    co_await get<TouchEach>()->go(hungry, part);
    co_await seconds(2 * bite);
    while (tower->treat(ownDriver, "drive_eat")) co_await seconds(bite);
    co_await seconds(1);
    play(winPopSound, {.overlaps = true});
    for (auto& one : winPos)
        if (one->isShown()) jump(one, one->position(), 1.1f, 3, 1.5f);
    for (auto& one : guests) one->play("dance");
    co_await seconds(joy);
}

void Race::treat(Ref<Object> guest) {
    sharingHand->hide();
    punchScale(guest, {0.1f, 0.12f}, 0.4f);
    bool isDriver = std::ranges::count(winPos, guest) > 0;
    auto eater = isDriver ? guest->getBelow<Animator>() : guest->get<Animator>();
    for (int i = 0; i < 2; i++)
        eater->after(0.3f * static_cast<float>(i),
                     [this, eater, isDriver] { tower->treat(eater, isDriver ? "drive_eat" : "eat"); });
}

void Race::homeButtonClick() { GameManager::instance->goToScene("0_HomeScreen", false); }
void Race::replay() { GameManager::instance->goToScene("CarRace", false); }

}  // namespace car_race
