#include "games/mazes/path_game.h"

#include "core/drag/drag.h"
#include "engine/touch.h"

void PathGameManager::createLine() {
    removeLine();
    currentLine = copyAt(line, {0, 0});
    lineRenderer = currentLine->get<LineDrawing>();
    Vec2 place = touchingFinger().position();
    lineRenderer->points = {place, place};
}

void PathGameManager::continueCreateLine(float least) {
    if (lineRenderer) lineRenderer->growTo(touchingFinger().position(), least);
}

void PathGameManager::removeLine() {
    if (currentLine) currentLine->destroy();
    currentLine = nullptr;
    lineRenderer = nullptr;
}

float PathGameManager::getMovementDuration(const std::vector<Vec2>& positions) const {
    float length = 0;
    for (size_t i = 1; i < positions.size(); i++) length += distance(positions[i - 1], positions[i]);
    return length * moveTimePerUnit;
}

Tween PathGameManager::walk(Ref<Object> walker) {
    Drag::onHeld(walker);
    auto places = lineRenderer->points;
    std::reverse(lineRenderer->points.begin(), lineRenderer->points.end());
    return follow(walker, places, getMovementDuration(places), false, [this](int index) { eraseLine(index); });
}

void PathGameManager::eraseLine(int) {
    if (lineRenderer && lineRenderer->points.size() > 1) lineRenderer->points.pop_back();
}
