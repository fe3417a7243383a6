#include "games/learning/number_gardening/number_gardening.h"

#include "core/drag/joins_in.h"
#include "core/drag/onlooker.h"
#include "core/motion/journey.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/camera.h"
#include "games/learning/counting.h"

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
    willAddOffset = true;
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

void NumberGardeningManager::started() {
    enterWithMusic();
    shuffle(vegetables);
    shuffle(characters);
    for (auto& guest : characters) {
        guest->hide();
        guest->eatComplete.listen(this, &NumberGardeningManager::countEaten);
        guest->eatPosition.listen(this, [this] {
            isServing = true;
            for (auto& one : storeVegetable) one->offer();
            help->hurry();
        });
    }
    cameraMain->firstMoveComplete.listen(this, [this] { guestNow()->moveCharacterUp(characterPosition->position()); });
    cameraMain->secondMoveComplete.listen(this, [this] {
        falseNumber->destroy();
        watchOverFence(characters.at(numberIndex - 1)->name());
        instantiateNumber();
    });
    instantiateNumber();
}

void NumberGardeningManager::instantiateNumber() {
    tempNumber = copy(numbers.at(numberIndex), numberPosition)->get<TracedNumber>();
    tempNumber->object().setLocalPosition({});
    size_t following = std::min<size_t>(numberIndex + 1, numbers.size() - 1);
    falseNumber = copy(numbers.at(following), nextNumberPos);
    falseNumber->setLocalPosition({});
    tempNumber->onPassDone.listen(this, &NumberGardeningManager::nextPass);
    tempNumber->tracingStart.listen(this, &NumberGardeningManager::stopHint);
    tempNumber->traceComplete.listen(this, [this](int) {
        stopHint();
        pendingHint = after(0.5f, &NumberGardeningManager::showHandTutorial);
    });
    play(AudioClip("words/" + std::to_string(tempNumber->value)));
    grassCutter->instrument->get<Figure>()->become(grazers.at(numberIndex).puppet->name());
    waterCan->instrument->object().child(0)->get<Sprite>()->picture = waterers.at(numberIndex);
    nextPass(TracedNumber::none);
}

void NumberGardeningManager::nextPass(TracedNumber::Pass done) {
    if (done != TracedNumber::none) cheerAll();
    if (done == TracedNumber::water || done == TracedNumber::parade) {
        run(growSprouts());
        return;
    }
    std::vector<Ref<Instrument>> instruments{grassCutter, seedPacket, waterCan};
    if (numberIndex > 0)
        tempNumber->begin(TracedNumber::parade, instruments);
    else
        tempNumber->begin(static_cast<TracedNumber::Pass>(done + 1), {instruments.at(done)});
    showHandTutorial();
}

void NumberGardeningManager::showHandTutorial() {
    if (isShowHand) tutorialHand->doMoveAlongPath(tempNumber->wayAhead());
}

void NumberGardeningManager::stopHint() {
    pendingHint.stop();
    tutorialHand->killExistingAnimation();
}

Routine NumberGardeningManager::growSprouts() {
    play(growTree);
    sprouts.clear();
    for (auto& place : tempNumber->sproutPos) {
        auto made = copyAt(sprout, place->position())->get<Sprout>();
        made->tapOnSprout.listen(this, &NumberGardeningManager::growVegetable);
        made->object().setLocalScale(0);
        scaleTo(made, 1, 0.8f).ease(Ease::backOut);
        sprouts.push_back(made);
        co_await seconds(0.25f);
    }
    co_await seconds(0.6f);
    for (auto& one : sprouts) one->get<Collider>()->setOn(true);
    help->hurry();
}

void NumberGardeningManager::growVegetable(Ref<Sprout> tapped) {
    auto vegetable = copyAt(vegetables.at(numberIndex), tapped->position() + Vec2{0, 0.4f})->get<Vegetable>();
    vegetable->matchComplete.listen(this, [this](Ref<Vegetable> eaten) { guestNow()->playAnimation(eaten); });
    storeVegetable.push_back(vegetable);
    tapped->destroy();
    play(growVeg);
    int number = static_cast<int>(storeVegetable.size());
    countAloud(number, vegetable->position() + Vec2{1, 0});
    vegetable->object().setLocalScale(0);
    scaleTo(vegetable, 1, 0.5f).ease(Ease::backOut).then([this, number] {
        if (number < static_cast<int>(sprouts.size())) return;
        run(bloom());
        cameraMain->moveCameraRightSide(cameraLastPos->position());
    });
}

void NumberGardeningManager::countEaten() {
    countAloud(++eatCount, guestNow()->eatingPoint() + Vec2{0, 2});
    if (eatCount < static_cast<int>(storeVegetable.size())) return;
    isServing = false;
    run(characterMoveDefaultPos());
}

Routine NumberGardeningManager::characterMoveDefaultPos() {
    auto guest = guestNow();
    co_await seconds(0.3f);
    guest->act("happy");
    copyAt(objectTemplate("core/effects/hearts"), guest->eatingPoint() + Vec2{0, 1});
    play(AudioClip("burp"));
    co_await seconds(0.8f);
    if (numberIndex + 1 == static_cast<int>(numbers.size())) {
        co_await run(everybodyComesBack());
        gameOver();
        co_await seconds(1.2f);
        guest->act("dance");
        co_return;
    }
    auto eaten = tempNumber;
    auto place = grown.at(numberIndex), there = grownThere.at(numberIndex);
    scaleTo(eaten, 0.25f, 0.7f);
    jump(eaten, place->position(), 1.5f, 1, 0.7f).then([eaten, place, there] {
        eaten->destroy();
        place->show();
        there->show();
    });
    guest->moveCharacterDown(characterPreviousPos->position());
    co_await seconds(0.5f);
    storeVegetable.clear();
    eatCount = 0;
    numberIndex++;
    Journey::getAllOn(static_cast<float>(numberIndex) / static_cast<float>(numbers.size()));
    cameraMain->moveCameraLeftSide(nextNumberCameraPos->position(), cameraFirstPos->position());
}

void NumberGardeningManager::watchOverFence(const std::string& guest) {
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

/// All guests hop over the fence, are counted, and eat together with the last one.
Routine NumberGardeningManager::everybodyComesBack() {
    constexpr float first = 3.1f, apart = 1.4f, row = -1.7f, small = 0.75f;  // beside the number, so that all of it is seen
    constexpr float wide = 16, firstHere = 3.7f, firstThere = 11.7f, farApart = 1.9f;  // or on both sides of the last guest
    bool hasRoom = mainCamera()->view().size().x > wide;
    std::vector<Ref<Object>> eaters{guestNow()};
    for (int i = 0; i < numberIndex; i++) {
        auto fan = *std::ranges::find(fans, characters[i]->name(), [](auto& one) { return one->name; });
        eaters.push_back(fan);
        moveToLayer(fan, Layer("Character"));
        auto friendly = fan->get<JoinsIn>();
        float across = first + apart * static_cast<float>(i);
        if (hasRoom) across = (i < 2 ? firstHere : firstThere) + farApart * static_cast<float>(i % 2);
        friendly->place = {across, row};
        if (!hasRoom) friendly->size = small;
        friendly->join();
        co_await seconds(0.35f);
    }
    for (int i = 0; i < numberIndex; i++) {
        constexpr float head = 3.9f;
        auto fan = eaters.at(static_cast<size_t>(i + 1));
        auto friendly = fan->get<JoinsIn>();
        Vec2 place = fan->parent() ? fan->parent()->world()(friendly->place) : friendly->place;
        co_await until([fan, place] { return distance(fan->position(), place) < 0.05f; });
        countAloud(i + 1, fan->position() + Vec2{0, head * fan->scale().y});
        co_await seconds(0.6f);
    }
    countAloud(numberIndex + 1, guestNow()->eatingPoint() + Vec2{0, 2});
    copyAt(objectTemplate("core/effects/puff"), stew->position() + Vec2{0, 1});
    stew->show();
    play(gameEndSound);
    co_await seconds(0.6f);
    co_await stew->run(stew->feed(eaters));
    for (auto& one : eaters) one->getBelow<Animator>()->play("dance");
    for (auto& one : grown) one->get<Animator>()->play("hop");
}

/// Flowers grow all along the number, and it wakes up.
Routine NumberGardeningManager::bloom() {
    constexpr float besideFace = 1;
    auto number = tempNumber;
    number->wake();
    int count = 0;
    for (auto& stroke : number->strokes())
        for (auto& place : stroke->inWorld())
            if (++count % 2 && distance(place, number->face->position()) > besideFace) {
                copyAt(blossoms.at(count / 2 % blossoms.size()), place - Vec2{0, 0.3f}, number);
                co_await seconds(0.07f);
            }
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
    if (std::min(grown.size(), grownThere.size()) + 1 < numbers.size())
        return "each number but the last needs a place at the fence";
    if (vegetables.size() < numbers.size() || characters.size() < numbers.size())
        return "each number needs a vegetable and a guest";
    if (grazers.size() < numbers.size() || waterers.size() < numbers.size())
        return "each number needs somebody to graze it and something to water it";
    return "";
}

}  // namespace number_gardening
