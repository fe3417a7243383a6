/*
 * Lets a finger lead a figure along the way of a maze. A press starts the track, dragging hands it
 * the finger's place, and frame walks the figure along it until the finger lets go or the view has
 * to shift. A second component gathers the spots that the figure touches and tells them in its own
 * frame, once the game allows leading.
 */
#include "games/mazes/tile_maze/walker.h"

#include "core/drag/drag.h"
#include "core/sound_manager/sparing.h"
#include "engine/camera.h"
#include "engine/touch.h"
#include "games/mazes/tile_maze/maze_game.h"

// ---- Following the finger

void MazeFigure::standAt(Vec2 place) {
    setPosition(place);
    letGo();
}

void MazeFigure::letGo() {
    isLed = false;
    setMoving(false);
}

void MazeFigure::pressed() {
    auto& game = *MazeGameManager::instance;
    if (!game.canLead || game.character != this) return;
    isLed = true;
    // Taken off again in dragged: a finger 0.4 above the middle still leads the middle, so the
    // figure does not jump up when it is taken.
    held = touchingFinger().position().y - position().y;
    track.begin(position() - game.level->position());
    Drag::onHeld(this);
}

void MazeFigure::dragged() {
    if (!isLed) return;
    auto& level = *MazeGameManager::instance->level;
    track.lead(level.way, touchingFinger().position() - Vec2{0, held} - level.position());
}

void MazeFigure::released() {
    if (!isLed) return;
    letGo();
    if (isTouchLost()) return;
    express();
    playUnlessAnswered("drop");
}

void MazeFigure::frame() {
    auto& game = *MazeGameManager::instance;
    if (!isLed || !game.canLead) return;
    walk(game.figureSpeed * frameSeconds());
    float middle = mainCamera()->position().x;
    if (float next = game.level->view().next(middle, position().x); next != middle) {
        letGo();
        game.shiftView(next);
    }
}

void MazeFigure::walk(float step) {
    constexpr float hardly = 0.001f;
    Vec2 before = position();
    setPosition(MazeGameManager::instance->level->position() + track.walk(step));
    setMoving(distance(before, position()) > hardly);
    if (float side = position().x - before.x; std::abs(side) > hardly)
        look->setLocalScale({std::copysign(look->localScale().x, side), look->localScale().y});
}

// ---- What it shows besides

void MazeFigure::setMoving(bool to) {
    // walk calls this frame after frame; without the check the animation would start over each
    // time.
    if (isMoving == to) return;
    isMoving = to;
    if (dust) dust->setShown(to);
    // A gesture that is still playing goes on when the walking stops. Its timer reads isMoving at
    // the end and then plays resting.
    if (!to && acting.isWaiting()) return;
    acting.stop();
    animator->play(to ? moving : resting);
}

void MazeFigure::act(const std::string& state) {
    animator->play(state);
    acting.stop();
    acting = after(animator->length(), [this] { animator->play(isMoving ? moving : resting); });
}

void MazeFigure::express() {
    if (expressions.empty() || !std::exchange(canExpress, false)) return;
    auto& one = randomOf(expressions);
    act(one.state);
    play(one.sound, {.overlaps = true, .delay = one.delay});
    after(5, [this] { canExpress = true; });
}

// ---- What it comes by

void MazeFeeler::contactBegan(Collider& other) {
    if (auto spot = other.get<MazeSpot>()) reached.push_back(spot);
}

void MazeFeeler::contactEnded(Collider& other) {
    // A spot still waiting in reached has not been told entered, so it is just taken out. Only a
    // spot no longer in the list is told left.
    if (auto spot = other.get<MazeSpot>(); spot && !std::erase(reached, spot)) spot->left(*figure);
}

/// What is reached just when the view goes on waits for it: the end of a maze needs both.
void MazeFeeler::frame() {
    if (!MazeGameManager::instance->canLead) return;
    // The list is taken out first, so contacts that begin during entered go into a fresh one and
    // do not disturb this loop.
    for (auto& spot : std::exchange(reached, {}))
        if (spot) spot->entered(*figure);
}

void MazeFeeler::showTrail(float seconds) {
    trail->show();
    after(seconds, [this] { trail->hide(); });
}
