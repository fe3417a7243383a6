/*
 * Leads through three mazes, each followed by the arranging of what was found. `openLevel` grows a
 * maze to the right of the one before, with the workshop in the gap, and the camera travels from
 * one to the next. `levelNumber` picks the kind of maze, and `found` gathers the item templates
 * until `placedAll` clears it. `canLead` is true only while the child may lead the figure: it goes
 * off when the view shifts or the end is reached, and on again when the view has arrived.
 */
#include "games/mazes/tile_maze/maze_game.h"

#include "core/game_manager/game_manager.h"
#include "core/game_manager/input_lock.h"
#include "core/scene_components/screen.h"
#include "engine/camera.h"
#include "games/mazes/tile_maze/arrangement.h"
#include "games/mazes/tile_maze/tiles.h"
#include "games/mazes/tile_maze/walker.h"

namespace {
constexpr float areaWidth = 24;  // between two mazes; no device shows more
}

void MazeGameManager::startLevel() {
    ahead = createObject("Ahead");
    openLevel(0);
    level->startLevel();
    canLead = true;
    onNewShape.listen(this, &MazeGameManager::lookAtFigure);
}

void MazeGameManager::lookAtFigure() {
    if (!canLead) return;
    mainCamera()->setPosition({level->view().around(character->position().x), mainCamera()->position().y});
}

void MazeGameManager::openLevel(int number) {
    auto& kinds = number == 0 ? easyLevels : number == 1 ? mediumLevels : hardLevels;
    // If the former maze ends at x = 40, the new one begins at 64, and the workshop, half the gap
    // further on, stood at 52.
    Vec2 start{level ? level->view().right + areaWidth : 0, 0};
    level = copyAt(randomOf(kinds), start)->get<MazeLevel>();
    level->layItems(itemsOf(number));
    levelOpened();
}

// ---- In the maze

void MazeGameManager::collect(CollectableTile& tile) {
    found.push_back(tile.item);
    onCollected(tile.item);
    keep(tile);
}

void MazeGameManager::keep(CollectableTile& tile) {
    Ref<Object> thing = &tile.object();
    inventory->play("collect");
    play(tapSound);
    moveToLayer(thing, Layer("layerondrag"));
    // The box becomes the parent first, so the local move to zero ends at the box. The tile can be
    // destroyed there, as `found` keeps its template and not the tile.
    thing->setParent(boxPlace);
    scaleTo(thing, 0.6f, 0.6f);
    moveLocal(thing, {}, 0.6f).then([thing] { thing->destroy(); });
}

void MazeGameManager::shiftView(float x) {
    auto camera = mainCamera();
    play(moveSound);
    canLead = false;
    Vec2 place{x, camera->position().y};
    move(camera, place, distance(place, camera->position()) / cameraSpeed).ease(Ease::sineInOut).then([this] { leadOn(); });
}

/// The phone may have been folded while the view went on.
void MazeGameManager::leadOn() {
    canLead = true;
    if (!isInView(character->position().x)) lookAtFigure();
}

bool MazeGameManager::isInView(float x) const {
    constexpr float besideEdge = 1;
    Rect view = mainCamera()->view();
    return x >= view.min.x + besideEdge && x <= view.max.x - besideEdge;
}

/// To the nearest thing that is left, then to the end.
std::vector<int> MazeGameManager::routeOnward() const {
    auto& way = level->way;
    auto fieldAt = [&](Vec2 place) { return way.nearestField(place - level->position()); };
    int at = fieldAt(character->position());
    // The way to the end is the one to beat. A thing replaces it only if its route has fewer
    // fields, and an empty route, which leads nowhere, is passed over.
    auto nearest = way.route(at, way.find('X'));
    for (auto& tile : findAll<CollectableTile>()) {
        if (tile->collected) continue;
        auto route = way.route(at, fieldAt(tile->position()));
        if (!route.empty() && route.size() < nearest.size()) nearest = route;
    }
    return nearest;
}

/// Two fields along that way at most, and only as far as it goes straight on.
HelpingHand::Move MazeGameManager::nextMove() {
    if (!canLead) return placingMove();
    auto route = routeOnward();
    auto place = [&](size_t i) { return level->placeOf(route[i]); };
    auto direction = [&](size_t i) { return (place(i) - place(i - 1)).direction(); };
    if (route.size() == 1) {  // let go right before it: on, and past it, or the hand would hardly move
        ahead->setPosition(place(0) + (place(0) - character->position()).direction());
    } else {
        // `route[0]` is the field nearest to the figure. If the steps to fields 1 and 2 point the
        // same way, the hand goes to field 2, and at a corner it stops at field 1.
        bool isStraight = route.size() > 2 && dot(direction(1), direction(2)) > 0.9f;
        ahead->setPosition(place(isStraight ? 2 : 1));
    }
    return {character, ahead};
}

// ---- After the maze

void MazeGameManager::reachEnd() {
    // Reaching the end again while the finish is running, or during a shift of the view, does
    // nothing.
    if (!std::exchange(canLead, false)) return;
    character->letGo();
    run(finishLevel());
}

Routine MazeGameManager::finishLevel() {
    auto area = workshop;
    area->setPosition({level->view().right + areaWidth / 2, 0});
    for (auto& friendly : area->object().allBelow<StaysWhole>(true)) friendly->middle = area->position().x;
    area->show();
    character->setMoving(true);
    shiftOrder(character, 30);  // it passes in front of all that stands there
    Vec2 goal = area->figureGoal->position(), seen{area->position().x, mainCamera()->position().y};
    // The camera gets the same time as the figure, so both arrive together however long the way
    // is.
    float time = distance(goal, character->position()) / figureSpeed;
    play(moveSound);
    move(mainCamera(), seen, time).ease(Ease::sineInOut);
    co_await move(character, goal, time).ease(Ease::linear);
    character->setMoving(false);
    co_await area->run(area->swallow(character));
    mazeLeft();
    area->startArrangement();
    if (levelNumber == 0) help->hurry();
}

void MazeGameManager::placedAll() {
    // Counts 0, 1, 2 for the three mazes, so the third arrangement makes it 3 and ends the game.
    levelNumber++;
    found.clear();
    if (levelNumber < 3)
        levelDone();
    else
        allDone();
}

void MazeGameManager::goOn() { run(travelOn()); }

Routine MazeGameManager::travelOn() {
    // Holds the world's input until this routine ends, so no touch comes between while the view
    // travels.
    InputLock::Hold still(GameManager::instance->worldLock);
    // `openLevel` overwrites `level`, so the old maze is kept here and destroyed only when the
    // camera has left it.
    Ref<MazeLevel> former = level;
    openLevel(levelNumber);
    play(moveSound);
    co_await move(mainCamera(), {level->view().first(), mainCamera()->position().y}, 4).ease(Ease::sineInOut);
    former->destroy();
    level->startLevel();
    canLead = true;
}
