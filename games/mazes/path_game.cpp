#include "games/mazes/path_game.h"

#include "core/drag/drag.h"
#include "engine/touch.h"

void PathGameManager::createLine() {
    removeLine();
    currentLine = copyAt(line, {0, 0});
    drawnLine = currentLine->get<LineDrawing>();
    Vec2 place = touchingFinger().position();
    drawnLine->points = {place, place};
}

void PathGameManager::continueCreateLine(float least) {
    if (drawnLine) drawnLine->growTo(touchingFinger().position(), least);
}

void PathGameManager::removeLine() {
    if (currentLine) currentLine->destroy();
    currentLine = nullptr;
    drawnLine = nullptr;
}

float PathGameManager::getMovementDuration(const std::vector<Vec2>& positions) const {
    float length = 0;
    for (size_t i = 1; i < positions.size(); i++) length += distance(positions[i - 1], positions[i]);
    return length * moveTimePerUnit;
}

Tween PathGameManager::walk(Ref<Object> walker) {
    Drag::onHeld(walker);
    auto places = drawnLine->points;
    std::reverse(drawnLine->points.begin(), drawnLine->points.end());
    return follow(walker, places, getMovementDuration(places), false, [this](int index) { eraseLine(index); });
}

void PathGameManager::eraseLine(int) {
    if (drawnLine && drawnLine->points.size() > 1) drawnLine->points.pop_back();
}
