#pragma once
#include "core/game_frame/mini_game_manager.h"
#include "engine/collider.h"
#include "engine/line_drawing.h"
#include "engine/sprite.h"
#include "games/mazes/drawing_hand.h"

namespace ball_maze {

/// Grows the hedges of a maze from a plan: `#` is hedge and `.` way, every second sign of every second row is a field. `B` is
/// where the ball starts, `X` where it shall go; at `h` a hedgehog hides.
class HedgePlan : public Component {
public:
    COMPONENT(HedgePlan, Component, rows, hedge, hedgehog, ground, pebbles, ball, exits)
    std::vector<std::string> rows;  ///< the uppermost first
    Ref<Object> hedge, hedgehog;    ///< templates
    Ref<Sprite> ground, pebbles;
    Ref<Object> ball;
    std::vector<Ref<Object>> exits;  ///< what stands where the ball shall go

    void created() override;

private:
    char at(int column, int row) const;
    Vec2 place(int column, int row) const;
    void growHedges(int right, int down);
    void growHedge(Vec2 from, Vec2 to);
    int width() const { return static_cast<int>(rows.at(0).size()); }
    int height() const { return static_cast<int>(rows.size()); }
};

/// The ball. The child draws its way, up to where that meets a hedge, and it rolls along.
class RollingBall : public Component {
public:
    COMPONENT(RollingBall, Component, line, look)
    Ref<LineDrawing> line;
    Ref<Object> look;  ///< what turns as it rolls
    Ref<Collider> collider;
    bool isDrawing = true;  ///< the line may go on
    bool isRolling = false;
    bool isFinished = false;  ///< the line has reached the friend

    void started() override;
    void pressed() override;
    void dragged() override;
    void released() override;

private:
    void meet(Collider& other);
    Routine rollAlongLine();
    void turn(Vec2 step);
    void arrive();
    void bounceBack();
    /// The last place of its way that is so far from there.
    Vec2 placeBefore(Vec2 there, float away) const;
    void awaitFinger();
    std::vector<Vec2> way;  ///< that the child has drawn, in the world
};

/// How a maze begins: the large ball floats down on balloons, they pop, and it jumps to its place and is small.
class MazeOpening : public Component {
public:
    COMPONENT(MazeOpening, Component, balloons, largeBall, smallBall)
    std::vector<Ref<Object>> balloons;
    Ref<Object> largeBall, smallBall;
    void started() override { run(begin()); }

private:
    Routine begin();
};

/// Three mazes a visit, each with a friend who waits for the ball.
class BallMazeGame : public MiniGameManager {
public:
    MANAGER(BallMazeGame, MiniGameManager, mazes, nextPanel, players, hintButton, hintOn, hintOff, drawingHand, exitHand,
            partyBall, leaves, seasons, hedgeSound, rollSound, winSound, bumpSound, jumpSound, popSound)
    OPERATIONS(BallMazeGame, playNext, leave, hideWayOut, showWayOut)
    std::vector<Ref<Object>> mazes;
    Ref<Object> current;  ///< the maze that is being played
    int levelNumber = 0;
    Ref<Object> nextPanel, players;           ///< between two mazes, and whom it shows
    Ref<Object> hintButton, hintOn, hintOff;  ///< the button and its two faces
    Ref<DrawingHand> drawingHand;
    Ref<Object> exitHand;
    std::vector<Ref<Object>> seasons;  ///< each maze has another one
    Ref<Object> partyBall;             ///< the ball that all play with at the end
    Ref<Object> leaves;                ///< template: fly out of a hedge that the line meets
    Vec2 finish;
    AudioClip hedgeSound, rollSound, winSound, bumpSound, jumpSound, popSound;

    void started() override;
    void openMaze(int number);
    void playNext();
    void leave();
    /// Shows the way out, and hides that again.
    void showWayOut() { setHint(true); }
    void hideWayOut() { setHint(false); }
    void solved();

private:
    void setHint(bool isShown);
    std::vector<Vec2> wayOut() const;
    void saveProgress();
    /// Who waits in that maze of this visit, the first being 0.
    Ref<Object> friendIn(int maze) const;
    void offerNext();
    void comeOut(Ref<Object> one, Vec2 size);
    Routine playBall();
};

}  // namespace ball_maze
