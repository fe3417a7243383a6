#include "games/halloween/spooky_sorting/spooky_sorting.h"

#include "core/sound_manager/sound_manager.h"
#include "engine/figure.h"

namespace spooky_sorting {

namespace {
constexpr int ofEachKind = 6, perBatch = 4;
constexpr float mummyServes = -8.3f, mummyAway = -18, besideBasket = 0;

SpookySortingGame& game() { return *SpookySortingGame::instance; }
/// Who walks somewhere looks there.
void turnTowards(Ref<Object> figure, float x) {
    Vec2 size = figure->localScale();
    figure->setLocalScale({std::copysign(size.x, x - figure->position().x), size.y});
}
}  // namespace

// ---- Machines

void HungryMachine::swallow(Ref<Object> thing) {
    get<Animator>()->play("gulp");
    play(sound);
    kind == ItemKind::cloth ? wash(thing) : store(thing);
}

void HungryMachine::wash(Ref<Object> thing) {
    thing->setParent(mouth);
    thing->get<Sprite>()->masked = Masked::inside;
    thing->setLocalPosition({0, 0});
    scaleTo(thing, 0.65f, 0.3f);
    moveLocal(thing, {0, -2}, 1.5f).ease(Ease::backInOut).then([thing] { thing->destroy(); });
}

/// What finds every shelf full stays where it was let go.
void HungryMachine::store(Ref<Object> thing) {
    for (auto& slot : shelves)
        if (slot->children().empty()) {
            thing->setParent(slot, false);
            thing->setLocalPosition({0, 0});
            return;
        }
}

// ---- What the mummy serves

Ref<Object> ServedThing::ownPlace() const { return Belonging::ownPlace()->get<HungryMachine>()->mouth; }

void ServedThing::placed(Ref<HungryMachine> machine) {
    machine->swallow(this);
    game().dropComplete();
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
    Drag::onRefused.listen(this, [](Ref<Object> thing) {
        if (auto machine = thing->get<ServedThing>()->dropObject) machine->get<Animator>()->play("yuck");
    });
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

/// The mummy is heard, and somebody in the fridge hides before it comes.
Routine SpookySortingGame::opening() {
    co_await seconds(0.4f);
    steps->play();
    machines->setOn(true);
    play(fridgeSound, {.overlaps = true});
    co_await seconds(machines->length());
    co_await mummyComes();
}

Routine SpookySortingGame::mummyComes() {
    co_await walkMummy(mummyServes, Ease::quadOut);
    co_await serveNext();
}

Routine SpookySortingGame::walkMummy(float to, Ease pace) {
    turnTowards(mummyFigure, to);
    steps->play();
    mummyFigure->raise("walk");
    co_await move(mummy, {to, mummy->position().y}, 2).ease(pace);
    steps->stop();
    mummyFigure->lower("walk");
}

Routine SpookySortingGame::serveNext() {
    const SortItem& next = menu.at(dropCount);
    served = copy(thingTemplate, trolley);
    served->kind = next.kind;
    served->get<Sprite>()->picture = next.picture;
    co_await seconds(0.3f);
    play(servedSound, {.overlaps = true});
    scaleTo(served, 1, 0.35f);
    co_await moveLocal(served, {0, 0.6f}, 0.35f);
    served->waitHere();
    showNextMove();
}

/// Already while it is being served.
HelpingHand::Move SpookySortingGame::nextMove() {
    if (!served || served->isDropped) return {};
    return {served, served->ownPlace()};
}

void SpookySortingGame::dropComplete() {
    dropCount++;
    run(dropCount % perBatch ? serveNext() : endBatch());
}

Routine SpookySortingGame::endBatch() {
    co_await walkMummy(mummyAway, Ease::quadIn);
    if (dropCount == static_cast<int>(menu.size())) co_return co_await bigEnd();
    co_await skeletonPeek();
    co_await mummyComes();
}

void SpookySortingGame::lookOutOf(Ref<Object> hidingPlace) {
    skeleton->setParent(hidingPlace, false);
    skeleton->setLocalPosition({0, 0});
    skeleton->show();
    skeletonFigure->play("peek");
}

/// Only while the mummy is away does it dare to.
Routine SpookySortingGame::skeletonPeek() {
    play(peekingSound);
    lookOutOf(randomOf(hidingPlaces));
    constexpr float ducks = 1.5f;
    co_await seconds(ducks);
    skeletonFigure->playFrom("peek", ducks);  // also when it was tickled meanwhile
    skeleton->get<Collider>()->setOn(false);
    co_await seconds(0.5f);
    skeleton->hide();
    skeleton->get<Collider>()->setOn(true);
}

// ---- How it ends

Routine SpookySortingGame::bigEnd() { return randomInt(0, 2) ? tearsFillTheRoom() : washingIsTooMuch(); }

/// It looks out of the laundry basket, hops out and walks to the middle of the kitchen.
Routine SpookySortingGame::skeletonComesOut() {
    lookOutOf(hidingPlaces.at(0));
    co_await seconds(0.8f);
    skeleton->setParent(endPlace);
    skeletonFigure->play("hurry");
    turnTowards(skeleton, besideBasket);
    scaleTo(skeleton, {-1, 1}, 0.5f);
    co_await jump(skeleton, {besideBasket, endPlace->position().y}, 1.2f, 1, 0.5f).ease(Ease::linear);
    co_await move(skeleton, endPlace->position(), 1).ease(Ease::linear);
    skeleton->setLocalScale(1);
}

/// The fridge eats everything by itself, and the skeleton cries until it can swim.
Routine SpookySortingGame::tearsFillTheRoom() {
    co_await skeletonComesOut();
    skeletonFigure->play("cry");
    play(crySound, {.loops = true, .overlaps = true, .delay = 0.3f});
    play(chewSound);
    machines->play("chew");
    co_await seconds(0.2f);  // then its door is shut
    for (auto& food : findAll<ServedThing>()) food->object().destroy();
    co_await seconds(1.2f);
    play(waterSound);
    move(water, {water->position().x, 0}, 2);
    co_await seconds(1.2f);  // then it is deep enough
    hush(crySound);
    skeletonFigure->play("swim");
    moveBy(skeleton, {0, 0.9f}, 0.3f);
    gameOver();
}

/// The washing machine bursts with clothes, and the skeleton finds a hat for itself.
Routine SpookySortingGame::washingIsTooMuch() {
    machines->play("foam");
    play(washerSound, {.overlaps = true});
    co_await seconds(machines->length());
    machines->play("burst");
    play(washerDoorSound);
    co_await skeletonComesOut();
    copyAt(objectTemplate("core/effects/splash"), skeleton->position() + Vec2{0, 3});
    skeletonFigure->get<Figure>()->clothe("hat", Picture("tophat/hat"));
    skeletonFigure->play("hat");
    play(hatSound);
    gameOver();
}

}  // namespace spooky_sorting
