/*
 * Leads one round from the chosen car to the wash: takeCar starts the first drive, driveOn the
 * later ones, and each drive ends in arrive, which sets out the panel of the place. A tap on the
 * car goes from CarPart::pressed through touchCar to the current maker, and messMade then counts
 * the mess and opens the way on. The steps share isBusy: while it is set, driveOn and startWash do
 * nothing and chooseMaker changes no maker. Stops, panels and signs are indexed by the number of
 * the Location, so their order has to match the enum.
 */
#include "games/vehicles/messy_car/messy_car.h"

#include "core/drag/joins_in.h"
#include "core/game_frame/closing_circle.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/camera.h"
#include "engine/collider.h"
#include "engine/group.h"
#include "engine/sprite.h"
#include "engine/touch.h"

namespace messy_car {

// ---- The car

void Car::letGetDirty() {
    // The face does not go through dirtyPart, so its template has to bring what later code looks
    // for: a collider, whose middle CarPart::pressed reads, and the Dirt/Mess child that messOn
    // wants.
    face = copy(faceTemplate, driver);
    body = dirtyPart("Body");
    wheel1 = dirtyPart("Wheel1");
    wheel2 = dirtyPart("Wheel2");
}

Ref<Object> Car::dirtyPart(const std::string& name) {
    auto part = object().child(name);
    part->tag = "car";
    part->add<Outline>();
    part->add<CarPart>();
    // The dirt hangs below the part, so spots on a wheel turn with it. Its mask gets the part's
    // own picture, which keeps the spots within the painted shape.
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

/// Through a window it means the driver.
void CarPart::pressed() {
    constexpr float widest = 2;  // from the face to the window's edge
    auto& game = *MessyCarGame::instance;
    Vec2 place = touchingFinger().position();
    auto face = object().getAbove<Car>()->face;
    Vec2 middle = face->get<Collider>()->bounds().middle();
    // All three must hold: the body was tapped, near the face, and where it has no paint. The mess
    // then lands 60% of the way towards the middle of the face, so a tap 1.5 units off ends up 0.6
    // from it.
    bool isWindow = name() == "Body" && distance(place, middle) < widest && !get<Sprite>()->isPaintedAt(place);
    isWindow ? game.touchCar(mix(place, middle, 0.6f), face) : game.touchCar(place, objectPointer());
}

void MessyCarGame::started() { beginGame(); }

const std::vector<Ref<MessMaker>>& MessyCarGame::makers() const {
    return location == Location::zoo ? zooMakers : location == Location::city ? cityMakers : garageMakers;
}

void MessyCarGame::takeCar() {
    car = row->chosen()->get<Car>();
    car->letGetDirty();
    isBusy = true;
    run(firstDrive());
}

Routine MessyCarGame::firstDrive() {
    co_await moveBy(car, {0, -0.5f}, 0.3f).ease(Ease::linear);
    copyAt(objectTemplate("core/effects/puff"), car->position());
    play(hornSound, {.overlaps = true});
    car->driver->play("drive_happy");
    co_await seconds(0.7f);
    car->isFollowed = true;
    lookAhead(2.4f);
    play(motorSound, {.loops = true});
    co_await move(car, stops.at(0)->position(), 3).ease(Ease::sineInOut);
    arrive();
}

// ---- From place to place

void MessyCarGame::driveOn(int by) {
    int to = place() + by;
    if (isBusy || to < 0 || to >= static_cast<int>(stops.size())) return;
    isBusy = true;
    run(drive(to));
}

Routine MessyCarGame::drive(int to) {
    leaveStage();
    car->driver->play("drive_happy");
    play(motorSound, {.loops = true});
    co_await move(car, stops.at(to)->position(), 2.6f).ease(Ease::sineInOut);
    // Set only after the move, because arrive takes the panel and the signs from it.
    location = static_cast<Location>(to);
    arrive();
}

void MessyCarGame::arrive() {
    hush(motorSound);
    // No item has this index, so the first choice here cannot pass for a repeated one and call
    // enter on the maker that leaveStage set to null. It also makes nextMove begin with item 0.
    makerIndex = -1;
    messes = 0;
    tray->show();
    panels.at(place())->show();
    showSigns();
    pointAt(panels[place()]->child(2)->position());
    isBusy = false;
}

/// Whatever belongs to the place that the car leaves.
void MessyCarGame::leaveStage() {
    removeHand();
    if (maker) maker->hide();
    maker = nullptr;
    tray->hide();
    for (auto& panel : panels) panel->hide();
    nextButton->hide();
    previousButton->hide();
}

void MessyCarGame::showSigns() {
    if (!canDriveOn) return;
    nextButton->setShown(location != Location::garage);
    previousButton->setShown(location != Location::zoo);
    // In the city (1) the previous button gets sign 0 and the next one sign 2; at the zoo -1 is
    // skipped, and in the garage 3 is.
    for (int by : {-1, 1})
        if (int to = place() + by; to >= 0 && to < static_cast<int>(signs.size()))
            (by > 0 ? nextButton : previousButton)->child("Sign")->get<Sprite>()->picture = signs[to];
}

void MessyCarGame::lookAhead(float distance) {
    number(ahead, distance, 1, [this](float now) { ahead = now; }).ease(Ease::sineInOut);
}

void MessyCarGame::frame() {
    constexpr float cameraHeight = 0.6f;
    if (car && car->isFollowed) mainCamera()->setPosition({car->position().x + ahead, cameraHeight});
}

// ---- Making a mess

void MessyCarGame::chooseMaker(int index) {
    // The hand moves on from the panel to the car, the next thing to tap, even if the choice
    // itself is refused below.
    if (shownHand) pointAt(car->position() + Vec2{0, 1.5f});
    if (isBusy) return;
    if (index == makerIndex) return maker->enter();  // once more, and what it smashes falls anew
    if (maker) maker->hide();
    makerIndex = index;
    isMakerNew = true;
    // at() throws beyond the end of the list, so a panel may offer no more items than its place
    // has makers.
    maker = makers().at(index);
    maker->show();
    maker->enter();
}

void MessyCarGame::touchCar(Vec2 place, Ref<Object> part) {
    if (!car) return;
    if (maker) {
        removeHand();
        maker->makeMess(place, part);
    } else if (car->driver->state() == "drive") {
        play(hornSound, {.overlaps = true});
        car->driver->play("drive_giggle");
    }
}

/// The first mess at the zoo opens the road, the first one in the garage the car wash.
void MessyCarGame::messMade() {
    removeHand();
    isMakerNew = false;
    messes++;
    // exchange returns the old value, so this happens once in the whole game; at later places
    // arrive shows the signs.
    if (!std::exchange(canDriveOn, true)) showSigns();
    if (location == Location::garage) washButton->show();
}

void MessyCarGame::pointAt(Vec2 spot) {
    removeHand();
    shownHand = copyAt(handTemplate, spot);
    shownHand->show();
}

void MessyCarGame::removeHand() {
    if (shownHand) shownHand->destroy();
    shownHand = nullptr;
}

/// Whoever has come makes a mess of the car, and then somebody else. After a few it is time to go on.
HelpingHand::Move MessyCarGame::nextMove() {
    constexpr int aFew = 3;
    // Has to come before the check of isBusy, which startWash has set.
    if (wash->isWashing) {  // a finger makes it quicker
        constexpr Vec2 from{-1.5f, 1}, to{1.5f, 1.1f};
        if (wash->wasHelped) return {};
        return {rubFrom.at(car->position() + from), rubTo.at(car->position() + to)};
    }
    if (isBusy || shownHand || !tray->isShown()) return {};
    if (maker && isMakerNew) return {car};
    auto& others = panels.at(place())->children();
    // The item after the last one chosen, and round again: of six, 2 leads to 3 and 5 to 0. The
    // panel must not be empty, or this divides by zero.
    if (messes < aFew) return {others.at((makerIndex + 1) % others.size())};
    return {washButton->isShown() ? washButton : nextButton};
}

// ---- The end

void MessyCarGame::startWash() {
    if (std::exchange(isBusy, true)) return;
    leaveStage();
    washButton->hide();
    // Otherwise a finger that rubs the car during the wash would still reach touchCar.
    for (auto& part : findAll<CarPart>()) part->remove();
    lookAhead(0);
    wash->run(wash->washCar());
    help->hurry();
}

/// They live at the garage, and come to wherever the car was washed.
void MessyCarGame::welcomeCleanCar() {
    // leaveStage does not hide the wash button, so the wash can also start at an earlier stop.
    // With the garage at 40 and the car at 20, fans at 43 move to 23. The shift is added to where
    // they are, so a second call would move them again.
    Vec2 away = car->position() - stops.back()->position();
    fans->setPosition(fans->position() + away);
    fans->show();
    if (constexpr float roomy = 21; mainCamera()->view().size().x > roomy)
        for (size_t i = 0; i < roomyPlaces.size(); i++) {
            auto fan = fans->child(i)->get<JoinsIn>();
            fan->place = roomyPlaces[i];
            fan->size = 1.2f;
        }
    JoinsIn::call();
    endCircle->get<ClosingCircle>()->closeOn(fans->child(0));
    auto tied = copy(balloons, car->object().child("Tail"));
    tied->setLocalPosition({0, 0});
    tied->setLocalScale(0);
    scaleTo(tied, 1, 0.6f).after(0.9f).ease(Ease::backOut);
}

std::string MessyCarGame::mistakeInScene() const {
    return stops.size() != 3 || panels.size() != 3 || signs.size() != 3
               ? "each of the three places needs a stop, a panel and a sign"
               : "";
}

}  // namespace messy_car
