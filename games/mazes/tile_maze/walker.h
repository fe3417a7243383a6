#pragma once
#include "engine/audio.h"
#include "games/mazes/tile_maze/level.h"

/// The figure of a maze. It follows the finger that holds it, and only along the way.
class MazeFigure : public Component {
public:
    COMPONENT(MazeFigure, Component, look, animator, dust, moving, resting, surprised, expressions)
    struct Expression {
        std::string state;
        AudioClip sound;
        float delay = 0;
        RECORD(Expression, state, sound, delay)
    };
    Ref<Object> look;  ///< what is seen of it, around its middle; turns to where it goes
    Ref<Animator> animator;
    Ref<Object> dust;                              ///< seen while it moves
    std::string moving = "run", resting = "idle";  ///< states of its animator
    std::string surprised = "scared";              ///< at the end of a blind alley
    std::vector<Expression> expressions;           ///< one of them when it is let go
    bool isLed = false;                            ///< a finger holds it

    void pressed() override;
    void dragged() override;
    void released() override;
    void frame() override;
    void disabled() override { isLed = false; }

    /// Stands there and waits for a finger.
    void standAt(Vec2 place);
    /// The finger has to take it anew.
    void letGo();
    /// Does something besides walking, until that has ended or the figure sets out anew.
    void act(const std::string& state);
    void setMoving(bool isMoving);

private:
    void walk(float step);
    void express();
    MazeTrack track;
    float held = 0;  ///< how far above its middle the finger holds it
    bool isMoving = false;
    bool canExpress = true;
    Call acting;
};

/// The small part of the figure that tells what it comes by.
class MazeFeeler : public Component {
public:
    COMPONENT(MazeFeeler, Component, figure, trail)
    Ref<MazeFigure> figure;
    Ref<Object> trail;

    void contactBegan(Collider& other) override;
    void contactEnded(Collider& other) override;
    void frame() override;
    /// Draws a bright line behind the figure for a while.
    void showTrail(float seconds);

private:
    std::vector<Ref<MazeSpot>> reached;  ///< do not know yet
};
