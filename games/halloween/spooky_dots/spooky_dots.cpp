#include "games/halloween/spooky_dots/spooky_dots.h"

#include <array>

#include "core/drag/onlooker.h"
#include "core/game_manager/game_manager.h"
#include "core/hint_hand/standstill.h"
#include "core/motion/journey.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/camera.h"
#include "engine/figure.h"
#include "engine/touch.h"

namespace spooky_dots {

namespace {
constexpr float leverDown = 123, lavaLow = -1.01f, lavaHigh = 0.45f, ground = -3.45f;
constexpr float ride = 1.4f;
constexpr float towerStep = 0.99f, towerSize = 0.54f;
constexpr float wideView = 17;
constexpr std::array wideSizes{1.45f, 1.32f, 1.2f, 1.08f, 0.94f};  ///< of the tower there, which always fills the height
constexpr float drawingSize = 1.15f;                             ///< of the sky's pictures, which their boards do not share
constexpr float splitSizes[] = {0.8f, 0.6f, 1.1f};
const std::string tags[] = {"CORRECT", "CORRECT_1", "CORRECT_2"};
/// What the matching is about; from the fifth checkpoint on, one shape comes in three sizes.
enum Task { shape, size, orientation, shapeAndOrientation, split };

SpookyConnectDotsSceneManager& game() { return *SpookyConnectDotsSceneManager::instance; }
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
    if (startMoving) lineRenderer->growTo(position());
}

void Star::wait() {
    get<Sprite>()->colour = {0.8f, 0.75f, 1, 0.5f};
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
    highlight->hide();
}

void Star::pressed() {
    punchScale(this, {0.25f, 0.25f}, 0.5f);
    game().playStar(game().connectDotItem->counter);
    if (std::exchange(isActive, false)) game().onClick();
}

void Star::frame() {
    if (!isActive) return;
    for (auto& finger : playingFingers())
        if (distance(finger.position(), position()) < get<Circle>()->radius) return pressed();
}

// ---- Drawing

void ConnectDots::started() {
    for (auto part : {&hint, &filled}) *part = sketch();
    hint->colour = {1, 1, 1, 0.2f};
    filled->fill = 0;
    guide->points = outline;
    guide->points.push_back(outline.front());
    for (size_t i = 1; i < points.size(); i++) points[i]->wait();
    points[0]->blink();
    run(bugComesToFirstPoint());
}

/// Of what is being drawn, behind its line.
Ref<Sprite> ConnectDots::sketch() {
    auto made = copy(revealItem->child("Look"), &object());
    made->setIndex(0);
    made->setLocalPosition(revealItem->localPosition());
    made->setLocalScale(revealItem->localScale() * made->localScale());
    return made->get<Sprite>();
}

Routine ConnectDots::bugComesToFirstPoint() {
    bug = copyAt(prefabBug, points[0]->position() + Vec2{4, 3}, this)->get<DrawingBug>();
    bug->lineRenderer = line;
    bug->lookTo(points[0]->position());
    play(game().beeFly);
    co_await move(bug, points[0]->position(), 0.8f);
    bug->setMovingValue(false);
    points[0]->stopBlinking();
    points[1]->activate();
    game().pointAt(points[1]->position());
}

std::string ConnectDots::mistakeInScene() const {
    return outline.size() < points.size() ? "the outline leads through all stars" : "";
}

void ConnectDots::nextPoint() { run(flyToNext()); }

size_t ConnectDots::onOutline(Ref<Star> dot) const {
    Vec2 place = object().world().inverse()(dot->position());
    return std::ranges::min_element(outline, {}, [place](Vec2 one) { return distance(one, place); }) - outline.begin();
}

/// Round all the curves of what is drawn, from the star before, while more of it is filled.
Tween ConnectDots::flyTo(Ref<Star> dot) {
    constexpr float duration = 0.6f;
    std::vector<Vec2> way;
    size_t at = onOutline(points[counter - 1]), end = onOutline(dot);
    do {
        at = (at + 1) % outline.size();
        way.push_back(object().world()(outline[at]));
    } while (at != end);
    bug->lookTo(dot->position());
    bug->setMovingValue(true);
    float drawn = static_cast<float>(counter) / static_cast<float>(points.size());
    number(filled->fill, drawn, duration, [this](float share) { filled->fill = share; });
    return follow(bug, way, duration);
}

Routine ConnectDots::flyToNext() {
    auto dot = points[counter];
    co_await flyTo(dot);
    bug->setMovingValue(false);
    dot->stopBlinking();
    game().cheerStar();
    if (++counter < static_cast<int>(points.size())) {
        points[counter]->activate();
        co_return;
    }
    co_await flyTo(points[0]);
    bug->setMovingValue(false);
    for (int i = 0; i < counter; i++) {  // the whole drawing sounds once more
        punchScale(points[i], {0.35f, 0.35f}, 0.3f);
        game().playStar(i);
        co_await seconds(0.08f);
    }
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
    guide->hide();
    hint->object().hide();
    filled->object().hide();
    auto alive = revealItem->get<Animator>();
    alive->play("alive");
    co_await seconds(0.6f);
    co_await nextTouch(1);
    alive->reset();
    shine->hide();
    co_await run(doTrick());
    game().dragCount = 0;
    run(game().checkPointIndex >= split ? splitShapeMatching() : matchOne());
}

/// Each has its own, through the whole sky.
Routine ConnectDots::doTrick() {
    constexpr float time = 1.5f, small = 1.5f;
    std::vector<Vec2> way;
    for (Vec2 place : trick) way.push_back(object().world()(place));
    play(game().boingSound);
    game().kidMummy->get<Figure>()->lookAt(revealItem);
    cheerAll();
    scaleTo(revealItem, small, time / 3);
    if (spin != 0) turnBy(revealItem, spin, time).ease(Ease::sineInOut);
    co_await follow(revealItem, way, time);
}

// ---- Matching

Routine ConnectDots::matchOne() {
    game().maxDrag = 1;
    play(game().moveSound);
    scaleTo(revealItem, 1 / drawingSize, 0.6f);
    co_await move(revealItem, dragItemPos[0]->position(), 0.6f);
    play(game().appearSound);
    auto opening = raiseMoons();
    layShadows(game().checkPointIndex);
    co_await opening;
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
        scaleTo(pieces[i], splitSizes[i] / drawingSize, 0.6f);
        move(pieces[i], dragItemPos[(first + i) % 3]->position(), 0.6f);
    }
    play(game().moveSound);
    co_await seconds(0.6f);
    auto opening = raiseMoons();
    for (int i = 0; i < 3; i++) addShadow(revealItem, i, splitSizes[i], 0, tags[i]);
    co_await opening;
    for (int i = 0; i < 3; i++) letDrag(pieces[i], tags[i]);
}

Tween ConnectDots::raiseMoons() {
    Vec2 whole = moons->localScale();
    moons->setLocalScale(0);
    moons->show();
    return scaleTo(moons, whole, 0.3f);
}

std::vector<Ref<Object>> ConnectDots::otherShapes() {
    std::vector<Ref<Object>> others;
    for (auto& one : game().allObjectItemsList)
        if (one->name != revealItem->name) others.push_back(one);
    shuffle(others);
    return others;
}

void ConnectDots::addShadow(Ref<Object> shape, int slot, float size, float turn, const std::string& tag) {
    auto shadow = copy(shape, shadowPos[slot]);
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
    drag->defaultPosition = item->position();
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

void BridgeLever::moveLeverDown() { turnTo(this, leverDown, 0.2f); }

void BridgeLever::raise() {
    clickable = true;
    turnTo(this, 0, 0.1f);  // the child may have rattled at it on its way up
    hint->show();
}

/// Too early or too late, it only rattles.
void BridgeLever::pressed() {
    bool isPulled = std::exchange(clickable, false);
    play(game().leverSound, {.overlaps = true});
    hint->hide();
    turnTo(this, isPulled ? leverDown : 115, isPulled ? 0.5f : 0.2f).then([this, isPulled] {
        if (!clickable) moveLeverDown();
        if (isPulled) game().fixBridge();
    });
}

// ---- The story

std::string SpookyConnectDotsSceneManager::mistakeInScene() const {
    if (connectDotsItemList.size() < checkPoints.size()) return "each checkpoint needs a puzzle";
    if (mummyCheckPoint.size() != checkPoints.size()) return "each checkpoint needs a place for the kid";
    return "";
}

void SpookyConnectDotsSceneManager::started() {
    beginGame();
    shuffle(connectDotsItemList);
    run(wakeUp());
}

void SpookyConnectDotsSceneManager::pointAt(Vec2 place) {
    if (std::exchange(isTutorialComplete, true)) return;
    hand->isLocalMove = false;
    hand->animationTime = 0.4f;
    hand->startPos = place + Vec2{0.5f, -0.7f};
    hand->endPos = place;
    hand->show();
}

/// The next star, and later a shape and its shadow. The lever has a hand of its own.
HelpingHand::Move SpookyConnectDotsSceneManager::nextMove() {
    for (auto& star : findAll<Star>())
        if (star->isActive) return {star};
    for (auto& item : findAll<DrawnShape>()) {
        if (!item->isWorking() || item->isDropped || !item->get<Collider>()->isWorking()) continue;
        for (auto& shadow : findAll<ShapeShadow>())
            if (shadow->TAG == item->TAG) return {item, shadow};
    }
    return {};
}

/// The further the drawing has got, the higher the note.
void SpookyConnectDotsSceneManager::playStar(int number) {
    play(notes.at(static_cast<size_t>(number) % notes.size()), {.overlaps = true});
}

void SpookyConnectDotsSceneManager::cheerStar() {
    kidMummy->get<Animator>()->play("happy");
    punchScale(here().lava->child(0), {0.08f, 0.3f}, 0.5f);
}

void SpookyConnectDotsSceneManager::onClick() {
    hideHint();
    connectDotItem->nextPoint();
}

void SpookyConnectDotsSceneManager::showSpark(Vec2 place) {
    play(chimeSound);
    copyAt(prefabSpark, place);
}

/// The smell of the cake wakes the kid, which hops out.
Routine SpookyConnectDotsSceneManager::wakeUp() {
    play(cookingSound);
    play(coffinOpenSound);
    coffin->play("sarcofagus open");
    co_await move(smell, smellNearCoffin->position(), 0.6f);
    play(sniffingSound);
    kidMummy = copyAt(kidMummyPrefab, coffinMummy->position());
    coffinMummy->hide();
    kidMummy->get<Animator>()->play("mummy fly");
    play(flyingSound);
    moveBy(smell, {16, 0}, 3).then([this] { smell->hide(); });
    co_await jump(kidMummy, {kidMummy->position().x + 2.4f, ground}, 2.5f, 1, 0.7f);
    copyAt(objectTemplate("core/effects/puff"), kidMummy->position());
    run(moveMummyToNext());
}

void SpookyConnectDotsSceneManager::travel(Ref<Object> to, float seconds) {
    Vec2 goal{to->position().x, ground};
    if (drawn.empty()) {
        play(walkingSound);
        kidMummy->get<Animator>()->play("mummy walk");
        move(kidMummy, goal, seconds).then([this] { kidMummy->get<Animator>()->play("idle"); });
        return;
    }
    jump(tower, goal, 1, 3, seconds);
}

Routine SpookyConnectDotsSceneManager::moveMummyToNext() {
    travel(mummyCheckPoint[checkPointIndex], ride);
    co_await move(gameCamera, {here().position().x, gameCamera->position().y}, ride).ease(Ease::sineInOut);
    run(activateCheckPoint());
}

/// What was drawn comes to the kid and lifts it up. All of them make a tower that hops along and grows with each bridge.
Routine SpookyConnectDotsSceneManager::callSteed(Ref<Object> shape, Vec2 from) {
    const float seatedSize = 1.25f - 0.08f * static_cast<float>(drawn.size() + 1);  // a high tower just fits into the view
    auto steed = copyAt(*std::ranges::find(allObjectItemsList, shape->name, [](auto& one) { return one->name; }), from);
    steed->get<Collider>()->setOn(false);
    steed->get<ShapeShadow>()->remove();
    if (drawn.empty()) {
        tower = createObject("Tower");
        tower->setPosition(kidMummy->position());
        kidMummy->setParent(tower);
        shiftOrder(kidMummy, static_cast<int>(checkPoints.size()));
    }
    steed->setParent(tower);
    float top = towerStep * static_cast<float>(drawn.size());
    shiftOrder(steed, static_cast<int>(checkPoints.size() - drawn.size()));
    drawn.push_back(steed);
    if (mainCamera()->view().size().x > wideView) scaleTo(tower, wideSizes.at(drawn.size() - 1), 0.8f);
    scaleTo(steed, towerSize, 0.8f);
    scaleTo(kidMummy, seatedSize, 0.8f);
    constexpr float highest = 5.1f;  // else its head would leave the view
    moveLocal(kidMummy, {0, std::min(top + 2 * towerStep, highest)}, 0.5f).ease(Ease::quadOut);
    co_await moveLocal(steed, {0, top + towerStep / 2}, 0.8f).ease(Ease::sineInOut);
    moveLocal(kidMummy, {0, top + towerStep}, 0.25f).ease(Ease::quadIn);
    kidMummy->get<Animator>()->play("mummy dance");
    play(boingSound, {.overlaps = true});
    for (auto& one : drawn) one->get<Animator>()->play("alive");
}

/// The bridge breaks, and lava rises.
Routine SpookyConnectDotsSceneManager::activateCheckPoint() {
    connectDotItem = copyAt(connectDotsItemList[checkPointIndex], here().position() - Vec2{0, 0.85f})->get<ConnectDots>();
    connectDotItem->object().setLocalScale(drawingSize);
    connectDotItem->revealItem->hide();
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
    moveLocal(here().lava, {here().lava->localPosition().x, lavaHigh}, 2);
    co_await seconds(1.2f);
    kidMummy->get<Animator>()->play("idle");
    kidMummy->get<Figure>()->lookAt(connectDotItem->bug);
}

void SpookyConnectDotsSceneManager::kidMummyCheer(bool next) {
    kidMummy->get<Animator>()->play("mummy dance");
    play(yaaySound);
    if (!next) return;
    run(callSteed(connectDotItem->revealItem, connectDotItem->shadowPos[0]->position()));
    run(removeCheckPointGame());
    run(activateLever());
}

Routine SpookyConnectDotsSceneManager::removeCheckPointGame() {
    auto puzzle = connectDotItem;
    co_await seconds(0.3f);
    scaleTo(puzzle, 0.2f, 0.7f);
    co_await moveBy(puzzle, {8, 8}, 1).ease(Ease::backIn);
    puzzle->destroy();
}

Routine SpookyConnectDotsSceneManager::activateLever() {
    play(leverSound);
    co_await turnTo(here().lever, 0, 1);
    here().lever->raise();
}

Routine SpookyConnectDotsSceneManager::mendBridge() {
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

/// From the top of the tower the kid reaches the enormous cake.
Routine SpookyConnectDotsSceneManager::gameOver() {
    travel(endMummyPoint, ride);
    co_await move(gameCamera, {endCamPoint->position().x, gameCamera->position().y}, ride).ease(Ease::sineInOut);
    play(cheerSound);
    momMummyAnimator->play("baking happy");
    for (int i = 0; i < static_cast<int>(drawn.size()); i++) {
        playStar(i);
        punchScale(drawn[i], {0.1f, -0.1f}, 0.3f);
        co_await seconds(0.12f);
    }
    std::vector<Ref<Object>> family{kidMummy, &momMummyAnimator->object()};
    co_await cake->feed(family);
    momMummyAnimator->play("baking happy");
    kidMummy->get<Animator>()->play("mummy dance");
    for (auto& steed : drawn) steed->get<Animator>()->play("alive");
    MiniGameManager::gameOver();
}

}  // namespace spooky_dots
