#include "games/mazes/path_game.h"

#include "core/drag/drag.h"
#include "engine/touch.h"

void PathGameManager::CreatLine() {
    removeLine();
    currentLine = copyAt(line, {0, 0});
    lineRenderer = currentLine->get<LineDrawing>();
    Vec2 place = touchingFinger().position();
    lineRenderer->points = {place, place};
}

void PathGameManager::ContinueCreateLine(float least) {
    if (lineRenderer) lineRenderer->growTo(touchingFinger().position(), least);
}

void PathGameManager::removeLine() {
    if (currentLine) currentLine->destroy();
    currentLine = nullptr;
    lineRenderer = nullptr;
}

float PathGameManager::GetMovementDuration(const std::vector<Vec2>& positions) const {
    float length = 0;
    for (size_t i = 1; i < positions.size(); i++) length += distance(positions[i - 1], positions[i]);
    return length * moveTimePerUnit;
}

Tween PathGameManager::walk(Ref<Object> walker) {
    Drag::onHeld(walker);
    auto places = lineRenderer->points;
    std::reverse(lineRenderer->points.begin(), lineRenderer->points.end());
    return follow(walker, places, GetMovementDuration(places), false, [this](int index) { EraseLine(index); });
}

void PathGameManager::EraseLine(int) {
    if (lineRenderer && lineRenderer->points.size() > 1) lineRenderer->points.pop_back();
}
