#include "games/halloween/spooky_sorting/spooky_sorting.h"

#include "core/game_frame/meal.h"
#include "core/game_frame/touch_each.h"
#include "core/game_manager/game_manager.h"
#include "core/motion/journey.h"
#include "core/motion/zoom.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/figure.h"

namespace spooky_sorting {

namespace {
constexpr int ofEachKind = 6, perBatch = 4;
constexpr float foodSize = 0.7f, clothSize = 0.4f;
constexpr float mummyServes = -8.3f, mummyAway = -18, endPace = 1.5f;

SpookyObjectSortingSceneManager& game() { return *SpookyObjectSortingSceneManager::instance; }
Ref<Object> mouthFor(ItemKind type) {
    for (auto& machine : findAll<HungryMachine>())
        if (machine->TYPE == type) return machine->dropPoint;
    return nullptr;
}
bool isFood(const Ref<Object>& item) { return item && item->get<ServedThing>()->TYPE == ItemKind::KEY_FOOD; }
}  // namespace

// ---- Machines

void HungryMachine::checkDropWashMachine(Ref<Object> dropObj) {
    dropObj->setParent(dropPoint);
    dropObj->get<Sprite>()->masked = Masked::inside;
    dropObj->setLocalPosition({0, 0});
    scaleTo(dropObj, 0.3f, 0.3f);
    moveLocal(dropObj, {0, -2}, 1.5f).ease(Ease::backInOut).then([dropObj] { game().hangUp(dropObj); });
    get<Animator>()->play("gulp");
}

/// What finds every shelf full stays where it was let go.
void HungryMachine::checkDropFridge(Ref<Object> dropObj) {
    get<Animator>()->play("gulp");
    for (auto& slot : itemPos)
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
            if (around) around->destroy();
            if (TYPE == ItemKind::KEY_CLOTH) {
                machine->checkDropWashMachine(this);
                play(game().moveSound);
            } else {
                machine->checkDropFridge(this);
                play(game().dropSound);
            }
            game().dropComplete();
        } else if (dropObject) {
            dropObject->get<Animator>()->play("yuck");
            comeOutChanged();
        }
    }
    Drag::released();
}

/// The fridge gives clothes back in a block of ice, the washing machine food in a bubble.
void ServedThing::comeOutChanged() {
    constexpr float lasts = 2.2f;
    if (around) around->destroy();
    around = copyAt(TYPE == ItemKind::KEY_CLOTH ? game().iceBlock : game().foodBubble, position(), this);
    around->setLocalScale(1 / object().localScale().x);
    around->get<Sprite>()->order = get<Sprite>()->order + 1;
    after(lasts, [this, gone = around] {
        if (!gone) return;
        copyAt(objectTemplate("core/effects/pop"), position());
        gone->destroy();
    });
}

void ServedThing::arrivedHome() {
    play(game().boingSound);
    jump(this, defaultPosition, 1, 1, 0.5f).then([this] { Drag::arrivedHome(); });
}

// ---- The game

std::string SpookyObjectSortingSceneManager::mistakeInScene() const {
    if (foods.size() < ofEachKind || clothes.empty()) return "six foods and something to wear are needed";
    if (passengers.size() < 2 || trimmings.size() < 2) return "the mummy comes back twice, with somebody new each time";
    return "";
}

void SpookyObjectSortingSceneManager::started() {
    beginGame();
    shuffleList();
    objAnimator->setOn(false);
    run(skeletonHide());
}

void SpookyObjectSortingSceneManager::shuffleList() {
    shuffle(clothes);
    shuffle(foods);
    for (size_t i = 0; i < ofEachKind; i++) {
        tempList.push_back(clothes[i % clothes.size()]);
        tempList.push_back(foods[i]);
    }
    shuffle(tempList);
}

Routine SpookyObjectSortingSceneManager::skeletonHide() {
    co_await seconds(0.4f);
    objAnimator->setOn(true);
    play(skeletonOutOfFridgeSound, {.overlaps = true});
    startGame(0.3f);
}

void SpookyObjectSortingSceneManager::startGame(float delay) {
    walkMummy(mummyServes, 1.6f, delay, [this] { setUpGame(); });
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

void SpookyObjectSortingSceneManager::setUpGame() {
    const SortItem& next = tempList.at(dropCount);
    auto item = copy(dragObjPrefab, objSpawnPoint);
    auto drag = item->get<ServedThing>();
    drag->TYPE = next.type;
    item->get<Sprite>()->picture = next.sprite;
    instantiatedItemList.push_back(item);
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

HelpingHand::Move SpookyObjectSortingSceneManager::nextMove() {
    for (auto& thing : findAll<ServedThing>())
        if (!thing->isDropped && thing->get<Collider>()->isWorking()) return {thing, mouthFor(thing->TYPE)};
    return {};
}

void SpookyObjectSortingSceneManager::dropComplete() {
    hideHint();
    dropCount++;
    bool isLast = dropCount == static_cast<int>(tempList.size());
    if (dropCount % perBatch) return setUpGame();
    if (isLast) {
        walkMummy(mummyAway, 1.4f, 0, [] {});
        return finalAnimation();
    }
    run(skeletonPeek());
    walkMummy(mummyAway, 1.4f, 0, [this] {
        passengers.at(dropCount / perBatch - 1)->show();
        if (dropCount == perBatch) swapMachines();
        startGame(0);
    });
}

void SpookyObjectSortingSceneManager::hangUp(Ref<Object> cloth) {
    constexpr float onLine = 0.29f;
    auto peg = std::ranges::find_if(line, [](auto& one) { return one->children().empty(); });
    if (peg == line.end()) return cloth->destroy();
    cloth->setParent(*peg);
    cloth->get<Sprite>()->masked = Masked::always;
    cloth->get<Collider>()->setOn(false);
    copyAt(objectTemplate("core/effects/splash"), cloth->position() + Vec2{0, 2});
    play(tweakSound, {.overlaps = true});
    scaleTo(cloth, onLine, 0.7f);
    jump(cloth, (*peg)->position() - Vec2{0, 0.55f}, 1.5f, 1, 0.7f);
}

void SpookyObjectSortingSceneManager::place(Ref<Object> point) {
    skeleton->setParent(point, false);
    skeleton->setLocalPosition({0, 0});
    skeleton->setLocalScale(1);
    skeleton->setLocalTurn(0);
}

/// They hop to each other's place, so that the child has to look anew.
void SpookyObjectSortingSceneManager::swapMachines() {
    constexpr float hop = 0.5f;
    auto machines = findAll<HungryMachine>();
    for (int i : {0, 1}) {
        Vec2 place{machines[1 - i]->position().x, machines[i]->position().y};
        machines[i]->get<Animator>()->play("gulp");
        jump(machines[i], place, 1 + static_cast<float>(i), 1, hop);
    }
    play(boingSound, {.overlaps = true});
}

Routine SpookyObjectSortingSceneManager::skeletonPeek() {
    if (dropCount == 2 * perBatch) {  // its hiding places are where they were before
        swapMachines();
        co_await seconds(0.6f);
    }
    play(peekingSound);
    place(randomOf(skeletonHidingPoints));
    skeleton->show();
    skeletonAnimator->play("skeleton poke");
    trimmings.at(dropCount / perBatch - 1)->show();
    Journey::getAllOn(static_cast<float>(dropCount) / static_cast<float>(tempList.size()));
    co_await seconds(2);
    skeleton->hide();
}

// ---- How it ends

void SpookyObjectSortingSceneManager::finalAnimation() {
    objAnimator->speed = skeletonAnimator->speed = endPace;
    run(randomInt(0, 2) ? tearsFillTheRoom() : washingIsTooMuch());
}

void SpookyObjectSortingSceneManager::walkSkeleton(float delay, std::function<void()> arrived) {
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
Routine SpookyObjectSortingSceneManager::tearsFillTheRoom() {
    walkSkeleton(0, [this] {
        skeletonAnimator->play("skeleton cry 0");
        play(crySound, {.loops = true, .overlaps = true, .delay = 1});
        play(chewSound);
        objAnimator->play("fridge_chew");
        for (auto& item : instantiatedItemList)
            if (isFood(item)) item->hide();
    });
    constexpr int floods = 3;
    constexpr float onFloor = -2.8f, middle = 2;
    co_await seconds(1.6f);
    comeCloser(skeletonOutPoint->position() + Vec2{0, middle});
    water->setPosition({water->position().x, onFloor});
    co_await seconds(0.6f);
    for (int i = 1; i <= floods; i++) {  // with each touch it cries more
        co_await nextTouch(1.3f);
        play(waterSound, {.overlaps = true});
        copyAt(objectTemplate("core/effects/splash"), skeleton->position() + Vec2{0, 2.5f});
        co_await move(water, {water->position().x, onFloor * (1 - static_cast<float>(i) / floods)}, 0.6f).ease(Ease::backOut);
    }
    hush(crySound);
    skeletonAnimator->play("swim");
    objAnimator->play("full");
    co_await seconds(0.8f);
    stepBack();
    move(water, {water->position().x, -12}, 1.2f).ease(Ease::sineIn);
    co_await seconds(0.6f);
    run(onGameEnd());
}

void SpookyObjectSortingSceneManager::comeCloser(Vec2 face) {
    constexpr float closeUp = 3.3f;
    wholeRoom = gameCamera->position();
    wholeView = gameCamera->size;
    move(gameCamera, face, 0.7f).ease(Ease::sineInOut);
    zoomTo(gameCamera, closeUp, 0.7f).ease(Ease::sineInOut);
}

void SpookyObjectSortingSceneManager::stepBack() {
    move(gameCamera, wholeRoom, 0.6f).ease(Ease::sineInOut);
    zoomTo(gameCamera, wholeView, 0.6f).ease(Ease::sineInOut);
}

/// The washing machine fills the view, and with each touch it swells, until the clothes burst out. The skeleton finds a hat for
/// itself.
Routine SpookyObjectSortingSceneManager::washingIsTooMuch() {
    constexpr int touches = 5;
    constexpr float middle = 2.5f, swelling = 0.07f;
    auto washer = mouthFor(ItemKind::KEY_CLOTH)->getAbove<HungryMachine>();
    Vec2 face = washer->position() + Vec2{0, middle};
    comeCloser(face);
    objAnimator->play("washing machine water out anim");
    play(washingMachineSound, {.overlaps = true});
    for (int i = 1; i <= touches; i++) {
        co_await nextTouch(1.4f);
        play(moveSound, {.overlaps = true});
        copyAt(objectTemplate("core/effects/splash"), face);
        scaleTo(washer, 1 + swelling * static_cast<float>(i), 0.25f).ease(Ease::backOut);
        co_await seconds(0.25f);
    }
    objAnimator->play("cloths throne out");
    play(washingMachineDoorSound);
    play(splashSound, {.overlaps = true});
    scaleTo(washer, 1, 0.4f).ease(Ease::backOut);
    stepBack();
    walkSkeleton(0.4f, [this] {
        skeletonAnimator->play("hat drop water");
        copyAt(objectTemplate("core/effects/splash"), skeleton->position() + Vec2{0, 3});
        play(skeletonPickHatSound);
    });
    co_await seconds(2.8f);
    run(onGameEnd());
}

/// Who stayed to the end is hungry, and has nothing to wear.
Routine SpookyObjectSortingSceneManager::onGameEnd() {
    constexpr float coming = 0.9f, larger = 1.45f;
    for (auto& sign : signs) sign->hide();
    for (auto& thing : laidAside) thing->hide();
    layTable();
    mummy->setPosition({mummyAway, mummy->position().y});
    std::vector<Ref<Object>> comers{mummy, skeleton, eaters.back()->parent()};
    for (size_t i = 0; i < comers.size(); i++) {
        auto& figure = eaters.at(i);
        scaleTo(figure, figure->localScale().y * larger * banquet->localScale().x, coming);
        jump(comers[i], comers[i]->position() + seats.at(i)->position() - figure->position(), 1.5f, 2, coming);
        co_await seconds(0.15f);
    }
    play(boingSound, {.overlaps = true});
    co_await seconds(coming);
    run(dressUp());
}

/// As long as there is room beside the fridge. The washing machine has done its work.
void SpookyObjectSortingSceneManager::layTable() {
    constexpr float toFridge = 2, side = 2.1f, top = -2.6f, time = 0.8f, usual = 11.4f, largest = 1.15f;
    Rect view = gameCamera->view();
    auto machine = [](ItemKind type) { return mouthFor(type)->getAbove<HungryMachine>(); };
    auto fridge = machine(ItemKind::KEY_FOOD), washer = machine(ItemKind::KEY_CLOTH);
    move(fridge, {view.max.x - toFridge, fridge->position().y}, time).ease(Ease::sineInOut);
    jump(washer, {view.min.x - toFridge - side, washer->position().y}, 1, 3, time);
    float right = view.max.x - toFridge - side, middle = (view.min.x + right) / 2;
    banquet->setLocalScale(std::min(largest, (right - view.min.x) / usual));
    banquet->setPosition({middle, top});
    auto washing = line.front()->parent()->parent();
    constexpr float now = -3.95f;  // the middle of the line, which comes over the smallest head
    moveBy(washing, {seats.back()->position().x - now, 0}, time);
    copyAt(objectTemplate("core/effects/puff"), banquet->position());
    circleMaskForGameEndTransition->setPosition(banquet->position() + Vec2{0, 1.5f});
}

Ref<Object> SpookyObjectSortingSceneManager::wearerOf(const Ref<Object>& cloth) const {
    auto wearer = std::ranges::find(wearers, cloth->get<Sprite>()->picture, &Wearer::cloth);
    return wearer == wearers.end() ? nullptr : wearer->on;
}

/// What the child has washed waits on the line. At a touch it flies to whoever it fits.
Routine SpookyObjectSortingSceneManager::dressUp() {
    constexpr Vec2 touched{6, 6};
    std::vector<Ref<Object>> clean;
    for (auto& peg : line) {
        if (peg->children().empty()) continue;
        Ref<Object> cloth = peg->children().front();
        if (!wearerOf(cloth)) continue;
        cloth->get<Box>()->size = touched;
        shakeTurn(cloth, 12, 0.8f);
        clean.push_back(cloth);
    }
    auto dressing = run(get<TouchEach>()->go(clean, [this](Ref<Object> cloth) { wear(cloth); }));
    co_await dressing;
    co_await seconds(0.5f);
    moveBy(line.front()->parent()->parent(), {0, 6}, 0.8f).ease(Ease::backIn);  // the rest can dry elsewhere
    co_await run(eatUp());
    for (auto& eater : eaters) eater->get<Animator>()->play("happy");
    gameOver();
}

void SpookyObjectSortingSceneManager::wear(Ref<Object> cloth) {
    auto wearer = std::ranges::find(wearers, cloth->get<Sprite>()->picture, &Wearer::cloth);
    cloth->setParent(wearer->on);
    motion::stopAll(cloth);
    cloth->setLocalTurn(0);
    scaleTo(cloth, wearer->size, 0.6f);
    moveLocal(cloth, {0, 0}, 0.6f).ease(Ease::backIn).then([this, cloth] {
        play(tweakSound, {.overlaps = true});
        copyAt(objectTemplate("core/effects/success"), cloth->position());
    });
}

/// The child hands out what the fridge has kept cool.
Routine SpookyObjectSortingSceneManager::eatUp() {
    constexpr int inFront = 500;
    mouthFor(ItemKind::KEY_FOOD)->getAbove<HungryMachine>()->get<Animator>()->play("gulp");
    if (skeletonAnimator->state() == "swim") skeletonAnimator->play("idle");
    for (auto& eater : eaters)
        if (auto animator = eater->get<Animator>(); animator->knows("hungry")) animator->play("hungry");
    std::vector<Ref<Object>> foods;
    for (auto& food : instantiatedItemList) {
        if (!isFood(food)) continue;
        food->show();
        shiftOrder(food, inFront);
        punchScale(food, {0.2f, 0.2f}, 0.5f);
        play(tweakSound, {.overlaps = true});
        foods.push_back(food);
        co_await seconds(0.1f);
    }
    auto eating = run(get<Meal>()->share(foods, eaters));
    co_await eating;
}

void SpookyObjectSortingSceneManager::stopAllSound() {
    if (!SoundManager::instance) return;
    for (auto& sound : {washingMachineSound, skeletonPickHatSound, crySound}) hush(sound);
}

}  // namespace spooky_sorting
