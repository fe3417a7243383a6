#include "games/vehicles/car_line/car_line.h"

#include "core/drag/onlooker.h"
#include "core/scene_components/screen.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/camera.h"
#include "engine/settings.h"

namespace car_line {

namespace {
constexpr char savedLevel[] = "save_level_NO";
constexpr float stretch = 21;  ///< from one view to the next

void stars(Vec2 place, float size) { copyAt(objectTemplate("core/effects/success"), place)->setLocalScale(size); }
}  // namespace

// ---- On the way

void Goal::meet(Car&) {
    auto& game = *CarLineGame::instance;
    if (!isFlag) return game.collect(this);
    leaveRoad();
    game.reachFlag(this);
}

void DeepWater::meet(Car& car) {
    leaveRoad();
    play(waterSound);
    copyAt(splash, {car.position().x, get<Collider>()->bounds().max.y});
    car.sink();
}

// ---- Handing out

void Delivery::pressed() {
    Drag::pressed();
    CarLineGame::instance->hideHint();
    motion::stopAll(this);
    object().setLocalScale(1.2f);
}

void Delivery::released() {
    if (!isLetGo()) return Drag::released();
    auto guest = firstUnder<Guest>([](auto& one) { return !one.hasGift; });
    endHold();  // only now, since the finger that holds it points at the guest, too
    if (!guest) return glideHome();
    accept();
    guest->takeGift();
    destroy();
}

void Delivery::arrivedHome() {
    Drag::arrivedHome();
    pulse();
}

void Delivery::pulse() { scaleTo(this, 1, 0.4f).loops(0, Loop::backAndForth); }

void Guest::takeGift() {
    hasGift = true;
    auto& joy = randomOf(joys);
    get<Animator>()->playAnew(joy);                              // it may still be glad for somebody else
    if (auto onlooker = get<Onlooker>()) onlooker->right = joy;  // a thief who is caught has nothing to laugh about
    thoughtBubble->hide();
    present->show();
    play(joySound, {.overlaps = true, .delay = soundDelay});
}

// ---- The game

void CarLineGame::started() {
    beginGame();
    comeNearer();
    onNewShape.listen(this, &CarLineGame::comeNearer);
    shuffle(allCars);
    layOutLevel();
    run(play());
}

/// A long screen has room for all of it in a larger size.
void CarLineGame::comeNearer() {
    constexpr float halfWidth = 8.1f, nearest = 3.7f, farthest = 5, lower = 0.5f;
    auto camera = mainCamera();
    camera->size = std::clamp(halfWidth * screenHeight / screenWidth(), nearest, farthest);
    camera->setPosition({camera->position().x, (camera->size - farthest) * lower});
}

void CarLineGame::layOutLevel() {
    levelNumber = std::max(settings.get(savedLevel, 0), 0) % static_cast<int>(levels.size());
    auto level = copy(levels.at(levelNumber));
    for (size_t i = 0; i < 3; i++) {
        auto car = copyAt(allCars.at(i), level->carPlaces.at(i)->position())->get<Car>();
        cars.push_back(car);
        flags.push_back(copyAt(flag, level->flagPlaces.at(i)->position()));
        for (Object* place : level->collectablePlaces.at(i)->children())
            collectables.push_back(copyAt(car->collectable, place->position()));
        for (size_t k = 0; k < 3; k++)
            guests.push_back(copyAt(car->guests.at(k), level->guestPlaces.at(i)->child(k)->position())->get<Guest>());
    }
}

Routine CarLineGame::play() {
    while (true) {
        currentCar = cars.at(roundCount);
        isAtFlag = false;
        letDraw(true);
        if (roundCount == 0) showHowToDraw();  // otherwise only when the child does not begin
        co_await until([this] { return isAtFlag; });
        co_await driveToGuests();
        while (onBoard > 0) co_await handOutOne();
        if (++roundCount == gameRound) break;
        co_await seconds(1.5f);
        co_await moveCamera();
    }
    settings.set(savedLevel, (levelNumber + 1) % static_cast<int>(levels.size()));
    co_await seconds(1);
    gameOver();
}

/// From the nose of the car to the flag.
void CarLineGame::showHowToDraw() {
    drawingHand->startPlace = currentCar->position() + Vec2{1.9f, 0.5f};
    drawingHand->endPlace = flags.at(roundCount)->position() + Vec2{-1.2f, 0.5f};
    drawingHand->show();
}

void CarLineGame::letDraw(bool isAllowed) {
    constexpr float patience = 5;
    canDraw = isAllowed;
    playButton->object().setShown(canDraw);
    hint.stop();
    if (!canDraw) return;
    resetButton->show();
    playButton->play("resting");
    hint = after(patience, &CarLineGame::showHowToDraw);
}

void CarLineGame::roadBegun() {
    hint.stop();
    drawingHand->hide();
    playButton->play("playBtn");
}

void CarLineGame::drive() {
    if (!canDraw) return;
    drawingHand->hide();
    pen->endDraw();
    letDraw(false);
    currentCar->startDriving();
    attempt = after(6, &CarLineGame::resetGame);
}

void CarLineGame::resetGame() {
    if (isAtFlag) return;
    attempt.stop();
    pen->endDraw();
    ::play(resetSound, {.overlaps = true});
    for (auto& thing : collectables) thing->show();
    for (auto& water : findAll<DeepWater>()) water->get<Collider>()->setOn(true);
    onBoard = 0;
    removeRoads();
    currentCar->goBack();
    letDraw(true);
}

void CarLineGame::removeRoads() {
    for (Object* road : pen->object().children()) road->destroy();
}

void CarLineGame::collect(Ref<Object> thing) {
    ::play(collectableSound, {.overlaps = true});
    stars(thing->position(), 0.5f);
    thing->hide();
    onBoard++;
}

void CarLineGame::reachFlag(Ref<Object> reached) {
    isAtFlag = true;
    attempt.stop();
    resetButton->hide();
    ::play(flagSound, {.overlaps = true});
    stars(reached->position() + Vec2{0, 3}, 1);
    currentCar->stop();
    currentCar->driver->play("drive_happy");
}

/// On to those who wait.
Routine CarLineGame::driveToGuests() {
    constexpr float parkingPlace = -4.2f, way = 9;  // from the middle of the view, and from beyond its edge
    co_await seconds(0.8f);
    currentCar->carSound->stop();
    co_await moveCamera();
    removeRoads();
    auto car = currentCar;
    car->park();
    car->object().setLocalScale(car->object().localScale() + Vec2{0.15f, 0.15f});
    float ground = flags.at(roundCount)->position().y;  // the road may have been a high one
    car->object().setPosition({mainCamera()->position().x + parkingPlace - way, ground});
    co_await seconds(0.5f);
    SoundManager::instance->playOn(car->carSound);
    co_await moveBy(car, {way, 0}, 1.2f).ease(Ease::sineOut);
    car->carSound->stop();
    co_await seconds(0.5f);
}

/// One thing comes out of the car, and the next one when it has been handed out.
Routine CarLineGame::handOutOne() {
    onBoard--;
    Vec2 place = currentCar->position() + Vec2{0, 1.5f};
    auto thing = copyAt(currentCar->gift, place)->get<Delivery>();
    thing->object().setLocalScale(0);
    ::play(moveSound, {.overlaps = true});
    scaleTo(thing, 1.2f, 0.4f);
    co_await move(thing, place + Vec2{0, 2.2f}, 0.4f);
    thing->waitHere();
    thing->pulse();
    delivered = thing;
    showNextMove();
    co_await until([&thing] { return !thing; });
    co_await seconds(0.6f);
}

/// How a road is drawn, another hand shows.
HelpingHand::Move CarLineGame::nextMove() {
    if (canDraw && !pen->object().children().empty()) return {playButton};
    if (!delivered) return {};
    for (int i = 0; i < 3; i++)
        if (auto guest = guests.at(roundCount * 3 + i); !guest->hasGift) return {delivered, guest};
    return {};
}

Routine CarLineGame::moveCamera() {
    ::play(cameraMoveSound, {.overlaps = true});
    co_await moveBy(mainCamera(), {stretch, 0}, 2).ease(Ease::sineInOut);
}

std::string CarLineGame::mistakeInScene() const {
    if (levels.empty()) return "there is no level";
    return allCars.size() < 3 ? "it needs three or more cars" : "";
}

}  // namespace car_line
