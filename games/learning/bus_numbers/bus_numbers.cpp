#include "games/learning/bus_numbers/bus_numbers.h"

#include "core/drag/onlooker.h"
#include "core/game_manager/game_manager.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/text.h"

namespace bus_numbers {

namespace {

constexpr int plays = 3;
constexpr float hiddenSize = 0.5f, hiddenButterfly = 0.3f;
constexpr float leftExit = 5, rightExit = 30;
// In the draw list: behind the leaves of its bush, before all bushes, in the bus and before it.
constexpr int behindLeaves = -50, inFront = 300, inTheBus = 410, beforeBus = 500;

auto& game() { return *BusNumberMatchManager::instance; }

}  // namespace

// ---- Numbers

void NumberController::created() {
    if (isButterfly()) return;
    object().getBelow<Sprite>()->colour = colour;
    object().getBelow<Text>()->text = GameManager::instance->GetLocalisedNmber(id);
}

void NumberController::pressed() {
    say();
    punchScale(object().child("Body"), {0.15f, 0.15f}, 0.5f);
}

void NumberController::lieAt(int to) {
    shiftOrder(this, to - order);
    order = to;
}

void NumberController::say() { play(AudioClip("words/" + std::to_string(id)), {.overlaps = true}); }

Routine NumberController::Jump(Ref<BushController> bush, Ref<BushController> other) {
    object().setParent(nullptr);
    lieAt(beforeBus);
    get<Animator>()->play("Number");
    play(numberJumpSound, {.overlaps = true});
    say();
    scaleTo(this, 1, 1);
    if (game().gamePlayCount == 0) co_await jump(this, game().numberJumpPos, 2, 1, 1.5f);
    co_await jump(this, bush->position(), 2, 4, 2);
    get<Animator>()->play("rest");
    auto twin = copyAt(this, other->position())->get<NumberController>();
    twin->order = order;
    bush->hide(this, hiddenSize);
    other->hide(twin, hiddenSize);
}

void NumberController::leaveTo(float x) {
    play(numberJumpSound, {.overlaps = true});
    get<Animator>()->play("Number");
    jump(this, {x, position().y}, 1.5f, 3, 4).then([this] { destroy(); });
}

void NumberController::ButterflyExit(float x, float angle) {
    play(numberJumpSound, {.overlaps = true});
    moveBy(this, {0, 1.5f}, 1).then([this, x, angle] {
        lieAt(inFront);
        turnTo(this, angle, 2);
        move(this, {x, position().y + 2}, 5).then([this] { destroy(); });
    });
}

// ---- Bushes

void BushController::created() {
    auto body = object().getBelow<Sprite>();
    body->picture = leaves;
    body->order = order;
}

void BushController::hide(Ref<NumberController> one, float size) {
    number = one;
    one->lieAt(order + behindLeaves);
    scaleTo(one, size, 0.5f);
}

void BushController::setTappable(bool on) { get<Collider>()->setOn(on); }

void BushController::pressed() {
    if (!number) return;
    SoundManager::instance->PlayButtonSound();
    shake(this, {0.6f, 0}, 0.6f);
    game().BushClickComplete();
    setTappable(false);
    scaleTo(number, 1, 0.5f);
    if (number->isButterfly())
        disappear(0.8f);
    else {
        number->lieAt(inFront);
        number->say();
        play(jumpSound, {.overlaps = true});
        jump(number, position() - Vec2{0, 0.5f}, 2, 1, 1);
    }
    game().MatchObject(this);
}

void BushController::takeBack() {
    scaleTo(number, hiddenSize, 0.5f);
    jump(number, position(), 2, 1, 1);
    after(0.6f, [this] { number->lieAt(order + behindLeaves); });
}

void BushController::disappear(float seconds) {
    scaleTo(this, 0, seconds).after(1.3f).onStart([this] { play(bushDisapearSound, {.overlaps = true}); });
}

// ---- The bus

std::vector<Ref<NumberController>> BusController::SetBus(const std::vector<Ref<NumberController>>& numbers) {
    std::vector<Ref<NumberController>> passengers;
    for (int i = 0, count = randomInt(3, 5); i < count; i++) {
        passengers.push_back(copy(numbers.at(i), windowPos.at(i)));
        passengers.back()->lieAt(inTheBus);
    }
    return passengers;
}

Tween BusController::MoveBus(float seconds) {
    play(busHorn, {.overlaps = true});
    return move(this, busEndPos, seconds);
}

// ---- The game

void BusNumberMatchManager::started() {
    if (gamePlayCount == 0) {
        SoundManager::instance->PlayBackgroundMusic(bgSound, true);
        enterGame();
    } else
        help->next = [this] { return nextMove(); };
    run(hideAndSeek());
}

/// A visit that is broken off is over: the next one begins with music and the first play.
void BusNumberMatchManager::destroyed() {
    if (!goesOn) gamePlayCount = 0;
}

Routine BusNumberMatchManager::hideAndSeek() {
    shuffle(numbers);
    storeNumbers_1 = busController->SetBus(numbers);
    if (gamePlayCount == 0) {
        co_await busController->MoveBus(3);
        co_await move(camera, cameraMiddlePos, 2);
    } else {  // the view has stayed where it was
        camera->setPosition(cameraMiddlePos);
        busController->object().setPosition(busController->nearPos);
        co_await busController->MoveBus(2);
    }
    co_await run(NumberJump());
    co_await seconds(4);
    play(bushSound, {.loops = true});
    if (!wasTapped)
        for (auto& bush : bushes) bush->animator->play("rustle");
    move(camera, cameraEndPos, 5);
}

/// Any bush, once all are hidden; and when one number waits, its twin.
HelpingHand::Move BusNumberMatchManager::nextMove() {
    if (!wasTapped && std::ranges::any_of(bushes, [](auto& bush) { return !bush->number; })) return {};
    for (auto& bush : bushes) {
        if (!bush->number || !bush->get<Collider>()->isOn()) continue;
        if (touchObj.empty() || bush->number->id == touchObj[0]->number->id) return {bush};
    }
    return {};
}

/// One a second.
Routine BusNumberMatchManager::NumberJump() {
    shuffle(bushes);
    for (size_t i = 0; i < storeNumbers_1.size(); i++) {
        if (i > 0) co_await seconds(1);
        storeNumbers_1[i]->run(storeNumbers_1[i]->Jump(bushes.at(2 * i), bushes.at(2 * i + 1)));
    }
    CheckList();
}

/// Bushes that no number hides in get butterflies.
void BusNumberMatchManager::CheckList() {
    for (size_t i = 2 * storeNumbers_1.size(); i < bushes.size(); i++) {
        auto butterfly = copyAt(butterFly, bushes[i]->position())->get<NumberController>();
        bushes[i]->hide(butterfly, hiddenButterfly);
    }
}

void BusNumberMatchManager::BushClickComplete() {
    wasTapped = true;
    hush(bushSound);
    for (auto& bush : bushes) bush->animator->play("Stop");
}

void BusNumberMatchManager::MatchObject(Ref<BushController> bush) {
    if (bush->number->isButterfly()) {
        butterflyCount++;
        bool isLeft = bush->side == BushController::Side::left;
        bush->number->ButterflyExit(isLeft ? leftExit : rightExit, isLeft ? 90 : -90);
        bush->number = nullptr;
    } else {
        touchObj.push_back(bush);
        if (touchObj.size() == 2) compare();
    }
    if (2 * matchCount + butterflyCount == static_cast<int>(bushes.size())) run(ReloadScene());
}

void BusNumberMatchManager::compare() {
    for (auto& bush : bushes) bush->setTappable(false);
    if (touchObj[0]->number->id != touchObj[1]->number->id) {
        run(MatchFailed());
        return;
    }
    matchCount++;
    for (auto& bush : touchObj) bush->disappear(0.6f);
    run(MatchComplete());
}

Routine BusNumberMatchManager::MatchComplete() {
    play(rightSound, {.overlaps = true});
    cheerAll();
    co_await seconds(1);
    for (auto& bush : touchObj) {
        copyAt(GameManager::instance->particleEffect, bush->position());
        bush->number->leaveTo(bush->side == BushController::Side::left ? leftExit : rightExit);
        bush->number = nullptr;
    }
    co_await seconds(1);
    endComparison();
}

Routine BusNumberMatchManager::MatchFailed() {
    play(wrongSound, {.overlaps = true});
    co_await seconds(1);
    for (auto& bush : touchObj) bush->takeBack();
    co_await seconds(1);
    endComparison();
}

void BusNumberMatchManager::endComparison() {
    for (auto& bush : bushes) bush->setTappable(true);
    touchObj.clear();
}

Routine BusNumberMatchManager::ReloadScene() {
    copyAt(objectTemplate("core/effects/confetti"), camera->position() + Vec2{0, 5.4f});
    co_await seconds(3.5f);
    if (gamePlayCount + 1 < plays) move(camera, cameraMiddlePos, 1.5f);
    co_await seconds(1.5f);
    if (++gamePlayCount == plays) {
        co_await seconds(2);
        GameOver();
        co_return;
    }
    goesOn = true;
    openScene(object().scene().name);
}

std::string BusNumberMatchManager::mistakeInScene() const {
    if (bushes.size() != 8 || numbers.size() < 4) return "up to four numbers hide in eight bushes";
    return busController->windowPos.size() < 4 ? "the bus needs a window for each number" : "";
}

}  // namespace bus_numbers
