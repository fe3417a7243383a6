/*
 * Lets a child draw a line through the picture of a maze and walks a ladybird along it. After a
 * press, MazePicture tests the pixels under the finger's way and passes free places to drawTo,
 * until a wall or the finish ends the line. On release, walkOn follows what was drawn, and endWalk
 * celebrates, steps back from a wall or just waits for the next press. The flags hasArrived and
 * lineHasEnded carry the outcome from the picture to endWalk. Before all this, the story holds the
 * input until the play button is pressed.
 */
#include "games/mazes/maze_path/maze_path.h"

#include "core/drag/drag.h"
#include "core/game_manager/game_manager.h"
#include "core/game_manager/input_lock.h"
#include "core/helpers/small_hands.h"
#include "engine/touch.h"
#include "games/mazes/way_through.h"

namespace maze_path {

// ---- The maze

void MazePicture::started() {
    auto sprite = get<Sprite>();
    texture = sprite->picture.texture();
    // The box must cover just the picture, since pixelAt maps the collider's bounds onto the whole
    // texture.
    get<Box>()->size = sprite->box().size();
    get<Box>()->offset = sprite->box().middle();
    auto& game = *MazePathGame::instance;
    game.friendly->setPosition(finish());
    game.drawingHand->way = [this, &game] {
        return wayThrough(game.ladybird->position(), finish(), [this](Vec2 place, float room) { return isFree(place, room); });
    };
}

void MazePicture::beginDrawing() {
    isDrawing = true;
    lastTested = touchingFinger().position();
}

/// All that the finger has passed since the last time, so that a fast one does not jump over a wall.
void MazePicture::frame() {
    if (!isDrawing) return;
    alongWay(lastTested, pointer().position(), [this](Vec2 place) {
        lastTested = place;
        // When meet ends the drawing, the returned isDrawing stops alongWay, so nothing beyond a
        // wall is tested.
        if (get<Collider>()->holds(place)) meet(place);
        return isDrawing;
    });
}

void MazePicture::meet(Vec2 place) {
    auto& game = *MazePathGame::instance;
    constexpr float reach = 1;
    Vec2 start = game.ladybird->position();
    // The first piece of a line joins the ladybird to the finger, so all between them is tested.
    // Later places follow closely on each other, and one pixel is enough.
    bool isAtWall = game.drawn ? isWallAt(place) : isWallBetween(start, place);
    if (!isAtWall && !isFinish(pixelAt(place))) return game.drawTo(place, game.ladybird, 0.5f);
    // A ladybird that leans on a wall is touched over that wall.
    if (isAtWall && !game.drawn && distance(start, place) < reach) return;
    // Only a wall or the finish leads here, so what is not a wall is the finish.
    game.hasArrived = !isAtWall;
    game.lineHasEnded = true;
    isDrawing = false;
}

// With bounds from -5 to 5 and a texture 1000 pixels wide, x = 0 gives pixel 500. The right edge
// would give 1000, which is clamped to 999; places outside get the nearest edge pixel.
Pixel MazePicture::pixelAt(Vec2 place) const {
    Rect bounds = get<Collider>()->bounds();
    Vec2 share = place - bounds.min;
    int x = static_cast<int>(share.x * static_cast<float>(texture.width()) / bounds.size().x);
    int y = static_cast<int>(share.y * static_cast<float>(texture.height()) / bounds.size().y);
    return texture.at(std::clamp(x, 0, texture.width() - 1), std::clamp(y, 0, texture.height() - 1));
}

bool MazePicture::isFinish(Pixel pixel) {
    constexpr int mostAlpha = 99;
    Pixel end = Pixel::of(MazePathGame::instance->endColour);
    // The finish is told from a wall of the same colour by its alpha, which must lie between 1 and
    // 99.
    return pixel.r == end.r && pixel.g == end.g && pixel.b == end.b && pixel.a > 0 && pixel.a <= mostAlpha;
}

bool MazePicture::isWallAt(Vec2 place) const {
    Pixel pixel = pixelAt(place);
    return pixel.a > 0 && !isFinish(pixel);
}

bool MazePicture::isWallBetween(Vec2 from, Vec2 to) const {
    bool isWall = false;
    alongWay(from, to, [&](Vec2 place) { return !(isWall = isWallAt(place)); });
    return isWall;
}

// Tests eight points on the rim, not the middle: with a room of 0.5 these are (0.5, 0), about
// (0.35, 0.35) and so on.
bool MazePicture::isFree(Vec2 place, float room) const {
    for (int degrees = 0; degrees < 360; degrees += 45)
        if (isWallAt(place + turned({room, 0}, static_cast<float>(degrees)))) return false;
    return true;
}

Vec2 MazePicture::finish() const {
    constexpr float step = 0.1f;
    Rect bounds = get<Collider>()->bounds();
    Vec2 sum;
    int count = 0;
    for (float y = bounds.min.y; y < bounds.max.y; y += step)
        for (float x = bounds.min.x; x < bounds.max.x; x += step)
            if (isFinish(pixelAt({x, y}))) sum += {x, y}, count++;
    // The mean of all grid places that show the finish; the 1 avoids a division by zero if there
    // are none.
    return sum / static_cast<float>(std::max(count, 1));
}

// ---- The ladybirds

void Ladybird::pressed() {
    MazePathGame::instance->level->beginDrawing();
    MazePathGame::instance->drawingHand->leave();
    Drag::onHeld(this);
}

void Ladybird::released() {
    if (!MazePathGame::instance) return;
    MazePathGame::instance->level->isDrawing = false;
    // She cannot be pressed again during her walk; awaitFinger turns the collider on once more.
    collider->setOn(false);
    MazePathGame::instance->walkOn();
}

void LittleLadybird::frame() {
    constexpr float apart = 0.8f;
    Vec2 goal = ahead->position();
    if (trail.empty() || trail.back() != goal) trail.push_back(goal);
    // Goes through the stored places until it is near enough: from 2.0, with the one ahead at 3.0
    // and places every 0.1, it stops at about 2.2. The last stored place is the goal itself, so
    // the loop ends before the trail runs out.
    while (distance(position(), goal) > apart) {
        setPosition(trail.front());
        trail.pop_front();
    }
    if (goal != position()) object().setTurn((goal - position()).angle());
    object().getBelow<Animator>()->play(ahead->getBelow<Animator>()->state());
}

// ---- The game

int& MazePathGame::savedLevel() { return GameManager::instance->gameData.currentLevelId; }

void MazePathGame::created() {
    chooseLevel(mazes.size());
    auto& maze = mazes[levelId];
    // Set here because MazePicture::started takes its texture and box from this picture.
    level->get<Sprite>()->picture = maze.picture;
    ways->picture = maze.ways;
    storyWay->picture = maze.story;
    maze.picnic->show();
}

void MazePathGame::started() {
    beginGame();
    startPlace = ladybird->position();
    ladybird->setPosition(startPlace - Vec2{7, 0});
    ladybird->collider->setOn(false);
    // Comes after the ladybird was moved aside, since the little ones are put where she stands.
    bringFamily();
    run(tellStory());
}

/// Then she walks in.
Routine MazePathGame::tellStory() {
    // Held until this routine ends, so the maze stays locked until she has walked in.
    InputLock::Hold still(GameManager::instance->worldLock);
    play(storySound);
    co_await seconds(7);
    startPanel->child("Story/Hand")->hide();  // from now on the only hand is the one that points at the button
    playButton->show();
    co_await until([this] { return isStoryOver; });
    startPanel->hide();
    play(enterSound);
    ladybird->body->play("walk");
    co_await move(ladybird, startPlace, 1.5f).ease(Ease::linear);
    ladybird->body->play("idle");
    // The hand plans its way from her position when it is enabled, so she must have reached her
    // start first.
    drawingHand->show();
    ladybird->collider->setOn(true);
}

void MazePathGame::startGame() {
    playClick();
    isStoryOver = true;
}

/// With each maze the ladybirds have one more little one.
void MazePathGame::bringFamily() {
    Ref<Object> last = ladybird;
    for (int i = 0; i < levelsPlayed(); i++) {
        auto next = copyAt(little, ladybird->position());
        // Each little one follows the one made before it: with two levels played, the first
        // follows the ladybird and the second follows the first.
        next->get<LittleLadybird>()->ahead = std::exchange(last, next);
    }
}

// ---- The walk

void MazePathGame::walkOn() {
    if (!drawn) return hasArrived ? endWalk() : awaitFinger();  // she may stand beside her friend already
    play(walkSound, {.loops = true});
    ladybird->body->play("walk");
    // A copy, because vanishBehind shortens the line during the walk while passed still counts
    // along the whole of it.
    positions = drawn->points;
    walk(ladybird).then([this] { endWalk(); });
}

void MazePathGame::passed(int index) {
    bloom();
    auto reached = static_cast<size_t>(index);
    // At the last point there is no next one to look at.
    if (reached + 1 >= positions.size()) return;
    look(positions[reached], positions[reached + 1]);
    after(0.2f, &MazePathGame::vanishBehind);
}

/// Where she has been, the way is full of flowers.
void MazePathGame::bloom() {
    constexpr float apart = 1;
    Vec2 place = ladybird->position();
    // The first blossom always grows, as nothing stands near it yet; later ones keep a distance of
    // 1 from all others.
    if (std::ranges::all_of(grown, [&](auto& one) { return distance(one->position(), place) >= apart; }))
        grown.push_back(copyAt(randomOf(blossoms), place));
}

void MazePathGame::look(Vec2 from, Vec2 to) {
    if (from != to) turnTo(ladybird, (to - from).angle(), 0.5f);
}

void MazePathGame::vanishBehind() {
    shortenLine();
    if (drawn && drawn->points.size() == 1) removeLine();
}

void MazePathGame::endWalk() {
    hush(walkSound);
    ladybird->body->play("idle");
    if (hasArrived) {
        constexpr int aboveMaze = 60;
        greetEachOther();
        shiftOrder(copyAt(objectTemplate("core/effects/hearts"), friendly->position()), aboveMaze);
        play(meetSound);
        Drag::onAccepted(ladybird);
        run(celebrate());
        return;
    }
    // Reading the flag also clears it, so a later line that ends in the open brings no wall sound
    // and no step back.
    if (std::exchange(lineHasEnded, false)) {
        play(wallSound);
        Drag::onRefused(ladybird);
        stepBack();
    }
    // As long as the step back takes, so that she stands still before she can be pressed.
    after(0.3f, &MazePathGame::awaitFinger);
}

/// Head to head, wherever she comes from.
void MazePathGame::greetEachOther() {
    constexpr float duration = 0.3f, facesLeft = 180;
    // The friend's picture faces left, the ladybird's right. If she comes from the left, way is
    // 180: the friend turns to 0 and she to 360, and they look at each other.
    float way = (ladybird->position() - friendly->position()).angle();
    turnTo(friendly->getBelow<Animator>(), way - facesLeft, duration);
    turnTo(ladybird, way + facesLeft, duration);
}

/// Off the wall, with its head where it goes on.
void MazePathGame::stepBack() {
    constexpr float offWall = 0.5f, duration = 0.3f;
    auto way = drawingHand->way();
    // On a way with places at 0, 0.3, 0.6 and 0.9 she moves to 0.6 and looks towards 0.9. If no
    // place is far enough, or none follows it, she stays.
    auto clear = std::ranges::find_if(way, [&](Vec2 place) { return distance(place, way.front()) > offWall; });
    if (clear == way.end() || clear + 1 == way.end()) return;
    move(ladybird, *clear, duration);
    turnTo(ladybird, (clear[1] - clear[0]).angle(), duration);
}

void MazePathGame::awaitFinger() {
    ladybird->collider->setOn(true);
    // The hand comes only after its 5 seconds of patience, and a press before that calls it off
    // through leave.
    drawingHand->waitAt(ladybird);
}

Routine MazePathGame::celebrate() {
    ladybird->body->play("happy");
    friendly->getBelow<Animator>()->play("happy");
    co_await seconds(1);
    play(endSound);
    endPanel->show();
    co_await showEnd(3, buttonsSound);
}

}  // namespace maze_path
