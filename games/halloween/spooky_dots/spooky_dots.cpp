#include "games/halloween/spooky_dots/spooky_dots.h"

#include "core/game_manager/game_manager.h"
#include "core/motion/journey.h"
#include "core/sound_manager/sound_manager.h"

namespace spooky_dots {

namespace {
constexpr float leverDown = 123, lavaLow = -1.01f, ground = -3.45f;
constexpr float hop = 2.4f, firstWalk = 1.8f, walk = 3, aboveView = 11;
constexpr Vec2 aboveKid{0.7f, 3.9f};
constexpr float splitSizes[] = {0.8f, 0.6f, 1.1f};
const std::string tags[] = {"CORRECT", "CORRECT_1", "CORRECT_2"};
/// What the matching is about; from the fifth checkpoint on, one shape comes in three sizes.
enum Task { shape, size, orientation, shapeAndOrientation, split };

SpookyDotsGame& game() { return *SpookyDotsGame::instance; }
void tintAll(Ref<Object> thing, Colour colour) {
    for (auto& sprite : thing->allBelow<Sprite>(true)) sprite->colour = colour;
}
}  // namespace

// ---- The insect and the stars

void DrawingBug::setMovingValue(bool isMoving) {
    startMoving = isMoving;
    animator->play(isMoving ? "fly" : "idle");
    if (isMoving) play(game().beeFly);
}

void DrawingBug::lookTo(Vec2 place) { object().setLocalScale({place.x < position().x ? -1.f : 1.f, 1}); }

void DrawingBug::frame() {
    if (startMoving) drawnLine->growTo(position());
}

void Star::wait() {
    get<Sprite>()->colour = {0.9f, 0.9f, 1, 0.95f};
    highlight->hide();
}

void Star::activate() {
    isActive = true;
    get<Circle>()->radius = 1;
    get<Sprite>()->colour = {};
    blink();
}

void Star::blink() {
    highlight->show();
    fade(highlight, 0, 0.5f).loops(0, Loop::backAndForth);
}

void Star::stopBlinking() {
    motion::stopAll(highlight);
    highlight->colour.a = 1;
}

void Star::pressed() {
    play(game().chimeSound, {.overlaps = true});
    punchScale(this, {0.25f, 0.25f}, 0.5f);
    if (std::exchange(isActive, false)) game().onClick();
}

// ---- Drawing

void ConnectDots::started() {
    revealItem->hide();
    for (size_t i = 1; i < points.size(); i++) points[i]->wait();
    points[0]->blink();
    run(bugComesToFirstPoint());
}

Routine ConnectDots::bugComesToFirstPoint() {
    bug = copyAt(prefabBug, points[0]->position() + Vec2{4, 3}, this)->get<DrawingBug>();
    bug->drawnLine = line;
    bug->lookTo(points[0]->position());
    play(game().beeFly);
    co_await move(bug, points[0]->position(), 0.8f);
    bug->setMovingValue(false);
    points[0]->stopBlinking();
    points[1]->activate();
    game().pointAt(points[1]->position());
}

void ConnectDots::nextPoint() { run(flyToNext()); }

Tween ConnectDots::flyTo(Ref<Star> dot, float seconds) {
    bug->lookTo(dot->position());
    bug->setMovingValue(true);
    return move(bug, dot->position(), seconds);
}

Routine ConnectDots::flyToNext() {
    auto dot = points[counter];
    co_await flyTo(dot, 0.7f);
    bug->setMovingValue(false);
    dot->stopBlinking();
    if (++counter < static_cast<int>(points.size())) {
        points[counter]->activate();
        co_return;
    }
    co_await flyTo(points[0], 0.7f);
    bug->setMovingValue(false);
    run(showRevealItem());
}

/// The drawing comes alive.
Routine ConnectDots::showRevealItem() {
    revealItem->show();
    revealItem->get<Collider>()->setOn(false);
    shine->show();
    game().showSpark(revealItem->position());
    for (auto& dot : points) dot->hide();
    bug->hide();
    line->hide();
    auto alive = revealItem->get<Animator>();
    alive->play("alive");
    co_await seconds(1.6f);
    alive->reset();
    shine->hide();
    run(switchToDragDrop());
}

// ---- Matching

Routine ConnectDots::switchToDragDrop() {
    constexpr float outside = 18;
    game().dragCount = 0;
    bool isSplit = game().checkPointIndex >= split;
    if (isSplit) dragItemBoard->get<Sprite>()->stretch.x += 5.7f;
    Vec2 place = dragItemBoard->localPosition();
    dragItemBoard->setLocalPosition(place + Vec2{outside, 0});
    dragItemBoard->show();
    play(game().boingSound);
    co_await moveLocal(dragItemBoard, place, 0.5f);
    if (isSplit)
        run(splitShapeMatching());
    else
        run(matchOne());
}

Routine ConnectDots::matchOne() {
    game().maxDrag = 1;
    play(game().moveSound);
    scaleTo(revealItem, 1, 0.6f);
    co_await move(revealItem, dragItemPlaces[0]->position(), 0.6f);
    play(game().appearSound);
    co_await showDropBoard();
    layShadows(game().checkPointIndex);
    letDrag(revealItem, tags[0]);
}

void ConnectDots::layShadows(int task) {
    addShadow(revealItem, 0, 1, 0, tags[0]);
    std::vector<Ref<Object>> others{revealItem, revealItem};
    if (task == shape || task == shapeAndOrientation) others = otherShapes();
    float sizes[] = {0.6f, 1.2f}, turns[] = {task == orientation ? 60.f : 80.f, -80};
    for (int i = 0; i < 2; i++)
        addShadow(others[i], i + 1, task == size ? sizes[i] : 1, task == shape || task == size ? 0 : turns[i], "");
}

/// One shape in three sizes, in any order.
Routine ConnectDots::splitShapeMatching() {
    game().maxDrag = 3;
    std::vector<Ref<Object>> pieces{revealItem, copyAt(revealItem, revealItem->position(), this),
                                    copyAt(revealItem, revealItem->position(), this)};
    int first = randomInt(0, 3);
    for (int i = 0; i < 3; i++) {
        scaleTo(pieces[i], splitSizes[i], 0.6f);
        move(pieces[i], dragItemPlaces[(first + i) % 3]->position(), 0.6f);
    }
    play(game().moveSound);
    co_await seconds(0.6f);
    co_await showDropBoard();
    for (int i = 0; i < 3; i++) {
        addShadow(revealItem, i, splitSizes[i], 0, tags[i]);
        letDrag(pieces[i], tags[i]);
    }
}

Tween ConnectDots::showDropBoard() {
    Vec2 whole = dropItemBoard->localScale();
    dropItemBoard->setLocalScale(0);
    dropItemBoard->show();
    return scaleTo(dropItemBoard, whole, 0.3f);
}

std::vector<Ref<Object>> ConnectDots::otherShapes() {
    std::vector<Ref<Object>> others;
    for (auto& one : game().shapeItems)
        if (one->name != revealItem->name) others.push_back(one);
    shuffle(others);
    return others;
}

void ConnectDots::addShadow(Ref<Object> shape, int slot, float size, float turn, const std::string& tag) {
    auto shadow = copy(shape, shadowPlaces[slot]);
    shadow->setLocalPosition({0, 0});
    shadow->setLocalScale(size);
    shadow->setLocalTurn(turn);
    shadow->get<DrawnShape>()->remove();
    shadow->get<ShapeShadow>()->TAG = tag;
    shadow->get<Collider>()->setOn(true);
    tintAll(shadow, {0.17f, 0.12f, 0.3f});
}

void ConnectDots::letDrag(Ref<Object> item, const std::string& tag) {
    auto drag = item->get<DrawnShape>();
    drag->setOn(true);
    drag->TAG = tag;
    drag->homePlace = item->position();
    item->get<Collider>()->setOn(true);
}

void DrawnShape::released() {
    if (isLetGo()) {
        dropObject = nullptr;
        if (auto shadow = firstUnder<ShapeShadow>([this](auto& one) { return one.TAG == TAG; }, {1, 1})) {
            accept();
            hide();
            tintAll(shadow, {});
            punchScale(shadow, {0.2f, 0.2f}, 0.6f);
            play(game().correctDropSound);
            game().dragCount++;
            game().kidMummyCheer(game().dragCount == game().maxDrag);
        } else
            play(game().wrongDropSound);
    }
    Drag::released();
}

// ---- The lever

void BridgeLever::moveLeverDown() {
    play(game().leverSound);
    turnTo(this, leverDown, 0.2f);
}

void BridgeLever::raise() {
    clickable = true;
    turnTo(this, 0, 0.1f);  // the child may have rattled at it on its way up
    hint->show();
}

/// Too early or too late, it only rattles.
void BridgeLever::pressed() {
    bool isPulled = std::exchange(clickable, false);
    play(game().leverSound);
    hint->hide();
    turnTo(this, isPulled ? leverDown : 115, isPulled ? 0.5f : 0.2f).then([this, isPulled] {
        if (!clickable) moveLeverDown();
        if (isPulled) game().fixBridge();
    });
}

// ---- The story

std::string SpookyDotsGame::mistakeInScene() const {
    if (puzzles.size() < checkPoints.size()) return "each checkpoint needs a puzzle";
    if (mummyCheckPoint.size() != checkPoints.size()) return "each checkpoint needs a place for the kid";
    return "";
}

void SpookyDotsGame::started() {
    beginGame();
    shuffle(puzzles);
    run(cameraMoveToKidMummy());
}

void SpookyDotsGame::pointAt(Vec2 place) {
    if (std::exchange(isTutorialComplete, true)) return;
    hand->isLocalMove = false;
    hand->animationTime = 0.4f;
    hand->startPlace = place + Vec2{0.5f, -0.7f};
    hand->endPlace = place;
    hand->show();
}

/// The next star, and later a shape and its shadow. The lever has a hand of its own.
HelpingHand::Move SpookyDotsGame::nextMove() {
    for (auto& star : findAll<Star>())
        if (star->isActive) return {star};
    for (auto& item : findAll<DrawnShape>()) {
        if (!item->isWorking() || item->isDropped || !item->get<Collider>()->isWorking()) continue;
        for (auto& shadow : findAll<ShapeShadow>())
            if (shadow->TAG == item->TAG) return {item, shadow};
    }
    return {};
}

void SpookyDotsGame::onClick() {
    hideHint();
    connectDotItem->nextPoint();
}

void SpookyDotsGame::showSpark(Vec2 place) {
    play(chimeSound);
    copyAt(prefabSpark, place);
}

/// The smell of the cake flies to the coffin, and we fly along.
Routine SpookyDotsGame::cameraMoveToKidMummy() {
    constexpr float flight = 3;
    play(cookingSound);
    co_await seconds(1.5f);
    move(gameCamera, {coffin->object().position().x + hop, 0}, flight).ease(Ease::sineInOut);
    co_await move(smell, smellNearCoffin->position(), flight).ease(Ease::sineInOut);
    run(moveKidMummyOutOfCoffin());
}

/// It wakes the kid, which hops out.
Routine SpookyDotsGame::moveKidMummyOutOfCoffin() {
    play(coffinOpenSound);
    play(sniffingSound);
    play(thoughtSound, {.delay = 0.4f});
    coffin->play("sarcofagus open");
    co_await seconds(0.9f);
    kidMummy = copyAt(kidMummyTemplate, coffinMummy->position());
    coffinMummy->hide();
    kidMummy->get<Animator>()->play("mummy fly");
    play(flyingSound);
    moveBy(smell, {16, 0}, 3).then([this] { smell->hide(); });
    co_await jump(kidMummy, {kidMummy->position().x + hop, ground}, 2.5f, 1, 0.9f);
    copyAt(objectTemplate("core/effects/puff"), kidMummy->position());
    play(fallSound);
    kidMummy->get<Animator>()->play("mummy fall");
    co_await shake(gameCamera, {0.05f, 0.05f}, 0.5f);
    run(moveMummyToNext());
}

/// What was drawn last comes along, and then flies ahead.
Tween SpookyDotsGame::walkTo(Ref<Object> stop, Ref<Object> viewStop) {
    Vec2 goal{stop->position().x, ground};
    float seconds = drawn.empty() ? firstWalk : walk;
    kidMummy->get<Animator>()->play("mummy walk");
    move(kidMummy, goal, seconds).ease(Ease::sineInOut).then([this] { kidMummy->get<Animator>()->play("idle"); });
    if (!drawn.empty())
        jump(drawn.back(), goal + aboveKid, 0.6f, 4, seconds).ease(Ease::sineInOut).then([this, goal] {
            move(drawn.back(), goal + Vec2{0, aboveView}, 0.8f).ease(Ease::quadIn);
        });
    return move(gameCamera, {viewStop->position().x, 0}, seconds).ease(Ease::sineInOut);
}

Routine SpookyDotsGame::moveMummyToNext() {
    play(walkingSound);
    co_await walkTo(mummyCheckPoint[checkPointIndex], here().objectPointer());
    run(activateCheckPoint());
}

/// What was drawn hops over to the kid.
void SpookyDotsGame::joinKid(Ref<Object> shape, Vec2 from) {
    auto companion = copyAt(*std::ranges::find(shapeItems, shape->name, [](auto& one) { return one->name; }), from);
    companion->get<Collider>()->setOn(false);
    companion->get<ShapeShadow>()->remove();
    jump(companion, kidMummy->position() + aboveKid, 1, 1, 0.8f);
    play(boingSound, {.overlaps = true});
    drawn.push_back(companion);
}

/// The bridge breaks, and lava rises.
Routine SpookyDotsGame::activateCheckPoint() {
    connectDotItem = copyAt(puzzles[checkPointIndex], here().position())->get<ConnectDots>();
    shake(gameCamera, {0.1f, 0.1f}, 0.8f);
    play(bridgeBreakSound);
    turnTo(here().bridge[0], -30, 0.7f);
    turnTo(here().bridge[1], 30, 0.7f);
    float delay = 0;
    for (auto& piece : here().debris) {
        moveLocal(piece, {piece->localPosition().x, -6}, 1).ease(Ease::quadIn).after(delay).onStart([piece] { piece->show(); });
        fade(piece->get<Sprite>(), 0, 0.6f).after(delay++);
    }
    co_await seconds(0.7f);
    play(crySound, {.overlaps = true});
    kidMummy->get<Animator>()->play("mummy sad");
    moveLocal(here().lava, {here().lava->localPosition().x, 0}, 2);
}

void SpookyDotsGame::kidMummyCheer(bool next) {
    kidMummy->get<Animator>()->play("mummy dance");
    play(yaaySound);
    if (!next) return;
    joinKid(connectDotItem->revealItem, connectDotItem->shadowPlaces[0]->position());
    run(removeCheckPointGame());
    run(activateLever());
}

Routine SpookyDotsGame::removeCheckPointGame() {
    auto puzzle = connectDotItem;
    co_await seconds(0.3f);
    scaleTo(puzzle, 0.2f, 0.7f);
    co_await moveBy(puzzle, {8, 8}, 1).ease(Ease::backIn);
    puzzle->destroy();
}

Routine SpookyDotsGame::activateLever() {
    play(leverSound);
    co_await turnTo(here().lever, 0, 1);
    here().lever->raise();
}

Routine SpookyDotsGame::mendBridge() {
    moveLocal(here().lava, {here().lava->localPosition().x, lavaLow}, 0.6f);
    play(bridgeSound);
    for (auto& half : here().bridge) turnTo(half, 0, 0.5f);
    co_await seconds(0.4f);
    checkPointIndex++;
    get<Journey>()->getOn(static_cast<float>(checkPointIndex) / static_cast<float>(checkPoints.size()));
    if (checkPointIndex < static_cast<int>(checkPoints.size()))
        run(moveMummyToNext());
    else
        run(gameOver());
}

/// All that was drawn gathers over the family.
Routine SpookyDotsGame::gameOver() {
    co_await walkTo(endMummyPoint, endCamPoint);
    play(cheerSound);
    constexpr float apart = 2.35f, bend = 0.06f;  // in a bow over the family
    float x = -apart * static_cast<float>(drawn.size() - 1) / 2;
    for (auto& companion : drawn) {
        motion::stopAll(companion);
        if (companion != drawn.back()) companion->setPosition(endCamPoint->position() + Vec2{x, aboveView});
        move(companion, endCamPoint->position() + Vec2{x, 3.4f - bend * x * x}, 0.8f).ease(Ease::backOut);
        companion->get<Animator>()->play("alive");
        x += apart;
    }
    MiniGameManager::gameOver();
    momMummy->play("baking happy");
    kidMummy->get<Animator>()->play("mummy dance");
}

}  // namespace spooky_dots
