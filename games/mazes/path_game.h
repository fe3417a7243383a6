#pragma once
#include "core/game_frame/mini_game_manager.h"
#include "engine/event.h"
#include "engine/line_drawing.h"

/// What the games have in common in which the child draws a way with the finger and a figure takes it: the line, the walk
/// along it, and what follows a level. After some levels that is the reward, after the others two buttons: again, or on.
class PathGameManager : public MiniGameManager {
public:
    COMPONENT(PathGameManager, MiniGameManager, line, moveTimePerUnit, audioClips, buttons, buttonsMovePos, noOfPlayTime)
    OPERATIONS(PathGameManager, NextButtonClick, ReplyButtonClick)
    Ref<Object> line;               ///< template of a drawn line
    Ref<Object> currentLine;        ///< being drawn or walked along; none between walks
    Ref<LineDrawing> lineRenderer;  ///< of that line
    float moveTimePerUnit = 0.3f;   ///< seconds
    std::vector<AudioClip> audioClips;
    Ref<Object> buttons;         ///< the first two below it are the buttons
    Ref<Object> buttonsMovePos;  ///< where they slide to
    bool disableButtonClick = true;
    int levelId = 0;
    int totalNumberOfLevels = 0;
    int noOfPlayTime = 3;  ///< levels from one reward to the next

    /// At the finger.
    void CreatLine();
    /// As far as the finger, if that has moved by more than `least`.
    void ContinueCreateLine(float least);
    void removeLine();
    float GetMovementDuration(const std::vector<Vec2>& positions) const;

    void NextButtonClick();
    void ReplyButtonClick();

protected:
    /// The level that is saved, and how many were left through the buttons since the last reward.
    virtual int& savedLevel() = 0;
    virtual int& levelsPlayed() = 0;
    /// The saved level, or the first one if there are fewer by now.
    void chooseLevel(size_t count);
    void SavePogress();
    /// Along the line, which disappears behind the walker.
    Tween walk(Ref<Object> walker);
    /// The walker has reached this place of the line.
    virtual void EraseLine(int index);
    /// The reward or the buttons, which slide in with this sound.
    void goOn(const AudioClip& sliding);

private:
    Routine AnimateButtons();
    Routine pulse(Ref<Object> button);
    void leaveLevel();
};
