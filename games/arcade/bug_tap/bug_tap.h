#pragma once
#include "core/game_frame/mini_game_manager.h"
#include "engine/particles.h"
#include "engine/sprite.h"

namespace bug_tap {

/// A bug of wet paint on its way over the paper.
class PaintBug : public Component {
public:
    COMPONENT(PaintBug, Component, step1, step2, splash, steps, looks)
    Ref<Object> step1, step2;  ///< its two steps
    Ref<Object> splash;
    Ref<Particles> steps;        ///< the paint that it leaves behind
    std::vector<Picture> looks;  ///< of all these, in this order
    float stepTime = 0.3f;       ///< seconds for a step
    Vec2 from, to;

    void created() override;
    void started() override;
    void pressed() override;
    /// Leaves the paper on one side in so many seconds.
    void crawlTo(Vec2 place, float seconds);
    /// Runs off in a fright, on or back.
    void runOff();

private:
    Routine walk();
    void scareOthers();
};

/// Bugs without end. Two new ones come for each that is tapped.
class BugTapGame : public MiniGameManager {
public:
    MANAGER(BugTapGame, MiniGameManager, bugs, corners, allBugs, runSounds, splashSounds, lines, drawing, cheerSound)
    std::vector<Ref<Object>> bugs;
    std::vector<Ref<Object>> corners;  ///< the four corners where they come in, with the clock
    Ref<Object> allBugs;
    std::vector<AudioClip> runSounds, splashSounds;
    std::vector<Ref<Object>> drawing;  ///< things on the paper, which the paint brings to life
    std::vector<Ref<Object>> lines;    ///< each of them as it was before
    AudioClip cheerSound;

    void started() override;
    /// `ahead` is the share of its way that it has already gone.
    void sendBug(float ahead = 0, int corner = randomInt(0, 4));
    /// The nearest thing that is still pale gets its colours.
    void paintNear(Vec2 place);

protected:
    HelpingHand::Move nextMove() override;

private:
    Routine celebrate();
    Routine sendBugs();
};

/// Takes a dab of paint wherever a finger lands.
class Paper : public Component {
public:
    COMPONENT(Paper, Component, dabs)
    std::vector<Ref<Object>> dabs;
    void pressed() override;
};

}  // namespace bug_tap
