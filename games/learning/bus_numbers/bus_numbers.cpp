#include "games/learning/bus_numbers/bus_numbers.h"

#include "core/drag/onlooker.h"
#include "core/game_frame/touch_each.h"
#include "core/game_manager/game_manager.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/camera.h"
#include "engine/text.h"

namespace bus_numbers {

namespace {

constexpr int plays = 3;
constexpr float hiddenSize = 0.5f, hiddenButterfly = 0.3f, sizeInBus = 0.78f, sizeInWheel = 0.66f;
constexpr float fartherOff = 0.62f;  ///< size of the bus where it hides nothing
constexpr float leftExit = 5, rightExit = 30;
// In the draw list: behind the leaves of its bush, in a cabin, before all bushes, in the bus and before it.
constexpr int behindLeaves = -50, inTheWheel = 55, inFront = 300, inTheBus = 410, beforeBus = 500;

auto& game() { return *BusNumberMatchManager::instance; }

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
    get<Animator>()->play("Number");
    play(numberJumpSound, {.overlaps = true});
    say();
    scaleTo(this, 1, 0.6f);
    if (game().gamePlayCount == 0) co_await jump(this, game().numberJumpPos, 2, 1, 0.6f);
    co_await jump(this, bush->position(), 2, 2, 0.75f);
    get<Animator>()->play("rest");
    auto twin = copyAt(this, other->position())->get<HidingNumber>();
    twin->order = order;
    bush->hide(this, hiddenSize);
    other->hide(twin, hiddenSize);
}

Routine HidingNumber::getOn(Ref<Bus> bus, Ref<Object> window) {
    play(numberJumpSound, {.overlaps = true});
    get<Animator>()->play("Number");
    lieAt(beforeBus);
    scaleTo(this, sizeInBus * bus->object().scale().y, 0.9f);
    co_await jump(this, bus->object().world()({3.6f, 1}), 1.5f, 2, 0.9f);
    lieAt(inTheBus);
    if (window->children().empty()) {
        object().setParent(window);
        scaleTo(this, sizeInBus, 0.3f);
        co_await moveLocal(this, {}, 0.3f);
        get<Animator>()->play("rest");
    } else
        destroy();
}

Routine HidingNumber::getIn(Ref<Object> seat) {
    play(numberJumpSound, {.overlaps = true});
    get<Animator>()->play("Number");
    scaleTo(this, sizeInWheel, 0.5f);
    co_await jump(this, seat->position(), 1.2f, 1, 0.6f);
    object().setParent(seat);
    sitDown();
}

void HidingNumber::sitDown() {
    object().setLocalScale(sizeInWheel);
    lieAt(inTheWheel);
    get<Animator>()->play("rest");
}

void HidingNumber::butterflyExit(float x, float angle) {
    play(numberJumpSound, {.overlaps = true});
    moveBy(this, {0, 1.5f}, 1).then([this, x, angle] {
        lieAt(inFront);
        turnTo(this, angle, 2);
        move(this, {x, position().y + 2}, 5).then([this] { destroy(); });
    });
}

// ---- Bushes

void Bush::created() {
    auto body = object().getBelow<Sprite>();
    int play = BusNumberMatchManager::gamePlayCount;
    body->picture = leaves.at(play);
    if (play > 0) body->object().setLocalScale(1);  // only bushes are drawn out
    body->order = order;
}

/// All bushes are larger on a long phone, and so is what hides in them.
float Bush::largeness() const { return object().parent()->scale().y * size; }

void Bush::moveTo(Vec2 place) {
    Vec2 way = place - position();
    for (Ref<Object> one : {Ref<Object>(&object()), number ? Ref<Object>(&number->object()) : nullptr, treasure})
        if (one) one->setPosition(one->position() + way);
}

void Bush::hide(Ref<HidingNumber> one, float size) {
    number = one;
    one->lieAt(order + behindLeaves);
    scaleTo(one, size * largeness(), 0.5f);
}

void Bush::setTappable(bool on) { get<Collider>()->setOn(on); }

void Bush::pressed() {
    if (!number) return;
    SoundManager::instance->playButtonSound();
    shake(this, {0.6f, 0}, 0.6f);
    game().bushClickComplete();
    setTappable(false);
    scaleTo(number, largeness(), 0.5f);
    if (number->isButterfly())
        disappear(0.8f);
    else {
        number->lieAt(inFront);
        number->say();
        play(jumpSound, {.overlaps = true});
        jump(number, position() - Vec2{0, 0.5f}, 2, 1, 1);
    }
    game().matchObject(this);
}

void Bush::takeBack() {
    scaleTo(number, hiddenSize * largeness(), 0.5f);
    jump(number, position(), 2, 1, 1);
    after(0.6f, [this] { number->lieAt(order + behindLeaves); });
}

void Bush::disappear(float seconds) {
    scaleTo(this, 0, seconds).after(1.3f).onStart([this] { play(bushDisappearSound, {.overlaps = true}); }).then([this] {
        leaveTreasure();
    });
}

/// So the place gets fuller and not emptier.
void Bush::leaveTreasure() {
    treasure = copyAt(game().treasure, position());
    auto sprite = treasure->get<Sprite>();
    sprite->picture = treasures.at(BusNumberMatchManager::gamePlayCount);
    sprite->order = order;
    treasure->setLocalScale(0.1f);
    scaleTo(treasure, largeness(), 0.5f).ease(Ease::backOut);
}

// ---- The bus

std::vector<Ref<HidingNumber>> Bus::setBus(const std::vector<Ref<HidingNumber>>& numbers) {
    std::vector<Ref<HidingNumber>> passengers;
    for (int i = 0, count = randomInt(3, 5); i < count; i++) {
        passengers.push_back(copy(numbers.at(i), windowPos.at(i)));
        passengers.back()->lieAt(inTheBus);
    }
    if (passengers.size() < windowPos.size()) copy(companion, windowPos.back());
    return passengers;
}

Tween Bus::moveBus(Vec2 to, float seconds, float size) {
    play(busHorn, {.overlaps = true});
    scaleTo(this, size, seconds);
    return move(this, to, seconds);
}

void Bus::wait() {
    constexpr float seconds = 1.2f;
    scaleTo(this, fartherOff, seconds);
    move(this, waitingPos, seconds).ease(Ease::quadInOut);
}

// ---- The wheel at the fair

void FairWheel::created() {
    for (int i = 0; i < cabinCount; i++) {
        cabins.push_back(copy(cabin, &object()));
        cabins.back()->hide();
    }
}

void FairWheel::carry(const std::vector<Ref<Bush>>& some) {
    constexpr float size = 0.8f;
    constexpr int beforeWheel = 200;
    presents = some;
    for (auto& present : presents) {
        present->size = size / present->object().scale().y;
        present->object().setLocalScale(present->size);
        present->order = beforeWheel;
        present->object().getBelow<Sprite>()->order = beforeWheel;
    }
    hangAll();
}

Tween FairWheel::turnOn() {
    constexpr float twoPlaces = 2 * 360.f / cabinCount;
    float from = rim->localTurn();
    return number(from, from - twoPlaces, 1.2f,
                  [this](float turn) {
                      rim->setLocalTurn(turn);
                      hangAll();
                  })
        .ease(Ease::quadInOut);
}

void FairWheel::changeToCabins() {
    constexpr float nearest = 4.4f, margin = 1, widest = 2.3f, ground = -2.6f, row = 2;
    float apart = std::min(widest, mainCamera()->view().size().x / 2 - nearest - margin);
    for (size_t i = 0; i < presents.size(); i++) {
        float column = static_cast<float>(i / 2 % 2), side = i % 2 == 0 ? -1.f : 1.f;
        Vec2 place{position().x + side * (nearest + apart * column), ground + row * static_cast<float>(i / 4)};
        if (presents[i]->treasure) jump(presents[i]->treasure, place, 1.5f, 1, 0.8f);
    }
    presents.clear();
    hangAll();
    for (auto& one : cabins) {
        one->show();
        one->setLocalScale(0);
        scaleTo(one, 1, 0.4f).ease(Ease::backOut).after(0.4f);
    }
}

void FairWheel::paint(int id, Colour colour) { cabins.at(id - 1)->getBelow<Sprite>()->colour = colour; }

Ref<Object> FairWheel::seat(int id) const { return cabins.at(id - 1)->child("Seat"); }

void FairWheel::frame() {
    if (!turns) return;
    constexpr float fullSpeed = 32;  // degrees a second
    speed = std::min(fullSpeed, speed + 24 * frameLength);
    rim->setLocalTurn(rim->localTurn() - speed * frameLength);
    hangAll();
}

/// However the wheel turns, nobody is turned over.
Vec2 FairWheel::hanger(size_t number) const {
    return turned(Vec2{0, radius}, rim->localTurn() - 360.f / cabinCount * static_cast<float>(number));
}

void FairWheel::hangAll() {
    constexpr Vec2 ribbon{0, -1.3f};
    for (size_t i = 0; i < presents.size(); i++) presents[i]->moveTo(position() + hanger(i) + ribbon);
    for (size_t i = 0; i < cabins.size(); i++) cabins[i]->setLocalPosition(hanger(i));
}

// ---- The game

void BusNumberMatchManager::started() {
    if (gamePlayCount == 0) {
        enterWithMusic();
    } else {
        help->next = [this] { return nextMove(); };
        places.at(gamePlayCount - 1)->show();
    }
    wheel->object().setShown(isLastPlay());
    fence->setShown(!isLastPlay());
    if (isLastPlay()) wheel->carry(bushes);
    shuffle(numbers);
    passengers = busController->setBus(numbers);
    run(hideAndSeek());
}

bool BusNumberMatchManager::isLastPlay() const { return gamePlayCount + 1 == plays; }

/// A visit that is broken off is over: the next one begins with music and the first play.
void BusNumberMatchManager::destroyed() {
    if (goesOn) return;
    gamePlayCount = 0;
    found.clear();
}

Routine BusNumberMatchManager::hideAndSeek() {
    if (gamePlayCount == 0) {
        co_await busController->moveBus(busController->busEndPos, 1.4f);
        move(camera, cameraMiddlePos, 1);
    } else {  // the view has stayed where it was
        camera->setPosition(cameraMiddlePos);
        busController->object().setPosition(busController->nearPos);
        co_await busController->moveBus(busController->busEndPos, 0.5f);
        move(camera, cameraEndPos, 1.1f);
    }
    co_await run(numberJump());
    busController->wait();
    if (gamePlayCount == 0) co_await seconds(0.4f);
    play(bushSound, {.loops = true});
    if (!wasTapped)
        for (auto& bush : bushes) bush->animator->play("rustle");
    move(camera, cameraEndPos, 1.2f);
}

/// Any bush, once all are hidden; and when one number waits, its twin.
HelpingHand::Move BusNumberMatchManager::nextMove() {
    if (!wasTapped && std::ranges::any_of(bushes, [](auto& bush) { return !bush->number; })) return {};
    for (auto& bush : bushes) {
        if (!bush->number || !bush->get<Collider>()->isOn()) continue;
        if (compared.empty() || bush->number->id == compared[0]->number->id) return {bush};
    }
    return {};
}

/// One after another.
Routine BusNumberMatchManager::numberJump() {
    shuffle(bushes);
    for (size_t i = 0; i < passengers.size(); i++) {
        if (i > 0) co_await seconds(0.2f);
        passengers[i]->run(passengers[i]->jumpBetween(bushes.at(2 * i), bushes.at(2 * i + 1)));
    }
    hideButterflies();
}

/// Bushes that no number hides in get butterflies.
void BusNumberMatchManager::hideButterflies() {
    for (size_t i = 2 * passengers.size(); i < bushes.size(); i++) {
        auto butterfly = copyAt(butterFly, bushes[i]->position())->get<HidingNumber>();
        bushes[i]->hide(butterfly, hiddenButterfly);
    }
}

void BusNumberMatchManager::bushClickComplete() {
    wasTapped = true;
    hush(bushSound);
    for (auto& bush : bushes) bush->animator->play("Stop");
}

void BusNumberMatchManager::matchObject(Ref<Bush> bush) {
    if (bush->number->isButterfly()) {
        butterflyCount++;
        bool isLeft = bush->side == Bush::Side::left;
        bush->number->butterflyExit(isLeft ? leftExit : rightExit, isLeft ? 90 : -90);
        bush->number = nullptr;
    } else {
        compared.push_back(bush);
        if (compared.size() == 2) compare();
    }
    if (2 * matchCount + butterflyCount == static_cast<int>(bushes.size())) run(reloadScene());
}

void BusNumberMatchManager::compare() {
    for (auto& bush : bushes) bush->setTappable(false);
    if (compared[0]->number->id != compared[1]->number->id) {
        run(matchFailed());
        return;
    }
    matchCount++;
    found.insert(compared[0]->number->id);
    for (auto& bush : compared) bush->disappear(0.6f);
    run(matchComplete());
}

Routine BusNumberMatchManager::matchComplete() {
    play(rightSound, {.overlaps = true});
    cheerAll();
    co_await seconds(0.8f);
    for (auto& bush : compared) {
        copyAt(GameManager::instance->particleEffect, bush->position());
        bush->number->run(bush->number->getOn(busController, busController->windowPos.at(matchCount - 1)));
        bush->number = nullptr;
    }
    co_await seconds(1);
    co_await run(endComparison());
}

Routine BusNumberMatchManager::matchFailed() {
    play(wrongSound, {.overlaps = true});
    co_await seconds(1);
    for (auto& bush : compared) bush->takeBack();
    co_await seconds(1);
    co_await run(endComparison());
}

/// In the wheel nothing stays where it was.
Routine BusNumberMatchManager::endComparison() {
    if (isLastPlay() && 2 * matchCount + butterflyCount < static_cast<int>(bushes.size())) co_await wheel->turnOn();
    for (auto& bush : bushes) bush->setTappable(true);
    compared.clear();
}

/// All who were found look out of the bus, and each says its name.
Routine BusNumberMatchManager::sing() {
    for (auto& window : busController->windowPos)
        if (auto number = window->getBelow<HidingNumber>()) {
            number->pressed();
            moveLocal(number, {0, 0.4f}, 0.2f).loops(2, Loop::backAndForth);  // the bus drives meanwhile
            co_await seconds(0.3f);
        }
}

/// Each cabin has the colour of its number. Who was not found on the way sits there already.
void BusNumberMatchManager::fillWheel() {
    for (auto& number : numbers) {
        wheel->paint(number->id, number->colour);
        if (!found.contains(number->id)) copy(number, wheel->seat(number->id))->get<HidingNumber>()->sitDown();
    }
}

/// All who were found on the way, in the order of their numbers, in a row before the bus.
std::vector<Ref<Object>> BusNumberMatchManager::getOff() {
    constexpr float apart = 1.35f, height = -4.1f;
    std::vector<Ref<Object>> row;
    for (int id : found) {
        Ref<HidingNumber> number;
        for (auto& window : busController->windowPos)
            if (auto one = window->getBelow<HidingNumber>(); one && one->id == id) number = one;
        if (!number) {
            auto known = *std::ranges::find(numbers, id, [](auto& one) { return one->id; });
            number = copyAt(known, busController->windowPos.at(randomInt(0, 4))->position())->get<HidingNumber>();
            number->object().setLocalScale(0.3f);
        }
        number->object().setParent(nullptr);
        number->lieAt(beforeBus);
        float fromMiddle = static_cast<float>(row.size()) - static_cast<float>(found.size() - 1) / 2;
        scaleTo(number, sizeInBus, 0.6f);
        jump(number, {wheel->position().x + fromMiddle * apart, height}, 1.5f, 1, 0.6f);
        row.push_back(number);
    }
    return row;
}

/// The journey ends at the fair. The child sends each who was found into the cabin of its colour, and then starts the wheel.
Routine BusNumberMatchManager::rideTheWheel() {
    Vec2 fair{wheel->position().x, 0};
    circleMaskForGameEndTransition->setPosition(wheel->position());
    co_await until([this] { return std::ranges::all_of(bushes, [](auto& bush) { return bool(bush->treasure); }); });
    co_await seconds(0.5f);
    wheel->changeToCabins();
    fillWheel();
    cheerAll();
    co_await seconds(0.8f);
    auto row = getOff();
    busController->moveBus({fair.x + 20, busController->waitingPos.y}, 1.2f, fartherOff).ease(Ease::quadIn);
    co_await seconds(0.6f);
    auto touchEach = get<TouchEach>();
    std::function<void(Ref<Object>)> getIn = [this](Ref<Object> one) {
        auto number = one->get<HidingNumber>();
        number->run(number->getIn(wheel->seat(number->id)));
    };
    co_await touchEach->go(row, getIn);
    co_await seconds(0.8f);
    std::vector<Ref<Object>> last{wheel};
    std::function<void(Ref<Object>)> start = [this](Ref<Object>) { wheel->turns = true; };
    co_await touchEach->go(last, start);
    play(rightSound, {.overlaps = true});
    for (float side : {-4.5f, 4.5f}) copyAt(objectTemplate("core/effects/confetti"), fair + Vec2{side, 5.4f});
    cheerAll();
    co_await seconds(2);
}

bool BusNumberMatchManager::areAllOnBoard() const {
    for (int i = 0; i < matchCount; i++)
        if (busController->windowPos.at(i)->children().empty()) return false;
    return true;
}

Routine BusNumberMatchManager::reloadScene() {
    co_await until([this] { return areAllOnBoard(); });
    if (gamePlayCount + 1 == plays) {
        co_await run(rideTheWheel());
        gamePlayCount++;
        gameOver();
        co_return;
    }
    copyAt(objectTemplate("core/effects/confetti"), camera->position() + Vec2{0, 5.4f});
    cheerAll();
    run(sing());
    co_await busController->moveBus(busController->middlePos, 0.8f).ease(Ease::quadOut);
    co_await seconds(0.2f);
    gamePlayCount++;
    move(camera, cameraMiddlePos, 0.7f);
    co_await busController->moveBus(busController->leavePos, 0.7f).ease(Ease::quadIn);
    goesOn = true;
    openScene(object().scene().name);
}

std::string BusNumberMatchManager::mistakeInScene() const {
    if (bushes.size() != 8 || numbers.size() < 4) return "up to four numbers hide in eight bushes";
    for (auto& bush : bushes)
        if (bush->leaves.size() != plays || bush->treasures.size() != plays)
            return "each bush needs its look for each play, and what it leaves behind";
    if (places.size() + 1 != plays) return "each play after the first needs its place";
    return busController->windowPos.size() < 4 ? "the bus needs a window for each number" : "";
}

}  // namespace bus_numbers
