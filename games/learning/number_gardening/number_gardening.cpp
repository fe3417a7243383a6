#include "games/learning/number_gardening/number_gardening.h"

#include "core/counting/counting.h"
#include "core/drag/joins_in.h"
#include "core/drag/onlooker.h"
#include "core/motion/journey.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/camera.h"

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
        tempNumber->object().hide();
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
        wakeNumber();
        cameraMain->moveCameraRightSide(cameraLastPos->position());
    });
}

void NumberGardeningManager::countEaten() {
    countAloud(++eatCount, guestNow()->eatingPoint() + Vec2{0, 2});
    if (eatCount < static_cast<int>(storeVegetable.size())) return;
    isServing = false;
    run(thankNumber());
}

/// It comes to the guest, and all that has grown on it comes along.
void NumberGardeningManager::wakeNumber() {
    Vec2 way{tempNumber->stands, 0};
    tempNumber->wake();
    jump(tempNumber, tempNumber->position() + way, 0.8f, 2, 1);
    for (auto& one : storeVegetable) jump(one, one->position() + way, 0.8f, 2, 1);
}

Routine NumberGardeningManager::thankNumber() {
    auto guest = guestNow();
    bool isLast = numberIndex + 1 == static_cast<int>(numbers.size());
    if (!isLast) jump(tempNumber, tempNumber->position() + Vec2{2.4f, 0}, 0.8f, 2, 0.9f);  // to pick the guest up
    co_await seconds(0.3f);
    guest->act("happy");
    copyAt(objectTemplate("core/effects/hearts"), guest->eatingPoint() + Vec2{0, 1});
    play(AudioClip("burp"));
    co_await seconds(0.6f);
    if (isLast) {
        co_await run(everybodyComesBack());
        gameOver();
        co_await seconds(1.2f);
        guest->act("dance");
        co_return;
    }
    co_await run(rideAway());
    storeVegetable.clear();
    eatCount = 0;
    numberIndex++;
    Journey::getAllOn(static_cast<float>(numberIndex) / static_cast<float>(numbers.size()));
    cameraMain->moveCameraLeftSide(nextNumberCameraPos->position(), cameraFirstPos->position());
}

/// The guest hops onto the number, and the child sends both off.
Routine NumberGardeningManager::rideAway() {
    co_await run(tempNumber->carry(guestNow()->figure));
    co_await run(letItGo());
    cheerAll();
    rides.push_back(tempNumber);
    constexpr float inView = 1.7f;
    co_await seconds(inView);
}

/// It waits for a touch.
Routine NumberGardeningManager::letItGo() {
    std::vector<Ref<Object>> ride{tempNumber};
    help->hurry();
    co_await touchEach->go(ride, [this](Ref<Object>) { tempNumber->setOff(); });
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

/// The dragon makes a fire for the stew. All guests hop over the fence, are counted, and eat together with the last one.
Routine NumberGardeningManager::everybodyComesBack() {
    co_await run(letItGo());
    co_await seconds(0.5f);
    copyAt(objectTemplate("core/effects/puff"), stew->position() + Vec2{0, 1});
    stew->show();
    constexpr float first = 3.4f, apart = 1.15f, row = -1.7f, small = 0.66f;  // beside the number, so that all of it is seen
    constexpr float wide = 16, firstHere = 4, firstThere = 11.7f, farApart = 1.9f;  // or on both sides of the last guest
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
        if (hasRoom)
            rideComesBack(i, {place.x, 3.5f}, 0.27f);
        else
            rideComesBack(i, {3.6f + 2 * static_cast<float>(i), 3.2f}, 0.26f);
        co_await seconds(0.6f);
    }
    countAloud(numberIndex + 1, guestNow()->eatingPoint() + Vec2{0, 2});
    play(gameEndSound);
    co_await seconds(0.6f);
    co_await stew->run(stew->feed(eaters));
    for (auto& one : eaters) one->getBelow<Animator>()->play("dance");
}

/// Small, to its place at the fence.
void NumberGardeningManager::rideComesBack(int number, Vec2 place, float size) {
    constexpr Vec2 sky{0, 3};
    for (auto& one : neighbours) one->hide();
    auto ride = rides.at(number);
    ride->comeBack();
    ride->object().setLocalScale(size);
    Vec2 middle{boundsOf(ride->object()).middle().x - ride->position().x, 0};
    ride->setPosition(place - middle + sky);
    move(ride, place - middle, 0.6f).ease(Ease::bounceOut);
}

HelpingHand::Move NumberGardeningManager::nextMove() {
    for (auto& one : sprouts)
        if (one && one->get<Collider>()->isOn()) return {one};
    if (!touchEach->waiting().empty()) return {touchEach->waiting().front()};
    if (!isServing) return {};
    for (auto& one : storeVegetable)
        if (one && !one->isDropped) return {one, guestNow()};
    return {};
}

std::string NumberGardeningManager::mistakeInScene() const {
    if (vegetables.size() < numbers.size() || characters.size() < numbers.size())
        return "each number needs a vegetable and a guest";
    if (grazers.size() < numbers.size() || waterers.size() < numbers.size())
        return "each number needs somebody to graze it and something to water it";
    return "";
}

}  // namespace number_gardening
