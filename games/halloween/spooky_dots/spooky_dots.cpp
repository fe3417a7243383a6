/*
 * Leads the kid over a row of bridges, each of which breaks and is mended by a puzzle. At a
 * checkpoint the child touches stars one by one while an insect draws the line, the drawing comes
 * alive and is dragged to its shadow, and a lever is pulled. SpookyDotsGame holds the shared
 * state, and stars, shapes and lever report back to it. Its bridgeIndex picks the stop, the puzzle
 * and the kind of matching. Each routine starts the next at its end, and finished drawings are
 * kept in `drawn` for the finale.
 */
#include "games/halloween/spooky_dots/spooky_dots.h"

#include "core/game_manager/game_manager.h"
#include "core/motion/journey.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/camera.h"

namespace spooky_dots {

namespace {
// Angles of the lever are in degrees: 0 is raised, 123 is down.
constexpr float leverDown = 123, lavaLow = -1.01f, ground = -3.45f;
constexpr float hop = 2.4f, firstWalk = 1.8f, walk = 3, aboveView = 11;
constexpr Vec2 aboveKid{0.7f, 4.2f}, overBridge{0, -0.6f};
// The index is also the key that ties a piece to its shadow.
constexpr float splitSizes[] = {0.8f, 0.6f, 1.1f};
/// What the matching is about; from the fifth checkpoint on, one shape comes in three sizes.
enum Task { shape, size, orientation, shapeAndOrientation, split };

SpookyDotsGame& game() { return *SpookyDotsGame::instance; }
void tintAll(Ref<Object> thing, Colour colour) {
    for (auto& sprite : thing->allBelow<Sprite>(true)) sprite->colour = colour;
}
}  // namespace

// ---- The insect and the stars

void DrawingBug::fly(bool isMoving) {
    // While this is on, frame() lengthens the line to wherever the insect is.
    isDrawing = isMoving;
    animator->play(isMoving ? "fly" : "idle");
    if (isMoving) play(game().flyingBeeSound);
}

// The picture looks to the right, so it is mirrored for a goal on the left.
void DrawingBug::lookTo(Vec2 place) { object().setLocalScale({place.x < position().x ? -1.f : 1.f, 1}); }

void DrawingBug::frame() {
    if (isDrawing) drawnLine->growTo(position());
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
    // The fade can stop at any strength, so the highlight is set back to full.
    motion::stopAll(highlight);
    highlight->colour.a = 1;
}

void Star::pressed() {
    play(game().chimeSound, {.overlaps = true});
    punchScale(this, {0.25f, 0.25f}, 0.5f);
    // Cleared before the game hears of it, so one star moves the puzzle on just once. Later
    // touches only chime.
    if (std::exchange(isActive, false)) game().starTouched();
}

/// Who draws from star to star with one finger gets on as well.
void Star::hovered() {
    if (isActive) pressed();
}

// ---- Drawing

void ConnectDots::started() {
    drawing->hide();
    // The first star blinks but is not active: the insect flies there by itself, and the child
    // begins with the second.
    for (size_t i = 1; i < points.size(); i++) points[i]->wait();
    points[0]->blink();
    run(bringBug());
}

Routine ConnectDots::bringBug() {
    bug = copyAt(bugTemplate, points[0]->position() + Vec2{4, 3}, this)->get<DrawingBug>();
    bug->drawnLine = line;
    bug->lookTo(points[0]->position());
    play(game().flyingBeeSound);
    // This flight goes past flyTo, which would switch on drawing and leave a line on the way in.
    co_await move(bug, points[0]->position(), 0.8f);
    bug->fly(false);
    points[0]->stopBlinking();
    points[1]->activate();
    game().pointAt(points[1]->position());
}

void ConnectDots::nextPoint() { run(flyToNext()); }

Tween ConnectDots::flyTo(Ref<Star> dot, float seconds) {
    bug->lookTo(dot->position());
    bug->fly(true);
    return move(bug, dot->position(), seconds);
}

// The next star wakes only after the insect has arrived, so a fast child cannot get ahead of the
// line.
Routine ConnectDots::flyToNext() {
    auto dot = points[counter];
    co_await flyTo(dot, 0.7f);
    bug->fly(false);
    dot->stopBlinking();
    // With five stars the counter goes from 4 to 5 at the last one. No star is left then, and the
    // insect flies back to the first to close the outline.
    if (++counter < static_cast<int>(points.size())) {
        points[counter]->activate();
        co_return;
    }
    co_await flyTo(points[0], 0.7f);
    bug->fly(false);
    run(comeAlive());
}

/// The drawing comes alive.
Routine ConnectDots::comeAlive() {
    drawing->show();
    // It must not be dragged before letDrag switches this on again.
    drawing->get<Collider>()->setOn(false);
    shine->show();
    game().showSpark(drawing->position());
    for (auto& dot : points) dot->hide();
    bug->hide();
    line->hide();
    auto alive = drawing->get<Animator>();
    alive->play("alive");
    // Waits for one run of the animation, whatever its length.
    co_await seconds(alive->length());
    alive->reset();
    shine->hide();
    run(startMatching());
}

// ---- Matching

Routine ConnectDots::startMatching() {
    constexpr float outside = 18;
    game().shapesMatched = 0;
    // Task is in the order of the checkpoints: bridgeIndex 0 asks for the shape, 1 for the size,
    // and 4 or more for three sizes at once.
    bool isSplit = game().bridgeIndex >= split;
    Vec2 place = shapeBoard->localPosition();
    if (isSplit) {
        shapeBoard->get<Sprite>()->stretch.x += 4.5f;
        shapeBoard->get<Box>()->size = {8.3f, 3.4f};
        place.x += 0.7f;  // the wide board leaves the kid in view
    }
    // The board's own place has been noted above, so it can start 18 units to the right and slide
    // in.
    shapeBoard->setLocalPosition(place + Vec2{outside, 0});
    shapeBoard->show();
    play(game().boingSound);
    co_await moveLocal(shapeBoard, place, 0.5f);
    if (isSplit)
        run(matchThree());
    else
        run(matchOne());
}

Routine ConnectDots::matchOne() {
    game().shapesAsked = 1;
    play(game().moveSound);
    scaleTo(drawing, 1, 0.6f);
    co_await move(drawing, shapePlaces[0]->position(), 0.6f);
    play(game().appearSound);
    co_await showDropBoard();
    layShadows(game().bridgeIndex);
    letDrag(drawing, 0);
}

// The right shadow has key 0, the two wrong ones have none. They are other shapes, or the same one
// at 0.6 and 1.2, or turned by 60 and -80 degrees, or other shapes turned by 80 and -80.
void ConnectDots::layShadows(int task) {
    // The right one lies in slot 0, from where cheer lets the finished drawing hop to the kid.
    addShadow(drawing, 0, 1, 0, 0);
    std::vector<Ref<Object>> others{drawing, drawing};
    // Both entries are read below, so `shapes` must hold at least two with other names than the
    // drawing.
    if (task == shape || task == shapeAndOrientation) others = otherShapes();
    float sizes[] = {0.6f, 1.2f}, turns[] = {task == orientation ? 60.f : 80.f, -80};
    for (int i = 0; i < 2; i++)
        addShadow(others[i], i + 1, task == size ? sizes[i] : 1, task == shape || task == size ? 0 : turns[i], ShapeShadow::none);
}

/// One shape in three sizes, in any order.
Routine ConnectDots::matchThree() {
    game().shapesAsked = 3;
    // The copies are made before any piece is scaled, so all three start alike.
    std::vector<Ref<Object>> pieces{drawing, copyAt(drawing, drawing->position(), this),
                                    copyAt(drawing, drawing->position(), this)};
    // Turns the order of the places: with 2, the pieces go to places 2, 0 and 1.
    int first = randomInt(0, 3);
    for (int i = 0; i < 3; i++) {
        scaleTo(pieces[i], splitSizes[i], 0.6f);
        move(pieces[i], shapePlaces[(first + i) % 3]->position(), 0.6f);
    }
    play(game().moveSound);
    // As long as the moves above. The pieces must be at rest before letDrag notes their homes.
    co_await seconds(0.6f);
    co_await showDropBoard();
    for (int i = 0; i < 3; i++) {
        addShadow(drawing, i, splitSizes[i], 0, i);
        letDrag(pieces[i], i);
    }
}

Tween ConnectDots::showDropBoard() {
    // Noted before it is set to 0, as the goal of the growing. The tween is handed back so that
    // callers can wait for the full board.
    Vec2 whole = shadowBoard->localScale();
    shadowBoard->setLocalScale(0);
    shadowBoard->show();
    return scaleTo(shadowBoard, whole, 0.3f);
}

std::vector<Ref<Object>> ConnectDots::otherShapes() {
    std::vector<Ref<Object>> others;
    // Compared by name, because the drawing is not the same object as its twin in `shapes`.
    for (auto& one : game().shapes)
        if (one->name != drawing->name) others.push_back(one);
    shuffle(others);
    return others;
}

void ConnectDots::addShadow(Ref<Object> shape, int slot, float size, float turn, int key) {
    auto shadow = copy(shape, shadowPlaces[slot]);
    shadow->setLocalPosition({0, 0});
    shadow->setLocalScale(size);
    shadow->setLocalTurn(turn);
    // The copy brings both roles along. As a shadow it must not be dragged, so only ShapeShadow
    // stays.
    shadow->get<DrawnShape>()->remove();
    shadow->get<ShapeShadow>()->key = key;
    shadow->get<Collider>()->setOn(true);
    tintAll(shadow, {0.17f, 0.12f, 0.3f});
}

void ConnectDots::letDrag(Ref<Object> item, int key) {
    auto drag = item->get<DrawnShape>();
    drag->setOn(true);
    drag->key = key;
    // A refused shape returns here, so it has to be in its place already.
    drag->homePlace = item->position();
    item->get<Collider>()->setOn(true);
}

void DrawnShape::placed(Ref<ShapeShadow> shadow) {
    // The dragged shape vanishes and its shadow takes on full colour instead, which looks as if it
    // had been laid in.
    hide();
    tintAll(shadow, {});
    punchScale(shadow, {0.2f, 0.2f}, 0.6f);
    play(game().rightSound);
    game().shapesMatched++;
    // With three pieces the first two only make the kid dance; the third also moves the story on.
    game().cheer(game().shapesMatched == game().shapesAsked);
}

// ---- The lever

void BridgeLever::sinkBack() {
    play(game().leverSound);
    turnTo(this, leverDown, 0.2f);
}

void BridgeLever::raise() {
    isReady = true;
    turnTo(this, 0, 0.1f);  // the child may have rattled at it on its way up
    hint->show();
}

/// Too early or too late, it only rattles.
void BridgeLever::pressed() {
    // Taken back at once, so one raised lever mends one bridge however often it is pressed.
    bool isPulled = std::exchange(isReady, false);
    play(game().leverSound);
    hint->hide();
    // A real pull goes to 123 in half a second. Otherwise it jerks to 115 and drops back to 123.
    turnTo(this, isPulled ? leverDown : 115, isPulled ? 0.5f : 0.2f).then([this, isPulled] {
        // raise() may have come while it rattled. Then it has to stay up.
        if (!isReady) sinkBack();
        if (isPulled) game().fixBridge();
    });
}

// ---- The story

std::string SpookyDotsGame::mistakeInScene() const {
    // There may be more puzzles than bridges; the shuffle then decides which are played. Stops for
    // the kid must match exactly.
    if (puzzles.size() < bridges.size()) return "each checkpoint needs a puzzle";
    if (kidStops.size() != bridges.size()) return "each checkpoint needs a place for the kid";
    return "";
}

void SpookyDotsGame::started() {
    beginGame();
    Drag::onRefused.listen(this, [this](Ref<Object>) { play(wrongSound); });
    // Taken in this order by bridgeIndex, so none comes twice in a game.
    shuffle(puzzles);
    run(followSmell());
}

void SpookyDotsGame::pointAt(Vec2 place) {
    // Shown once in a game, for the first star to touch.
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
    return MiniGameManager::nextMove();
}

void SpookyDotsGame::starTouched() {
    hideHint();
    puzzle->nextPoint();
}

void SpookyDotsGame::showSpark(Vec2 place) {
    play(chimeSound, {.overlaps = true});
    copyAt(spark, place);
}

/// The smell of the cake flies to the coffin, and we fly along.
Routine SpookyDotsGame::followSmell() {
    constexpr float flight = 3;
    play(cookingSound);
    co_await seconds(1.5f);
    // The camera stops beyond the coffin by the same `hop` that the kid will jump.
    move(camera, {coffin->object().position().x + hop, camera->position().y}, flight).ease(Ease::sineInOut);
    co_await move(smell, nearCoffin->position(), flight).ease(Ease::sineInOut);
    run(wakeKid());
}

/// It wakes the kid, which hops out.
Routine SpookyDotsGame::wakeKid() {
    play(coffinOpenSound);
    play(sniffingSound);
    play(thoughtSound, {.delay = 0.4f});
    coffin->play("open");
    co_await seconds(0.9f);
    // The kid exists from here on. Walking, cheering and joining all rely on it.
    kid = copyAt(kidTemplate, sleeper->position());
    sleeper->hide();
    kid->get<Animator>()->play("fly");
    play(flyingSound);
    // Runs on beside the jump and is hidden when it has gone.
    moveBy(smell, {16, 0}, 3).then([this] { smell->hide(); });
    co_await jump(kid, {kid->position().x + hop, ground}, 2.5f, 1, 0.9f);
    copyAt(objectTemplate("core/effects/puff"), kid->position());
    play(fallSound);
    kid->get<Animator>()->play("fall");
    co_await shake(camera, {0.05f, 0.05f}, 0.5f);
    run(walkToNext());
}

/// What was drawn last comes along, and then flies ahead.
Tween SpookyDotsGame::walkTo(Ref<Object> stop, Ref<Object> viewStop) {
    Vec2 goal{stop->position().x, ground};
    // `drawn` is empty only before the first bridge, so it also tells the short first walk from
    // the others.
    float seconds = drawn.empty() ? firstWalk : walk;
    kid->get<Animator>()->play("mummy_walk");
    move(kid, goal, seconds).ease(Ease::sineInOut).then([this] { kid->get<Animator>()->play("idle"); });
    if (!drawn.empty())
        jump(drawn.back(), goal + aboveKid, 0.6f, 4, seconds).ease(Ease::sineInOut).then([this, goal] {
            move(drawn.back(), goal + Vec2{4.5f, aboveView}, 0.8f).ease(Ease::quadIn);
        });
    // Takes as long as the walk of the kid, so waiting for the camera means waiting for both.
    return move(camera, {viewStop->position().x, camera->position().y}, seconds).ease(Ease::sineInOut);
}

Routine SpookyDotsGame::walkToNext() {
    play(walkingSound);
    co_await walkTo(kidStops[bridgeIndex], here().objectPointer());
    run(breakBridge());
}

/// What was drawn hops over to the kid.
void SpookyDotsGame::joinKid(Ref<Object> shape, Vec2 from) {
    // A fresh copy, since the puzzle and its drawing are soon destroyed. The result of the search
    // is used unchecked, so each drawing needs a shape of the same name.
    auto companion = copyAt(*std::ranges::find(shapes, shape->name, [](auto& one) { return one->name; }), from);
    // It is only company now and cannot be touched.
    companion->get<Collider>()->setOn(false);
    companion->get<ShapeShadow>()->remove();
    jump(companion, kid->position() + aboveKid, 1, 1, 0.8f);
    play(boingSound, {.overlaps = true});
    drawn.push_back(companion);
}

/// The bridge breaks, and lava rises.
Routine SpookyDotsGame::breakBridge() {
    shake(camera, {0.1f, 0.1f}, 0.8f);
    play(bridgeBreakSound);
    turnTo(here().halves[0], -30, 0.7f);
    turnTo(here().halves[1], 30, 0.7f);
    float delay = 0;
    for (auto& piece : here().debris) {
        moveLocal(piece, {piece->localPosition().x, -6}, 1).ease(Ease::quadIn).after(delay).onStart([piece] { piece->show(); });
        // Raised after both tweens have used it, so each piece falls and fades together, one
        // second after the piece before.
        fade(piece->get<Sprite>(), 0, 0.6f).after(delay++);
    }
    co_await seconds(0.7f);
    play(crySound, {.overlaps = true});
    kid->get<Animator>()->play("sad");
    co_await moveLocal(here().lava, {here().lava->localPosition().x, 0}, 2);
    // Comes last, when the lava has risen: the puzzle begins by itself with its insect.
    puzzle = copyAt(puzzles[bridgeIndex], here().position() + overBridge)->get<ConnectDots>();
}

void SpookyDotsGame::cheer(bool next) {
    kid->get<Animator>()->play("dance");
    play(yaySound);
    if (!next) return;
    // Before the puzzle is put away, because its drawing and its shadow place are still needed.
    joinKid(puzzle->drawing, puzzle->shadowPlaces[0]->position());
    run(putPuzzleAway());
    run(raiseLever());
}

Routine SpookyDotsGame::putPuzzleAway() {
    // Kept here because `puzzle` will point to the next one.
    auto done = puzzle;
    co_await seconds(0.3f);
    scaleTo(done, 0.2f, 0.7f);
    co_await moveBy(done, {8, 8}, 1).ease(Ease::backIn);
    done->destroy();
}

Routine SpookyDotsGame::raiseLever() {
    play(leverSound);
    // Until it stands upright the lever is not ready, and pressing it just rattles.
    co_await turnTo(here().lever, 0, 1);
    here().lever->raise();
}

Routine SpookyDotsGame::mendBridge() {
    // The lava goes down first, then the halves close over it.
    co_await moveLocal(here().lava, {here().lava->localPosition().x, lavaLow}, 1);
    play(bridgeSound);
    for (auto& half : here().halves) turnTo(half, 0, 0.5f);
    co_await seconds(0.5f);
    // Moved on only when this bridge is whole, since stop, puzzle and task all follow it.
    bridgeIndex++;
    // The casts keep the fraction: after 3 of 6 bridges it is 0.5, where whole numbers would give
    // 0.
    get<Journey>()->getOn(static_cast<float>(bridgeIndex) / static_cast<float>(bridges.size()));
    if (bridgeIndex < static_cast<int>(bridges.size()))
        run(walkToNext());
    else
        run(gameOver());
}

/// All that was drawn gathers over the family.
Routine SpookyDotsGame::gameOver() {
    co_await walkTo(besideMother, endOfWay);
    play(cheerSound);
    constexpr float apart = 2.35f, bend = 0.09f;  // in a bow over the family, the outer ones below the back button
    float height = mainCamera()->view().max.y - 0.95f;
    // Centres the row. Five companions stand at -4.7, -2.35, 0, 2.35 and 4.7, and the bend lowers
    // the outer two by about 2.
    float x = -apart * static_cast<float>(drawn.size() - 1) / 2;
    for (auto& companion : drawn) {
        // walkTo has just sent the last one flying off, and this ends that flight.
        motion::stopAll(companion);
        // The others were left above earlier bridges, so they start over the view. The last one is
        // here already and starts where it is.
        if (companion != drawn.back()) companion->setPosition(endOfWay->position() + Vec2{x, aboveView});
        move(companion, endOfWay->position() + Vec2{x, height - bend * x * x}, 0.8f).ease(Ease::backOut);
        scaleTo(companion, 0.8f, 0.8f);
        companion->get<Animator>()->play("alive");
        x += apart;
    }
    // Needs the class name, as this routine hides the inherited one and would otherwise call
    // itself.
    MiniGameManager::gameOver();
    mother->play("dance");
    kid->get<Animator>()->play("dance");
}

}  // namespace spooky_dots
