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
    sprite = get<Sprite>();
    texture = sprite->picture.texture();
    get<Box>()->size = sprite->box().size();
    get<Box>()->offset = sprite->box().middle();
    auto& game = *MazePathGame::instance;
    game.friendly->setPosition(finish());
    game.drawingHand->way = [this, &game] {
        return wayThrough(game.ladybird->position(), finish(), [this](Vec2 place, float room) { return isFree(place, room); });
    };
}

void MazePicture::frame() {
    if (isPointerPressed()) isNewStroke = true;
    if (isPointerDown() && MazePathGame::instance->isDrawing) followFinger();
}

/// All that the finger has passed since the last time, so that a fast one does not jump over a wall.
void MazePicture::followFinger() {
    Vec2 finger = pointer().position();
    alongWay(isNewStroke ? finger : lastTested, finger, [this](Vec2 place) {
        lastTested = place;
        for (auto& hit : collidersAt(place))
            if (&hit->object() == &object()) meet(place);
        return MazePathGame::instance->isDrawing;
    });
}

void MazePicture::meet(Vec2 place) {
    auto& game = *MazePathGame::instance;
    constexpr float reach = 1;
    Pixel pixel = pixelAt(place);
    // A ladybird that leans on a wall is touched over that wall.
    if (pixel.a > 0 && !isFinish(pixel) && isNewStroke && distance(place, game.ladybird->position()) < reach) return;
    if (pixel.a == 0) {
        if (std::exchange(isNewStroke, false)) game.beginLine();
        game.drawn->growTo(place, 0.5f);
        return;
    }
    if (isFinish(pixel)) game.hasArrived = true;
    game.lineHasEnded = true;
    game.isDrawing = false;
    isNewStroke = true;
}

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
    return pixel.r == end.r && pixel.g == end.g && pixel.b == end.b && pixel.a > 0 && pixel.a <= mostAlpha;
}

bool MazePicture::isFree(Vec2 place, float room) const {
    for (int degrees = 0; degrees < 360; degrees += 45) {
        Pixel pixel = pixelAt(place + turned({room, 0}, static_cast<float>(degrees)));
        if (pixel.a > 0 && !isFinish(pixel)) return false;
    }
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
    return sum / static_cast<float>(std::max(count, 1));
}

// ---- The ladybird

void Ladybird::pressed() {
    MazePathGame::instance->isDrawing = true;
    MazePathGame::instance->drawingHand->leave();
    Drag::onHeld(this);
}

void Ladybird::released() {
    if (!MazePathGame::instance) return;
    MazePathGame::instance->isDrawing = false;
    collider->setOn(false);
    MazePathGame::instance->walkOn();
}

// ---- The game

int& MazePathGame::savedLevel() { return GameManager::instance->gameData.currentLevelId; }

void MazePathGame::created() {
    chooseLevel(mazes.size());
    auto& maze = mazes[levelId];
    level->picture = maze.picture;
    ways->picture = maze.ways;
    storyWay->picture = maze.story;
    maze.picnic->show();
}

void MazePathGame::started() {
    beginGame();
    startPlace = ladybird->position();
    ladybird->setPosition(startPlace - Vec2{7, 0});
    ladybird->collider->setOn(false);
    run(leadFamily());
    run(tellStory());
}

/// Then she walks in.
Routine MazePathGame::tellStory() {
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
    drawingHand->show();
    ladybird->collider->setOn(true);
}

void MazePathGame::startGame() {
    playClick();
    isStoryOver = true;
}

/// With each maze the ladybirds have one more little one, who comes along behind.
Routine MazePathGame::leadFamily() {
    for (int i = 0; i < levelsPlayed(); i++) family.push_back(copyAt(little, ladybird->position()));
    trail = {ladybird->position()};
    for (;;) {
        bool isWalking = leaveTrail();
        for (size_t place = 0; place < family.size(); place++) followTrail(place, isWalking);
        if (isWalking) bloom();
        co_await nextFrame();
    }
}

/// Says whether she has walked on.
bool MazePathGame::leaveTrail() {
    constexpr float step = 0.05f;
    size_t before = trail.size();
    while (distance(ladybird->position(), trail.back()) > step)
        trail.push_back(towards(trail.back(), ladybird->position(), step));
    return trail.size() > before;
}

/// One little one behind the other, each with its head along the way.
void MazePathGame::followTrail(size_t place, bool isWalking) {
    constexpr size_t behindHer = 18, apart = 14, ahead = 4;  // steps
    size_t at = trail.size() - std::min(trail.size(), behindHer + apart * place);
    Vec2 way = trail[std::min(at + ahead, trail.size() - 1)] - trail[at];
    family[place]->setPosition(trail[at]);
    if (way != Vec2{}) family[place]->setTurn(way.angle());
    family[place]->getBelow<Animator>()->play(isWalking ? "walk" : "idle");
}

/// Where she has been, the way is full of flowers.
void MazePathGame::bloom() {
    constexpr float apart = 1;
    Vec2 place = ladybird->position();
    bool isInMaze = level->get<Collider>()->bounds().holds(place);
    if (isInMaze && std::ranges::all_of(grown, [&](auto& one) { return distance(one->position(), place) >= apart; }))
        grown.push_back(copyAt(randomOf(blossoms), place));
}

// ---- The walk

void MazePathGame::walkOn() {
    if (!drawn) return hasArrived ? endWalk() : awaitFinger();  // she may stand beside her friend already
    play(walkSound, {.loops = true});
    ladybird->body->play("walk");
    positions = drawn->points;
    look(ladybird->position(), positions.front());
    walk(ladybird).then([this] { endWalk(); });
}

void MazePathGame::passed(int index) {
    auto reached = static_cast<size_t>(index);
    if (reached + 1 >= positions.size()) return;
    look(positions[reached], positions[reached + 1]);
    after(0.2f, &MazePathGame::vanishBehind);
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
    if (std::exchange(lineHasEnded, false)) {
        play(wallSound);
        Drag::onRefused(ladybird);
        stepBack();
    }
    after(0.3f, &MazePathGame::awaitFinger);
}

/// Head to head, wherever she comes from.
void MazePathGame::greetEachOther() {
    constexpr float duration = 0.3f, facesLeft = 180;
    float way = (ladybird->position() - friendly->position()).angle();
    turnTo(friendly->getBelow<Animator>(), way - facesLeft, duration);
    turnTo(ladybird, way + facesLeft, duration);
}

/// Off the wall, with its head where it goes on.
void MazePathGame::stepBack() {
    constexpr float offWall = 0.5f, duration = 0.3f;
    auto way = drawingHand->way();
    auto clear = std::ranges::find_if(way, [&](Vec2 place) { return distance(place, way.front()) > offWall; });
    if (clear == way.end() || clear + 1 == way.end()) return;
    move(ladybird, *clear, duration);
    turnTo(ladybird, (clear[1] - clear[0]).angle(), duration);
}

void MazePathGame::awaitFinger() {
    ladybird->collider->setOn(true);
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
