#include "games/mazes/ball_maze/ball_maze.h"

#include <array>

#include "core/back/back_button.h"
#include "core/drag/drag.h"
#include "core/game_manager/game_manager.h"
#include "core/helpers/small_hands.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/animator.h"
#include "engine/camera.h"
#include "engine/settings.h"
#include "engine/touch.h"
#include "engine/while.h"
#include "games/mazes/way_through.h"

namespace ball_maze {

namespace {
constexpr float field = 1.7f;                  // from the middle of one to that of the next
constexpr Vec2 largest{7 * field, 4 * field};  // smaller mazes are drawn as large
constexpr float hedgeWidth = 0.45f;
constexpr int mazesEachVisit = 3;
constexpr std::string_view highScore = "HighScore";
}  // namespace

// ---- The hedges

char HedgePlan::at(int column, int row) const {
    bool isInside = column >= 0 && column < width() && row >= 0 && row < height();
    return isInside ? rows[row].at(column) : '.';
}

Vec2 HedgePlan::place(int column, int row) const {
    return Vec2{static_cast<float>(2 * column + 1 - width()), static_cast<float>(height() - 2 * row - 1)} * (field / 4);
}

void HedgePlan::created() {
    Vec2 size = place(width() - 1, 0) * 2;
    object().setLocalScale(std::min(largest.x / size.x, largest.y / size.y));
    ground->stretch = size - Vec2{1, 1};
    pebbles->tiles = size;
    growHedges(1, 0);
    growHedges(0, 1);
    for (int row = 0; row < height(); row++)
        for (int column = 0; column < width(); column++) {
            char sign = at(column, row);
            if (sign == 'B') ball->setLocalPosition(place(column, row));
            if (sign == 'X')
                for (auto& one : exits) one->setLocalPosition(place(column, row));
            if (sign == 'h') copy(hedgehog, &object())->setLocalPosition(place(column, row));
        }
}

/// All that run that way, each as long as it goes.
void HedgePlan::growHedges(int right, int down) {
    auto isHedge = [&](int column, int row, int steps) { return at(column + right * steps, row + down * steps) == '#'; };
    for (int row = 0; row < height(); row++)
        for (int column = 0; column < width(); column++) {
            if (!isHedge(column, row, 0) || isHedge(column, row, -1) || !isHedge(column, row, 1)) continue;
            int steps = 1;
            while (isHedge(column, row, steps + 1)) steps++;
            growHedge(place(column, row), place(column + right * steps, row + down * steps));
        }
}

void HedgePlan::growHedge(Vec2 from, Vec2 to) {
    auto grown = copy(hedge, &object());
    grown->setLocalPosition((from + to) / 2);
    Vec2 half = (to - from) / 2;
    grown->get<Box>()->size = Vec2{std::abs(half.x), std::abs(half.y)} * 2 + Vec2{hedgeWidth, hedgeWidth};
    for (auto& tone : grown->allBelow<LineDrawing>()) tone->points = {-half, half};
    if (half.x == 0) grown->child("Flowers")->setTurn(90);
}

// ---- The ball

void RollingBall::started() { collider = get<Collider>(); }

void RollingBall::pressed() {
    auto& maze = *BallMazeGame::instance;
    maze.drawingHand->leave();
    maze.hideWayOut();
    isDrawing = true;
    way = {position()};
    line->points.clear();
    line->growTo(position());
    line->show();
    Drag::onHeld(this);
}

void RollingBall::dragged() {
    constexpr float least = 0.5f;
    Vec2 finger = touchingFinger().position(), start = mainCamera()->toWorld(touchingFinger().start);
    if (!isDrawing || distance(way.back(), finger) <= least) return;
    if (way.size() == 1 && distance(start, finger) <= least) return;  // it may lie beside the ball
    alongWay(way.back(), finger, [this](Vec2 place) {
        way.push_back(place);
        line->growTo(place, 0);
        for (auto& met : collidersAt(place)) meet(*met);
        return isDrawing;
    });
}

void RollingBall::meet(Collider& other) {
    auto& maze = *BallMazeGame::instance;
    const std::string& kind = other.object().tag;
    if (kind == "Hedge") {
        isDrawing = false;
        play(maze.hedgeSound);
        copyAt(maze.leaves, way.back());
    } else if (kind == "Hedgehog") {
        isDrawing = false;
        fade(other.get<Sprite>(), 1, 0.5f);
        play(maze.bumpSound);
    } else if (kind == "Friend") {
        collider->setOn(false);
        isFinished = true;
        maze.hideWayOut();
    }
}

void RollingBall::released() { run(rollAlongLine()); }

/// A point each frame.
Routine RollingBall::rollAlongLine() {
    While rolling(isRolling);
    collider->setOn(false);
    for (size_t i = 0; i + 1 < way.size(); i++) {
        turn(way[i] - position());
        setPosition(way[i]);
        play(BallMazeGame::instance->rollSound);
        co_await nextFrame();
    }
    rolling.end();
    arrive();
}

void RollingBall::turn(Vec2 step) {
    constexpr float radius = 0.5f, degrees = 57.3f;
    float forwards = std::abs(step.x) > std::abs(step.y) ? -step.x : step.y;
    look->setLocalTurn(look->localTurn() + forwards / (radius * object().scale().x) * degrees);
}

void RollingBall::arrive() {
    line->hide();
    hush(BallMazeGame::instance->rollSound);
    turnTo(look, 0, 0.3f);
    if (isFinished) {
        Drag::onAccepted(this);
        constexpr float besideFriend = 1.1f;
        jump(this, placeBefore(BallMazeGame::instance->finish, besideFriend * object().scale().x), 0.8f, 1, 0.4f);
        BallMazeGame::instance->solved();
    } else if (isDrawing)
        awaitFinger();
    else
        bounceBack();
}

/// So that it does not stay in the hedge that it has met.
void RollingBall::bounceBack() {
    Drag::onRefused(this);
    move(this, placeBefore(position(), 0.5f * object().scale().x), 0.25f).then([this] { awaitFinger(); });
}

Vec2 RollingBall::placeBefore(Vec2 there, float away) const {
    auto found = std::find_if(way.rbegin(), way.rend(), [&](Vec2 place) { return distance(place, there) > away; });
    return found == way.rend() ? way.front() : *found;
}

void RollingBall::awaitFinger() {
    collider->setOn(true);
    BallMazeGame::instance->drawingHand->waitAt(this);
}

// ---- How a maze begins

Routine MazeOpening::begin() {
    Ref<BallMazeGame> maze = BallMazeGame::instance;
    constexpr float outside = 8, height = -0.2f;  // so low that a phone shows its balloons
    Vec2 place{smallBall->position().x, height};
    smallBall->hide();
    largeBall->setPosition(place + Vec2{0, outside});
    move(largeBall, place, 1.8f);
    co_await seconds(2);
    for (auto& balloon : balloons) {
        co_await fade(balloon->get<Sprite>(), 0, 0.2f);
        copyAt(objectTemplate("core/effects/pop"), balloon->get<Collider>()->bounds().middle());
        balloon->hide();
        play(maze->popSound, {.overlaps = true});
    }
    play(maze->jumpSound);
    move(largeBall, smallBall->position(), 0.5f);
    scaleTo(largeBall, 0.3f, 0.5f).then([this] {
        smallBall->show();
        largeBall->hide();
    });
    co_await seconds(0.4f);
    maze->drawingHand->showAt(smallBall);
}

// ---- The mazes

void BallMazeGame::started() {
    levelNumber = settings.get(highScore, 0);
    if (levelNumber < 0 || levelNumber >= static_cast<int>(mazes.size())) levelNumber = 0;
    nextPanel->hide();
    drawingHand->way = [this] { return wayOut(); };
    openMaze(levelNumber);
    beginGame();
}

void BallMazeGame::openMaze(int number) {
    levelNumber = number;
    hintButton->show();
    for (size_t i = 0; i < seasons.size(); i++) seasons[i]->setShown(number % seasons.size() == i);
    current = copyAt(mazes.at(number), {0, 0});
    finish = current->child("Exit")->position();
    constexpr Vec2 beside{0.5f, -0.5f};
    constexpr float lowest = -1.5f;  // further down there is no room for the hand, which then points from above
    Vec2 side{1, finish.y < lowest ? -1.f : 1.f};
    exitHand->setPosition(finish + beside * side);
    exitHand->setLocalScale(side);
    drawingHand->hide();
    hideWayOut();
}

std::vector<Vec2> BallMazeGame::wayOut() const {
    return wayThrough(current->child("Ball")->position(), finish, [](Vec2 place, float room) {
        return std::ranges::none_of(collidersInCircle(place, room), [](auto& one) {
            const std::string& kind = one->object().tag;
            return kind == "Hedge" || kind == "Hedgehog";
        });
    });
}

void BallMazeGame::setHint(bool isShown) {
    hintOn->setShown(isShown);
    hintOff->setShown(!isShown);
    exitHand->setShown(isShown);
}

void BallMazeGame::solved() {
    if ((levelNumber + 1) % mazesEachVisit != 0) {
        constexpr float joy = 1.25f;  // the friend is glad before the panel comes
        after(joy, [this] { offerNext(); });
    } else {
        saveProgress();
        run(playBall());
    }
    drawingHand->hide();
    hintButton->hide();
    exitHand->hide();
    play(winSound);
}

Ref<Object> BallMazeGame::friendIn(int maze) const {
    int first = levelNumber - levelNumber % mazesEachVisit;
    return mazes.at(first + maze)->child("Friend")->child(0);
}

/// All who have had the ball in this visit play with it while the next maze waits.
void BallMazeGame::offerNext() {
    constexpr float apart = 2.6f, size = 0.95f;
    nextPanel->show();
    nextPanel->get<Animator>()->reset();  // it comes anew each time
    for (Object* former : players->children()) former->destroy();
    int count = levelNumber % mazesEachVisit + 1;
    for (int i = 0; i < count; i++) {
        auto one = copy(friendIn(i), players);
        moveToLayer(one, Layer("UI"));
        one->setLocalPosition({(static_cast<float>(i) - static_cast<float>(count - 1) / 2) * apart, 0});
        one->setLocalScale(size);
        one->get<Animator>()->play("dance");
    }
}

void BallMazeGame::saveProgress() {
    settings.set(highScore, levelNumber + 1);
    settings.save();
}

void BallMazeGame::playNext() {
    nextPanel->hide();
    current->destroy();
    openMaze((levelNumber + 1) % static_cast<int>(mazes.size()));
}

void BallMazeGame::leave() {
    nextPanel->hide();
    current->destroy();
    GameManager::instance->goToScene(menuOfGame());
}

/// Who waited in the maze grows on the way.
void BallMazeGame::comeOut(Ref<Object> one, Vec2 size) {
    auto little = current->child("Friend")->child(0);
    one->setPosition(little->position());
    one->setLocalScale(little->scale());
    scaleTo(one, size, 1.1f);
    little->hide();
}

/// All three friends of this visit play with the ball that the child has brought.
Routine BallMazeGame::playBall() {
    constexpr float apart = 4.1f, ground = -3.6f, outside = 15, head = 4.1f;
    constexpr int beforeMaze = 300;  // orders
    gameOver();
    co_await seconds(0.3f);
    std::vector<Ref<Object>> friends;
    for (int i = 0; i < mazesEachVisit; i++) {
        auto one = copy(friendIn(i));
        shiftOrder(one, beforeMaze);
        Vec2 size = one->localScale() * 2.4f;
        float x = static_cast<float>(i - 1) * apart;
        one->setLocalScale(size);
        one->setPosition({x + (i == 0 ? -outside : outside), ground});
        if (i == 2) comeOut(one, size);
        jump(one, {x, ground}, 1.2f, i == 2 ? 1 : 4, 1.1f);
        friends.push_back(one);
    }
    co_await seconds(1.1f);
    auto rolled = current->child("Ball");
    rolled->hide();
    auto ball = copyAt(partyBall, rolled->position());
    play(jumpSound);
    for (int turn = 0;; turn++) {
        auto next = friends[std::array{1, 0, 1, 2}[turn % 4]];
        co_await jump(ball, next->position() + Vec2{0, head}, 1.6f, 1, 0.55f);
        next->get<Animator>()->play("happy");
        play(bumpSound, {.overlaps = true});
    }
}

}  // namespace ball_maze
