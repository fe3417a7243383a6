#include "games/mazes/path_game.h"

#include "core/game_manager/game_manager.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/touch.h"

// ---- The line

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
    auto places = lineRenderer->points;
    std::reverse(lineRenderer->points.begin(), lineRenderer->points.end());
    return follow(walker, places, GetMovementDuration(places), false, [this](int index) { EraseLine(index); });
}

void PathGameManager::EraseLine(int) {
    if (lineRenderer && lineRenderer->points.size() > 1) lineRenderer->points.pop_back();
}

// ---- Levels

void PathGameManager::chooseLevel(size_t count) {
    totalNumberOfLevels = static_cast<int>(count);
    levelId = savedLevel() >= 0 && savedLevel() < totalNumberOfLevels ? savedLevel() : 0;
}

void PathGameManager::SavePogress() {
    savedLevel() = (levelId + 1) % totalNumberOfLevels;
    GameManager::instance->SaveGameData();
}

void PathGameManager::goOn(const AudioClip& sliding) {
    if (levelsPlayed() + 1 >= noOfPlayTime) {
        SavePogress();
        levelsPlayed() = 0;
        return GameOver();
    }
    play(sliding);
    move(buttons, buttonsMovePos->position(), 0.5f).ease(Ease::linear).then([this] {
        disableButtonClick = false;
        run(AnimateButtons());
    });
}

Routine PathGameManager::AnimateButtons() {
    while (true) {
        run(pulse(buttons->child(0)));
        co_await seconds(0.5f);
        co_await pulse(buttons->child(1));
    }
}

Routine PathGameManager::pulse(Ref<Object> button) {
    Vec2 size = button->localScale();
    co_await scaleTo(button, size * 1.2f, 1).ease(Ease::linear);
    co_await scaleTo(button, size, 1).ease(Ease::linear);
}

void PathGameManager::NextButtonClick() {
    if (disableButtonClick) return;
    SavePogress();
    leaveLevel();
}

void PathGameManager::ReplyButtonClick() {
    if (!disableButtonClick) leaveLevel();
}

void PathGameManager::leaveLevel() {
    SoundManager::instance->PlayButtonSound();
    disableButtonClick = true;
    levelsPlayed()++;
    GameManager::instance->LoadScene(activeScene(), false);
}
