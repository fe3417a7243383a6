#pragma once
#include "core/game_frame/mini_game_manager.h"
#include "core/hint_hand/standstill.h"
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
/// far side. Some throw him on: a finger presses them down and lets go. Here and there a second way leads above the first, for
/// a finger that points there and for whoever is thrown high. Who is carried to the edge of the view falls in, loses one of three
/// hearts, and is thrown back up.
class StoneRun : public MiniGameManager {
public:
    COMPONENT(StoneRun, MiniGameManager, hero, heroAnim, rides, followers, shadow, jumpState, landState, obstacleParent,
              obstaclePrefab, upperPrefab, upperHeight, lifePrefab, numberOfObstacle, obstacleMoveSpeed, depth, firstStone,
              spacing, heights, farSide, lastJumpPos, hearts, lifeHeart, fillBar, replayPopUp, jumpExpression, moveSound)
    OPERATIONS(StoneRun, replay)
    Ref<Object> hero;
    Ref<Animator> heroAnim;
    std::vector<Ref<Object>> rides;      ///< on or below the hero: after a stretch on foot, one for each later stretch
    std::vector<Ref<Figure>> followers;  ///< join on the way, and hop along one stone behind the other
    Ref<Object> shadow;                  ///< the hero's, on the ground
    std::string jumpState = "jump", landState = "jump";
    Ref<Object> obstacleParent;
    std::vector<Ref<Object>> obstaclePrefab;  ///< kinds of stones
    std::vector<Ref<Object>> upperPrefab;     ///< stones of the upper way, one kind after another
    float upperHeight = 1;
    Ref<Object> lifePrefab;  ///< the heart that lies on one of the last stones
    int numberOfObstacle = 40;
    float obstacleMoveSpeed = 1.8f;
    float depth = 4.4f;  ///< below the middle of the view, where one falls to
    float firstStone = -2, spacing = 6;
    std::vector<float> heights{-1, -2};  ///< of the stones, by chance
    Ref<Object> farSide;                 ///< its place is counted from the last stone
    Ref<Object> lastJumpPos;             ///< on the far side
    Ref<Object> hearts;                  ///< the display, seen only when something happens there
    std::vector<Ref<Object>> lifeHeart;
    int heartCount = 2;  ///< the last heart that is left; -1 for none
    Ref<Sprite> fillBar;
    Ref<Object> replayPopUp;
    std::vector<AudioClip> jumpExpression;
    AudioClip moveSound;

    std::vector<Ref<DriftingStone>> obstacleList;
    std::vector<Ref<DriftingStone>> otherWay;  ///< beside those that have one; the hero's own way is always in `obstacleList`
    int jumpCount = 0;                         ///< the stone that comes next
    bool stopMove = true;  ///< nothing drifts: before the first tap, after a lost heart, and when the far side is reached
    bool canJump = true;   ///< false while the hero is in the air or away

    void started() override;
    void frame() override;
    void collectHeart();
    /// The whole way anew.
    void replay();
    /// A banana or a bubble.
    virtual void collected(StoneFind::Type) {}

    Ref<DriftingStone> spring;  ///< the one that the hero stands on, if it is to be pressed

protected:
    static constexpr int heartsPlace = 32;
    /// Which stone comes there, and what lies on it.
    virtual int kindOf(int index) = 0;
    virtual void furnish(DriftingStone& stone, int kind) = 0;
    /// Whether another stone hangs above this one, and what lies there.
    virtual bool hasUpperWay(int /*stone*/) const { return false; }
    virtual void furnishUpper(DriftingStone&) {}
    virtual void landedOn(DriftingStone&) {}
    virtual void followerLandedOn(DriftingStone&) {}
    /// Takes the hero away from where it was carried out of view, and a heart of the display.
    virtual Routine loseHeart(Ref<Object> heart) = 0;
    virtual void outOfHearts() {}
    /// Presses the hero down with it, and then throws it on to the next one.
    virtual bool isSpring(const DriftingStone&) const { return false; }
    virtual void sprung(DriftingStone&) {}
    struct Leap {
        float height = 1.5f, seconds = 0.4f;
    };
    virtual Leap leapTo(int /*stone*/) const { return {}; }
    virtual Vec2 placeOf(int stone) const { return {firstStone + static_cast<float>(stone) * spacing, randomOf(heights)}; }
    /// How far he has come when the first, the second and so on of his followers joins in.
    virtual int joinsAt(int follower) const;
    /// The hero stands on the far side, and all of that is in view.
    virtual Routine arrive() = 0;
    virtual void showHeart(Ref<Object> heart) = 0;
    /// The circle closes round the hero.
    void finish();
    HelpingHand::Move nextMove() override;
    void put(Ref<Object> what, DriftingStone& stone);
    float pressure = 0;  ///< of the finger on the spring

private:
    void layStones();
    Ref<DriftingStone> layUpper(const DriftingStone& stone);
    void tap();
    void goOn(bool isThrown = false);
    void chooseWay(bool isThrown);
    void callOver();
    void wait(Ref<DriftingStone> stone);
    void pressDown();
    static float roomAbove(float y);
    void jumpTo(Ref<Object> seat, std::function<void()> landed);
    void hop();
    void lead();
    void changeRide();
    void leadAshore();
    bool isInReach(const Ref<Object>& place) const;
    /// The next stone, or the far side.
    Ref<Object> nextPlace() const;
    void drift();
    Routine stopGame();
    Routine fallIn();
    void showHearts();
    Routine comeBack();
    Routine reachFarSide();
    void fill();
    float lastView() const;
    Call heartsEnd;
    Standstill standstill;
    float callsAt = 0;
    Vec2 springSize;
    bool isEager = false;  ///< tapped while the hero was in the air, so that it goes on at once
    bool isOver = false;   ///< nothing answers to taps any more
};
