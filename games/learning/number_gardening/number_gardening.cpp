#include "games/learning/number_gardening/number_gardening.h"

#include "core/counting/counting.h"
#include "core/drag/joins_in.h"
#include "core/drag/onlooker.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/camera.h"
#include "engine/group.h"

namespace number_gardening {

// ---- The view

void GardenCamera::moveCameraRightSide(Vec2 to) {
    move(this, to, 1).ease(Ease::sineInOut).then([this] { firstMoveComplete(); });
}

void GardenCamera::moveCameraLeftSide(Vec2 to, Vec2 then) {
    move(this, to, 1.3f).ease(Ease::sineInOut).then([this, then] {
        setPosition(then);
        secondMoveComplete();
    });
}

// ---- The guests

void Guest::moveCharacterUp(Vec2 to) {
    show();
    play(AudioClip("molehill-rumbles"));
    move(this, to, 1).ease(Ease::backOut).then([this] {
        act("hungry");
        eatPosition();
    });
}

void Guest::moveCharacterDown(Vec2 to) {
    move(this, to, 1).ease(Ease::backIn).then([this] { hide(); });
}

void Guest::playAnimation(Ref<Object> vegetable) {
    act("open");
    scaleTo(vegetable, 0.7f, 0.5f);
    move(vegetable, eatingPoint(), 0.5f).then([this, vegetable] {
        act(stateName);
        play(eatingSound);
        scaleTo(vegetable, 0, 0.5f).then([this, vegetable] {
            vegetable->destroy();
            eatComplete();
        });
    });
}

// ---- Sprouts and vegetables

void Sprout::pressed() {
    get<Collider>()->setOn(false);
    play(tapTree);
    scaleTo(this, 0, 0.5f).ease(Ease::backIn).then([this] { tapOnSprout(this); });
}

void Vegetable::created() {
    Drag::created();
    setCollider(false);
}

void Vegetable::released() {
    if (isLetGo() && firstUnder<Guest>([](auto&) { return true; }, {1.5f, 1.5f})) {
        accept();
        matchComplete(this);
    }
    Drag::released();
}

// ---- The game

void NumberGardeningGame::started() {
    enterGame();
    SoundManager::instance->playMusic(music, true);
    shuffle(vegetables);
    shuffle(characters);
    for (auto& guest : characters) {
        guest->hide();
        guest->eatComplete.listen(this, &NumberGardeningGame::countEaten);
        guest->eatPosition.listen(this, [this] {
            isServing = true;
            for (auto& one : storeVegetable) one->offer();
            help->hurry();
        });
    }
    cameraMain->firstMoveComplete.listen(this, [this] { guestNow()->moveCharacterUp(characterPlace->position()); });
    cameraMain->secondMoveComplete.listen(this, [this] {
        falseNumber->destroy();
        watchOverFence(characters.at(numberIndex - 1)->name());
        makeNumber();
    });
    makeNumber();
}

void NumberGardeningGame::makeNumber() {
    tempNumber = copy(numbers.at(numberIndex), numberPlace)->get<TracedNumber>();
    tempNumber->object().setLocalPosition({});
    size_t following = std::min<size_t>(numberIndex + 1, numbers.size() - 1);
    falseNumber = copy(numbers.at(following), nextNumberPlace);
    falseNumber->setLocalPosition({});
    tempNumber->onPassDone.listen(this, &NumberGardeningGame::nextPass);
    tempNumber->tracingStart.listen(this, &NumberGardeningGame::stopHint);
    tempNumber->traceComplete.listen(this, [this](int) {
        stopHint();
        pendingHint = after(0.5f, &NumberGardeningGame::showHandTutorial);
    });
    play(AudioClip("words/" + std::to_string(tempNumber->value)));
    nextPass(TracedNumber::none);
}

void NumberGardeningGame::nextPass(TracedNumber::Pass done) {
    if (done != TracedNumber::none) cheerAll();
    if (done == TracedNumber::water) {
        run(growSprouts());
        return;
    }
    auto next = static_cast<TracedNumber::Pass>(done + 1);
    auto with = next == TracedNumber::mud ? grassCutter : next == TracedNumber::seed ? seedPacket : waterCan;
    tempNumber->begin(next, with);
    showHandTutorial();
}

void NumberGardeningGame::showHandTutorial() {
    if (isShowHand) tutorialHand->doMoveAlongPath(tempNumber->wayAhead());
}

void NumberGardeningGame::stopHint() {
    pendingHint.stop();
    tutorialHand->killExistingAnimation();
}

Routine NumberGardeningGame::growSprouts() {
    play(growTree);
    sprouts.clear();
    for (auto& place : tempNumber->sproutPlaces) {
        auto made = copyAt(sprout, place->position())->get<Sprout>();
        made->tapOnSprout.listen(this, &NumberGardeningGame::growVegetable);
        made->object().setLocalScale(0);
        scaleTo(made, 1, 0.8f).ease(Ease::backOut);
        sprouts.push_back(made);
        co_await seconds(0.25f);
    }
    co_await seconds(0.6f);
    for (auto& one : sprouts) one->get<Collider>()->setOn(true);
    help->hurry();
}

void NumberGardeningGame::growVegetable(Ref<Sprout> tapped) {
    auto vegetable = copyAt(vegetables.at(numberIndex), tapped->position() + Vec2{0, 0.4f})->get<Vegetable>();
    vegetable->matchComplete.listen(this, [this](Ref<Vegetable> eaten) { guestNow()->playAnimation(eaten); });
    storeVegetable.push_back(vegetable);
    tapped->destroy();
    play(growVeg);
    int number = static_cast<int>(storeVegetable.size());
    countAloud(number, vegetable->position() + Vec2{0, 0.9f});
    vegetable->object().setLocalScale(0);
    scaleTo(vegetable, 1, 0.5f).ease(Ease::backOut).then([this, number] {
        if (number == static_cast<int>(sprouts.size())) cameraMain->moveCameraRightSide(cameraLastPlace->position());
    });
}

void NumberGardeningGame::countEaten() {
    countAloud(++eatCount, guestNow()->eatingPoint() + Vec2{0, 2});
    if (eatCount < static_cast<int>(storeVegetable.size())) return;
    isServing = false;
    run(characterMoveDefaultPos());
}

Routine NumberGardeningGame::characterMoveDefaultPos() {
    auto guest = guestNow();
    co_await seconds(0.3f);
    guest->act("happy");
    copyAt(objectTemplate("core/effects/hearts"), guest->eatingPoint() + Vec2{0, 1});
    play(AudioClip("burp"));
    co_await seconds(0.8f);
    if (numberIndex + 1 == static_cast<int>(numbers.size())) {
        co_await run(everybodyComesBack());
        gameOver();
        co_return;
    }
    auto eaten = tempNumber;
    fade(eaten->get<Group>(), 0, 1).then([eaten] { eaten->destroy(); });
    guest->moveCharacterDown(characterPreviousPos->position());
    co_await seconds(0.5f);
    storeVegetable.clear();
    eatCount = 0;
    numberIndex++;
    cameraMain->moveCameraLeftSide(nextNumberCameraPlace->position(), cameraFirstPlace->position());
}

void NumberGardeningGame::watchOverFence(const std::string& guest) {
    constexpr float behindFence = 1.6f;
    for (auto& fan : fansThere)
        if (fan->name == guest) fan->show();
    for (auto& fan : fans)
        if (fan->name == guest) {
            Vec2 place = fan->localPosition();
            fan->setLocalPosition(place - Vec2{0, behindFence});
            fan->show();
            moveLocal(fan, place, 0.6f).ease(Ease::backOut);
            play(AudioClip("pop"));
        }
}

/// All guests hop over the fence to the last one, and are counted.
Routine NumberGardeningGame::everybodyComesBack() {
    // To the right of the number: on both sides of the last guest, or all before him.
    constexpr Vec2 wide[] = {{3.6f, -4}, {6.1f, -4}, {11.7f, -4}, {14.1f, -4}};
    constexpr Vec2 narrow[] = {{3.2f, -4.1f}, {4.55f, -2.2f}, {5.9f, -4.1f}, {7.25f, -2.2f}};
    auto& places = mainCamera()->view().max.x > 15.5f ? wide : narrow;
    run(bloom());
    int count = 0;
    for (int i = 0; i < numberIndex; i++) {
        auto fan = *std::ranges::find(fans, characters[i]->name(), [](auto& one) { return one->name; });
        moveToLayer(fan, Layer("Character"));
        auto friendly = fan->get<JoinsIn>();
        friendly->place = places[i % std::size(places)];
        friendly->front = 200 - 10 * (i % 2);
        friendly->join();
        co_await seconds(0.5f);
        countAloud(++count, friendly->place + Vec2{0, 3.6f});
    }
    guestNow()->act("dance");
    countAloud(++count, guestNow()->eatingPoint() + Vec2{0, 2});
    play(gameEndSound);
}

/// Flowers grow all along the number.
Routine NumberGardeningGame::bloom() {
    int count = 0;
    for (auto& stroke : tempNumber->strokes())
        for (auto& place : stroke->inWorld())
            if (++count % 2) {
                copyAt(blossoms.at(count / 2 % blossoms.size()), place - Vec2{0, 0.3f});
                co_await seconds(0.07f);
            }
}

HelpingHand::Move NumberGardeningGame::nextMove() {
    for (auto& one : sprouts)
        if (one && one->get<Collider>()->isOn()) return {one};
    if (!isServing) return {};
    for (auto& one : storeVegetable)
        if (one && !one->isDropped) return {one, guestNow()};
    return {};
}

std::string NumberGardeningGame::mistakeInScene() const {
    if (vegetables.size() < numbers.size() || characters.size() < numbers.size())
        return "each number needs a vegetable and a guest";
    return "";
}

}  // namespace number_gardening
