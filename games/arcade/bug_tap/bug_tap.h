#pragma once
#include "core/game_frame/mini_game_manager.h"
#include "engine/particles.h"
#include "engine/sprite.h"

namespace bug_tap {

/// A bug of wet paint on its way over the paper.
class PaintBug : public Component {
public:
    COMPONENT(PaintBug, Component, body1, body2, splashBody, steps, looks)
    Ref<Object> body1, body2;  ///< its two steps
    Ref<Object> splashBody;
    Ref<Particles> steps;        ///< the paint that it leaves behind
    std::vector<Picture> looks;  ///< of all these, in this order

    void created() override;
    float speed = 0.3f;  ///< seconds for a step
    Vec2 startPlace, endPlace;

    void started() override;
    void pressed() override { tap(); }
    /// Leaves the paper on one side in so many seconds.
    void crawlTo(Vec2 place, float seconds);
    void tap();
    /// Runs off in a fright, on or back.
    void moveRandom();

private:
    Routine bodyAnimation();
    void scareOthers();
};

/// Bugs without end. Two new ones come for each that is tapped.
class BugTapGame : public MiniGameManager {
public:
    MANAGER(BugTapGame, MiniGameManager, bugs, positions, parent, randomMoveSound, splashSound, drawing, cheer)
    std::vector<Ref<Object>> bugs;
    std::vector<Ref<Object>> positions;  ///< the four corners where they come in, with the clock
    Ref<Object> parent;
    std::vector<AudioClip> randomMoveSound, splashSound;
    std::vector<Ref<Object>> drawing;  ///< things on the paper, which the paint brings to life
    AudioClip cheer;

    void started() override;
    void generateConstantBug();
    /// The nearest thing that is still pale gets its colours.
    void paintNear(Vec2 place);

private:
    Routine celebrate();
    Routine makeBug();
    /// `ahead` is the share of its way that it has already gone.
    void generateMonster(float ahead = 0);
};

/// Takes a dab of paint wherever a finger lands.
class Paper : public Component {
public:
    COMPONENT(Paper, Component, dabs)
    std::vector<Ref<Object>> dabs;
    void pressed() override;
};

}  // namespace bug_tap
