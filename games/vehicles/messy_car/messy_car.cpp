#include "games/vehicles/messy_car/messy_car.h"

#include "core/drag/joins_in.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/camera.h"
#include "engine/collider.h"
#include "engine/group.h"
#include "engine/touch.h"

namespace messy_car {

// ---- The car

void Car::created() {
    driver = object().child("Driver")->get<Animator>();
    face = copy(faceTemplate, driver);
    body = letGetDirty("Body");
    wheel1 = letGetDirty("Wheel1");
    wheel2 = letGetDirty("Wheel2");
}

Ref<Object> Car::letGetDirty(const std::string& name) {
    auto part = object().child(name);
    part->tag = "car";
    part->add<Outline>();
    part->add<CarPart>();
    copy(dirt, part)->getBelow<Mask>()->picture = part->get<Sprite>()->picture;
    return part;
}

void Car::clean(Ref<Object> part) {
    for (Object* spot : messOn(part)->children()) spot->destroy();
}

void Car::wipeFace() {
    driver->play("drive_wipe");
    after(0.35f, [this] { clean(face); });
}

void CarPart::pressed() { MessyCarGame::instance->carTouchPosition(touchingFinger().position(), objectPointer()); }

void MessyCarGame::started() { beginGame(); }

const std::vector<Ref<MessMaker>>& MessyCarGame::items() const {
    return currentLocation == Location::ZOO ? zooItems : currentLocation == Location::CITY ? cityItems : garageItems;
}

void MessyCarGame::carPlayButton() {
    selectedCar = row->chosen()->get<Car>();
    isActionPlaying = true;
    run(firstDrive());
}

Routine MessyCarGame::firstDrive() {
    auto car = selectedCar;
    co_await moveBy(car, {0, -0.5f}, 0.3f).ease(Ease::linear);
    copyAt(objectTemplate("core/effects/puff"), car->position());
    play(hornAudio, {.overlaps = true});
    car->driver->play("drive_happy");
    co_await seconds(0.7f);
    car->followCam = true;
    lookAhead(2.4f);
    play(carMoveAudio, {.loops = true});
    co_await move(car, carTarget.at(0)->position(), 3).ease(Ease::sineInOut);
    arrive();
}

// ---- From place to place

void MessyCarGame::driveOn(int by) {
    int to = place() + by;
    if (isActionPlaying || to < 0 || to >= static_cast<int>(carTarget.size())) return;
    isActionPlaying = true;
    run(drive(to));
}

Routine MessyCarGame::drive(int to) {
    leaveStage();
    selectedCar->driver->play("drive_happy");
    play(carMoveAudio, {.loops = true});
    co_await move(selectedCar, carTarget.at(to)->position(), 2.6f).ease(Ease::sineInOut);
    currentLocation = static_cast<Location>(to);
    arrive();
}

void MessyCarGame::arrive() {
    hush(carMoveAudio);
    currentItemIndex = -1;
    messes = 0;
    tray->show();
    itemsPanels.at(place())->show();
    showSigns();
    pointAt(itemsPanels[place()]->child(2)->position());
    isActionPlaying = false;
}

/// Whatever belongs to the place that the car leaves.
void MessyCarGame::leaveStage() {
    removeHand();
    if (currentItem) currentItem->hide();
    currentItem = nullptr;
    tray->hide();
    for (auto& panel : itemsPanels) panel->hide();
    nextButton->hide();
    previousButton->hide();
}

void MessyCarGame::showSigns() {
    if (!canDriveOn) return;
    nextButton->setShown(currentLocation != Location::GARAGE);
    previousButton->setShown(currentLocation != Location::ZOO);
    for (int by : {-1, 1})
        if (int to = place() + by; to >= 0 && to < static_cast<int>(signs.size()))
            (by > 0 ? nextButton : previousButton)->child("Sign")->get<Sprite>()->picture = signs[to];
}

void MessyCarGame::lookAhead(float distance) {
    number(ahead, distance, 1, [this](float now) { ahead = now; }).ease(Ease::sineInOut);
}

void MessyCarGame::frame() {
    constexpr float cameraHeight = 0.6f;
    if (selectedCar && selectedCar->followCam) mainCamera()->setPosition({selectedCar->position().x + ahead, cameraHeight});
}

// ---- Making a mess

void MessyCarGame::onItemSelection(int index) {
    if (handTutorial) pointAt(selectedCar->position() + Vec2{0, 1.5f});
    if (index == currentItemIndex || isActionPlaying) return;
    if (currentItem) currentItem->hide();
    currentItemIndex = index;
    isNewItem = true;
    currentItem = items().at(index);
    currentItem->show();
    currentItem->enter();
}

void MessyCarGame::carTouchPosition(Vec2 place, Ref<Object> part) {
    if (!selectedCar) return;
    if (currentItem) {
        removeHand();
        currentItem->makeMess(place, part);
    } else if (selectedCar->driver->state() == "drive") {
        play(hornAudio, {.overlaps = true});
        selectedCar->driver->play("drive_giggle");
    }
}

/// The first mess at the zoo opens the road, the first one in the garage the car wash.
void MessyCarGame::messMade() {
    removeHand();
    isNewItem = false;
    messes++;
    if (!std::exchange(canDriveOn, true)) showSigns();
    if (currentLocation == Location::GARAGE) washButton->show();
}

void MessyCarGame::pointAt(Vec2 spot) {
    removeHand();
    handTutorial = copyAt(handTemplate, spot);
    handTutorial->show();
}

void MessyCarGame::removeHand() {
    if (handTutorial) handTutorial->destroy();
    handTutorial = nullptr;
}

/// Whoever has come makes a mess of the car, and then somebody else. After a few it is time to go on.
HelpingHand::Move MessyCarGame::nextMove() {
    constexpr int aFew = 3;
    if (wash->isWashing) {  // a finger makes it quicker
        constexpr Vec2 from{-1.5f, 1}, to{1.5f, 1.1f};
        if (wash->wasHelped) return {};
        return {rubFrom.at(selectedCar->position() + from), rubTo.at(selectedCar->position() + to)};
    }
    if (isActionPlaying || handTutorial || !tray->isShown()) return {};
    if (currentItem && isNewItem) return {selectedCar};
    auto& others = itemsPanels.at(place())->children();
    if (messes < aFew) return {others.at((currentItemIndex + 1) % others.size())};
    return {washButton->isShown() ? washButton : nextButton};
}

// ---- The end

void MessyCarGame::startWash() {
    if (std::exchange(isActionPlaying, true)) return;
    leaveStage();
    washButton->hide();
    for (auto& part : findAll<CarPart>()) part->remove();
    lookAhead(0);
    wash->run(wash->automaticCarWash());
    help->hurry();
}

/// They live at the garage, and come to wherever the car was washed.
void MessyCarGame::welcomeCleanCar() {
    Vec2 away = selectedCar->position() - carTarget.back()->position();
    fans->setPosition(fans->position() + away);
    fans->show();
    JoinsIn::call();
    auto tied = copy(balloons, selectedCar->object().child("Tail"));
    tied->setLocalPosition({0, 0});
    tied->setLocalScale(0);
    scaleTo(tied, 1, 0.6f).after(0.9f).ease(Ease::backOut);
}

void MessyCarGame::onGameEnd() {
    auto circle = endCircle;
    circle->setPosition(mainCamera()->position() + circle->position());
    run(lapOfHonour());
    closeCircle(1.5f, 2);
}

/// It comes round once more, to where its fans wait.
Routine MessyCarGame::lapOfHonour() {
    constexpr float outOfSight = 15;
    Vec2 middle{mainCamera()->position().x, selectedCar->position().y};
    selectedCar->setPosition(middle - Vec2{outOfSight, 0});
    play(hornAudio, {.overlaps = true});
    selectedCar->driver->play("drive_happy");
    co_await move(selectedCar, middle, 1.5f);
    selectedCar->driver->play("drive_giggle");
    copyAt(objectTemplate("core/effects/success"), middle + Vec2{0, 1.5f});
}

std::string MessyCarGame::mistakeInScene() const {
    return carTarget.size() != 3 || itemsPanels.size() != 3 || signs.size() != 3
               ? "each of the three places needs a stop, a panel and a sign"
               : "";
}

}  // namespace messy_car
