#pragma once
#include "core/game_frame/mini_game_manager.h"
#include "engine/particles.h"
#include "engine/sprite.h"

namespace bug_tap {

/// A bug of wet paint on its way over the paper.
class BugMove : public Component {
public:
    COMPONENT(BugMove, Component, body1, body2, splashBody, steps, looks)
    Ref<Object> body1, body2;  ///< its two steps
    Ref<Object> splashBody;
    Ref<Particles> steps;        ///< the paint that it leaves behind
    std::vector<Picture> looks;  ///< of all these, in this order

    void created() override;
    float speed = 0.3f;  ///< seconds for a step
    Vec2 startPos, endPos;

    void started() override;
    void pressed() override { Tap(); }
    /// Leaves the paper on one side in so many seconds.
    void crawlTo(Vec2 place, float seconds);
    void Tap();
    /// Runs off in a fright, on or back.
    void MoveRandom();

private:
    Routine BodyAnimation();
    void scareOthers();
};

/// Bugs without end. Two new ones come for each that is tapped.
class BugSmasherController : public MiniGameManager {
public:
    MANAGER(BugSmasherController, MiniGameManager, bugList, positions, parent, randomMoveSound, splashSound)
    std::vector<Ref<Object>> bugList;
    std::vector<Ref<Object>> positions;  ///< the four corners where they come in, with the clock
    Ref<Object> parent;
    std::vector<AudioClip> randomMoveSound, splashSound;

    void started() override;
    void GenerateConstantBug();

private:
    Routine InstantiateBug();
    void GenarateMonster();
};

/// Takes a dab of paint wherever a finger lands.
class Paper : public Component {
public:
    COMPONENT(Paper, Component, dabs)
    std::vector<Ref<Object>> dabs;
    void pressed() override;
};

}  // namespace bug_tap
