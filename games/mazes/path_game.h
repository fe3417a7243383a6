#pragma once
#include "core/game_frame/level_game_manager.h"
#include "engine/event.h"
#include "engine/line_drawing.h"

/// What the games have in common in which the child draws a way with the finger and a figure takes it: the line and the walk
/// along it.
class PathGameManager : public LevelGameManager {
public:
    COMPONENT(PathGameManager, LevelGameManager, line, moveTimePerUnit, audioClips)
    Ref<Object> line;              ///< template of a drawn line
    Ref<Object> currentLine;       ///< being drawn or walked along; none between walks
    Ref<LineDrawing> drawnLine;    ///< of that line
    float moveTimePerUnit = 0.3f;  ///< seconds
    std::vector<AudioClip> audioClips;

    /// At the finger.
    void createLine();
    /// As far as the finger, if that has moved by more than `least`.
    void continueCreateLine(float least);
    void removeLine();
    float getMovementDuration(const std::vector<Vec2>& positions) const;

protected:
    /// Along the line, which disappears behind the walker.
    Tween walk(Ref<Object> walker);
    /// The walker has reached this place of the line.
    virtual void eraseLine(int index);
};
