#pragma once
#include "core/game_frame/mini_game_manager.h"
#include "engine/animator.h"
#include "engine/figure.h"
#include "engine/sprite.h"

/// What drifts past to be jumped on. Whoever stands on it is carried along.
class DriftingStone : public Component {
public:
    COMPONENT(DriftingStone, Component, seat, anim, answer, obstacleSound)
    Ref<Object> seat;  ///< where one stands; moves as the stone does
    Ref<Animator> anim;
    std::string answer = "jump";  ///< its state when somebody lands
    AudioClip obstacleSound;
    int id = 0;
    bool onetime = false;  ///< somebody has landed here

    void land();
};

/// Waits on a stone for whoever lands there.
class StoneFind : public Component {
public:
    enum Type { banana, heart, shape, nymph };
    COMPONENT(StoneFind, Component, sound, types, bubble, bubbleBlast)
    AudioClip sound;
    Type types = banana;
    Ref<Object> bubble, bubbleBlast;  ///< around it, and what is left of that when it bursts

    void collect();
};

/// A row of stones drifts to the left. Each tap takes the hero on to the next one that is in view, and after the last one to the
/// far side. Who is carried out of view loses one of three hearts, and comes back from above.
class StoneRun : public MiniGameManager {
public:
    COMPONENT(StoneRun, MiniGameManager, hero, heroAnim, shadow, jumpState, landState, obstacleParent, obstacleTemplates,
              lifeTemplate, obstacleCount, obstacleMoveSpeed, firstStone, spacing, heights, farSide, lastJumpPlace, lifeHeart,
              fillBar, replayPopUp, jumpExpression, moveSound)
    OPERATIONS(StoneRun, replay)
    Ref<Object> hero;
    Ref<Animator> heroAnim;
    Ref<Object> shadow;  ///< its own, on the ground
    std::string jumpState = "jump", landState = "jump";
    Ref<Object> obstacleParent;
    std::vector<Ref<Object>> obstacleTemplates;  ///< kinds of stones
    Ref<Object> lifeTemplate;                    ///< the heart that lies on one of the last stones
    int obstacleCount = 40;
    float obstacleMoveSpeed = 1.8f;
    float firstStone = -2, spacing = 6;
    std::vector<float> heights{-1, -2};  ///< of the stones, by chance
    Ref<Object> farSide;                 ///< its place is counted from the last stone
    Ref<Object> lastJumpPlace;           ///< on the far side
    std::vector<Ref<Object>> lifeHeart;
    int heartCount = 2;  ///< the last heart that is left; -1 for none
    Ref<Sprite> fillBar;
    Ref<Object> replayPopUp;
    std::vector<AudioClip> jumpExpression;
    AudioClip moveSound;

    std::vector<Ref<DriftingStone>> obstacles;
    int jumpCount = 0;     ///< the stone that comes next
    bool stopMove = true;  ///< nothing drifts: before the first tap, after a lost heart, and when the far side is reached
    bool canJump = true;   ///< false while the hero is in the air or away

    void started() override;
    void frame() override;
    void collectHeart();
    /// The whole way anew.
    void replay();
    /// A banana or a bubble.
    virtual void collected(StoneFind::Type) {}

protected:
    static constexpr int heartsPlace = 32;
    /// Which stone comes there, and what lies on it.
    virtual int kindOf(int index) = 0;
    virtual void furnish(DriftingStone& stone, int kind) = 0;
    virtual void landedOn(DriftingStone&) {}
    /// Takes the hero away from where it was carried out of view, and a heart of the display.
    virtual Routine loseHeart(Ref<Object> heart) = 0;
    virtual void outOfHearts() {}
    /// The hero stands on the far side, and all of that is in view.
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
    bool isInReach(const Ref<Object>& place) const;
    void drift();
    Routine stopGame();
    Routine comeBack();
    Routine reachFarSide();
    void fill();
    float lastView() const;
    bool isOver = false;  ///< nothing answers to taps any more
};
