#pragma once
#include "core/drag/onlooker.h"
#include "core/game_frame/mini_game_manager.h"
#include "games/mazes/rope_piece.h"

/// Where the mascot lives.
class WalkHouse : public Component {
public:
    COMPONENT(WalkHouse, Component, darkOverlay, onLamp)
    Ref<Object> darkOverlay;  ///< seen while the light is off
    Ref<Object> onLamp;       ///< seen while it is on
    void lightControl(bool turnOn);
};

/// The mascot laughs when it is tapped while it waits.
class WalkerTap : public Component {
public:
    COMPONENT(WalkerTap, Component)
    void pressed() override;
};

/// A road with holes. Before each group of them the mascot stops until the child has filled it. The first road leads into a
/// second one, up or down.
class WalkLevel : public Component {
public:
    enum Realm { HEAVEN, NORMAL, UNDERGROUND };
    COMPONENT(WalkLevel, Component, realm, obstacles, posPoints, checkPoints, Lift, WaterFall, upPos, downPos, ropeTemplate, road)
    Realm realm = NORMAL;
    std::vector<Ref<Object>> obstacles;  ///< the groups; below each are the places of its holes, named after their difficulty
    std::vector<Vec2> posPoints;         ///< the road, on this object
    std::vector<int> checkPoints;        ///< where in the road each part of it ends
    Ref<Object> Lift, WaterFall;         ///< carries the mascot up; carries it down, with the falling water as its second child
    Ref<Object> upPos, downPos;          ///< where the next level begins
    Ref<Object> ropeTemplate;
    std::vector<Ref<LineDrawing>> road;  ///< is paved along the points

    std::vector<Vec2> path;  ///< the road in the world
    std::vector<Vec2> subPath;
    size_t checkPointIndex = 0;  ///< the part that is being walked or was finished last
    size_t dropCount = 0;        ///< which of `dropShapes` is offered
    Ref<Object> nextLevel;
    Vec2 nextPlace;
    bool moveUp = false;
    bool controlCam = false;  ///< the camera may still follow

    std::vector<Ref<WalkHole>> dropItems;
    std::vector<Picture> dropShapes;  ///< in the order in which they are offered
    std::vector<Ref<RopePiece>> ropePieces;
    std::vector<Ref<WalkRope>> ropeList;

    void created() override;
    void enabled() override;
    void disabled() override;
    void frame() override;
    /// The road begins elsewhere.
    void moveTo(Vec2 place);
    void startGame();
    void dropSuccess();
    /// What is missing in the road; none while the mascot is on its way.
    Picture missing() const;
    /// The piece that is offered for it, and its hole.
    HelpingHand::Move rightMove() const;

private:
    void pave();
    void greet();
    void nameHoles();
    void chooseNext();
    void startWalking();
    void onPointChange(size_t index);
    void endPart();
    void tuvoMoveToOtherScene(WalkLevel& next);
    Routine setUpHolesInGround();
    Routine activateCheckPoint();
    void sortDropSprites();
    std::vector<Picture> offer() const;
    Routine setUpDragItems();
    Routine hangUp(size_t slot, Picture shape);
    void showHints();
    Routine ropeMoveUp(float height);
    Routine pullUp(Ref<WalkRope> rope, Ref<RopePiece> piece, float height);
    RoutineHandle offering;                 ///< pieces are still coming down
    std::vector<Ref<Onlooker>> neighbours;  ///< those whom the mascot has yet to pass, the farthest first
};

/// What the games have in common in which the mascot is on its way home and the child mends the road.
class WalkGameManager : public MiniGameManager {
public:
    /// What the mascot does.
    enum Movement { IDLE, WALK, OBSTACLE, CORRECT, FALL };
    MANAGER(WalkGameManager, MiniGameManager, defaultLevel, levelDesign, characterTemplate, dragItemTemplate, sparkMagicTemplate,
            House, ropePlaces, shapeObjsEasy, shapeObjsMedium, shapeObjsHard, allShapes, normalLevel, heavenLevel,
            undergroundLevel, giggleSound, stopSound, boingSound, liftSound, ropeSound, ropeBreakSound, objectFallSound,
            shapeAttachSound, collectSound)
    static constexpr float rideDelay = 0.5f, rideTime = 3;  ///< from one road to the other
    using MiniGameManager::showHint;
    int defaultLevel = 0;  ///< the first level if `levelDesign` is set; else it is drawn
    bool levelDesign = false;
    Ref<Object> characterTemplate, dragItemTemplate, sparkMagicTemplate;
    Ref<WalkHouse> House;
    std::vector<Ref<Object>> ropePlaces;  ///< where the ropes hang
    std::vector<Ref<Object>> shapeObjsEasy, shapeObjsMedium, shapeObjsHard;
    std::vector<Picture> allShapes;
    Ref<Object> normalLevel, heavenLevel, undergroundLevel;
    AudioClip giggleSound, stopSound, boingSound, liftSound, ropeSound, ropeBreakSound, objectFallSound, shapeAttachSound,
        collectSound;

    Ref<WalkLevel> level;  ///< the road that it is on
    Ref<Object> tuvoCharacter;
    Ref<Animator> tuvoAnimator;
    Ref<Collider> tuvoCollider;
    Vec2 camOffset;  ///< from the mascot to the camera
    Event<> dropSuccess;
    bool levelChanged = false;  ///< it is on the second road
    bool waitToFollow = true;   ///< the camera stays
    bool isMoving = false;      ///< the mascot
    bool showGlowHint = true;

    void lateFrame() override;
    void dropSucceed() { dropSuccess(); }
    virtual void onGameEnd() { closeCircle(1.5f, 2); }
    Ref<Object> camera() const;
    void centreOnWalker();

    virtual void animateTuvo(Movement movement) = 0;
    /// It will set out after so many seconds.
    virtual void setOut(float delay) = 0;
    /// It has come to the holes.
    virtual void halt() {}
    /// The water takes it down to the next road.
    virtual void flowDown(Ref<Object> waterfall, Vec2 target);

protected:
    HelpingHand::Move nextMove() override { return level->rightMove(); }
    void makeCharacter();
    Routine startCameraFollow();
    /// The camera has caught up with the mascot.
    virtual void caughtUp() {}
};
