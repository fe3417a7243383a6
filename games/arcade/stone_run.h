#pragma once
#include "core/game_frame/mini_game_manager.h"
#include "engine/animator.h"
#include "engine/figure.h"
#include "engine/sprite.h"

/// What drifts past to be jumped on. Whoever stands on it is carried along.
class DriftingStone : public Component {
public:
    COMPONENT(DriftingStone, Component, seat, anim, answer, sound)
    Ref<Object> seat;  ///< where one stands; moves as the stone does
    Ref<Animator> anim;
    std::string answer = "jump";  ///< its state when somebody lands
    AudioClip sound;
    int id = 0;

    void land();
};

/// Waits on a stone for whoever lands there.
class StoneFind : public Component {
public:
    enum Kind { banana, heart, shape, butterfly };
    COMPONENT(StoneFind, Component, sound, kind, bubble, bubbleBlast)
    AudioClip sound;
    Kind kind = banana;
    Ref<Object> bubble, bubbleBlast;  ///< around it, and what is left of that when it bursts

    void collect();
};

/// A row of stones drifts to the left. Each tap takes the hero on to the next one that is in view, and after the last one to the
/// far side. Who is carried out of view loses one of three hearts, and comes back from above.
class StoneRun : public MiniGameManager {
public:
    COMPONENT(StoneRun, MiniGameManager, hero, heroAnim, shadow, jumpState, landState, allStones, stoneTemplates, heartTemplate,
              stoneCount, speed, firstStone, spacing, heights, farSide, landing, hearts, fillBar, replayPanel, jumpSounds,
              fallSound)
    OPERATIONS(StoneRun, replay)
    Ref<Object> hero;
    Ref<Animator> heroAnim;
    Ref<Object> shadow;  ///< its own, on the ground
    std::string jumpState = "jump", landState = "jump";
    Ref<Object> allStones;
    std::vector<Ref<Object>> stoneTemplates;  ///< kinds of stones
    Ref<Object> heartTemplate;                ///< the heart that lies on one of the last stones
    int stoneCount = 40;
    float speed = 1.8f;
    float firstStone = -2, spacing = 6;
    std::vector<float> heights{-1, -2};  ///< of the stones, by chance
    Ref<Object> farSide;                 ///< its place is counted from the last stone
    Ref<Object> landing;                 ///< on the far side
    std::vector<Ref<Object>> hearts;
    int heartsLeft = 3;
    Ref<Sprite> fillBar;
    Ref<Object> replayPanel;
    std::vector<AudioClip> jumpSounds;
    AudioClip fallSound;

    std::vector<Ref<DriftingStone>> stones;
    int jumpCount = 0;    ///< the stone that comes next
    bool isStill = true;  ///< nothing drifts: before the first tap, after a lost heart, and when the far side is reached
    bool canJump = true;  ///< false while the hero is in the air or away

    void started() override;
    void frame() override;
    void collectHeart();
    /// The whole way anew.
    virtual void replay();
    /// A banana or a bubble.
    virtual void collected(StoneFind::Kind) {}

protected:
    static constexpr int heartsPlace = 32;
    /// Which stone comes there, and what lies on it.
    virtual int kindOf(int index) = 0;
    virtual void furnish(DriftingStone& stone, int kind) = 0;
    virtual void landedOn(DriftingStone&) {}
    /// Takes the hero away from where it was carried out of view, and a heart of the display.
    virtual Routine loseHeart(Ref<Object> heart) = 0;
    virtual void outOfHearts() {}
    /// The hero stands on the far side.
    virtual Routine arrive() = 0;
    virtual void showHeart(Ref<Object> heart) = 0;
    /// The circle closes round the hero.
    void finish();
    HelpingHand::Move nextMove() override;
    void put(Ref<Object> what, DriftingStone& stone);

private:
    void layStones();
    void tap();
    void jumpTo(Ref<Object> seat, std::function<void()> landed);
    void hop();
    bool isNextInReach() const;
    bool isFarAhead() const;
    void drift();
    void keepInView();
    Routine stopGame();
    Routine comeBack();
    void fill();
    float lastView() const;
    bool isOver = false;  ///< nothing answers to taps any more
    float width = screenWidth();
};
