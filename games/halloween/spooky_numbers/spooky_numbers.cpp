#include "games/halloween/spooky_numbers/spooky_numbers.h"

#include "core/back/back_button.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/camera.h"
#include "engine/touch.h"

namespace spooky_numbers {

namespace {
constexpr int trainCount = 3, kinds = 5, balloons = kinds - 1;
constexpr float onWeb = 1.2f;  ///< a treat's longer side
constexpr float away = 20, groupsHang = 2.75f, groupsWait = 12;

SpookyNumbersGame& game() { return *SpookyNumbersGame::instance; }
}  // namespace

// ---- Riders

void PumpkinRider::roll() {
    for (auto& wheel : {frontWheel, backWheel}) turnBy(wheel, -30, 0.1f).ease(Ease::linear).loops(0, Loop::adding);
}

void PumpkinRider::stand() {
    for (auto& wheel : {frontWheel, backWheel}) motion::stopAll(wheel);
}

// ---- Treats

void Treats::pressed() {
    if (game().isBusy) return;
    Drag::pressed();
    game().hideHint();
    game().isTutorialComplete = true;
    play(game().tapSound);
}

void Treats::released() {
    if (!isLetGo()) return Drag::released();
    endHold();
    game().letTake(false);
    if (auto train = trainUnderFinger(); train && train->number == number)
        run(handOutTo(train));
    else
        run(goHome());
}

Ref<PumpkinTrain> Treats::trainUnderFinger() const {
    for (auto& collider : collidersAt(touchingFinger().position()))
        if (auto train = collider->object().getAbove<PumpkinTrain>()) return train;
    return nullptr;
}

Routine Treats::goHome() {
    play(game().wrongSound);
    onRefused(this);
    punchScale(this, {0.12f, 0.12f}, 1);
    shakeTurn(this, 8, 1);
    co_await seconds(1);
    co_await move(this, homePlace, 0.5f);
    arrivedHome();
    game().letTake(true);
}

Routine Treats::comeDown() {
    letTakeAgain();
    co_await move(this, {position().x, groupsHang}, 0.5f).ease(Ease::backOut);
    play(game().dropSound);
    homePlace = position();
}

Routine Treats::handOutTo(Ref<PumpkinTrain> train) {
    settle();
    play(game().tapSound, {.overlaps = true});
    game().roundCount++;
    co_await move(this, game().handOut->position(), 0.2f);
    auto riders = train->riders();
    for (size_t i = 0; i < riders.size(); i++) run(give(places.at(i)->child(0), riders[i]));
    move(this, homePlace, 0.3f);
    play(game().matchSound, {.delay = 0.5f});
    game().letNightCome();
    co_await seconds(2.4f);  // until they have eaten and cheered
    game().run(game().goToNextTrain());
}

Routine Treats::give(Ref<Object> treat, Ref<PumpkinRider> rider) {
    treat->setParent(nullptr);
    moveToLayer(treat, Layer("layerondrag"));
    scaleTo(treat, 1, 0.5f);
    int kind = game().treatKind;
    if (kind == 0) {  // sweets
        co_await move(treat, rider->mouth->position(), 0.5f);
        treat->destroy();
        rider->figure->play("eating");
        play(game().eatingSound);
        co_await seconds(1);
    } else {
        Ref<Sprite> place = std::array{rider->sticker, rider->cap, rider->mask, rider->balloon}[kind - 1];
        co_await move(treat, place->position(), 0.5f);
        place->picture = treat->get<Sprite>()->picture;
        if (kind == balloons) rider->balloonWithString->show();
        treat->destroy();
    }
    moveToLayer(copyAt(objectTemplate("core/effects/success"), rider->mouth->position()), Layer());
    rider->figure->play("happy");
    play(game().happySound);
}

// ---- The game

std::string SpookyNumbersGame::mistakeInScene() const {
    size_t seats = 0;
    for (auto& train : trains) {
        seats += train->seats.size();
        for (auto& group : treats)
            if (group->number == train->number && group->places.size() != train->seats.size())
                return "a group has another number of treats than its train has riders";
    }
    if (trains.size() != trainCount || treats.size() != trainCount) return "three trains and three groups are needed";
    return riderKinds.size() == seats ? "" : "there are more or fewer characters than seats";
}

void SpookyNumbersGame::started() {
    DoubleTapToBack::onButtonClick.listen(this, &SpookyNumbersGame::fallSilent);
    beginGame();
    letTake(false);
    deal();
}

void SpookyNumbersGame::deal() {
    shuffle(trains);
    for (auto pictures : {&masks, &sweets, &stickers, &balloonPictures, &caps}) shuffle(*pictures);
    shuffle(riderKinds);
    seatRiders();
    coming = run(nextTrain());
}

void SpookyNumbersGame::seatRiders() {
    size_t next = 0;
    for (auto& train : trains)
        for (auto& seat : train->seats) {
            auto rider = copyAt(riderKinds.at(next++), seat->position(), seat)->get<PumpkinRider>();
            rider->pumpkin->picture = train->pumpkin;
        }
}

const Picture& SpookyNumbersGame::treatPicture() const {
    return std::array{&sweets, &stickers, &caps, &masks, &balloonPictures}.at(treatKind)->at(0);
}

Routine SpookyNumbersGame::nextTrain() {
    auto rolling = run(rollIn());
    co_await bringTreats();
    co_await rolling;
    letTake(true);
    showNextMove();
}

/// While the train rolls in.
Routine SpookyNumbersGame::bringTreats() {
    co_await seconds(0.35f);
    dealTreats();
    RoutineHandle last;
    for (auto& group : treats) {
        last = run(group->comeDown());
        co_await seconds(0.12f);
    }
    co_await last;
}

void SpookyNumbersGame::dealTreats() {
    for (auto& group : treats)
        for (auto& spot : group->places) {
            auto treat = copyAt(treatTemplate, spot->position(), spot);
            auto sprite = treat->get<Sprite>();
            sprite->picture = treatPicture();
            Vec2 size = sprite->box().size();
            treat->setLocalScale(onWeb / std::max(size.x, size.y));
            treat->child(0)->setShown(treatKind == balloons);
        }
}

Routine SpookyNumbersGame::rollIn() {
    auto train = trains.at(roundCount);
    move(train, {0, train->position().y}, rideTime).ease(Ease::linear);
    play(trainSound);
    co_await seconds(rideTime);
    hush(trainSound);
    for (auto& rider : train->riders()) {
        rider->stand();
        rider->figure->play("wave");
    }
}

void SpookyNumbersGame::letTake(bool state) {
    isBusy = !state;
    for (auto& group : treats) group->get<Collider>()->setOn(state);
}

void SpookyNumbersGame::letNightCome() {
    moonlight->fill = static_cast<float>(treatKind * trainCount + roundCount) / (kinds * trainCount);
    for (auto& one : evening) fade(one, 1 - moonlight->fill, 1);
    punchScale(moonlight->object().parent(), {0.12f, 0.12f}, 0.6f);
}

/// It comes when the one before has left, so nobody counts both.
Routine SpookyNumbersGame::goToNextTrain() {
    rollOut();
    co_await seconds(rideTime + 0.1f);
    if (roundCount == trainCount) {
        roundCount = 0;
        treatKind++;
    }
    if (treatKind < kinds)
        coming = run(nextTrain());
    else
        co_await ghostStory();
}

void SpookyNumbersGame::rollOut() {
    auto train = trains.at(roundCount - 1);
    for (auto& rider : train->riders()) {
        rider->roll();
        rider->figure->play("wave");
    }
    play(trainSound);
    move(train, {away, train->position().y}, rideTime).ease(Ease::linear).then([this, train] {
        train->setPosition({-away, train->position().y});
        hush(trainSound);
    });
    clearWebs();
    for (auto& group : treats) move(group, {group->position().x, groupsWait}, 0.35f).ease(Ease::quadIn);
}

void SpookyNumbersGame::clearWebs() {
    for (auto& group : treats)
        for (auto& spot : group->places)
            for (Object* treat : spot->children())
                scaleTo(treat, 0, 0.3f).then([treat = Ref<Object>(treat)] { treat->destroy(); });
}

/// A ghost wants to play catch.
Routine SpookyNumbersGame::ghostStory() {
    constexpr float chase = 3, untilNext = 1.1f, untilMiddle = 1.75f;
    Ref<Object> last;
    std::vector<Ref<Object>> others;
    for (auto& train : trains) {
        train->setPosition({away, train->position().y});
        if (last) others.push_back(last);
        last = copyAt(ghostTemplate, train->position() + Vec2{10, 0}, train);
        last->getBelow<Animator>()->play("scare");
    }
    play(scaringSound, {.loops = true, .delay = 0.6f});
    for (auto& train : trains) {
        move(train, {-30, train->position().y}, chase).ease(Ease::linear);
        for (auto& rider : train->riders()) rider->figure->play("scream");
        play(scaredSound, {.delay = 0.6f});
        co_await seconds(train == trains.back() ? untilMiddle : untilNext);
    }
    last->setParent(nullptr);
    move(last, {last->position().x, -1}, 0.2f).ease(Ease::linear);
    scaleTo(last, 1.5f, 0.2f);
    co_await seconds(0.5f);
    hush(scaringSound);
    last->getBelow<Animator>()->play("laugh");
    play(ghostSound);
    gameOver(run(comeBack(last, others)));
}

/// All riders in one long train, in all that they have been given; the ghost only wanted to play.
Routine SpookyNumbersGame::comeBack(Ref<Object> ghost, std::vector<Ref<Object>> others) {
    co_await seconds(0.8f);
    for (auto& other : others) other->destroy();
    constexpr float carLength = 2.84f, time = 1.4f, largest = 0.8f, roomAtEnds = 0.5f;
    auto cars = static_cast<float>(riderKinds.size());
    float size = std::min(largest, mainCamera()->view().size().x / carLength / (cars + roomAtEnds)), car = carLength * size;
    scaleTo(ghost, 1.25f, time);
    jump(ghost, {0, 2 * size - 0.8f}, 1, 2, time);
    float x = -car * cars / 2;
    play(trainSound);
    for (auto& train : trains) {
        float length = car * static_cast<float>(train->seats.size());
        motion::stopAll(train);
        train->object().setLocalScale(size);
        train->setPosition({x + length / 2 - away, train->position().y});
        moveBy(train, {away, 0}, time).ease(Ease::quadOut);
        for (auto& rider : train->riders()) rider->figure->play("cheering");
        x += length;
    }
    co_await seconds(time);
    hush(trainSound);
    play(happySound);
    endCircle->setPosition({0, trains.front()->riders().front()->mouth->position().y});
    for (auto& train : trains)
        for (auto& rider : train->riders()) rider->stand();
}

HelpingHand::Move SpookyNumbersGame::nextMove() {
    if (isBusy) return {};
    auto train = trains.at(roundCount);
    for (auto& group : treats)
        if (group->number == train->number && group->get<Collider>()->isOn()) return {group, train->cars()};
    return {};
}

void SpookyNumbersGame::fallSilent() {
    coming.stop();
    hush(trainSound);
}

}  // namespace spooky_numbers
