#include "games/vehicles/messy_car/messy_car.h"

#include "core/drag/joins_in.h"
#include "core/drag/onlooker.h"
#include "core/sound_manager/sound_manager.h"
#include "core/sound_manager/sparing.h"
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

void Car::letDry() {
    constexpr float dry = 0.55f;
    for (auto& part : {body, wheel1, wheel2})
        for (Object* spot : messOn(part)->children()) scaleTo(spot, spot->localScale() * dry, 2);
}

void Car::wipeFace() {
    driver->play("drive_wipe");
    after(0.35f, [this] { clean(face); });
}

void CarPart::pressed() { MessyCarManager::instance->carTouchPosition(touchingFinger().position(), objectPointer()); }

void MessyCarManager::started() { beginGame(); }

const std::vector<Ref<MessMaker>>& MessyCarManager::items() const {
    return currentLocation == Location::ZOO ? zooItems : currentLocation == Location::CITY ? cityItems : garageItems;
}

void MessyCarManager::carPlayButton() {
    selectedCar = row->chosen()->get<Car>();
    isActionPlaying = true;
    run(firstDrive());
}

Routine MessyCarManager::firstDrive() {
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

void MessyCarManager::driveOn(int by) {
    int to = place() + by;
    if (isActionPlaying || to < 0 || to >= static_cast<int>(carTarget.size())) return;
    isActionPlaying = true;
    run(drive(to));
}

Routine MessyCarManager::drive(int to) {
    leaveStage();
    evening->goTo(to - 1);
    selectedCar->driver->play("drive_happy");
    selectedCar->letDry();
    play(carMoveAudio, {.loops = true});
    co_await move(selectedCar, carTarget.at(to)->position(), 2.6f).ease(Ease::sineInOut);
    currentLocation = static_cast<Location>(to);
    arrive();
}

void MessyCarManager::arrive() {
    hush(carMoveAudio);
    currentItemIndex = -1;
    messes = 0;
    itemsPanels.at(place())->show();
    showSigns();
    pointAt(itemsPanels[place()]->child(2)->position());
    isActionPlaying = false;
}

void MessyCarManager::dismiss() {
    if (!currentItem) return;
    currentItem->letGo();
    currentItem->hide();
    currentItem = nullptr;
    itemsPanels.at(place())->child(currentItemIndex)->show();  // back in the row
}

/// Whatever belongs to the place that the car leaves.
void MessyCarManager::leaveStage() {
    removeHand();
    dismiss();
    for (auto& panel : itemsPanels) panel->hide();
    nextButton->hide();
    previousButton->hide();
}

void MessyCarManager::showSigns() {
    if (!canDriveOn) return;
    nextButton->setShown(currentLocation != Location::GARAGE);
    previousButton->setShown(currentLocation != Location::ZOO);
    for (int by : {-1, 1})
        if (int to = place() + by; to >= 0 && to < static_cast<int>(signs.size()))
            (by > 0 ? nextButton : previousButton)->child("Sign")->get<Sprite>()->picture = signs[to];
}

void MessyCarManager::lookAhead(float distance) {
    number(ahead, distance, 1, [this](float now) { ahead = now; }).ease(Ease::sineInOut);
}

void MessyCarManager::frame() {
    if (selectedCar && selectedCar->followCam)
        mainCamera()->setPosition({selectedCar->position().x + ahead, mainCamera()->position().y});
}

// ---- Making a mess

constexpr int aFew = 3;

void MessyCarManager::onItemSelection(int index) {
    if (handTutorial) pointAt(selectedCar->position() + Vec2{0, 1.5f});
    if (index == currentItemIndex || isActionPlaying) return;
    dismiss();
    currentItemIndex = index;
    isNewItem = true;
    currentItem = items().at(index);
    itemsPanels.at(place())->child(index)->hide();
    currentItem->show();
    currentItem->enter();
}

void MessyCarManager::carTouchPosition(Vec2 place, Ref<Object> part) {
    if (!selectedCar) return;
    if (isActionPlaying) {
        motion::finishAll(selectedCar->driver);
        punchScale(selectedCar->driver, {0.05f, -0.05f}, 0.3f);
        playUnlessAnswered("boing-small");
    } else if (currentItem) {
        removeHand();
        currentItem->makeMess(place, part);
    } else if (selectedCar->driver->state() == "drive") {
        play(hornAudio, {.overlaps = true});
        selectedCar->driver->play("drive_giggle");
    }
}

/// The first mess at the zoo opens the road, the first one in the garage the car wash.
void MessyCarManager::messMade() {
    removeHand();
    isNewItem = false;
    messes++;
    if (!std::exchange(canDriveOn, true)) showSigns();
    if (currentLocation == Location::GARAGE) washButton->show();
    if (messes % aFew == 0) run(throwBack());
}

/// Enough is enough: the driver holds out a pie, and the child lets it fly at whoever was the last.
Routine MessyCarManager::throwBack() {
    constexpr Vec2 besideDriver{1.9f, 4.2f};
    isActionPlaying = true;
    auto thrown = copyAt(pie, selectedCar->position() + besideDriver);
    Vec2 size = thrown->localScale();
    Rect cheeky = boundsOf(currentItem->object());
    Vec2 goal{currentItem->position().x, mix(cheeky.min.y, cheeky.max.y, 0.62f)};
    thrown->setLocalScale(size * 0.2f);
    play(boingAudio);
    selectedCar->driver->play("drive_happy");
    co_await scaleTo(thrown, size, 0.25f).ease(Ease::backOut);
    std::vector<Ref<Object>> pies{thrown};
    co_await touchEach->go(pies, [](Ref<Object>) { play(AudioClip("whoosh")); });
    turnBy(thrown, -360, 0.4f);
    co_await jump(thrown, goal, 1, 1, 0.4f).ease(Ease::linear);
    thrown->destroy();
    auto splat = copyAt(cream, goal);
    punchScale(splat, {0.3f, 0.3f}, 0.4f);
    copyAt(spatter, goal);
    play(splatAudio, {.overlaps = true});
    play(laughAudio, {.overlaps = true});
    punchScale(currentItem, {0.15f, -0.2f}, 0.5f);
    selectedCar->driver->play("drive_giggle");
    co_await seconds(1.3f);
    isActionPlaying = false;
}

void MessyCarManager::pointAt(Vec2 spot) {
    removeHand();
    handTutorial = copyAt(handTutorialPrefab, spot);
    handTutorial->show();
}

void MessyCarManager::removeHand() {
    if (handTutorial) handTutorial->destroy();
    handTutorial = nullptr;
}

/// Whoever has come makes a mess of the car, and then somebody else. After a few it is time to go on.
HelpingHand::Move MessyCarManager::nextMove() {
    if (!touchEach->waiting().empty()) return {touchEach->waiting().front()};
    if (wash->isWashing) {  // a finger makes it quicker
        constexpr Vec2 from{-1.5f, 1}, to{1.5f, 1.1f};
        if (wash->wasHelped) return {};
        return {rubFrom.at(selectedCar->position() + from), rubTo.at(selectedCar->position() + to)};
    }
    if (isActionPlaying || handTutorial || !itemsPanels.at(place())->isShown()) return {};
    if (currentItem && isNewItem) return {selectedCar};
    auto& others = itemsPanels.at(place())->children();
    if (messes < aFew) return {others.at((currentItemIndex + 1) % others.size())};
    return {washButton->isShown() ? washButton : nextButton};
}

// ---- The end

void MessyCarManager::startWash() {
    if (std::exchange(isActionPlaying, true)) return;
    leaveStage();
    washButton->hide();
    for (auto& part : findAll<CarPart>()) part->remove();
    lookAhead(0);
    wash->run(wash->automaticCarWash());
    help->hurry();
}

/// They live at the garage, and come to wherever the car was washed.
void MessyCarManager::welcomeCleanCar() {
    Vec2 away = selectedCar->position() - carTarget.back()->position();
    fans->setPosition(fans->position() + away);
    fans->show();
    JoinsIn::call();
    auto tied = copy(balloons, selectedCar->object().child("Tail"));
    tied->setLocalPosition({0, 0});
    tied->setLocalScale(0);
    scaleTo(tied, 0.75f, 0.6f).after(0.9f).ease(Ease::backOut);
}

void MessyCarManager::onGameEnd() { run(celebrate()); }

Routine MessyCarManager::celebrate() {
    co_await run(lapOfHonour());
    co_await run(lastMess());
    auto circle = circleMaskForGameEndTransition;
    circle->setPosition(mainCamera()->position() + circle->position());
    closeCircle(1, 2);
}

/// It comes round once more, to where its fans wait.
Routine MessyCarManager::lapOfHonour() {
    constexpr float outOfSight = 15;
    Vec2 middle{mainCamera()->position().x, selectedCar->position().y};
    selectedCar->setPosition(middle - Vec2{outOfSight, 0});
    play(hornAudio, {.overlaps = true});
    selectedCar->driver->play("drive_happy");
    co_await move(selectedCar, middle, 1.1f).ease(Ease::sineOut);
    selectedCar->driver->play("drive_giggle");
    copyAt(objectTemplate("core/effects/success"), middle + Vec2{0, 1.5f});
}

/// So clean a car: somebody who flies past cannot help it.
Routine MessyCarManager::lastMess() {
    constexpr float outOfSight = 13, passing = 1.3f;
    constexpr Vec2 above{0.6f, 4.3f}, bonnet{1.3f, 1.3f};
    Vec2 car = selectedCar->position();
    auto bird = copyAt(passingBird, car + above - Vec2{outOfSight, 0});
    play(cawAudio);
    co_await move(bird, car + above, passing).ease(Ease::linear);
    move(bird, car + above + Vec2{outOfSight, 1}, passing).ease(Ease::linear).then([bird] { bird->destroy(); });
    auto drop = copyAt(droppingInAir, car + above);
    co_await move(drop, car + bonnet, 0.4f).ease(Ease::quadIn);
    drop->destroy();
    auto spot = copyAt(dropping, car + bonnet);
    spot->setParent(Car::messOn(selectedCar->body));
    Vec2 size = spot->localScale();
    spot->setLocalScale(size * 0.3f);
    scaleTo(spot, size, 0.25f).ease(Ease::backOut);
    copyAt(spatter, car + bonnet);
    play(splatAudio, {.overlaps = true});
    selectedCar->driver->play("drive_hit");
    co_await seconds(0.6f);
    selectedCar->driver->play("drive_giggle");
    cheerAll();
    play(laughAudio, {.overlaps = true});
}

std::string MessyCarManager::mistakeInScene() const {
    return carTarget.size() != 3 || itemsPanels.size() != 3 || signs.size() != 3
               ? "each of the three places needs a stop, a panel and a sign"
               : "";
}

}  // namespace messy_car
