#include "games/mazes/path_game.h"

#include "core/drag/drag.h"

void PathGameManager::drawTo(Vec2 place, Ref<Object> walker, float least) {
    if (drawn) return drawn->growTo(place, least);
    drawn = copyAt(line, {0, 0})->get<LineDrawing>();
    drawn->points = {walker->position(), place};
}

void PathGameManager::removeLine() {
    if (drawn) drawn->destroy();
    drawn = nullptr;
}

Tween PathGameManager::walk(Ref<Object> walker) {
    Drag::onHeld(walker);
    auto places = drawn->points;
    float time = drawn->length() * secondsPerUnit;
    std::reverse(drawn->points.begin(), drawn->points.end());
    return follow(walker, places, time, false, [this](int index) { passed(index); });
}

void PathGameManager::passed(int) { shortenLine(); }

void PathGameManager::shortenLine() {
    if (drawn && drawn->points.size() > 1) drawn->points.pop_back();
}

Routine PathGameManager::showEnd(float time, AudioClip buttonsSound) {
    constexpr float joy = 2;  // comes before the circle by itself
    co_await seconds(isLastLevel() ? time - joy : time);
    goOn(buttonsSound);
}
