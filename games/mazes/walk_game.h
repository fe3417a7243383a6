#pragma once
#include "core/drag/onlooker.h"
#include "core/game_frame/mini_game_manager.h"
#include "games/mazes/rope_piece.h"

/// Where the mascot lives.
class WalkHouse : public Component {
public:
    COMPONENT(WalkHouse, Component, dark, lamp)
    Ref<Object> dark;  ///< seen while the light is off
    Ref<Object> lamp;  ///< seen while it is on
    void light(bool turnOn);
};

/// The mascot laughs when it is tapped while it waits.
class WalkerTap : public Component {
public:
    COMPONENT(WalkerTap, Component)
    void pressed() override;
};

/// Who lives beside the road, below it or above. While the mascot waits, no side of the screen cuts it in half, and the back
/// button does not cover it.
class RoadNeighbour : public Component {
public:
    COMPONENT(RoadNeighbour, Component, isDen)
    bool isDen = false;  ///< only who lives in it has to be whole
    void started() override;

private:
    void standWhole();
};

/// A road with holes. Before each group of them the mascot stops until the child has filled it. The first road leads into a
/// second one, up or down.
class WalkLevel : public Component {
public:
    enum Realm { heaven, normal, underground };
    COMPONENT(WalkLevel, Component, realm, stops, corners, partEnds, lift, waterfall, nextAbove, nextBelow, ropeTemplate, road)
    Realm realm = normal;
    std::vector<Ref<Object>> stops;    ///< below each are the places of its holes
    std::vector<Vec2> corners;         ///< of the road, on this object
    std::vector<int> partEnds;         ///< the corners where the parts of the road end
    Ref<Object> lift, waterfall;       ///< carries the mascot up; carries it down, with `Water` and `Foam`
    Ref<Object> nextAbove, nextBelow;  ///< where the next level begins
    Ref<Object> ropeTemplate;
    std::vector<Ref<LineDrawing>> road;  ///< is paved along the corners

    std::vector<Vec2> path;     ///< the road in the world
    std::vector<Vec2> stretch;  ///< the part of it that is being walked
    size_t part = 0;            ///< its number, or that of the one finished last
    size_t dropCount = 0;       ///< which of `wanted` is offered
    Ref<Object> nextLevel;
    Vec2 nextPlace;
    bool moveUp = false;
    bool leadsCamera = false;  ///< until the camera comes to the end of the road

    std::vector<Ref<WalkHole>> holes;
    std::vector<Picture> wanted;  ///< in the order in which they are offered
    std::vector<Ref<RopePiece>> pieces;
    std::vector<Ref<Rope>> ropes;

    void created() override;
    void frame() override;
    /// The road begins elsewhere.
    void moveTo(Vec2 place);
    void startPart();
    /// A piece has found its hole.
    void pieceFitted();
    /// What the screen shows while the mascot waits, at each of its stops.
    std::vector<Rect> restingViews() const;
    float heightAt(float x) const;
    /// What is missing in the road; none while the mascot is on its way.
    Picture missing() const;

private:
    void pave();
    void greet();
    void drawDifficulties();
    void chooseNext();
    void startWalking();
    void lean(size_t index);
    void endPart();
    Routine travelTo(Ref<WalkLevel> next);
    Routine digHoles();
    Routine openStop();
    void orderShapes();
    std::vector<Picture> offer() const;
    Routine offerPieces();
    Routine hangUp(size_t slot, Picture shape);
    void showHints();
    Routine pullUpAll(float height);
    Routine pullUp(Ref<Rope> rope, Ref<RopePiece> piece, float height);
    enum Difficulty { easy, medium, hard };
    std::vector<std::vector<Difficulty>> difficulties;  ///< of the holes at each stop
    RoutineHandle offering;                             ///< pieces are still coming down
    std::vector<Ref<Onlooker>> neighbours;              ///< those whom the mascot has yet to pass, the farthest first
};

/// What the games have in common in which the mascot is on its way home and the child mends the road.
class WalkGameManager : public MiniGameManager {
public:
    /// What the mascot does.
    enum class Movement { idle, walk, obstacle, correct, fall };
    MANAGER(WalkGameManager, MiniGameManager, walkerTemplate, pieceTemplate, house, ropePlaces, easyHoles, mediumHoles, hardHoles,
            allShapes, normalLevel, heavenLevel, undergroundLevel, giggleSound, stopSound, boingSound, liftSound, ropeSound,
            ropeBreakSound, fallSound, fitSound, lightSound)
    static constexpr float rideDelay = 0.5f, rideTime = 3;  ///< from one road to the other
    using MiniGameManager::showNextMove;
    Ref<Object> walkerTemplate, pieceTemplate;
    Ref<WalkHouse> house;
    std::vector<Ref<Object>> ropePlaces;  ///< where the ropes hang
    std::vector<Ref<Object>> easyHoles, mediumHoles, hardHoles;
    std::vector<Picture> allShapes;
    Ref<Object> normalLevel, heavenLevel, undergroundLevel;
    AudioClip giggleSound, stopSound, boingSound, liftSound, ropeSound, ropeBreakSound, fallSound, fitSound, lightSound;

    Ref<WalkLevel> level;  ///< the road that it is on
    Ref<Object> walker;
    Ref<Animator> walkerAnimator;
    Vec2 cameraOffset;    ///< from the mascot to the camera
    Vec2 offsetOnTheWay;  ///< the same once the camera has caught up with it
    bool isSecondRoad = false;
    bool isCameraStill = true;  ///< it does not follow the mascot
    bool isMoving = false;      ///< the mascot
    bool canGlow = true;        ///< the first of several holes is still to be shown

    void lateFrame() override;
    virtual void onGameEnd() { gameOver(); }
    Ref<Object> camera() const;
    void centreOnWalker();
    /// Back to where it was beside the mascot.
    void goBeside(Vec2 offset);

    virtual void act(Movement movement) = 0;
    /// It will set out after so many seconds.
    virtual void setOut(float delay) = 0;
    /// It has come to the holes.
    virtual void halt() {}
    /// The water takes it down to the next road.
    virtual void flowDown(Ref<Object> waterfall, Vec2 target);

protected:
    void openFirstRoad();
    Routine startCameraFollow();
    /// The camera has caught up with the mascot.
    virtual void caughtUp() {}
};
