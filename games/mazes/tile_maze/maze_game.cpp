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
    auto view = level->view();
    mainCamera()->setPosition({std::clamp(character->position().x, view.first(), view.last()), mainCamera()->position().y});
}

void MazeGameManager::openLevel(int number) {
    auto& kinds = number == 0 ? easyLevels : number == 1 ? mediumLevels : hardLevels;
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
    constexpr float besideEdge = 1;
    canLead = true;
    Rect view = mainCamera()->view();
    float place = character->position().x;
    if (place < view.min.x + besideEdge || place > view.max.x - besideEdge) lookAtFigure();
}

/// Along the way to the nearest thing that is left, then to the end, as far as that goes straight on.
HelpingHand::Move MazeGameManager::nextMove() {
    if (!canLead) return placingMove();
    if (!character) return {};
    auto& way = level->way;
    int at = way.nearestField(character->position() - level->position());
    auto route = way.route(at, way.find('X'));
    for (auto& tile : findAll<CollectableTile>())
        if (!tile->collected)
            if (auto there = way.route(at, way.nearestField(tile->position() - level->position()));
                !there.empty() && there.size() < route.size())
                route = there;
    if (route.empty()) return {};
    auto place = [&](size_t i) { return level->placeOf(route[i]); };
    if (route.size() == 1) {  // let go right before it: on, and past it, or the hand would hardly move
        ahead->setPosition(place(0) + (place(0) - character->position()).direction());
        return {character, ahead};
    }
    size_t last = 1;
    Vec2 direction = (place(1) - place(0)).direction();
    while (last < 2 && last + 1 < route.size() && dot((place(last + 1) - place(last)).direction(), direction) > 0.9f) last++;
    ahead->setPosition(place(last));
    return {character, ahead};
}

// ---- After the maze

HelpingHand::Move MazeGameManager::placingMove() {
    for (auto& thing : findAll<FoundThing>())
        if (auto place = thing->isInPlay() ? thing->ownPlace() : nullptr) return {thing, place};
    return {};
}

void MazeGameManager::reachEnd() {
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
    levelNumber++;
    found.clear();
    if (levelNumber < 3)
        levelDone();
    else
        allDone();
}

void MazeGameManager::goOn() { run(travelOn()); }

Routine MazeGameManager::travelOn() {
    InputLock::Hold still(GameManager::instance->worldLock);
    Ref<MazeLevel> former = level;
    openLevel(levelNumber);
    play(moveSound);
    co_await move(mainCamera(), {level->view().first(), mainCamera()->position().y}, 4).ease(Ease::sineInOut);
    former->destroy();
    level->startLevel();
    canLead = true;
}
