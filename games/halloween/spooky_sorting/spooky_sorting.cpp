#include "games/halloween/spooky_sorting/spooky_sorting.h"

#include "core/game_manager/game_manager.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/log.h"

namespace spooky_sorting {

namespace {
constexpr int ofEachKind = 6, perBatch = 4;
constexpr float foodSize = 0.7f, clothSize = 0.4f;
constexpr float mummyServes = -8.3f, mummyAway = -18;

SpookyObjectSortingSceneManager& game() { return *SpookyObjectSortingSceneManager::instance; }
Ref<Object> mouthFor(TYPE_KEY type) {
    for (auto& machine : findAll<SpookyObjectSortingMachine>())
        if (machine->TYPE == type) return machine->dropPoint;
    return nullptr;
}
}  // namespace

// ---- Machines

void SpookyObjectSortingMachine::CheckDropWashMachine(Ref<Object> dropObj) {
    dropObj->setParent(dropPoint);
    dropObj->get<Sprite>()->masked = Masked::inside;
    dropObj->setLocalPosition({0, 0});
    scaleTo(dropObj, 0.3f, 0.3f);
    moveLocal(dropObj, {0, -2}, 1.5f).ease(Ease::backInOut).then([dropObj] { dropObj->destroy(); });
    get<Animator>()->play("gulp");
}

/// What finds every shelf full stays where it was let go.
void SpookyObjectSortingMachine::CheckDropFridge(Ref<Object> dropObj) {
    get<Animator>()->play("gulp");
    for (auto& slot : itemPos)
        if (slot->children().empty()) {
            dropObj->setParent(slot, false);
            dropObj->setLocalPosition({0, 0});
            return;
        }
}

// ---- What the mummy serves

void SpookyObjectSortingDrag::released() {
    if (isLetGo()) {
        dropObject = nullptr;
        auto isHungryForIt = [this](auto& machine) { return machine.TYPE == TYPE; };
        if (auto machine = firstUnder<SpookyObjectSortingMachine>(isHungryForIt, {1, 1})) {
            accept();
            if (TYPE == TYPE_KEY::KEY_CLOTH) {
                machine->CheckDropWashMachine(this);
                play(game().moveSound);
            } else {
                machine->CheckDropFridge(this);
                play(game().dropSound);
            }
            game().DropComplete();
        } else if (dropObject)
            dropObject->get<Animator>()->play("yuck");
    }
    Drag::released();
}

void SpookyObjectSortingDrag::arrivedHome() {
    play(game().boingSound);
    jump(this, defaultPosition, 1, 1, 0.5f).then([this] { Drag::arrivedHome(); });
}

// ---- The game

std::string SpookyObjectSortingSceneManager::mistakeInScene() const {
    if (foods.size() < ofEachKind || clothes.empty()) return "six foods and something to wear are needed";
    return "";
}

void SpookyObjectSortingSceneManager::started() {
    beginGame();
    ShuffleList();
    objAnimator->setOn(false);
    run(SkeleHide());
}

void SpookyObjectSortingSceneManager::ShuffleList() {
    shuffle(clothes);
    shuffle(foods);
    for (size_t i = 0; i < ofEachKind; i++) {
        tempList.push_back(clothes[i % clothes.size()]);
        tempList.push_back(foods[i]);
    }
    shuffle(tempList);
}

Routine SpookyObjectSortingSceneManager::SkeleHide() {
    co_await seconds(1);
    mummyAudioSource->play();
    co_await seconds(1);
    objAnimator->setOn(true);
    play(skeleOutOfFridgeSound, {.overlaps = true});
    StartGame(3);
}

void SpookyObjectSortingSceneManager::StartGame(float delay) {
    walkMummy(mummyServes, 3, delay, [this] { SetUpGame(); });
}

void SpookyObjectSortingSceneManager::walkMummy(float to, float seconds, float delay, std::function<void()> arrived) {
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

void SpookyObjectSortingSceneManager::SetUpGame() {
    const SortItem& next = tempList.at(dropCount);
    auto item = copy(dragObjPrefab, objSpawnPoint);
    auto drag = item->get<SpookyObjectSortingDrag>();
    drag->TYPE = next.type;
    item->get<Sprite>()->picture = next.sprite;
    instantiatedItemList.push_back(item);
    item->setLocalPosition({0, 0});
    item->setLocalScale(0);
    item->get<Collider>()->setOn(false);
    scaleTo(item, next.type == TYPE_KEY::KEY_FOOD ? foodSize : clothSize, 0.5f).after(1);
    moveLocal(item, {0, 0.6f}, 0.5f).after(1).onStart([this] { play(tweekSound, {.overlaps = true}); }).then([this, item, drag] {
        item->get<Collider>()->setOn(true);
        drag->SetDefaultPos();
        showHint(item, mouthFor(drag->TYPE));
    });
}

void SpookyObjectSortingSceneManager::DropComplete() {
    hideHint();
    dropCount++;
    bool isLast = dropCount == static_cast<int>(tempList.size());
    if (dropCount % perBatch) return SetUpGame();
    walkMummy(mummyAway, 5, 0, [this, isLast] {
        if (!isLast) {
            run(SkeletonPeek());
            return;
        }
        log("GameOver - Time for Action");
        FinalAnimation();
    });
}

void SpookyObjectSortingSceneManager::place(Ref<Object> point) {
    skele->setParent(point, false);
    skele->setLocalPosition({0, 0});
    skele->setLocalScale(1);
    skele->setLocalTurn(0);
}

Routine SpookyObjectSortingSceneManager::SkeletonPeek() {
    play(peekingSound);
    log("POKE ANIMATION");
    place(randomOf(skeleHidingPoints));
    skele->show();
    skeleAnimator->play("skeleton poke");
    co_await realSeconds(2);
    log("START AGAIN");
    skele->hide();
    StartGame(0);
}

// ---- How it ends

void SpookyObjectSortingSceneManager::FinalAnimation() { run(randomInt(0, 2) ? tearsFillTheRoom() : washingIsTooMuch()); }

void SpookyObjectSortingSceneManager::walkSkeleton(float delay, std::function<void()> arrived) {
    place(skeleHidingPoints.at(0));
    skele->show();
    move(skele, skeleOutPoint->position(), 1.5f)
        .after(delay)
        .onStart([this] { skeleAnimator->play("skeleton_walk"); })
        .then([this, arrived] {
            place(skeleOutPoint);
            arrived();
        });
}

/// The fridge eats everything by itself, and the skeleton cries until it can swim.
Routine SpookyObjectSortingSceneManager::tearsFillTheRoom() {
    walkSkeleton(0, [this] {
        skeleAnimator->play("skeleton cry 0");
        play(crySound, {.loops = true, .overlaps = true, .delay = 1});
        play(chewSound);
        objAnimator->play("fridge_chew");
        for (auto& item : instantiatedItemList)
            if (item) item->destroy();
        instantiatedItemList.clear();
    });
    co_await realSeconds(5.3f);
    log("WATER MOVING UP!!");
    play(waterSound);
    co_await move(water, {water->position().x, 0}, 2);
    hush(crySound);
    skeleAnimator->play("swim");
    OnGameEnd();
}

/// The washing machine bursts with clothes, and the skeleton finds a hat for itself.
Routine SpookyObjectSortingSceneManager::washingIsTooMuch() {
    objAnimator->play("washing machine water out anim");
    play(washingMachineSound, {.overlaps = true});
    co_await realSeconds(5);
    objAnimator->play("cloths throne out");
    play(washingMachineDoorSound);
    play(splashSound, {.overlaps = true, .delay = 1.7f});
    walkSkeleton(1.2f, [this] {
        skeleAnimator->play("hat drop water");
        copyAt(objectTemplate("core/effects/splash"), skele->position() + Vec2{0, 3});
        play(skelePickhatSound);
    });
    co_await realSeconds(6.7f);
    OnGameEnd();
}

void SpookyObjectSortingSceneManager::StopAllSound() {
    if (!SoundManager::instance) return;
    for (auto& sound : {washingMachineSound, skelePickhatSound, crySound}) hush(sound);
}

}  // namespace spooky_sorting
