#include "games/learning/shape_sorting/shape_sorting.h"

#include <array>

#include "core/drag/joins_in.h"
#include "core/drag/onlooker.h"
#include "core/game_frame/touch_each.h"
#include "core/helpers/draw.h"
#include "core/motion/journey.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/animator.h"
#include "engine/camera.h"

namespace shape_sorting {

namespace {

constexpr int toysPerRound = 3;
constexpr float beltComesFrom = 24.75f;
constexpr float armHolds = 1.5f, outOfView = 10;
constexpr int intoTheBox = 100;                       ///< down in the draw list, behind the front of a box
constexpr float aboveView = 11, besideTruck = -3.7f;  ///< where the giant waits
constexpr std::array toysInRow{2, 1};                 ///< on the truck, from below
constexpr Vec2 onTheTruck{1.25f, 1};                  ///< from one to the next
constexpr float loadedSize = 0.85f;
constexpr int inFront = 300, inFrontOfTruck = 510;
constexpr int inTheTruck = 404 - 235;  ///< in the draw list

}  // namespace

// ---- Boxes and toys

void ToyBox::expect(Ref<Drag> toy, const Picture& outline, Colour colour) {
    dragItemRef = toy;
    for (Object* former : shapeImage->object().children()) former->destroy();
    shapeImage->picture = outline;
    shapeImage->colour = colour;
}

void ToyBox::showInside(Ref<Sprite> shape) {
    auto inside = copyLooks(shape, shapeImage);
    inside->setLocalScale(1);
    shiftOrder(inside, intoTheBox);
}

void ToyTickle::answer() {
    play(laugh, {.overlaps = true});
    object().getAbove<Animator>()->play("giggle");
}

void Toy::setDefaultPos() {
    shapeImage->get<Collider>()->setOn(false);
    defaultPosition = position();
    setCollider(true);
}

void Toy::released() {
    if (isLetGo())
        if (auto box = firstUnder<ToyBox>([this](auto& one) { return one.dragItemRef == this; })) {
            accept();
            box->dropComplete();
            run(fallInto(box));
        }
    Drag::released();
}

Routine Toy::fallInto(Ref<ToyBox> box) {
    object().setParent(box);
    get<Animator>()->play("jump");
    co_await moveLocal(this, {0, 2}, 0.3f);
    shiftOrder(this, -intoTheBox);
    scaleTo(this, object().localScale().x - 0.3f, 0.3f);
    co_await moveLocal(this, {0, -2}, 0.3f);
    box->showInside(shapeImage);
    SceneManagerShapeSorting::instance->dropComplete(this);
    hide();
}

void Limb::wake() {
    isAwake = true;
    float side = object().localScale().x < 0 ? -1.f : 1.f;
    turnTo(this, side * rest, 0.35f).ease(Ease::backOut).then([this, side] {
        turnTo(this, side * (rest + swing), 0.5f).ease(Ease::sineInOut).loops(0, Loop::backAndForth);
    });
}

void Limb::answer() {
    if (!isAwake) return;
    play(laugh, {.overlaps = true});
    punchScale(this, {0.2f, 0.2f}, 0.5f);
}

// ---- The factory

void SceneManagerShapeSorting::started() {
    beginGame();
    run(resetGame());
}

/// Here he stands, and has nothing yet.
Routine SceneManagerShapeSorting::showGiant() {
    punchScale(giant, {0.03f, 0.05f}, 0.8f);
    co_await seconds(1);
    move(giant, {besideTruck, giant->position().y + aboveView}, 0.6f).ease(Ease::quadIn);
}

Routine SceneManagerShapeSorting::resetGame() {
    selectedColour.clear();
    allSelectedToys.clear();
    movingBelt->setLocalPosition({beltComesFrom, movingBelt->localPosition().y});
    makeToys();
    selectedShapesIndexForBox = selectedShapesIndex;
    shuffle(selectedShapesIndexForBox);
    if (roundCount == 0) co_await run(showGiant());
    run(bringBoxes());

    play(conveyerSound, {.loops = true, .overlaps = true});
    for (auto& toy : allSelectedToys) toy->show();
    co_await moveLocal(movingBelt, {0, movingBelt->localPosition().y}, roundCount ? 1.3f : 1.8f).ease(Ease::quadOut);
    hush(conveyerSound);
    for (auto& box : allBoxes) box->dropCollider->setOn(true);
    for (auto& toy : allSelectedToys) toy->setDefaultPos();
    for (auto& box : allBoxes)
        if (box->dragItemRef == allSelectedToys.back()) showHint(box->dragItemRef, box);
}

HelpingHand::Move SceneManagerShapeSorting::nextMove() {
    for (auto& box : allBoxes)
        if (auto toy = box->dragItemRef; toy && !toy->isDropped && toy->get<Collider>()->isWorking()) return {toy, box};
    auto& waiting = get<TouchEach>()->waiting();
    return {waiting.empty() ? nullptr : waiting.front()};
}

void SceneManagerShapeSorting::makeToys() {
    selectedShapesIndex = draw(static_cast<int>(allShapeImagesForBox.size()), toysPerRound);
    for (int colour : draw(static_cast<int>(allColour.size()), toysPerRound)) selectedColour.push_back(allColour[colour]);
    for (int i = 0; i < toysPerRound; i++) {
        int shape = selectedShapesIndex[i];
        auto toy = copy(allToys.at(shape), toyParent);
        toy->object().setLocalPosition({toyXPos[i], allToys[shape]->object().localPosition().y});
        toy->shapeImage->picture = allShapeImagesForToy.at(shape);
        toy->shapeImage->colour = selectedColour[i];
        if (roundCount > 0) dress(toy);
        allSelectedToys.push_back(toy);
    }
}

/// For the winter, and for the party.
void SceneManagerShapeSorting::dress(Ref<Toy> toy) {
    constexpr Vec2 top{0, 0.85f};
    auto worn = createObject("Hat", toy->shapeImage);
    worn->setLocalPosition(top);
    auto look = worn->add<Sprite>();
    look->picture = hats.at(roundCount - 1);
    look->order = toy->shapeImage->order + 2;
}

int SceneManagerShapeSorting::toyFor(size_t box) const {
    return static_cast<int>(std::ranges::find(selectedShapesIndex, selectedShapesIndexForBox[box]) - selectedShapesIndex.begin());
}

void SceneManagerShapeSorting::label(size_t box) {
    int toy = toyFor(box);
    allBoxes[box]->expect(allSelectedToys[toy], allShapeImagesForBox[selectedShapesIndexForBox[box]], selectedColour[toy]);
}

/// Each as soon as its arm has carried it away.
Routine SceneManagerShapeSorting::bringBoxes() {
    for (size_t i = 0; i < allBoxes.size(); i++) {
        auto box = allBoxes[i];
        co_await until([this, i] { return allBoxes[i]->object().localPosition().y >= outOfView; });
        label(i);
        play(balloonPopSound, {.overlaps = true});
        moveLocal(box, {box->object().localPosition().x, 0}, 0.3f).ease(Ease::linear);
        co_await seconds(0.25f);
    }
}

void SceneManagerShapeSorting::dropComplete(Ref<Toy> toy) {
    int shape = selectedShapesIndex[std::ranges::find(allSelectedToys, toy) - allSelectedToys.begin()];
    play(allShapeNames.at(shape), {.overlaps = true});
    loadedShapes.push_back(shape);
    putOnTruck(toy);
    if (!countDrop(toysPerRound)) return;
    for (auto& one : allBoxes) one->dropCollider->setOn(false);
    number(fillImage->fill, static_cast<float>(roundCount) / gameRound, 0.5f, [this](float share) { fillImage->fill = share; });
    Journey::getAllOn(static_cast<float>(roundCount) / gameRound);
    run(robArm());
}

/// What the child has sorted leaves on it, piled up.
void SceneManagerShapeSorting::putOnTruck(Ref<Toy> toy) {
    int place = static_cast<int>(load->children().size()), row = 0;
    while (place >= toysInRow.at(row)) place -= toysInRow[row++];
    auto loaded = copyLooks(toy->shapeImage, load);
    loaded->setLocalScale(loadedSize);
    loaded->setLocalPosition(Vec2{place - (toysInRow[row] - 1) / 2.f, static_cast<float>(row)} * onTheTruck);
    shiftOrder(loaded, inTheTruck);
}

Routine SceneManagerShapeSorting::robArm() {
    for (auto& box : allBoxes) {
        if (box != allBoxes.front()) co_await seconds(0.3f);
        liftAway(box);
    }
    co_await run(fillGiant());
    if (roundCount < gameRound)
        run(resetGame());
    else
        run(celebrate());
}

void SceneManagerShapeSorting::liftAway(Ref<ToyBox> box) {
    play(projectorSound);
    moveLocal(box->robArm, {0, armHolds}, 0.6f).then([this, box] {
        moveLocal(box, {box->object().localPosition().x, outOfView}, 0.6f).then([box] {
            box->robArm->setLocalPosition({0, outOfView});
        });
    });
}

/// The truck brings what was sorted. Each shape that the child touches leaps into its gap in a sleeping giant, and that part of
/// him wakes. After the first rounds he only blinks, and is carried off again.
Routine SceneManagerShapeSorting::fillGiant() {
    constexpr float truckWaits = 17, atPhone = 3.6f, halfTruck = 4.2f;
    float truckStops = std::min(atPhone, mainCamera()->view().max.x - halfTruck);
    play(carSound, {.overlaps = true});
    truck->show();
    bringGiant();
    co_await move(truck, {truckStops, truck->position().y}, 1.1f).ease(Ease::quadOut);
    std::vector<Ref<Object>> shapes;
    for (Object* thing : load->children()) {
        thing->add<Circle>()->radius = 1.15f;
        shapes.push_back(thing);
    }
    help->hurry();
    std::function<void(Ref<Object>)> leap = [this, shapes](Ref<Object> thing) {
        auto number = static_cast<size_t>(std::ranges::find(shapes, thing) - shapes.begin());
        run(fit(thing, gaps.size() - shapes.size() + number));
    };
    auto filling = run(get<TouchEach>()->go(shapes, leap));
    co_await filling;
    loadedShapes.clear();
    co_await seconds(1.4f);
    auto face = giant->child("Face")->get<Sprite>();
    Picture asleep = face->picture;
    face->picture = Picture("shape-giant/awake");
    punchScale(giant, {0.08f, 0.12f}, 0.5f);
    play(cheer, {.overlaps = true});
    move(truck, {truckWaits, truck->position().y}, 1.2f).ease(Ease::quadIn);
    if (roundCount == gameRound) co_return;
    co_await jump(giant, giant->position(), 0.6f, 1, 0.6f);
    moveBy(giant, {0, aboveView}, 0.7f).ease(Ease::quadIn).then([face, asleep] { face->picture = asleep; });
}

/// He is whole, and wakes up.
Routine SceneManagerShapeSorting::celebrate() {
    const Vec2 middle{0, -0.5f};
    scaleTo(fillImage->object().parent(), 0, 0.3f);  // it makes room for him
    scaleTo(giant, 1, 0.9f);
    co_await jump(giant, middle, 0.6f, 2, 0.9f);
    co_await run(putOnHat());
    JoinsIn::call();
    copyAt(objectTemplate("core/effects/success"), giant->position() + Vec2{0, 3.2f});
    cheerAll();
    play(cheer, {.overlaps = true});
    turnTo(giant, 8, 0.5f).ease(Ease::sineInOut).then([this] {
        turnTo(giant, -8, 0.6f).ease(Ease::sineInOut).loops(0, Loop::backAndForth);
    });
    jump(giant, middle, 0.5f, 4, 2);
    co_await seconds(1);
    gameOver();
}

/// His new gaps have the forms and colours of what the child has just sorted.
void SceneManagerShapeSorting::bringGiant() {
    for (size_t i = 0; i < loadedShapes.size(); i++) {
        auto outline = createObject("Outline", places.at(gaps.size()))->add<Sprite>();
        outline->picture = allShapeImagesForBox.at(loadedShapes[i]);
        outline->colour = load->child(i)->get<Sprite>()->colour;
        outline->order = inFrontOfTruck;
        gaps.push_back(outline);
    }
    moveBy(giant, {0, -aboveView}, 0.9f).ease(Ease::bounceOut);
}

Routine SceneManagerShapeSorting::fit(Ref<Object> part, size_t place) {
    constexpr float flying = 0.55f;
    auto goal = places.at(place);
    play(allShapeNames.at(loadedShapes.at(place % toysPerRound)), {.overlaps = true});
    shiftOrder(part, inFront);
    for (Object* worn : part->children()) scaleTo(worn, 0, flying).ease(Ease::backIn);  // he has a face of his own
    scaleTo(part, goal->scale().y / part->parent()->scale().y, flying);
    turnBy(part, 360, flying);
    co_await jump(part, goal->position(), 2, 1, flying);
    part->setParent(goal);
    part->setLocalPosition({});
    part->setLocalScale(1);
    part->setLocalTurn(0);
    gaps.at(place)->object().hide();
    copyAt(objectTemplate("core/effects/success"), part->position());
    punchScale(giant, {0.05f, -0.06f}, 0.4f);
    if (auto limb = goal->getAbove<Limb>()) limb->wake();
}

/// He only lacks one thing, and the child gives it to him.
Routine SceneManagerShapeSorting::putOnHat() {
    constexpr Vec2 onTheFloor{4.2f, -3.2f}, onHead{0, 2.75f};
    auto crown = copyAt(hat, onTheFloor + Vec2{0, 9});
    shiftOrder(crown, 4 * inFront);
    co_await move(crown, onTheFloor, 0.6f).ease(Ease::bounceOut);
    std::vector<Ref<Object>> last{crown};
    std::function<void(Ref<Object>)> put = [this, onHead](Ref<Object> one) {
        play(balloonPopSound, {.overlaps = true});
        jump(one, giant->world()(onHead), 1.5f, 1, 0.6f).then([this, one] { one->setParent(giant); });
    };
    auto waiting = run(get<TouchEach>()->go(last, put));
    co_await waiting;
    co_await seconds(0.7f);
}

std::string SceneManagerShapeSorting::mistakeInScene() const {
    if (allBoxes.size() != toysPerRound || toyXPos.size() != toysPerRound) return "three toys go into three boxes";
    if (allToys.size() < toysPerRound || allColour.size() < toysPerRound) return "a round needs three shapes and three colours";
    if (allToys.size() != allShapeImagesForToy.size() || allToys.size() != allShapeImagesForBox.size() ||
        allToys.size() != allShapeNames.size())
        return "each shape needs a toy, its two pictures and its name";
    if (static_cast<int>(hats.size()) + 1 < gameRound) return "each round after the first has its hats";
    return gameRound * toysPerRound == static_cast<int>(places.size()) ? "" : "the giant has a gap for each toy";
}

}  // namespace shape_sorting
