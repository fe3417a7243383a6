#include "games/halloween/spooky_numbers/spooky_numbers.h"

#include "core/back/back_button.h"
#include "core/game_manager/game_manager.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/log.h"
#include "engine/touch.h"

namespace spooky_numbers {

namespace {
constexpr int kinds = 5, balloons = 4, trains = 3;
constexpr float onWeb = 1.2f;  ///< a treat's longer side
constexpr float away = 20, groupsHang = 3, groupsWait = 12;
constexpr float untilNext = 0.1f;  ///< a train follows the one before, so that the bank is never empty

SpookyNumberSortingManager& game() { return *SpookyNumberSortingManager::instance; }
}  // namespace

// ---- Riders

void CharacterNumberSorting::PumpkinWheelRotate() {
    for (auto& wheel : {frontWheel, backWheel}) turnBy(wheel, -30, 0.1f).ease(Ease::linear).loops(0, Loop::adding);
}

void CharacterNumberSorting::StopWheelRotate() {
    for (auto& wheel : {frontWheel, backWheel}) motion::stopAll(wheel);
}

// ---- Treats

void SpookyCollectableItem::pressed() {
    if (game().isClicked) return;
    Drag::pressed();
    game().hideHint();
    game().isTutorialComplete = true;
    play(game().tapSound);
}

void SpookyCollectableItem::released() {
    if (!isDragged) return;
    bool isOnPurpose = isLetGo();
    isDragged = GameManager::instance->isDragged = false;
    game().isClicked = true;
    game().ItemCollider(false);
    Ref<PumpkinNumbers> train;
    for (auto& collider : collidersAt(touchingFinger().position()))
        if (auto found = collider->get<PumpkinNumbers>()) train = found;
    if (isOnPurpose && train && train->pumpkinId == itemId) {
        settle();
        game().roundCount++;
        run(CollectableItemActivate(train));
        return;
    }
    run(goHome(isOnPurpose));
}

Routine SpookyCollectableItem::goHome(bool isRefused) {
    if (isRefused) {
        play(game().notmatch);
        onRefused(this);
        punchScale(this, {0.12f, 0.12f}, 1);
        shakeTurn(this, 8, 1);
        co_await seconds(1);
    }
    co_await move(this, defaultPosition, 0.5f);
    arrivedHome();
    game().ItemCollider(true);
    game().isClicked = false;
}

Routine SpookyCollectableItem::comeDown(AudioClip landing) {
    isDropped = false;
    co_await move(this, {position().x, groupsHang}, 0.5f).ease(Ease::backOut);
    play(landing);
    defaultPosition = position();
}

Routine SpookyCollectableItem::CollectableItemActivate(Ref<PumpkinNumbers> train) {
    move(this, game().mid_point->position(), 0.2f);
    co_await seconds(0.2f);
    auto riders = train->riders();
    for (size_t i = 0; i < riders.size(); i++) run(ItemTypeWiseAction(static_cast<int>(i), riders[i]));
    play(game().match, {.delay = 0.5f});
    game().letNightCome();
    scaleTo(this, 0, 0.3f);
    co_await seconds(2.5f);
    setPosition(defaultPosition);
    scaleTo(this, 1, 0.3f);
    game().goOn();
}

Routine SpookyCollectableItem::ItemTypeWiseAction(int loopNo, Ref<CharacterNumberSorting> rider) {
    auto treat = collectablePosList.at(loopNo)->child(0);
    treat->setParent(nullptr);
    moveToLayer(treat, Layer("layerondrag"));
    scaleTo(treat, 1, 0.5f);
    int kind = game().type_ItemCount;
    if (kind == 0) {
        co_await move(treat, rider->candy->position(), 0.5f);
        treat->destroy();
        rider->characterAni->play("eating");
        play(game().eating);
        co_await seconds(1);
    } else {
        Ref<Sprite> place = std::array{rider->sticker, rider->cap, rider->mask, rider->balloon}[kind - 1];
        place->picture = treat->get<Sprite>()->picture;
        co_await move(treat, place->position(), 0.5f);
        (kind == balloons ? rider->ballonMain : Ref<Object>(place))->show();
        treat->destroy();
    }
    copyAt(objectTemplate("core/effects/success"), rider->candy->position());
    rider->characterAni->play("happy");
    play(game().happy);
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
    if (numberSortingList.size() != trains || collectableItemPosList.size() != trains)
        return "three trains and three groups are needed";
    return characterList.size() == seats ? "" : "there are more or fewer characters than seats";
}

void SpookyNumberSortingManager::started() {
    DoubleTapToBack::onButtonClick.listen(this, &SpookyNumberSortingManager::StopSound);
    beginGame();
    ItemCollider(false);
    SuffleNumberSorting();
}

void SpookyNumberSortingManager::SuffleNumberSorting() {
    shuffle(numberSortingList);
    for (auto pictures : {&maskList, &toffeList, &stickersList, &balloonList, &capList}) shuffle(*pictures);
    shuffle(characterList);
    SpawnCharacter();
    collectableItemSpawn = run(CollectableItemSpawn());
}

void SpookyNumberSortingManager::SpawnCharacter() {
    size_t next = 0;
    for (auto& train : numberSortingList)
        for (auto& seat : train->pumpkinPosList) {
            auto rider = copyAt(characterList.at(next++), seat->position(), seat)->get<CharacterNumberSorting>();
            rider->pumpkin->picture = train->pumpkin;
        }
}

const Picture& SpookyNumberSortingManager::treatPicture() const {
    return std::array{&toffeList, &stickersList, &capList, &maskList, &balloonList}.at(type_ItemCount)->at(0);
}

Routine SpookyNumberSortingManager::CollectableItemSpawn() {
    co_await CurrentPumpkinTrain();
    dealTreats();
    for (auto& group : collectableItemPosList) co_await group->comeDown(dropSound);
    auto train = numberSortingList.at(roundCount);
    for (auto& group : collectableItemPosList)
        if (group->itemId == train->pumpkinId) showHint(group, train->pumpkinPosList.at(0)->parent());
    isClicked = false;
    ItemCollider(true);
}

void SpookyNumberSortingManager::dealTreats() {
    for (auto& group : collectableItemPosList)
        for (auto& spot : group->collectablePosList) {
            auto treat = copyAt(collectableItem, spot->position(), spot);
            auto sprite = treat->get<Sprite>();
            sprite->picture = treatPicture();
            Vec2 size = sprite->box().size();
            treat->setLocalScale(onWeb / std::max(size.x, size.y));
            treat->child(0)->setShown(type_ItemCount == balloons);
        }
}

Routine SpookyNumberSortingManager::CurrentPumpkinTrain() {
    auto train = numberSortingList.at(roundCount);
    move(train, {0, train->position().y}, pumpkinCartSpeed).ease(Ease::linear);
    play(entry);
    co_await seconds(2);
    hush(entry);
    for (auto& rider : train->riders()) {
        rider->StopWheelRotate();
        rider->characterAni->play("wave");
    }
    co_await seconds(0.2f);
}

void SpookyNumberSortingManager::ItemCollider(bool state) {
    for (auto& group : collectableItemPosList) group->get<Collider>()->setOn(state);
}

void SpookyNumberSortingManager::letNightCome() {
    moonlight->fill = static_cast<float>(type_ItemCount * trains + roundCount) / (kinds * trains);
    for (auto& one : evening) fade(one, 1 - moonlight->fill, 1);
    punchScale(moonlight->object().parent(), {0.12f, 0.12f}, 0.6f);
}

void SpookyNumberSortingManager::goOn() {
    if (roundCount < trains) {
        run(RoundCycle());
        return;
    }
    type_ItemCount++;
    log("new level");
    run(NextItemCycle());
}

Routine SpookyNumberSortingManager::RoundCycle() {
    run(PreviousPumpkinTrain());
    co_await seconds(untilNext);
    collectableItemSpawn = run(CollectableItemSpawn());
}

Routine SpookyNumberSortingManager::NextItemCycle() {
    run(PreviousPumpkinTrain());
    if (type_ItemCount == kinds) {
        log("end part");
        co_await seconds(pumpkinCartSpeed + 0.1f);
        co_await LastPhaseOfGame();
        co_return;
    }
    co_await seconds(untilNext);
    roundCount = 0;
    collectableItemSpawn = run(CollectableItemSpawn());
}

Routine SpookyNumberSortingManager::PreviousPumpkinTrain() {
    auto train = numberSortingList.at(roundCount - 1);
    for (auto& rider : train->riders()) {
        rider->PumpkinWheelRotate();
        rider->characterAni->play("wave");
    }
    play(entry);
    move(train, {away, train->position().y}, pumpkinCartSpeed).ease(Ease::linear).then([this, train] {
        train->setPosition({-away, train->position().y});
        hush(entry);
    });
    DestroyAboveItems();
    co_await seconds(0.4f);
    for (auto& group : collectableItemPosList) move(group, {group->position().x, groupsWait}, 1).ease(Ease::linear);
}

void SpookyNumberSortingManager::DestroyAboveItems() {
    for (auto& group : collectableItemPosList)
        for (auto& spot : group->collectablePosList)
            for (Object* treat : spot->children())
                scaleTo(treat, 0, 0.3f).then([treat = Ref<Object>(treat)] { treat->destroy(); });
}

/// A ghost wants to play catch.
Routine SpookyNumberSortingManager::LastPhaseOfGame() {
    roundCount = 0;
    Ref<Object> last;
    for (auto& train : numberSortingList) {
        train->setPosition({away, train->position().y});
        last = copyAt(scaryGhost, train->position() + Vec2{10, 0}, train);
        last->getBelow<Animator>()->play("ghost_scaring");
    }
    play(scaring, {.loops = true, .delay = 1});
    for (auto& train : numberSortingList) {
        move(train, {-30, train->position().y}, 3.5f).ease(Ease::linear);
        for (auto& rider : train->riders()) rider->characterAni->play("scream");
        play(scared, {.delay = 1});
        co_await seconds(2);
    }
    last->setParent(nullptr);
    move(last, {last->position().x, -1}, 0.2f).ease(Ease::linear);
    scaleTo(last, 1.5f, 0.2f);
    co_await seconds(0.5f);
    hush(scaring);
    last->getBelow<Animator>()->play("ghost_laughing");
    play(ghost_laugh);
    co_await seconds(1);
    GameOver();
}

HelpingHand::Move SpookyNumberSortingManager::nextMove() {
    if (isClicked || roundCount >= trains) return {};
    auto train = numberSortingList.at(roundCount);
    for (auto& group : collectableItemPosList)
        if (group->itemId == train->pumpkinId && group->get<Collider>()->isOn()) return {group, train};
    return {};
}

void SpookyNumberSortingManager::StopSound() {
    collectableItemSpawn.stop();
    hush(entry);
}

}  // namespace spooky_numbers
