#include "games/halloween/spooky_sorting/spooky_sorting.h"

#include "core/game_manager/game_manager.h"
#include "core/sound_manager/sound_manager.h"

namespace spooky_sorting {

namespace {
constexpr int ofEachKind = 6, perBatch = 4;
constexpr float foodSize = 0.8f, clothSize = 0.46f;
constexpr float mummyServes = -8.3f, mummyAway = -18, endPace = 1.5f, besideBasket = 0;

SpookySortingGame& game() { return *SpookySortingGame::instance; }
Ref<Object> mouthFor(ItemKind kind) {
    for (auto& machine : findAll<HungryMachine>())
        if (machine->kind == kind) return machine->mouth;
    return nullptr;
}
}  // namespace

// ---- Machines

void HungryMachine::wash(Ref<Object> thing) {
    thing->setParent(mouth);
    thing->get<Sprite>()->masked = Masked::inside;
    thing->setLocalPosition({0, 0});
    scaleTo(thing, 0.3f, 0.3f);
    moveLocal(thing, {0, -2}, 1.5f).ease(Ease::backInOut).then([thing] { thing->destroy(); });
    get<Animator>()->play("gulp");
}

/// What finds every shelf full stays where it was let go.
void HungryMachine::store(Ref<Object> thing) {
    get<Animator>()->play("gulp");
    for (auto& slot : shelves)
        if (slot->children().empty()) {
            thing->setParent(slot, false);
            thing->setLocalPosition({0, 0});
            return;
        }
}

// ---- What the mummy serves

void ServedThing::released() {
    if (isLetGo()) {
        auto isHungryForIt = [this](auto& machine) { return machine.kind == kind; };
        if (auto machine = firstUnder<HungryMachine>(isHungryForIt, {1, 1})) {
            accept();
            if (kind == ItemKind::cloth) {
                machine->wash(this);
                play(game().moveSound);
            } else {
                machine->store(this);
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
    setCollider(true);
    hopping = jump(this, homePlace, 1, 1, 0.5f).then([this] { Drag::arrivedHome(); });
}

// ---- The game

std::string SpookySortingGame::mistakeInScene() const {
    if (foods.size() < ofEachKind || clothes.empty()) return "six foods and something to wear are needed";
    return "";
}

void SpookySortingGame::started() {
    beginGame();
    chooseMenu();
    machines->setOn(false);
    run(opening());
}

void SpookySortingGame::chooseMenu() {
    shuffle(clothes);
    shuffle(foods);
    for (size_t i = 0; i < ofEachKind; i++) {
        menu.push_back(clothes[i % clothes.size()]);
        menu.push_back(foods[i]);
    }
    shuffle(menu);
}

Routine SpookySortingGame::opening() {
    co_await seconds(0.4f);
    machines->setOn(true);
    play(fridgeSound, {.overlaps = true});
    mummyComes(0.3f);
}

void SpookySortingGame::mummyComes(float delay) {
    walkMummy(mummyServes, 1.6f, delay, [this] { serveNext(); });
}

void SpookySortingGame::walkMummy(float to, float seconds, float delay, std::function<void()> arrived) {
    move(mummy, {to, mummy->position().y}, seconds)
        .after(delay)
        .onStart([this] {
            steps->isLooping = true;
            steps->play();
            mummyFigure->raise("walk");
        })
        .then([this, arrived] {
            steps->stop();
            mummyFigure->lower("walk");
            arrived();
        });
}

void SpookySortingGame::serveNext() {
    const SortItem& next = menu.at(dropCount);
    auto item = copy(thingTemplate, trolley);
    auto drag = item->get<ServedThing>();
    drag->kind = next.kind;
    item->get<Sprite>()->picture = next.picture;
    servedThings.push_back(item);
    item->setLocalPosition({0, 0});
    item->setLocalScale(0);
    item->get<Collider>()->setOn(false);
    scaleTo(item, next.kind == ItemKind::food ? foodSize : clothSize, 0.35f).after(0.3f);
    moveLocal(item, {0, 0.6f}, 0.35f)
        .after(0.3f)
        .onStart([this] { play(servedSound, {.overlaps = true}); })
        .then([this, item, drag] {
            item->get<Collider>()->setOn(true);
            drag->settleHere();
            showHint(item, mouthFor(drag->kind));
        });
}

HelpingHand::Move SpookySortingGame::nextMove() {
    for (auto& thing : findAll<ServedThing>())
        if (!thing->isDropped && thing->get<Collider>()->isWorking()) return {thing, mouthFor(thing->kind)};
    return {};
}

void SpookySortingGame::dropComplete() {
    hideHint();
    dropCount++;
    bool isLast = dropCount == static_cast<int>(menu.size());
    if (dropCount % perBatch) return serveNext();
    if (isLast) {
        walkMummy(mummyAway, 1.4f, 0, [] {});
        after(0.7f, &SpookySortingGame::bigEnd);  // by then it is out of the picture
        return;
    }
    walkMummy(mummyAway, 1.4f, 0, [this] { run(skeletonPeek()); });
}

void SpookySortingGame::place(Ref<Object> point) {
    skeleton->setParent(point, false);
    skeleton->setLocalPosition({0, 0});
    skeleton->setLocalScale(1);
    skeleton->setLocalTurn(0);
}

/// Only while the mummy is away does it dare to.
Routine SpookySortingGame::skeletonPeek() {
    play(peekingSound);
    place(randomOf(hidingPlaces));
    skeleton->show();
    skeletonFigure->play("peek");
    constexpr float ducks = 1.5f;
    co_await seconds(ducks);
    skeletonFigure->playFrom("peek", ducks);  // also when it was tickled meanwhile
    skeleton->get<Collider>()->setOn(false);
    co_await seconds(0.5f);
    skeleton->hide();
    skeleton->get<Collider>()->setOn(true);
    mummyComes(0);
}

// ---- How it ends

void SpookySortingGame::bigEnd() {
    machines->speed = skeletonFigure->speed = endPace;
    run(randomInt(0, 2) ? tearsFillTheRoom() : washingIsTooMuch());
}

/// It looks out of the laundry basket, hops out and walks to the middle of the kitchen.
Routine SpookySortingGame::skeletonComesOut(float looking) {
    place(hidingPlaces.at(0));
    skeleton->show();
    co_await seconds(looking);
    skeleton->setParent(endPlace);
    skeletonFigure->play("walk");
    scaleTo(skeleton, 1, 0.5f);
    co_await jump(skeleton, {besideBasket, endPlace->position().y}, 1.2f, 1, 0.5f).ease(Ease::linear);
    co_await move(skeleton, endPlace->position(), 1).ease(Ease::linear);
}

/// The fridge eats everything by itself, and the skeleton cries until it can swim.
Routine SpookySortingGame::tearsFillTheRoom() {
    co_await skeletonComesOut(0.2f);
    skeletonFigure->play("cry");
    play(crySound, {.loops = true, .overlaps = true, .delay = 0.3f});
    play(chewSound);
    machines->play("chew");
    for (auto& item : servedThings)
        if (item) item->destroy();
    servedThings.clear();
    co_await seconds(1.4f);
    play(waterSound);
    move(water, {water->position().x, 0}, 2);
    co_await seconds(1.2f);  // then it is deep enough
    hush(crySound);
    skeletonFigure->play("swim");
    constexpr float afloat = 1.1f;
    endCircle->setPosition(endCircle->position() + Vec2{0, afloat});
    gameOver();
}

/// The washing machine bursts with clothes, and the skeleton finds a hat for itself.
Routine SpookySortingGame::washingIsTooMuch() {
    machines->speed = 2;
    machines->play("foam");
    play(washerSound, {.overlaps = true});
    co_await seconds(machines->length() / machines->speed);
    machines->speed = endPace;
    machines->play("burst");
    play(washerDoorSound);
    play(splashSound, {.overlaps = true, .delay = 1.7f / endPace});
    co_await skeletonComesOut(0.8f);
    skeletonFigure->play("hat");
    copyAt(objectTemplate("core/effects/splash"), skeleton->position() + Vec2{0, 3});
    play(hatSound);
    gameOver();
}

void SpookySortingGame::fallSilent() {
    if (!SoundManager::instance) return;
    for (auto& sound : {washerSound, hatSound, crySound}) hush(sound);
}

}  // namespace spooky_sorting
