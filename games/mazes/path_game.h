#pragma once
#include "core/game_frame/level_game_manager.h"
#include "engine/line_drawing.h"

/// What the games have in common in which the child draws a way with the finger and a figure takes it: the line and the walk
/// along it.
class PathGameManager : public LevelGameManager {
public:
    COMPONENT(PathGameManager, LevelGameManager, line, secondsPerUnit)
    Ref<LineDrawing> line;   ///< template of a drawn line
    Ref<LineDrawing> drawn;  ///< being drawn or walked along; none between walks
    float secondsPerUnit = 0.3f;

    /// The line begins at the walker, so that it does not leap to a finger at its side, and grows by steps longer than `least`.
    void drawTo(Vec2 place, Ref<Object> walker, float least);
    void removeLine();

protected:
    /// Along the line, which disappears behind the walker.
    Tween walk(Ref<Object> walker);
    /// The walker has reached this place of the line.
    virtual void passed(int index);
    void shortenLine();
    bool isLastLevel() { return levelsPlayed() + 1 >= levelsPerReward; }
    /// So long is seen how the level has ended; then the circle closes, or the buttons come with that sound.
    Routine showEnd(float time, AudioClip buttonsSound);
};
