#include "games/learning/shape_sorting/shape_sorting.h"

#include <array>

#include "core/helpers/draw.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/animator.h"

namespace shape_sorting {

namespace {

constexpr int toysPerRound = 3;
constexpr float barPerRound = 0.33f;  ///< its star covers the last hundredth
constexpr float beltComesFrom = 24.75f;
constexpr float armHolds = 1.5f, outOfView = 10, truckLeavesTo = -22;
constexpr int intoTheBox = 100;           ///< down in the draw list, behind the front of a box
constexpr std::array toysInRow{4, 3, 2};  ///< on the truck, from below
constexpr Vec2 onTheTruck{0.8f, 0.7f};    ///< from one to the next
constexpr float loadedSize = 0.62f;
constexpr int inTheTruck = 404 - 235;  ///< up in the draw list, between its back and its front

}  // namespace

// ---- Boxes and toys

void ToyBox::expect(const Ref<Toy>& toy) {
    ownItem = toy;
    for (Object* former : shape->object().children()) former->destroy();
    shape->picture = toy->outline;
    shape->colour = toy->shape->colour;
}

void ToyBox::showInside(Ref<Sprite> toy) {
    auto inside = copyLooks(toy, shape);
    inside->setLocalScale(1);
    shiftOrder(inside, intoTheBox);
}

void BoxTap::answer() {
    play(AudioClip("boing-small"), {.overlaps = true});
    auto box = object().getAbove<ToyBox>();
    if (!motion::isAnyRunning(box)) punchScale(box, {0.07f, 0.07f}, 0.4f);
}

void ToyTickle::answer() {
    play(laugh, {.overlaps = true});
    object().getAbove<Animator>()->playAnew("giggle");
}

void Toy::settleHere() {
    shape->get<Collider>()->setOn(false);
    waitHere();
}

void Toy::placed(Ref<ToyBox> box) {
    box->dropComplete();
    run(fallInto(box));
}

Routine Toy::fallInto(Ref<ToyBox> box) {
    object().setParent(box);
    get<Animator>()->play("jump");
    co_await moveLocal(this, {0, 1.6f}, 0.3f);
    shiftOrder(this, -intoTheBox);
    scaleTo(this, object().localScale().x - 0.3f, 0.3f);
    co_await moveLocal(this, {0, -2}, 0.3f);
    box->showInside(shape);
    ShapeSortingGame::instance->dropComplete(this);
    hide();
}

// ---- The factory

void ShapeSortingGame::started() {
    beginGame();
    run(nextRound());
}

Routine ShapeSortingGame::nextRound() {
    belt->setLocalPosition({beltComesFrom, belt->localPosition().y});
    makeToys();
    co_await bringBoxes();

    play(beltSound, {.loops = true, .overlaps = true});
    for (auto& toy : chosenToys) toy->show();
    co_await moveLocal(belt, {0, belt->localPosition().y}, 1.8f).ease(Ease::quadOut);
    hush(beltSound);
    for (auto& box : boxes) box->dropCollider->setOn(true);
    for (auto& toy : chosenToys) toy->settleHere();
    for (auto& box : boxes)
        if (box->ownItem == chosenToys.back()) showHint(box->ownItem, box);
}

void ShapeSortingGame::makeToys() {
    chosenToys.clear();
    auto shapes = draw(static_cast<int>(toys.size()), toysPerRound);
    auto tints = draw(static_cast<int>(colours.size()), toysPerRound);
    for (int i = 0; i < toysPerRound; i++) {
        auto toy = copy(toys[shapes[i]], toyRow);
        toy->object().setLocalPosition({toyPlaces[i], toy->object().localPosition().y});
        toy->shape->colour = colours[tints[i]];
        chosenToys.push_back(toy);
    }
}

Routine ShapeSortingGame::bringBoxes() {
    auto owners = chosenToys;
    shuffle(owners);
    for (size_t i = 0; i < boxes.size(); i++) {
        auto box = boxes[i];
        box->expect(owners[i]);
        play(boxSound, {.overlaps = true});
        moveLocal(box, {box->object().localPosition().x, 0}, 0.3f).ease(Ease::linear);
        co_await seconds(0.25f);
    }
}

void ShapeSortingGame::dropComplete(Ref<Toy> toy) {
    play(toy->shapeName, {.overlaps = true});
    putOnTruck(toy);
    if (!countDrop(toysPerRound)) return;
    for (auto& one : boxes) one->dropCollider->setOn(false);
    number(barFill->fill, roundCount * barPerRound, 0.5f, [this](float share) { barFill->fill = share; });
    run(carryAway());
}

/// All that the child has sorted leaves on it, piled up.
void ShapeSortingGame::putOnTruck(Ref<Toy> toy) {
    int place = static_cast<int>(load->children().size()), row = 0;
    while (place >= toysInRow.at(row)) place -= toysInRow[row++];
    auto loaded = copyLooks(toy->shape, load);
    loaded->setLocalScale(loadedSize);
    loaded->setLocalPosition(Vec2{place - (toysInRow[row] - 1) / 2.f, static_cast<float>(row)} * onTheTruck);
    shiftOrder(loaded, inTheTruck);
}

/// One after another.
Routine ShapeSortingGame::carryAway() {
    for (auto& box : boxes) {
        play(armSound);
        co_await moveLocal(box->arm, {0, armHolds}, 0.6f);
        co_await moveLocal(box, {box->object().localPosition().x, outOfView}, 0.6f);
        box->arm->setLocalPosition({0, outOfView});
    }
    run(roundCount < gameRound ? nextRound() : callTruck());
}

Routine ShapeSortingGame::callTruck() {
    play(carSound, {.overlaps = true});
    truck->show();
    co_await move(truck, {0, truck->position().y}, 1.4f);
    gameOver({truck}, driveOff());
}

Routine ShapeSortingGame::driveOff() {
    play(carSound, {.overlaps = true});
    co_await move(truck, {truckLeavesTo, truck->position().y}, 3).ease(Ease::quadIn);
}

std::string ShapeSortingGame::mistakeInScene() const {
    if (boxes.size() != toysPerRound || toyPlaces.size() != toysPerRound) return "three toys go into three boxes";
    if (toys.size() < toysPerRound || colours.size() < toysPerRound) return "a round needs three shapes and three colours";
    return "";
}

}  // namespace shape_sorting
