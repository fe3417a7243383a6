#include "games/halloween/spooky_numbers/spooky_numbers.h"

#include "core/back/back_button.h"
#include "core/counting/counting.h"
#include "core/game_manager/game_manager.h"
#include "core/helpers/small_hands.h"
#include "core/motion/journey.h"
#include "core/sound_manager/sound_manager.h"
#include "core/sound_manager/sparing.h"
#include "engine/camera.h"
#include "engine/figure.h"
#include "engine/log.h"
#include "engine/touch.h"

namespace spooky_numbers {

namespace {
/// On a web, for one to six treats, and how large they are there.
const std::vector<Vec2> layouts[] = {{{0, 0}},
                                     {{-0.66f, 0}, {0.66f, 0}},
                                     {{0, 0.6f}, {-0.66f, -0.5f}, {0.66f, -0.5f}},
                                     {{-0.62f, 0.58f}, {0.62f, 0.58f}, {-0.62f, -0.58f}, {0.62f, -0.58f}},
                                     {{-0.8f, 0.72f}, {0.8f, 0.72f}, {0, 0}, {-0.8f, -0.72f}, {0.8f, -0.72f}},
                                     {{-0.84f, 0.5f}, {0, 0.66f}, {0.84f, 0.5f}, {-0.84f, -0.5f}, {0, -0.42f}, {0.84f, -0.5f}}};
constexpr size_t manyTreats = 5;
constexpr float sizeOfMany = 0.76f;
constexpr int kinds = 5, caps = 2, masks = 3, balloons = 4, trains = 3;
constexpr float carLength = 2.84f;
constexpr float onWeb = 1.2f;  ///< a treat's longer side
constexpr float away = 20, inSight = -8, groupsHang = 2.75f, groupsWait = 12;
constexpr float untilNext = 0.1f;   ///< a train follows the one before, so that the bank is never empty
constexpr float untilAloft = 0.5f;  ///< but not below one that rises

SpookyNumberSortingManager& game() { return *SpookyNumberSortingManager::instance; }
}  // namespace

// ---- Riders

void PumpkinRider::pumpkinWheelRotate() {
    for (auto& wheel : {frontWheel, backWheel}) turnBy(wheel, -30, 0.1f).ease(Ease::linear).loops(0, Loop::adding);
}

void PumpkinRider::stopWheelRotate() {
    for (auto& wheel : {frontWheel, backWheel}) motion::stopAll(wheel);
}

void PumpkinTrain::couple(int land) {
    auto driving = static_cast<size_t>(lengths.at(land));
    for (size_t i = 0; i < pumpkinPosList.size(); i++) pumpkinPosList[i]->setShown(i < driving);
    auto cars = pumpkinPosList.front()->parent();
    cars->setLocalPosition({carLength * static_cast<float>(pumpkinPosList.size() - driving) / 2, cars->localPosition().y});
    constexpr float height = 5.4f;
    get<Box>()->size = Vec2{carLength * static_cast<float>(driving), height};
}

void PumpkinRider::pressed() {
    constexpr float upAndAway = 12;
    if (!game().isParade || motion::isAnyRunning(balloonMain)) return;
    playUnlessAnswered("whoosh");
    characterAnimator->play("cheer on");
    balloonMain->setParent(nullptr);
    moveBy(balloonMain, {0, upAndAway}, 2).ease(Ease::sineIn);
}

// ---- Treats

std::vector<Ref<Object>> Treats::spots(size_t count) const {
    std::vector<Ref<Object>> taken(collectablePosList.begin(), collectablePosList.begin() + static_cast<ptrdiff_t>(count));
    for (size_t i = 0; i < count; i++) {
        taken[i]->setLocalPosition(layouts[count - 1][i]);
        taken[i]->setLocalScale(count < manyTreats ? 1 : sizeOfMany);
    }
    return taken;
}

void Treats::pressed() {
    if (game().isBusy) return;
    Drag::pressed();
    game().hideHint();
    game().isTutorialComplete = true;
    play(game().tapSound);
}

void Treats::released() {
    if (!isDragged) return;
    bool isOnPurpose = isLetGo();
    isDragged = GameManager::instance->isDragged = false;
    game().isBusy = true;
    game().itemCollider(false);
    Ref<PumpkinTrain> train;
    for (auto& collider : collidersAt(touchingFinger().position()))
        if (auto found = collider->get<PumpkinTrain>()) train = found;
    if (isOnPurpose && train && train->pumpkinId == itemId) {
        settle();
        game().roundCount++;
        run(collectableItemActivate(train));
        return;
    }
    run(goHome(isOnPurpose));
}

Routine Treats::goHome(bool isRefused) {
    if (isRefused) {
        play(game().notMatch);
        onRefused(this);
        punchScale(this, {0.12f, 0.12f}, 1);
        shakeTurn(this, 8, 1);
        co_await seconds(1);
        co_await move(this, defaultPosition, 0.5f);
    } else {
        play(AudioClip("boing-small"), {.overlaps = true});
        co_await jump(this, defaultPosition, 0.5f, 1, 0.35f);
    }
    arrivedHome();
    game().itemCollider(true);
    game().isBusy = false;
}

Routine Treats::comeDown(AudioClip landing) {
    isDropped = false;
    defaultPosition = {position().x, groupsHang};  // a hasty finger may take it before it is there
    co_await move(this, defaultPosition, 0.5f).ease(Ease::backOut);
    play(landing);
}

Routine Treats::collectableItemActivate(Ref<PumpkinTrain> train) {
    SoundManager::instance->playButtonSound(1);
    move(this, game().midPoint->position(), 0.2f);
    co_await seconds(0.2f);
    auto riders = train->riders();
    auto length = [](auto& one) { return one->pumpkinPosList.size(); };
    if (train == std::ranges::max(game().numberSortingList, {}, length))
        co_await handOut(train);
    else
        for (size_t i = 0; i < riders.size(); i++) run(itemTypeWiseAction(static_cast<int>(i), riders[i]));
    play(game().match, {.delay = 0.5f});
    game().letNightCome();
    Vec2 size = object().localScale();
    scaleTo(this, 0, 0.3f);
    co_await seconds(1.4f);
    setPosition(defaultPosition);
    scaleTo(this, size, 0.3f);
    game().goOn();
}

/// Each rider gets its treat when it is touched.
Routine Treats::handOut(Ref<PumpkinTrain> train) {
    constexpr Vec2 onCart{0, -0.25f};
    std::vector<Ref<Object>> riders;
    for (auto& rider : train->riders()) {
        rider->characterAnimator->play("cheer on");
        riders.push_back(rider);
    }
    size_t all = riders.size();
    std::function<void(Ref<Object>)> give = [this, all, onCart](Ref<Object> rider) {
        auto number = static_cast<int>(all - game().get<TouchEach>()->waiting().size());
        countAloud(number, rider->position() + onCart);
        run(itemTypeWiseAction(number - 1, rider->get<PumpkinRider>()));
    };
    co_await game().get<TouchEach>()->go(riders, give);
    for (auto& rider : riders) rider->get<Collider>()->setOn(true);  // for the parade
}

Routine Treats::itemTypeWiseAction(int loopNo, Ref<PumpkinRider> rider) {
    auto treat = collectablePosList.at(loopNo)->child(0);
    treat->setParent(nullptr);
    moveToLayer(treat, Layer("layerondrag"));
    scaleTo(treat, 1, 0.5f);
    int kind = game().treatKind;
    if (kind == 0) {
        co_await move(treat, rider->mouth->position(), 0.5f);
        treat->destroy();
        rider->characterAnimator->play("eating");
        play(game().eating);
        co_await seconds(1);
    } else {
        Ref<Sprite> place = std::array{rider->sticker, rider->cap, rider->mask, rider->balloon}[kind - 1];
        place->picture = treat->get<Sprite>()->picture;
        co_await move(treat, place->position(), 0.5f);
        (kind == balloons ? rider->balloonMain : Ref<Object>(place))->show();
        treat->destroy();
    }
    copyAt(objectTemplate("core/effects/success"), rider->mouth->position());
    rider->characterAnimator->play("happy");
    play(game().happy);
}

void LastTreat::released() {
    if (isLetGo() && game().isNearGhost(position())) accept();
    Drag::released();
}

// ---- The game

std::string SpookyNumberSortingManager::mistakeInScene() const {
    size_t seats = 0;
    for (auto& train : numberSortingList) {
        seats += train->pumpkinPosList.size();
        for (auto& group : collectableItemPosList)
            if (group->itemId == train->pumpkinId && group->collectablePosList.size() != train->pumpkinPosList.size())
                return "a group has another number of treats than its train has riders";
    }
    for (auto& train : numberSortingList)
        if (train->pumpkins.size() != kinds || train->lengths.size() != kinds) return "each land has its own cars";
    if (numberSortingList.size() != trains || collectableItemPosList.size() != trains)
        return "three trains and three groups are needed";
    return characterList.size() == seats ? "" : "there are more or fewer characters than seats";
}

void SpookyNumberSortingManager::started() {
    DoubleTapToBack::onButtonClick.listen(this, &SpookyNumberSortingManager::stopSound);
    beginGame();
    itemCollider(false);
    shuffleNumberSorting();
}

void SpookyNumberSortingManager::shuffleNumberSorting() {
    shuffle(numberSortingList);
    for (auto pictures : {&maskList, &toffeeList, &stickersList, &balloonList, &capList}) shuffle(*pictures);
    shuffle(characterList);
    spawnCharacter();
    fitTrains();
    auto first = numberSortingList[0];
    first->setPosition({inSight, first->position().y});
    collectableItemSpawn = run(spawnCollectableItem());
}

void SpookyNumberSortingManager::spawnCharacter() {
    size_t next = 0;
    for (auto& train : numberSortingList)
        for (auto& seat : train->pumpkinPosList) copyAt(characterList.at(next++), seat->position(), seat);
}

/// The longest one would not be seen whole on a tablet.
void SpookyNumberSortingManager::fitTrains() {
    float room = mainCamera()->view().size().x - 0.4f;
    for (auto& train : numberSortingList)
        train->object().setLocalScale(std::min(1.f, room / (carLength * static_cast<float>(train->pumpkinPosList.size()))));
}

const Picture& SpookyNumberSortingManager::treatPicture() const {
    return std::array{&toffeeList, &stickersList, &capList, &maskList, &balloonList}.at(treatKind)->at(0);
}

Routine SpookyNumberSortingManager::spawnCollectableItem() {
    run(bringTreats());
    co_await currentPumpkinTrain();
    wish->picture = treatPicture();
    wish->object().parent()->show();
    punchScale(wish->object().parent(), {0.2f, 0.2f}, 0.5f);
    auto train = numberSortingList.at(roundCount);
    for (auto& group : collectableItemPosList)
        if (group->itemId == train->pumpkinId) showHint(group, train->pumpkinPosList.at(0)->parent());
    isBusy = false;
    itemCollider(true);
}

/// While the train rolls in.
Routine SpookyNumberSortingManager::bringTreats() {
    co_await seconds(0.6f);  // until the last train has gone
    dealTreats();
    for (auto& group : collectableItemPosList) {
        run(group->comeDown(dropSound));
        co_await seconds(0.12f);
    }
}

void SpookyNumberSortingManager::dealTreats() {
    std::vector<float> hooks;
    for (auto& group : collectableItemPosList) hooks.push_back(group->position().x);
    shuffle(hooks);
    for (size_t i = 0; i < hooks.size(); i++) {
        auto group = collectableItemPosList[i];
        group->setPosition({hooks[i], group->position().y});
        auto train = std::ranges::find(numberSortingList, group->itemId, [](auto& one) { return one->pumpkinId; });
        for (auto& spot : group->spots(static_cast<size_t>((*train)->lengths.at(treatKind)))) {
            auto treat = copyAt(collectableItem, spot->position(), spot);
            auto sprite = treat->get<Sprite>();
            sprite->picture = treatPicture();
            Vec2 size = sprite->box().size();
            treat->setLocalScale(onWeb / std::max(size.x, size.y));
            treat->child(0)->setShown(treatKind == balloons);
        }
    }
}

Routine SpookyNumberSortingManager::currentPumpkinTrain() {
    auto train = numberSortingList.at(roundCount);
    train->couple(treatKind);
    for (auto& rider : train->riders()) rider->pumpkin->picture = train->pumpkins.at(treatKind);
    move(train, {station->position().x, train->position().y}, pumpkinCartSpeed).ease(Ease::linear);
    play(entry);
    co_await seconds(pumpkinCartSpeed);
    hush(entry);
    for (auto& rider : train->riders()) {
        rider->stopWheelRotate();
        rider->characterAnimator->play("wave");
    }
}

void SpookyNumberSortingManager::itemCollider(bool state) {
    for (auto& group : collectableItemPosList) group->get<Collider>()->setOn(state);
}

void SpookyNumberSortingManager::letNightCome() {
    moonlight->fill = static_cast<float>(treatKind * trains + roundCount) / (kinds * trains);
    for (auto& one : evening) fade(one, 1 - moonlight->fill, 1);
    punchScale(moonlight->object().parent(), {0.12f, 0.12f}, 0.6f);
}

void SpookyNumberSortingManager::goOn() {
    if (roundCount < trains) {
        run(roundCycle());
        return;
    }
    treatKind++;
    log("new level");
    run(nextItemCycle());
}

Routine SpookyNumberSortingManager::roundCycle() {
    previousPumpkinTrain(treatKind);
    co_await seconds(treatKind == balloons ? untilAloft : untilNext);
    collectableItemSpawn = run(spawnCollectableItem());
}

Routine SpookyNumberSortingManager::nextItemCycle() {
    previousPumpkinTrain(treatKind - 1);
    if (treatKind == kinds) {
        log("end part");
        co_await seconds(pumpkinCartSpeed * 0.7f);
        co_await lastPhaseOfGame();
        co_return;
    }
    co_await seconds(untilNext);
    roundCount = 0;
    get<Journey>()->getOn(static_cast<float>(treatKind) / kinds);
    collectableItemSpawn = run(spawnCollectableItem());
}

void SpookyNumberSortingManager::previousPumpkinTrain(int kind) {
    auto train = numberSortingList.at(roundCount - 1);
    for (auto& rider : train->riders()) {
        rider->pumpkinWheelRotate();
        rider->characterAnimator->play(kind < masks ? "wave" : "cheer on");
    }
    play(entry);
    ghostLeaps();
    float rails = train->position().y;
    leave(train, kind).then([this, train, rails] {
        train->setPosition({-away, rails});
        train->object().setTurn(0);
        hush(entry);
    });
    destroyAboveItems();
    for (auto& group : collectableItemPosList) move(group, {group->position().x, groupsWait}, 0.35f).ease(Ease::quadIn);
}

/// Over the train that passes there.
void SpookyNumberSortingManager::ghostLeaps() {
    auto thought = wish->object().parent();
    auto body = thought->parent()->child(0);
    thought->hide();
    moveLocal(body, {0, 2.2f}, 0.35f).ease(Ease::quadOut);
    moveLocal(body, {0, 0}, 0.4f).after(pumpkinCartSpeed).ease(Ease::bounceOut);
}

/// What the riders have been given tells how: with crowns they hop, masks make heroes of them, and balloons lift them.
Tween SpookyNumberSortingManager::leave(Ref<PumpkinTrain> train, int kind) {
    constexpr float slant = 6, belowTheWebs = 3, above = 12;
    float rails = train->position().y;
    if (kind == caps) return jump(train, {away, rails}, 1.6f, 3, pumpkinCartSpeed);
    if (kind == masks) {
        turnTo(train, slant, pumpkinCartSpeed / 2);
        return move(train, {away, rails + belowTheWebs}, pumpkinCartSpeed).ease(Ease::quadIn);
    }
    if (kind == balloons) return move(train, {0, rails + above}, pumpkinCartSpeed).ease(Ease::sineIn);
    return move(train, {away, rails}, pumpkinCartSpeed).ease(Ease::linear);
}

void SpookyNumberSortingManager::destroyAboveItems() {
    for (auto& group : collectableItemPosList)
        for (auto& spot : group->collectablePosList)
            for (Object* treat : spot->children())
                scaleTo(treat, 0, 0.3f).then([treat = Ref<Object>(treat)] { treat->destroy(); });
}

/// Ghosts run after the trains.
Routine SpookyNumberSortingManager::lastPhaseOfGame() {
    constexpr float closeBehind = 0.9f, untilMiddle = 2;
    roundCount = 0;
    wish->object().parent()->parent()->hide();  // it is among them
    std::vector<Ref<Object>> ghosts;
    for (auto& train : numberSortingList) {
        train->setPosition({away, train->position().y});
        ghosts.push_back(copyAt(scaryGhost, train->position() + Vec2{10, 0}, train));
        ghosts.back()->getBelow<Animator>()->play("ghost_scaring");
    }
    ghost = ghosts.back();
    play(scaring, {.loops = true, .delay = 1});
    for (auto& train : numberSortingList) {
        move(train, {-30, train->position().y}, 3.5f).ease(Ease::linear);
        for (auto& rider : train->riders()) rider->characterAnimator->play("scream");
        play(scared, {.delay = 1});
        co_await seconds(train == numberSortingList.back() ? untilMiddle : closeBehind);
    }
    ghost->setParent(nullptr);
    move(ghost, {0, -2.6f}, 0.4f).ease(Ease::quadOut);
    scaleTo(ghost, 1.7f, 0.4f);
    co_await seconds(0.4f);
    hush(scaring);
    for (auto& one : ghosts)
        if (one != ghost) one->destroy();
    co_await comfort();
    co_await comeBack();
    gameOver();
}

/// It only wanted what all others have.
Routine SpookyNumberSortingManager::comfort() {
    constexpr Vec2 outside{-4.2f, 12}, hangs{-4.2f, 2.2f};
    auto cap = ghost->getBelow<Figure>()->object().child("Cap");
    ghost->getBelow<Animator>()->play("longing");
    lastTreat->look->picture = capList.at(0);
    lastTreat->setPosition(outside);
    lastTreat->show();
    co_await move(lastTreat, hangs, 0.5f).ease(Ease::backOut);
    play(dropSound);
    lastTreat->defaultPosition = hangs;
    lastTreat->get<Collider>()->setOn(true);
    help->hurry();
    co_await until([this] { return lastTreat->isDropped; });
    hideHint();
    co_await move(lastTreat, cap->position(), 0.2f);
    lastTreat->hide();
    cap->get<Sprite>()->picture = capList.at(0);
    cap->show();
    ghost->getBelow<Animator>()->play("ghost_laughing");
    play(ghostLaugh);
    copyAt(objectTemplate("core/effects/hearts"), cap->position());
    co_await seconds(0.8f);
}

bool SpookyNumberSortingManager::isNearGhost(Vec2 place) const {
    constexpr float close = 3, middle = 1.5f;
    return ghost && distance(place, ghost->position() + Vec2{0, middle}) < close;
}

/// All riders in one long train, in all that they have been given, drive past, and the ghost flies along.
Routine SpookyNumberSortingManager::comeBack() {
    constexpr float arrives = 1.4f, drivesPast = 5;
    float width = mainCamera()->view().size().x, size = 1, cars = 0;
    for (auto& train : numberSortingList) {
        size = std::min(size, train->object().localScale().x);
        cars += static_cast<float>(train->pumpkinPosList.size());
    }
    float whole = carLength * cars * size, outside = std::max(0.f, whole - width);
    isParade = true;
    scaleTo(ghost, 1, arrives);
    jump(ghost, {0, 1.75f}, 1, 2, arrives);
    float x = width / 2 - whole;
    play(entry);
    for (auto& train : numberSortingList) {
        float length = carLength * size * static_cast<float>(train->pumpkinPosList.size());
        motion::stopAll(train);
        train->object().setLocalScale(size);
        train->setPosition({x + length / 2 - away, train->position().y});
        moveBy(train, {away, 0}, arrives).ease(Ease::quadOut);
        moveBy(train, {outside, 0}, drivesPast).ease(Ease::sineInOut).after(arrives).then([train] {
            for (auto& rider : train->riders()) rider->stopWheelRotate();
        });
        for (auto& rider : train->riders()) rider->characterAnimator->play("cheer on");
        x += length;
    }
    co_await seconds(arrives);
    hush(entry);
    play(happy);
    co_await seconds(drivesPast / 2);
}

HelpingHand::Move SpookyNumberSortingManager::nextMove() {
    if (lastTreat->isWorking() && !lastTreat->isDropped && lastTreat->get<Collider>()->isOn()) return {lastTreat, ghost};
    if (auto& waiting = get<TouchEach>()->waiting(); !waiting.empty()) return {waiting.front()};
    if (isBusy || roundCount >= trains) return {};
    auto train = numberSortingList.at(roundCount);
    for (auto& group : collectableItemPosList)
        if (group->itemId == train->pumpkinId && group->get<Collider>()->isOn()) return {group, train};
    return {};
}

void SpookyNumberSortingManager::stopSound() {
    collectableItemSpawn.stop();
    hush(entry);
}

}  // namespace spooky_numbers
