/*
 * Runs rounds in which a number breaks on a board, is put together again, is nailed down and then
 * earns a part of a castle that the child builds. playRound awaits these steps one after another,
 * while pieces, nails and castle parts change state that the steps wait for or call back through
 * game(). A round ends with a new part to place; partPlaced then offers the button that starts the
 * next round, or the finale after the last number. isRoundOn keeps building and rounds apart, and
 * the camera remembers whether it stands before the board or the castle, so that a new screen
 * shape can be fitted to either.
 */
#include "games/learning/number_castle/number_castle.h"

#include <algorithm>
#include <cmath>
#include <ranges>
#include <utility>

#include "core/drag/onlooker.h"
#include "core/game_manager/game_manager.h"
#include "core/helpers/small_hands.h"
#include "core/scene_components/screen.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/log.h"

namespace number_castle {

namespace {

constexpr float narrowScreen = 1.44f, narrowZoomOut = 7.4f;
constexpr float reach = 3;  ///< how near to its place a part of the castle has to be let go
constexpr float groundLevel = -4;
constexpr int onCastle = -60;  ///< in the draw list, for a number that has left the board
constexpr Vec2 hammerToNail{2.8f, 1};
// Time from the start of the hammer's animation to its effect on the nail.
constexpr float strikeLasts = 0.18f;
constexpr Vec2 highUp{0, 16};  ///< where the head of a very tall dinosaur is

auto& game() { return *NumberCastleGame::instance; }

}  // namespace

// ---- The broken number

void NumberPiece::flyTo(Vec2 place) {
    turnBy(this, -360, 1);
    // Home becomes the landing place, not the slot it flew out of, and only once the jump has
    // ended.
    jump(this, place, 2.5f, 1, 1).then([this] { homePlace = position(); });
}

void NumberPiece::pressed() {
    Drag::pressed();
    scaleTo(this, 1.5f, 0.2f);
}

void NumberPiece::released() {
    // Anywhere over the broken number will do, as fitIn then moves the piece to its own slot.
    bool isOverNumber = isLetGo() && firstUnder<BreakableNumber>();
    scaleTo(this, 1, 0.2f);
    if (isOverNumber) {
        accept();
        game().brokenNumber->fitIn(this);
    }
    Drag::released();
}

void BreakableNumber::fitIn(Ref<NumberPiece> piece) {
    // fitted goes up only after the piece has arrived and given way to the slot's picture, so the
    // count never runs ahead of what is seen. The piece is destroyed here, which is why nextMove
    // tests each one it still has in its list.
    move(piece, piece->slot->position(), 0.2f).then([this, piece] {
        piece->slot->show();
        piece->destroy();
        fitted++;
    });
}

Routine BreakableNumber::showOff() {
    co_await seconds(0.5f);
    play(word, {.overlaps = true});
    co_await scaleTo(this, 2, 0.5f);
    co_await scaleTo(this, 1.5f, 0.5f);
    // mend turned it on as the target for dropped pieces, and none is left to drop.
    get<Collider>()->setOn(false);
}

// ---- Nails and hammer

void Nail::strike() {
    // A nail that is in takes no more strikes. Before that, each strike goes one picture further,
    // so there has to be a picture after index as long as isIn is false.
    if (isIn()) return;
    nails[index++]->hide();
    nails[index]->show();
}

void Hammer::pressed() {
    get<Animator>()->playAnew("hit");
    after(strikeLasts, [this] {
        play(game().hammerSound, {.overlaps = true});
        // Asked when the blow lands, not at the tap: hammerIn may have taken the nail away in
        // between. Without a nail the hammer only makes its sound.
        if (!nail) return;
        nail->strike();
        copyAt(objectTemplate("core/effects/spark"), nail->position());
    });
}

// ---- The castle

void CastlePart::pressed() {
    // Has to be read before the parent is cleared, since released may send the part back there.
    takenFrom = object().getAbove<CastlePlace>();
    object().setParent(nullptr);
    // What it carries can't be taken off while it is in the hand; landing turns these colliders on
    // again.
    for (auto& part : object().allBelow<CastlePart>()) part->setCollider(false);
    motion::stopAll(this);  // it may still hop
    Drag::pressed();
    isUp = isDragged;
    game().hideButton();
}

// Looks at the part itself and at all that carry it: if A carries B and B carries C, lifting A
// puts all three in the air.
bool CastlePart::isInTheAir() const {
    for (Ref<Object> at = &object(); at; at = at->parent())
        if (auto part = at->get<CastlePart>(); part && part->isUp) return true;
    return false;
}

std::vector<Ref<CastlePlace>> CastlePart::places() const {
    // Free places, lowest first. A place on this part itself is left out, as the part would become
    // its own ancestor, and so is a place on anything that is in the air.
    std::vector<Ref<CastlePlace>> free;
    for (auto& place : findAll<CastlePlace>()) {
        bool isOnItself = false;
        for (Ref<Object> at = place->object().parent(); at; at = at->parent()) isOnItself |= at.get() == objectPointer();
        auto carrier = place->object().getAbove<CastlePart>();
        if (!isOnItself && place->isFree() && !(carrier && carrier->isInTheAir())) free.push_back(place);
    }
    std::ranges::stable_sort(free, {}, [](auto& place) { return place->position().y; });
    return free;
}

Ref<CastlePlace> CastlePart::nearestPlace() const {
    Ref<CastlePlace> nearest;
    // Shrinks with each nearer place: with places 2.5 and 1.2 away it goes from 3 to 2.5 to 1.2. A
    // distance of exactly 3 still counts, and of two equally near places the higher wins, because
    // it comes later in the list.
    float least = reach;
    for (auto& place : places()) {
        float away = distance(place->position(), position());
        if (away > least) continue;
        nearest = place;
        least = away;
    }
    return nearest;
}

/// On the ground below, with all that stands on it in view.
Vec2 CastlePart::placeBelow() const {
    Rect seen = boundsOf(object()), view = mainCamera()->view();
    // Positive moves right, negative left. In a view from -10 to 10, a part seen from 8 to 12
    // gives 0 - 2 = -2, which brings its right edge to 10.
    float inwards = std::max(0.f, view.min.x - seen.min.x) - std::max(0.f, seen.max.x - view.max.x);
    return {position().x + inwards, groundLevel};
}

/// Only what was carried leaves its place. Who taps what lies before a place puts it there, too: the way is no longer than a tap.
void CastlePart::released() {
    homePlace = placeBelow();
    bool isCarried = isLetGo();
    // A part that was not carried goes back to the place it was taken from. One that was carried,
    // or tapped while lying free, gets the nearest place within reach. If a carried one finds
    // none, it glides to the ground and stays in the air for isInTheAir until arrivedHome.
    auto place = !isCarried && takenFrom ? takenFrom : isCarried || isOnlyTapped() ? nearestPlace() : nullptr;
    if (place)
        landOn(place);
    else if (isCarried) {
        endHold();
        glideHome();
    }
    Drag::released();
}

/// On the ground. Only now can anybody take something off it.
void CastlePart::arrivedHome() {
    Drag::arrivedHome();
    isUp = false;
    play(game().fallSound, {.overlaps = true});
    for (auto& part : object().allBelow<CastlePart>()) part->setCollider(!game().isRoundOn);
}

void CastlePart::moveIntoView() {
    Vec2 place = placeBelow();
    // Only a part that stands on the ground moves by itself; what is attached to it comes along,
    // and one in the hand is left alone.
    bool isOnGround = !object().parent() && !isUp && position().y < groundLevel + 0.01f;
    if (!isOnGround || distance(place, position()) < 0.01f) return;
    homePlace = place;
    glideHome();
}

void CastlePart::landOn(Ref<CastlePlace> place) {
    accept();
    endHold();
    letTakeAgain();
    isUp = false;
    // Set before the move, so that the local origin it moves to is the place itself, even if the
    // castle shifts meanwhile.
    object().setParent(place);
    moveLocal(this, {}, 0.12f).then([this] {
        get<Animator>()->play("play");
        play(game().fallSound, {.overlaps = true});
        // The new part may stick out of the view. Of those below it, only the one on the ground
        // reacts and takes the whole stack along.
        for (Ref<Object> at = object().parent(); at; at = at->parent())
            if (auto below = at->get<CastlePart>()) below->moveIntoView();
        game().partPlaced();
    });
}

void StampButton::pressed() {
    // Comes first, so that a part which lands from now on doesn't bring the button back through
    // partPlaced. The button's own collider goes off at once, too, since a second tap would start
    // a second round.
    game().isRoundOn = true;
    game().letTakeParts(false);
    get<Collider>()->setOn(false);
    playClick();
    scaleTo(this, 2, 0.2f).then([this] {
        scaleTo(this, 1.5f, 0.2f).then([this] {
            game().nextRound();
            hide();
        });
    });
}

// ---- The camera

namespace {
constexpr float moveTime = 1;
constexpr float castleBegins = 3.7f, castleEnds = 10.45f;
constexpr float longScreen = 2, sizeForBoth = 5.6f;
float aspect() { return screenWidth() / screenHeight; }
}  // namespace

void CastleCamera::started() {
    lastX = leftX;
    get<Camera>()->size = sizeBeforeBoard();
    setPosition(beforeBoard(lastX));
}

float CastleCamera::sizeBeforeBoard() const { return aspect() > longScreen ? sizeForBoth : boardSize; }

Vec2 CastleCamera::beforeBoard(float x) const {
    constexpr float ground = -5;
    // size is half the height of the view, so ground + size puts its lower edge on the ground. At
    // an aspect of 2.2, half is 5.6 * 2.2 = 12.32 and the middle 10.45 - 12.32 = -1.87, whatever x
    // is. On shorter screens x counts, but the right edge stops at 3.7.
    float size = sizeBeforeBoard(), half = size * aspect();
    return {aspect() > longScreen ? castleEnds - half : std::min(x, castleBegins - half), ground + size};
}

void CastleCamera::showBoard() {
    isAtBoard = true;
    zoom(sizeBeforeBoard());
}

Tween CastleCamera::goTo(float x) {
    // Keeps the x that was asked for, not the limited one, so that showBoardAnew can work it out
    // again for another screen shape.
    lastX = x;
    return move(this, beforeBoard(x), moveTime);
}

void CastleCamera::showBoardAnew() {
    showBoard();
    goTo(lastX);
}

void CastleCamera::showCastle(float castleTop) {
    constexpr float fromBabyToFrog = 13.8f;  // whom a long screen shows both, from the middle
    bool isLong = aspect() >= longScreen;
    if (aspect() < narrowScreen) castleSize = std::max(castleSize, narrowZoomOut);
    // At an aspect of 2.3 this asks for 13.8 / 2.3 = 6, half the height at which the view is 27.6
    // wide.
    if (isLong) castleSize = std::max(castleSize, fromBabyToFrog / aspect());
    castleSize = std::max(castleSize, (castleTop - castlePlace.y) / 2);  // never less again: parts may lie anywhere in it
    constexpr float swing = 0.25f;                                       // of tail and head
    float step = isLong ? 0 : viewBeside(castlePlace.x, *neighbour, castleSize * aspect()) - castlePlace.x;
    // Goes on in the same direction: -1.5 becomes -1.75. Zero is left out because copysign would
    // turn it into a shift of 0.25.
    if (step != 0) step += std::copysign(swing, step);
    standBefore(castlePlace + Vec2{step, 0}, castleSize);
}

void CastleCamera::showWhole(float middle, float halfWidth, float castleTop) {
    // The largest need wins: at an aspect of 1.5, a half width of 9 asks for 6, and a top 14 above
    // castlePlace asks for 7. Like castleSize, it never shrinks.
    wholeSize = std::max({wholeSize, halfWidth / aspect(), (castleTop - castlePlace.y) / 2});  // nobody beside it gets cut
    standBefore({middle, castlePlace.y}, wholeSize);
}

void CastleCamera::standBefore(Vec2 foot, float size) {
    isAtBoard = false;
    zoom(size);
    // The middle lies size above the foot, so the lower edge of the view ends at the foot for any
    // size.
    move(this, foot + Vec2{0, size}, moveTime);
}

void CastleCamera::zoom(float size) {
    // Otherwise two zooms would write the size at the same time. The new one starts from the
    // present size, so nothing jumps.
    zooming.stop();
    auto camera = get<Camera>();
    zooming = number(camera->size, size, moveTime, [camera](float now) { camera->size = now; });
}

// ---- The game

void NumberCastleGame::started() {
    beginGame();
    onNewShape.listen(this, &NumberCastleGame::fitScreen);
    run(playRound());
}

void NumberCastleGame::fitScreen() { camera->isBeforeBoard() ? camera->showBoardAnew() : showCastle(); }

void NumberCastleGame::nextRound() { run(playRound()); }

Routine NumberCastleGame::playRound() {
    co_await run(bringNumber());
    co_await run(mend());
    co_await run(hammerIn());
    co_await run(leaveBoard());
    co_await run(earnPart());
}

Routine NumberCastleGame::bringNumber() {
    camera->showBoard();
    camera->goLeft();
    // From here on index counts the numbers brought so far: earnPart takes the part at index - 1,
    // and partPlaced knows the last round by it.
    brokenNumber = copy(numbers.at(index++), numberPlace);
    brokenNumber->object().setLocalPosition({});
    co_await move(board, boardHigh, 1);
    play(brokenNumber->word, {.overlaps = true});
    co_await seconds(1);
    dinoLeg->object().show();
    dinoLeg->play("kick");
    co_await seconds(0.2f);
    play(stampSound, {.overlaps = true});
    camera->quake();
    co_await run(breakApart());
}

/// The number falls apart.
Routine NumberCastleGame::breakApart() {
    pieces.clear();
    brokenNumber->face->hide();
    auto& slots = brokenNumber->slots;
    for (size_t i = 0; i < slots.size(); i++) {
        auto piece = copyAt(pieceTemplate, slots[i]->position())->get<NumberPiece>();
        piece->slot = slots[i];
        piece->get<Sprite>()->picture = slots[i]->picture;
        Vec2 size = slots[i]->picture.box().size();
        // At least 1.8 each way, so that thin pieces can be grasped: a picture of 0.9 by 2.4 gets
        // a box of 1.8 by 2.4.
        piece->get<Box>()->size = Vec2{std::max(size.x, 1.8f), std::max(size.y, 1.8f)};
        slots[i]->hide();
        piece->flyTo(piecePlaces.at(i));
        pieces.push_back(piece);
    }
    // As long as the jump in flyTo, so the pieces have landed when she bends down.
    co_await seconds(1);
    bendDown(mumPlace, "scared");
    play(sorrySound);
}

void NumberCastleGame::bendDown(Vec2 place, const std::string& feeling) {
    mum->setPosition(place + highUp);
    mum->show();
    mum->child("Head")->get<Animator>()->play(feeling);
    move(mum, place, 0.9f).ease(Ease::backOut);
}

void NumberCastleGame::straightenUp() {
    move(mum, mum->position() + highUp, 1).ease(Ease::quadIn).then([this] { mum->hide(); });
}

Routine NumberCastleGame::mend() {
    auto travel = camera->goRight();
    // The first time the child sees the camera arrive before the board comes down; later both
    // happen at once.
    if (!knowsDrag) co_await travel;
    brokenNumber->get<Collider>()->setOn(true);
    co_await move(board, boardLow, 1);
    for (auto& piece : pieces) piece->get<Collider>()->setOn(true);
    if (!knowsDrag) help->hurry();
    co_await until([this] { return brokenNumber->isWhole(); });
    knowsDrag = true;
    co_await run(brokenNumber->showOff());
    dinoLeg->object().hide();
    straightenUp();
    // Not awaited: the nails appear while the board is still rising, and the camera leaves once it
    // is up.
    move(board, boardHigh, 1).then([this] { camera->goLeft(); });
}

Routine NumberCastleGame::hammerIn() {
    std::vector<Ref<Nail>> nails;
    for (auto& place : brokenNumber->nailPlaces) {
        nails.push_back(copy(nail, place));
        nails.back()->object().setLocalPosition({});
        play(fallSound, {.overlaps = true});
        co_await seconds(0.5f);
    }
    for (auto& next : nails) {
        co_await move(hammer, next->position() + hammerToNail, 1);
        // Given only when the hammer has arrived and taken away once the nail is in, so taps on
        // the way strike nothing.
        hammer->nail = next;
        if (!knowsHammer) help->hurry();
        co_await until([&next] { return next->isIn(); });
        knowsHammer = true;
        hammer->nail = nullptr;
        cheerAll();
        co_await seconds(0.5f);
    }
    brokenNumber->face->show();
    punchScale(brokenNumber, {0.15f, 0.15f}, 0.6f);
    play(brokenNumber->word, {.overlaps = true});
    co_await move(hammer, hammerPlace, 0.5f);
}

/// The board goes away; the number waits for its part of the castle.
Routine NumberCastleGame::leaveBoard() {
    co_await seconds(0.5f);
    // Before the board moves, or the number would leave with it.
    brokenNumber->object().setParent(nullptr);
    move(board, boardAway, 1).ease(Ease::quadIn);
    co_await seconds(0.5f);
    showCastle();
    co_await seconds(0.5f);
}

void NumberCastleGame::showCastle() {
    constexpr float roomForNext = 3;
    if (wings->isShown())
        camera->showWhole(wings->position().x, castleReach(), castleTop() + 1);
    else
        camera->showCastle(castleTop() + roomForNext);
    after(moveTime, [this] {  // on a screen that was wider before, parts may lie beside the view
        // The wait lets the camera arrive, since moveIntoView measures against the present view.
        // If the next round has begun by then, that view is the board's and the parts stay where
        // they are.
        if (camera->isBeforeBoard()) return;
        for (auto& part : castle) part->moveIntoView();
        letNeighboursBeWhole();
    });
}

/// Whom an edge of the view would cut hops in or out.
void NumberCastleGame::letNeighboursBeWhole() {
    constexpr float halfCastle = 9, tail = 0.8f;  // which swings
    for (auto& one : neighbours) {
        if (motion::isAnyRunning(one)) continue;
        float step = stepToBeWhole(boundsOf(*one), camera->position().x, halfCastle);
        // A step of 1.2 becomes 2, one of -1.2 becomes -2.
        if (step != 0) jump(one, one->position() + Vec2{step + std::copysign(tail, step), 0}, 0.6f, 2, 0.8f);
    }
}

float NumberCastleGame::castleTop() const {
    float top = groundLevel;
    for (auto& piece : castle)
        if (!piece->isInTheAir()) top = std::max(top, piece->get<Collider>()->bounds().max.y);
    return top;
}

/// From its middle to the end of its wings, or to what the child has built farther away.
float NumberCastleGame::castleReach() const {
    float reach = 8.8f, middle = wings->position().x;
    for (auto& piece : castle) {
        if (piece->isInTheAir()) continue;
        Rect part = piece->get<Collider>()->bounds();
        reach = std::max({reach, middle - part.min.x, part.max.x - middle});
    }
    return reach;
}

Routine NumberCastleGame::earnPart() {
    auto piece = copyAt(parts.at(index - 1), partFrom)->get<CastlePart>();
    castle.push_back(piece);
    co_await move(piece, partPlace, 1);
    play(fallSound, {.overlaps = true});
    // The number now belongs to the part: as a child of its sign it goes wherever the part is
    // dragged.
    auto number = std::exchange(brokenNumber, nullptr);
    number->object().setParent(piece->sign);
    shiftOrder(number, onCastle);
    scaleTo(number, 1, 0.7f);
    co_await jump(number, piece->sign->position(), 2, 1, 0.7f);
    play(number->word, {.overlaps = true});
    piece->setCollider(true);
    // Until now partPlaced did nothing. Only the new part can be taken at first; the others follow
    // when it has been placed.
    isRoundOn = false;
    help->hurry();
}

void NumberCastleGame::letTakeParts(bool on) {
    for (auto& piece : castle) piece->setCollider(on && !piece->isInTheAir());
}

void NumberCastleGame::hideButton() { stampButton->hide(); }

/// A part was put on the castle, perhaps by a hasty child who has already asked for the next number.
void NumberCastleGame::partPlaced() {
    if (isRoundOn) return;
    letTakeParts(true);
    if (index == static_cast<int>(numbers.size())) {
        // The finale runs once, as it shows the wings; parts moved after it only make the camera
        // fit the castle again.
        wings->isShown() ? showCastle() : void(run(showOff()));
        return;
    }
    showCastle();
    stampButton->show();
    stampButton->get<Collider>()->setOn(true);
    help->hurry();
}

/// All who have moved in wave, one after another.
Routine NumberCastleGame::showOff() {
    play(cheerSound, {.overlaps = true});
    // Before showCastle, which picks the wide view by whether the wings are shown.
    wings->show();
    for (Object* wing : wings->children()) wing->get<Animator>()->play("appear");
    showCastle();
    mum->setLocalScale(1.5f);
    bendDown(mumAtCastlePlace, "happy");
    volcano->play("hiccup");
    cheerAll();
    for (auto& piece : castle) {
        copyAt(objectTemplate("core/effects/confetti"), piece->position() + Vec2{0, 4});
        piece->get<Animator>()->play("play");
        co_await seconds(0.5f);
    }
}

// ---- Hints

HelpingHand::Move NumberCastleGame::nextMove() {
    // Follows the course of a round: nail, pieces, button, then parts of the castle. An empty move
    // means there is nothing to hint at.
    if (wings->isShown()) return {};
    if (hammer->nail) return {hammer};
    for (auto& piece : pieces)
        if (piece && !piece->isDropped && piece->get<Collider>()->isWorking()) return {piece, piece->slot};
    if (stampButton->object().isShown() && stampButton->get<Collider>()->isOn()) return {stampButton};
    HelpingHand::Move hidden;
    for (auto& piece : std::views::reverse(castle)) {
        if (piece->object().parent() || !piece->get<Collider>()->isWorking()) continue;
        auto place = placeFor(*piece);
        // The hand must point where a touch really meets this part. If another one covers it, the
        // newest such part is kept in case no part can be touched directly.
        if (place && touchableAt(pointedAt(piece->object())) == Ref<Object>(piece)) return {piece, place};
        if (place && !hidden.thing) hidden = {piece, place};  // behind another one, which goes first
    }
    return hidden;
}

/// On the others, even if the child has put them beside the wall. The first part, which carries them, belongs on the wall.
Ref<CastlePlace> NumberCastleGame::placeFor(const CastlePart& part) const {
    // The first part looks for a place that is on no other part, the others for one that is. If
    // there is no such place, the lowest free one will do, and without a free one the result is
    // null.
    auto places = part.places();
    bool isFirst = &part == castle.front().get();
    auto best =
        std::ranges::find_if(places, [&](auto& one) { return isFirst != bool(one->object().template getAbove<CastlePart>()); });
    return places.empty() ? nullptr : best == places.end() ? places.front() : *best;
}

std::string NumberCastleGame::mistakeInScene() const {
    // earnPart and breakApart look up parts and piece places by the index of a number or slot, so
    // lists that are too short would fail in the middle of a round.
    if (parts.size() != numbers.size()) return "each number earns a part of the castle";
    for (auto& one : numbers)
        if (one->slots.size() > piecePlaces.size()) return "there is no place for all pieces of a number";
    return "";
}

}  // namespace number_castle
