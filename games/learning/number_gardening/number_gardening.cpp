#include "games/learning/number_gardening/number_gardening.h"

#include "core/drag/onlooker.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/group.h"
#include "games/learning/counting.h"

namespace number_gardening {

// ---- The view

void NumberGardeningCameraController::MoveCameraRightSide(Vec2 to) {
    move(this, to, 1).ease(Ease::sineInOut).then([this] { FirstMoveComplete(); });
}

void NumberGardeningCameraController::MoveCameraLeftSide(Vec2 to, Vec2 then) {
    move(this, to, 1.5f).ease(Ease::sineInOut).then([this, then] {
        setPosition(then);
        SecondMoveComplete();
    });
}

// ---- The guests

void NumberGardeningCharacterController::MoveCharacterUp(Vec2 to) {
    show();
    play(AudioClip("molehill-rumbles"));
    move(this, to, 1).ease(Ease::backOut).then([this] {
        act("hungry");
        EatPosition();
    });
}

void NumberGardeningCharacterController::MoveCharacterDown(Vec2 to) {
    move(this, to, 1).ease(Ease::backIn).then([this] { hide(); });
}

void NumberGardeningCharacterController::PlayAnimation(Ref<Object> vegetable) {
    act("open");
    scaleTo(vegetable, 0.7f, 0.5f);
    move(vegetable, eatingPoint(), 0.5f).then([this, vegetable] {
        act(stateName);
        play(eatingSound);
        scaleTo(vegetable, 0, 0.5f).then([this, vegetable] {
            vegetable->destroy();
            EatComplete();
        });
    });
}

// ---- Sprouts and vegetables

void SproutTap::pressed() {
    get<Collider>()->setOn(false);
    play(tapTree);
    scaleTo(this, 0, 0.5f).ease(Ease::backIn).then([this] { TapOnSprout(this); });
}

void VegetableDrag::created() {
    Drag::created();
    willAddOffset = true;
    setCollider(false);
}

void VegetableDrag::released() {
    if (isLetGo() && firstUnder<NumberGardeningCharacterController>([](auto&) { return true; }, {1.5f, 1.5f})) {
        accept();
        MatchComplete(this);
    }
    Drag::released();
}

// ---- The game

void NumberGardeningManager::started() {
    enterGame();
    shuffle(vegetables);
    shuffle(characters);
    for (auto& guest : characters) {
        guest->hide();
        guest->EatComplete.listen(this, &NumberGardeningManager::RequestEatCount);
        guest->EatPosition.listen(this, [this] {
            isServing = true;
            for (auto& one : storeVegetable) one->offer();
            help->hurry();
        });
    }
    cameraMain->FirstMoveComplete.listen(this, [this] { guestNow()->MoveCharacterUp(characterPosition->position()); });
    cameraMain->SecondMoveComplete.listen(this, [this] {
        falseNumber->destroy();
        InstantiateNumber();
    });
    InstantiateNumber();
}

void NumberGardeningManager::InstantiateNumber() {
    tempNumber = copy(numbers.at(numberIndex), numberPosition)->get<NumberController>();
    tempNumber->object().setLocalPosition({});
    size_t following = std::min<size_t>(numberIndex + 1, numbers.size() - 1);
    falseNumber = copy(numbers.at(following), nextNumberPos);
    falseNumber->setLocalPosition({});
    tempNumber->onPassDone.listen(this, &NumberGardeningManager::nextPass);
    tempNumber->TracingStart.listen(this, &NumberGardeningManager::RequestDisableTutorial);
    tempNumber->TraceComplete.listen(this, [this](int) {
        RequestDisableTutorial();
        pendingHint = after(0.5f, &NumberGardeningManager::ShowHandTutorial);
    });
    play(AudioClip("words/" + std::to_string(tempNumber->value)));
    nextPass(NumberController::none);
}

void NumberGardeningManager::nextPass(NumberController::Pass done) {
    if (done != NumberController::none) cheerAll();
    if (done == NumberController::water) {
        run(RequestSprout());
        return;
    }
    auto next = static_cast<NumberController::Pass>(done + 1);
    auto with = next == NumberController::mud ? grassCutter : next == NumberController::seed ? seedPacket : waterCan;
    tempNumber->begin(next, with);
    ShowHandTutorial();
}

void NumberGardeningManager::ShowHandTutorial() {
    if (isShowHand) tutorialHand->DoMoveAlongPath(tempNumber->wayAhead());
}

void NumberGardeningManager::RequestDisableTutorial() {
    pendingHint.stop();
    tutorialHand->KillExistingAnimation();
}

Routine NumberGardeningManager::RequestSprout() {
    play(growTree);
    sprouts.clear();
    for (auto& place : tempNumber->sproutPos) {
        auto made = copyAt(sprout, place->position())->get<SproutTap>();
        made->TapOnSprout.listen(this, &NumberGardeningManager::RequestVegetable);
        made->object().setLocalScale(0);
        scaleTo(made, 1, 0.8f).ease(Ease::backOut);
        sprouts.push_back(made);
        co_await seconds(0.25f);
    }
    co_await seconds(0.6f);
    for (auto& one : sprouts) one->get<Collider>()->setOn(true);
    help->hurry();
}

void NumberGardeningManager::RequestVegetable(Ref<SproutTap> tapped) {
    auto vegetable = copyAt(vegetables.at(numberIndex), tapped->position() + Vec2{0, 0.4f})->get<VegetableDrag>();
    vegetable->MatchComplete.listen(this, [this](Ref<VegetableDrag> eaten) { guestNow()->PlayAnimation(eaten); });
    storeVegetable.push_back(vegetable);
    tapped->destroy();
    play(growVeg);
    int number = static_cast<int>(storeVegetable.size());
    countAloud(number, vegetable->position() + Vec2{0, 0.9f});
    vegetable->object().setLocalScale(0);
    scaleTo(vegetable, 1, 0.5f).ease(Ease::backOut).then([this, number] {
        if (number == static_cast<int>(sprouts.size())) cameraMain->MoveCameraRightSide(cameraLastPos->position());
    });
}

void NumberGardeningManager::RequestEatCount() {
    countAloud(++eatCount, guestNow()->eatingPoint() + Vec2{0, 2});
    if (eatCount < static_cast<int>(storeVegetable.size())) return;
    isServing = false;
    run(CharacterMoveDefaultPos());
}

Routine NumberGardeningManager::CharacterMoveDefaultPos() {
    auto guest = guestNow();
    co_await seconds(0.5f);
    guest->act("happy");
    copyAt(objectTemplate("core/effects/hearts"), guest->eatingPoint() + Vec2{0, 1});
    play(AudioClip("burp"));
    co_await seconds(1);
    if (numberIndex + 1 == static_cast<int>(numbers.size())) {
        play(gameEndSound);
        guest->act("dance");
        co_await seconds(1);
        GameOver();
        co_return;
    }
    auto eaten = tempNumber;
    fade(eaten->get<Group>(), 0, 1).then([eaten] { eaten->destroy(); });
    guest->MoveCharacterDown(characterPreviousPos->position());
    co_await seconds(1);
    storeVegetable.clear();
    eatCount = 0;
    numberIndex++;
    cameraMain->MoveCameraLeftSide(nextNumberCameraPos->position(), cameraFirstPos->position());
}

HelpingHand::Move NumberGardeningManager::nextMove() {
    for (auto& one : sprouts)
        if (one && one->get<Collider>()->isOn()) return {one};
    if (!isServing) return {};
    for (auto& one : storeVegetable)
        if (one && !one->isDropped) return {one, guestNow()};
    return {};
}

std::string NumberGardeningManager::mistakeInScene() const {
    if (vegetables.size() < numbers.size() || characters.size() < numbers.size())
        return "each number needs a vegetable and a guest";
    return "";
}

}  // namespace number_gardening
