#include "games/halloween/spooky_sorting/spooky_sorting.h"

#include "core/game_manager/game_manager.h"
#include "core/sound_manager/sound_manager.h"

namespace spooky_sorting {

namespace {
constexpr int ofEachKind = 6, perBatch = 4;
constexpr float foodSize = 0.7f, clothSize = 0.4f;
constexpr float mummyServes = -8.3f, mummyAway = -18, endPace = 1.5f;

SpookySortingGame& game() { return *SpookySortingGame::instance; }
Ref<Object> mouthFor(ItemKind type) {
    for (auto& machine : findAll<HungryMachine>())
        if (machine->TYPE == type) return machine->dropPoint;
    return nullptr;
}
}  // namespace

// ---- Machines

void HungryMachine::checkDropWashMachine(Ref<Object> dropObj) {
    dropObj->setParent(dropPoint);
    dropObj->get<Sprite>()->masked = Masked::inside;
    dropObj->setLocalPosition({0, 0});
    scaleTo(dropObj, 0.3f, 0.3f);
    moveLocal(dropObj, {0, -2}, 1.5f).ease(Ease::backInOut).then([dropObj] { dropObj->destroy(); });
    get<Animator>()->play("gulp");
}

/// What finds every shelf full stays where it was let go.
void HungryMachine::checkDropFridge(Ref<Object> dropObj) {
    get<Animator>()->play("gulp");
    for (auto& slot : itemPlaces)
        if (slot->children().empty()) {
            dropObj->setParent(slot, false);
            dropObj->setLocalPosition({0, 0});
            return;
        }
}

// ---- What the mummy serves

void ServedThing::released() {
    if (isLetGo()) {
        dropObject = nullptr;
        auto isHungryForIt = [this](auto& machine) { return machine.TYPE == TYPE; };
        if (auto machine = firstUnder<HungryMachine>(isHungryForIt, {1, 1})) {
            accept();
            if (TYPE == ItemKind::KEY_CLOTH) {
                machine->checkDropWashMachine(this);
                play(game().moveSound);
            } else {
                machine->checkDropFridge(this);
                play(game().dropSound);
            }
            game().dropComplete();
        } else if (dropObject)
            dropObject->get<Animator>()->play("yuck");
    }
    Drag::released();
}

void ServedThing::arrivedHome() {
    play(game().boingSound);
    jump(this, homePlace, 1, 1, 0.5f).then([this] { Drag::arrivedHome(); });
}

// ---- The game

std::string SpookySortingGame::mistakeInScene() const {
    if (foods.size() < ofEachKind || clothes.empty()) return "six foods and something to wear are needed";
    return "";
}

void SpookySortingGame::started() {
    beginGame();
    shuffleList();
    objAnimator->setOn(false);
    run(skeletonHide());
}

void SpookySortingGame::shuffleList() {
    shuffle(clothes);
    shuffle(foods);
    for (size_t i = 0; i < ofEachKind; i++) {
        tempList.push_back(clothes[i % clothes.size()]);
        tempList.push_back(foods[i]);
    }
    shuffle(tempList);
}

Routine SpookySortingGame::skeletonHide() {
    co_await seconds(0.4f);
    objAnimator->setOn(true);
    play(skeletonOutOfFridgeSound, {.overlaps = true});
    startGame(0.3f);
}

void SpookySortingGame::startGame(float delay) {
    walkMummy(mummyServes, 1.6f, delay, [this] { setUpGame(); });
}

void SpookySortingGame::walkMummy(float to, float seconds, float delay, std::function<void()> arrived) {
    move(mummy, {to, mummy->position().y}, seconds)
        .after(delay)
        .onStart([this] {
            mummyAudioSource->isLooping = true;
            mummyAudioSource->play();
            mummyAnimator->raise("walk");
        })
        .then([this, arrived] {
            mummyAudioSource->stop();
            mummyAnimator->lower("walk");
            arrived();
        });
}

void SpookySortingGame::setUpGame() {
    const SortItem& next = tempList.at(dropCount);
    auto item = copy(dragObjTemplate, spawnPoint);
    auto drag = item->get<ServedThing>();
    drag->TYPE = next.type;
    item->get<Sprite>()->picture = next.sprite;
    madeItems.push_back(item);
    item->setLocalPosition({0, 0});
    item->setLocalScale(0);
    item->get<Collider>()->setOn(false);
    scaleTo(item, next.type == ItemKind::KEY_FOOD ? foodSize : clothSize, 0.35f).after(0.3f);
    moveLocal(item, {0, 0.6f}, 0.35f)
        .after(0.3f)
        .onStart([this] { play(tweakSound, {.overlaps = true}); })
        .then([this, item, drag] {
            item->get<Collider>()->setOn(true);
            drag->setDefaultPos();
            showHint(item, mouthFor(drag->TYPE));
        });
}

HelpingHand::Move SpookySortingGame::nextMove() {
    for (auto& thing : findAll<ServedThing>())
        if (!thing->isDropped && thing->get<Collider>()->isWorking()) return {thing, mouthFor(thing->TYPE)};
    return {};
}

void SpookySortingGame::dropComplete() {
    hideHint();
    dropCount++;
    bool isLast = dropCount == static_cast<int>(tempList.size());
    if (dropCount % perBatch) return setUpGame();
    if (!isLast) run(skeletonPeek());
    walkMummy(mummyAway, 1.4f, 0, [this, isLast] { isLast ? finalAnimation() : startGame(0); });
}

void SpookySortingGame::place(Ref<Object> point) {
    skeleton->setParent(point, false);
    skeleton->setLocalPosition({0, 0});
    skeleton->setLocalScale(1);
    skeleton->setLocalTurn(0);
}

Routine SpookySortingGame::skeletonPeek() {
    play(peekingSound);
    place(randomOf(skeletonHidingPoints));
    skeleton->show();
    skeletonAnimator->play("skeleton poke");
    co_await seconds(2);
    skeleton->hide();
}

// ---- How it ends

void SpookySortingGame::finalAnimation() {
    objAnimator->speed = skeletonAnimator->speed = endPace;
    run(randomInt(0, 2) ? tearsFillTheRoom() : washingIsTooMuch());
}

void SpookySortingGame::walkSkeleton(float delay, std::function<void()> arrived) {
    place(skeletonHidingPoints.at(0));
    skeleton->show();
    move(skeleton, skeletonOutPoint->position(), 1.5f)
        .after(delay)
        .onStart([this] { skeletonAnimator->play("skeleton_walk"); })
        .then([this, arrived] {
            place(skeletonOutPoint);
            arrived();
        });
}

/// The fridge eats everything by itself, and the skeleton cries until it can swim.
Routine SpookySortingGame::tearsFillTheRoom() {
    walkSkeleton(0, [this] {
        skeletonAnimator->play("skeleton cry 0");
        play(crySound, {.loops = true, .overlaps = true, .delay = 1});
        play(chewSound);
        objAnimator->play("fridge_chew");
        for (auto& item : madeItems)
            if (item) item->destroy();
        madeItems.clear();
    });
    co_await seconds(5.3f / endPace);
    play(waterSound);
    co_await move(water, {water->position().x, 0}, 2);
    hush(crySound);
    skeletonAnimator->play("swim");
    onGameEnd();
}

/// The washing machine bursts with clothes, and the skeleton finds a hat for itself.
Routine SpookySortingGame::washingIsTooMuch() {
    objAnimator->play("washing machine water out anim");
    play(washingMachineSound, {.overlaps = true});
    co_await seconds(5 / endPace);
    objAnimator->play("cloths throne out");
    play(washingMachineDoorSound);
    play(splashSound, {.overlaps = true, .delay = 1.7f / endPace});
    walkSkeleton(1.2f / endPace, [this] {
        skeletonAnimator->play("hat drop water");
        copyAt(objectTemplate("core/effects/splash"), skeleton->position() + Vec2{0, 3});
        play(skeletonPickHatSound);
    });
    co_await seconds(6.7f / endPace);
    onGameEnd();
}

void SpookySortingGame::stopAllSound() {
    if (!SoundManager::instance) return;
    for (auto& sound : {washingMachineSound, skeletonPickHatSound, crySound}) hush(sound);
}

}  // namespace spooky_sorting
