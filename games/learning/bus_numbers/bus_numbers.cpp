#include "games/learning/bus_numbers/bus_numbers.h"

#include "core/drag/onlooker.h"
#include "core/game_manager/game_manager.h"
#include "core/scene_components/screen.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/camera.h"
#include "engine/text.h"
#include "engine/while.h"

namespace bus_numbers {

namespace {

constexpr int plays = 3;
constexpr float hiddenSize = 0.5f, hiddenButterfly = 0.3f, sizeInBus = 0.78f;
constexpr float hop = 0.75f;                    // out of a bush: none comes up to the back button
constexpr float behindTwin = 0.8f;              // seconds: side by side two of them read as another number
constexpr float leftExit = -3, rightExit = 30;  // beyond the widest view
constexpr float closeBy = 0.8f;                 // the view while the bus comes: so its passengers are large
constexpr float largeForEnd = 1.1f;             // the bus, when all who were found look out of it
// In the draw list: behind the leaves of its bush, before all bushes, in the bus and before it.
constexpr int behindLeaves = -50, inFront = 300, inTheBus = 410, beforeBus = 500;

auto& game() { return *BusNumbersGame::instance; }

}  // namespace

// ---- Numbers

void HidingNumber::created() {
    if (isButterfly()) return;
    object().getBelow<Sprite>()->colour = colour;
    object().getBelow<Text>()->text = GameManager::instance->getLocalizedNumber(id);
}

void HidingNumber::pressed() {
    say();
    punchScale(object().child("Body"), {0.15f, 0.15f}, 0.5f);
}

void HidingNumber::lieAt(int to) {
    shiftOrder(this, to - order);
    order = to;
}

void HidingNumber::say() { play(AudioClip("words/" + std::to_string(id)), {.overlaps = true}); }

Routine HidingNumber::jumpBetween(Ref<Bush> bush, Ref<Bush> other) {
    object().setParent(nullptr);
    lieAt(beforeBus);
    get<Animator>()->play("number");
    play(jumpSound, {.overlaps = true});
    say();
    scaleTo(this, 1, 0.6f);
    if (game().playsDone == 0) co_await jump(this, game().landingPlace, 2, 1, 0.6f);
    co_await jump(this, bush->position(), 2, 2, 0.9f);
    get<Animator>()->play("rest");
    auto twin = copyAt(this, other->position())->get<HidingNumber>();
    twin->order = order;
    bush->hide(this, hiddenSize);
    other->hide(twin, hiddenSize);
}

Routine HidingNumber::getOn(Ref<Bus> bus, Ref<Object> window, float delay) {
    While boarding(isBoarding);
    co_await seconds(delay);
    play(jumpSound, {.overlaps = true});
    get<Animator>()->play("number");
    lieAt(beforeBus);
    co_await jump(this, bus->position() + Vec2{2.3f, 0.6f}, 1.5f, 3, 1.4f);
    lieAt(inTheBus);
    if (window->children().empty()) {
        object().setParent(window);
        scaleTo(this, sizeInBus, 0.3f);
        co_await moveLocal(this, {}, 0.3f);
        get<Animator>()->play("rest");
    } else {
        co_await scaleTo(this, 0, 0.2f);
        destroy();
    }
}

void HidingNumber::flyOff(float x, float angle) {
    play(jumpSound, {.overlaps = true});
    moveBy(this, {0, 1.5f}, 1).then([this, x, angle] {
        lieAt(inFront);
        turnTo(this, angle, 2);
        move(this, {x, position().y + 2}, 5).then([this] { destroy(); });
    });
}

// ---- Bushes

void Bush::created() {
    auto body = object().getBelow<Sprite>();
    body->picture = leaves;
    body->order = order;
}

void Bush::hide(Ref<HidingNumber> one, float size) {
    number = one;
    one->lieAt(order + behindLeaves);
    scaleTo(one, size, 0.5f);
}

void Bush::setTappable(bool on) { get<Collider>()->setOn(on); }

void Bush::pressed() {
    if (!number) return;
    playClick();
    shake(this, {0.6f, 0}, 0.6f);
    game().stopRustling();
    setTappable(false);
    scaleTo(number, 1, 0.5f);
    if (number->isButterfly())
        disappear(0.8f);
    else {
        number->lieAt(beforeBus);
        number->say();
        play(jumpSound, {.overlaps = true});
        jump(number, position() - Vec2{0, 0.5f}, hop, 1, 1);
    }
    game().lookedInto(this);
}

void Bush::takeBack() {
    jump(number, position(), hop, 1, 1);
    after(0.6f, [this] {
        number->lieAt(order + behindLeaves);
        scaleTo(number, hiddenSize, 0.4f);
    });
}

void Bush::disappear(float seconds) {
    scaleTo(this, 0, seconds).after(1.3f).onStart([this] { play(goneSound, {.overlaps = true}); });
}

// ---- The bus

std::vector<Ref<HidingNumber>> Bus::takePassengers(const std::vector<Ref<HidingNumber>>& numbers) {
    std::vector<Ref<HidingNumber>> passengers;
    for (int i = 0, count = randomInt(3, 5); i < count; i++) {
        passengers.push_back(copy(numbers.at(i), windowPlaces.at(i)));
        passengers.back()->lieAt(inTheBus);
    }
    return passengers;
}

Tween Bus::drive(Vec2 to, float seconds) {
    play(horn, {.overlaps = true});
    return move(this, to, seconds);
}

// ---- The game

void BusNumbersGame::started() {
    if (playsDone == 0) {
        beginGame();
    } else {
        help->next = [this] { return nextMove(); };
        places.at(playsDone - 1)->show();
    }
    middleX = cameraMiddlePlace.x;
    endX = cameraEndPlace.x;
    onNewShape.listen(this, &BusNumbersGame::fitScreen);
    run(hideAndSeek());
}

/// A visit that is broken off is over: the next one begins with music and the first play.
void BusNumbersGame::destroyed() {
    if (!goesOn) playsDone = 0;
}

void BusNumbersGame::chooseView() {
    float y = camera->position().y;  // another one on a wide screen
    cameraMiddlePlace = {viewBeside(middleX, *neighbour), y};
    cameraEndPlace = {viewBeside(endX, *neighbour), y};
}

/// While the view moves it is on its way to one of the two places, and stays there.
void BusNumbersGame::fitScreen() {
    if (motion::isAnyRunning(camera)) return;
    bool isAtEnd = camera->position().x == cameraEndPlace.x;
    chooseView();
    move(camera, isAtEnd ? cameraEndPlace : cameraMiddlePlace, 0.5f);
}

/// The view goes along with the bus, and back until all bushes are seen above it.
Routine BusNumbersGame::arrive() {
    float whole = camera->localScale().x, down = (1 - closeBy) * mainCamera()->view().size().y / 2;
    camera->setLocalScale(whole * closeBy);
    camera->setPosition(camera->position() - Vec2{0, down});
    scaleTo(camera, whole, 1.3f).after(0.7f);
    move(camera, cameraMiddlePlace, 1.3f).after(0.7f);
    co_await bus->drive(bus->stopPlace, 2);
}

Routine BusNumbersGame::hideAndSeek() {
    shuffle(numbers);
    passengers = bus->takePassengers(numbers);
    chooseView();
    if (playsDone == 0) {
        co_await run(arrive());
    } else {  // the view has stayed where it was
        camera->setPosition(cameraMiddlePlace);
        bus->object().setPosition(bus->nearPlace);
        co_await bus->drive(bus->stopPlace, 1);
    }
    co_await run(hideNumbers());
    play(bushSound, {.loops = true});
    for (auto& bush : bushes) bush->animator->play("rustle");
}

/// Any bush, once all are hidden; and when one number waits, its twin.
HelpingHand::Move BusNumbersGame::nextMove() {
    if (!wasTapped && std::ranges::any_of(bushes, [](auto& bush) { return !bush->number; })) return {};
    for (auto& bush : bushes) {
        if (!bush->number || !bush->get<Collider>()->isOn()) continue;
        if (compared.empty() || bush->number->id == compared[0]->number->id) return {bush};
    }
    return {};
}

/// One a second, so that the child sees where each of them goes. Then the view moves on.
Routine BusNumbersGame::hideNumbers() {
    shuffle(bushes);
    RoutineHandle jumping;
    for (size_t i = 0; i < passengers.size(); i++) {
        if (i > 0) co_await seconds(1);
        jumping = passengers[i]->run(passengers[i]->jumpBetween(bushes.at(2 * i), bushes.at(2 * i + 1)));
    }
    hideButterflies();
    co_await jumping;
    chooseView();  // the phone may have been folded meanwhile
    co_await move(camera, cameraEndPlace, 0.9f);
}

/// Bushes that no number hides in get butterflies.
void BusNumbersGame::hideButterflies() {
    for (size_t i = 2 * passengers.size(); i < bushes.size(); i++) {
        auto butterfly = copyAt(butterflyTemplate, bushes[i]->position())->get<HidingNumber>();
        bushes[i]->hide(butterfly, hiddenButterfly);
    }
}

void BusNumbersGame::stopRustling() {
    wasTapped = true;
    hush(bushSound);
    for (auto& bush : bushes) bush->animator->play("stop");
}

void BusNumbersGame::lookedInto(Ref<Bush> bush) {
    if (bush->number->isButterfly()) {
        butterflyCount++;
        bool isLeft = bush->side == Bush::Side::left;
        bush->number->flyOff(isLeft ? leftExit : rightExit, isLeft ? 90 : -90);
        bush->number = nullptr;
    } else {
        compared.push_back(bush);
        if (compared.size() == 2) compare();
    }
    if (2 * pairs + butterflyCount == static_cast<int>(bushes.size())) run(driveOn());
}

void BusNumbersGame::compare() {
    for (auto& bush : bushes) bush->setTappable(false);
    if (compared[0]->number->id != compared[1]->number->id) {
        run(hideAgain());
        return;
    }
    pairs++;
    for (auto& bush : compared) bush->disappear(0.6f);
    run(pairFound());
}

Routine BusNumbersGame::pairFound() {
    play(rightSound, {.overlaps = true});
    cheerAll();
    co_await seconds(1);
    std::ranges::sort(compared, {}, [](auto& bush) { return bush->position().x; });
    float delay = 0;  // for the one that is farther from the bus
    for (auto& bush : compared) {
        copyAt(objectTemplate("core/effects/success"), bush->position());
        bush->number->run(bush->number->getOn(bus, bus->windowPlaces.at(pairs - 1), std::exchange(delay, behindTwin)));
        bush->number = nullptr;
    }
    co_await seconds(1);
    endComparison();
}

Routine BusNumbersGame::hideAgain() {
    play(wrongSound, {.overlaps = true});
    co_await seconds(1);
    for (auto& bush : compared) bush->takeBack();
    co_await seconds(1);
    endComparison();
}

void BusNumbersGame::endComparison() {
    for (auto& bush : bushes) bush->setTappable(true);
    compared.clear();
}

/// All who were found look out of the bus, and each says its name.
Routine BusNumbersGame::sing() {
    for (auto& window : bus->windowPlaces)
        if (auto number = window->getBelow<HidingNumber>()) {
            number->pressed();
            punch(number, {0, 0.5f}, 0.5f);
            co_await seconds(0.55f);  // or one name drowns the next
        }
}

/// The numbers are on board, and the last bush has let its butterfly fly and is gone.
bool BusNumbersGame::haveAllLeft() const {
    if (std::ranges::any_of(bushes, [](auto& bush) { return bush->object().localScale().x > 0; })) return false;
    for (auto& number : findAll<HidingNumber>())
        if (number->isBoarding) return false;
    for (int i = 0; i < pairs; i++)
        if (bus->windowPlaces.at(i)->children().empty()) return false;
    return true;
}

Routine BusNumbersGame::driveOn() {
    co_await until([this] { return haveAllLeft(); });
    run(sing());
    if (++playsDone == plays) {
        scaleTo(bus, largeForEnd, 0.9f).ease(Ease::backOut);
        gameOver();
        co_return;
    }
    copyAt(objectTemplate("core/effects/confetti"), camera->position() + Vec2{0, 5.4f});
    cheerAll();
    move(camera, cameraMiddlePlace, 1.8f);
    co_await bus->drive(bus->leavePlace, 1.8f).ease(Ease::quadIn);
    goesOn = true;
    openScene(object().scene().name);
}

std::string BusNumbersGame::mistakeInScene() const {
    if (bushes.size() != 8 || numbers.size() < 4) return "up to four numbers hide in eight bushes";
    if (places.size() + 1 != plays) return "each play after the first needs its place";
    return bus->windowPlaces.size() < 4 ? "the bus needs a window for each number" : "";
}

}  // namespace bus_numbers
