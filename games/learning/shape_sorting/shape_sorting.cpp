#include "games/learning/shape_sorting/shape_sorting.h"

#include "core/drag/joins_in.h"
#include "core/drag/onlooker.h"
#include "core/game_frame/touch_each.h"
#include "core/helpers/draw.h"
#include "core/motion/journey.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/animator.h"
#include "engine/particles.h"

namespace shape_sorting {

namespace {

constexpr int toysPerRound = 3;
constexpr float beltComesFrom = -14;
constexpr int ontoGiant = 300, behindAll = 490;  // in the draw list

}  // namespace

// ---- Toys and gaps

void Gap::expect(Ref<Drag> toy, const Picture& outline, Colour colour) {
    dragItemRef = toy;
    auto look = get<Sprite>();
    look->picture = outline;
    look->colour = colour;
    object().show();
    punchScale(this, {0.3f, 0.3f}, 0.5f);
}

void Gap::fill(Ref<Object> shape) {
    shape->setParent(&object());
    shape->setLocalPosition({});
    shape->setLocalScale(1);
    shape->setLocalTurn(0);
    get<Sprite>()->setOn(false);
    get<Box>()->setOn(false);
    copyAt(objectTemplate("core/effects/success"), shape->position());
    if (auto limb = object().getAbove<Limb>()) limb->wake();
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
        if (auto gap = firstUnder<Gap>([this](auto& one) { return one.dragItemRef == this; }, {1.6f, 1.6f})) {
            accept();
            run(leapInto(gap));
        }
    Drag::released();
}

/// Only the shape: its wheels and its face stay behind.
Routine Toy::leapInto(Ref<Gap> gap) {
    constexpr float flying = 0.35f;
    Ref<Object> shape = &shapeImage->object();
    get<Sprite>()->setOn(false);
    for (Object* worn : shape->children()) scaleTo(worn, 0, flying).ease(Ease::backIn);
    scaleTo(shape, gap->object().scale().y / object().scale().y, flying);
    turnBy(shape, 360 + gap->object().turn(), flying);
    co_await jump(shape, gap->position(), 0.6f, 1, flying);
    gap->fill(shape);
    SceneManagerShapeSorting::instance->dropComplete(this);
    hide();
}

void Limb::wake() {
    isAwake = true;
    number(0, rest, 0.35f, [this](float turn) { raise(turn); }).ease(Ease::backOut).then([this] {
        number(rest, rest + swing, 0.5f, [this](float turn) { raise(turn); }).ease(Ease::sineInOut).loops(0, Loop::backAndForth);
    });
    spray();
}

/// Its shape stays upright on him.
void Limb::raise(float turn) {
    object().setLocalTurn(object().localScale().x < 0 ? -turn : turn);
    for (Object* gap : object().children()) gap->setLocalTurn(-turn);
}

void Limb::answer() {
    if (isAwake) spray();
}

void Limb::spray() {
    auto shape = object().getBelow<ToyTickle>()->get<Sprite>();
    auto shower = copyAt(objectTemplate("core/effects/shower"), shape->position())->get<Particles>();
    shower->pictures = {shape->picture};
    shower->tints = {shape->colour};
    shower->size = {0.4f, 0.8f};
    shower->order = behindAll;
    play(laugh, {.overlaps = true});
    punchScale(this, {0.2f, 0.2f}, 0.5f);
}

// ---- The factory

void SceneManagerShapeSorting::started() {
    beginGame();
    giant->setPosition(poses.at(0)->position());
    giant->setLocalScale(poses[0]->localScale());
    run(resetGame());
}

Routine SceneManagerShapeSorting::resetGame() {
    selectedColour.clear();
    allSelectedToys.clear();
    movingBelt->setLocalPosition({beltComesFrom, movingBelt->localPosition().y});
    makeToys();
    selectedShapesIndexForBox = selectedShapesIndex;
    shuffle(selectedShapesIndexForBox);

    play(conveyerSound, {.loops = true, .overlaps = true});
    for (auto& toy : allSelectedToys) toy->show();
    auto arriving = moveLocal(movingBelt, {0, movingBelt->localPosition().y}, 1.6f).ease(Ease::quadOut);
    co_await pose();
    showGaps();
    co_await until([&arriving] { return !arriving.isRunning(); });
    hush(conveyerSound);
    for (auto& toy : allSelectedToys) toy->setDefaultPos();
    auto hint = nextMove();
    showHint(hint.thing, hint.goal);
}

HelpingHand::Move SceneManagerShapeSorting::nextMove() {
    for (auto& gap : gaps)
        if (auto toy = gap->dragItemRef; toy && !toy->isDropped && toy->get<Collider>()->isWorking()) return {toy, gap};
    auto& waiting = get<TouchEach>()->waiting();
    return {waiting.empty() ? nullptr : waiting.front()};
}

/// So that he gets at what the round brings.
Tween SceneManagerShapeSorting::pose() {
    constexpr float lasts = 0.8f;
    auto& next = poses.at(roundCount);
    turnTo(giant, next->turn(), lasts);
    scaleTo(giant, next->localScale(), lasts);
    return jump(giant, next->position(), roundCount > 0 ? 1.2f : 0.f, 1, lasts);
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
        shiftOrder(toy, ontoGiant);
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

/// They have the forms and colours of the toys.
void SceneManagerShapeSorting::showGaps() {
    play(balloonPopSound, {.overlaps = true});
    for (int i = 0; i < toysPerRound; i++) {
        int shape = selectedShapesIndexForBox[i];
        auto toy = std::ranges::find(selectedShapesIndex, shape) - selectedShapesIndex.begin();
        gaps.at(roundCount * toysPerRound + i)->expect(allSelectedToys[toy], allShapeImagesForBox[shape], selectedColour[toy]);
    }
}

void SceneManagerShapeSorting::dropComplete(Ref<Toy> toy) {
    play(allShapeNames.at(selectedShapesIndex[std::ranges::find(allSelectedToys, toy) - allSelectedToys.begin()]),
         {.overlaps = true});
    punchScale(giant, {0.05f, -0.06f}, 0.4f);
    if (!countDrop(toysPerRound)) return;
    number(fillImage->fill, static_cast<float>(roundCount) / gameRound, 0.5f, [this](float share) { fillImage->fill = share; });
    run(wakeUp());
}

/// A little more each time.
Routine SceneManagerShapeSorting::wakeUp() {
    co_await seconds(0.5f);
    face->picture = awake.at(roundCount - 1);
    play(cheer, {.overlaps = true});
    co_await jump(giant, giant->position(), 0.6f, 2, 1);
    Journey::getAllOn(static_cast<float>(roundCount) / gameRound);
    if (roundCount < gameRound)
        run(resetGame());
    else
        run(celebrate());
}

/// He is whole.
Routine SceneManagerShapeSorting::celebrate() {
    scaleTo(fillImage->object().parent(), 0, 0.3f);  // it makes room for him
    co_await pose();
    co_await run(putOnHat());
    JoinsIn::call();
    co_await run(dance());
    copyAt(objectTemplate("core/effects/success"), giant->position() + Vec2{0, 3.2f});
    cheerAll();
    play(cheer, {.overlaps = true});
    turnTo(giant, 8, 0.5f).ease(Ease::sineInOut).then([this] {
        turnTo(giant, -8, 0.6f).ease(Ease::sineInOut).loops(0, Loop::backAndForth);
    });
    jump(giant, giant->position(), 0.5f, 4, 2);
    co_await seconds(1);
    gameOver();
}

/// He only lacks one thing, and the child gives it to him.
Routine SceneManagerShapeSorting::putOnHat() {
    constexpr Vec2 onTheFloor{4.2f, -3.2f}, onHead{0, 2.75f};
    auto crown = copyAt(hat, onTheFloor + Vec2{0, 9});
    shiftOrder(crown, 4 * ontoGiant);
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

/// Each limb that the child touches sprays its shapes, and leads him in a move of its own.
Routine SceneManagerShapeSorting::dance() {
    std::function<void(Ref<Object>)> lead = [this](Ref<Object> one) {
        constexpr float lasts = 0.7f;
        auto limb = one->get<Limb>();
        limb->spray();
        motion::finishAll(giant);
        jump(giant, giant->position(), limb->leap, 1, lasts);
        if (limb->whirl != 0)
            turnBy(giant, limb->whirl, lasts).ease(Ease::sineInOut);
        else
            shakeTurn(giant, 12, lasts);
    };
    auto dancing = run(get<TouchEach>()->go(limbs, lead));
    co_await dancing;
    for (auto& limb : limbs) limb->get<Collider>()->setOn(true);
    co_await seconds(0.8f);
}

std::string SceneManagerShapeSorting::mistakeInScene() const {
    if (toyXPos.size() != toysPerRound) return "the belt brings three toys";
    if (allToys.size() < toysPerRound || allColour.size() < toysPerRound) return "a round needs three shapes and three colours";
    if (allToys.size() != allShapeImagesForToy.size() || allToys.size() != allShapeImagesForBox.size() ||
        allToys.size() != allShapeNames.size())
        return "each shape needs a toy, its two pictures and its name";
    if (static_cast<int>(hats.size()) + 1 < gameRound) return "each round after the first has its hats";
    if (std::ssize(awake) != gameRound || std::ssize(poses) != gameRound + 1)
        return "the giant has a face and a pose for each round";
    return gameRound * toysPerRound == std::ssize(gaps) ? "" : "the giant has a gap for each toy";
}

}  // namespace shape_sorting
