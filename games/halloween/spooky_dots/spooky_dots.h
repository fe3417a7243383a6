#pragma once
#include "core/drag/drag.h"
#include "core/game_frame/mini_game_manager.h"
#include "engine/animator.h"
#include "engine/line_drawing.h"
#include "engine/sprite.h"

namespace spooky_dots {

/// The insect that draws.
class MovingBug : public Component {
public:
    COMPONENT(MovingBug, Component, animator)
    Ref<Animator> animator;
    Ref<LineDrawing> lineRenderer;
    bool startMoving = false;

    void SetMovingValue(bool isMoving);
    void lookTo(Vec2 place);
    void frame() override;
};

/// A star of the sky. Only the next one in the drawing leads on.
class OnDotClick : public Component {
public:
    COMPONENT(OnDotClick, Component, highlight)
    Ref<Sprite> highlight;
    bool isActive = false;

    void wait();
    void activate();
    void blink();
    void stopBlinking();
    void pressed() override;
};

/// Where a shape of the same tag fits.
class ConnectDotsDrop : public Component {
public:
    COMPONENT(ConnectDotsDrop, Component, TAG)
    std::string TAG;
};

/// A shape that looks for its shadow.
class ConnectDotsDrag : public Drag {
public:
    COMPONENT(ConnectDotsDrag, Drag, TAG)
    std::string TAG;
    void released() override;
};

/// First the child draws a shape from star to star, then it finds the shadow of that shape.
class ConnectDots : public Component {
public:
    COMPONENT(ConnectDots, Component, points, line, revealItem, shine, prefabBug, dragItemBoard, dropItemBoard, dragItemPos,
              shadowPos)
    std::vector<Ref<OnDotClick>> points;  ///< in the order of the drawing
    Ref<LineDrawing> line;
    Ref<Object> revealItem;
    Ref<Object> shine;
    Ref<MovingBug> prefabBug, bug;
    Ref<Object> dragItemBoard, dropItemBoard;
    std::vector<Ref<Object>> dragItemPos;  ///< the middle one first
    std::vector<Ref<Object>> shadowPos;    ///< that of the right shadow first
    int counter = 1;                       ///< the star that the insect is to reach next

    void started() override;
    void NextPoint();

private:
    Routine BugComesToFirstPoint();
    Routine flyToNext();
    Tween flyTo(Ref<OnDotClick> dot, float seconds);
    Routine ShowRevealItem();
    Routine SwitchToDragDrop();
    Routine matchOne();
    void layShadows(int task);
    Routine SplitShapeMatching();
    Tween showDropBoard();
    std::vector<Ref<Object>> otherShapes();
    void addShadow(Ref<Object> shape, int slot, float size, float turn, const std::string& tag);
    void letDrag(Ref<Object> item, const std::string& tag);
};

/// Mends the bridge, once it has been raised.
class LeverPull : public Component {
public:
    COMPONENT(LeverPull, Component, hint)
    Ref<Object> hint;
    bool clickable = false;

    void LeverDown();
    void raise();
    void pressed() override;
};

/// A bridge over lava.
class CheckPoint : public Component {
public:
    COMPONENT(CheckPoint, Component, bridge, debris, lava, lever)
    std::vector<Ref<Object>> bridge;  ///< its left and its right half
    std::vector<Ref<Object>> debris;
    Ref<Object> lava;
    Ref<LeverPull> lever;
};

/// A little mummy follows the smell of its mother's cake. Wherever a bridge breaks, a picture of stars mends it.
class SpookyConnectDotsSceneManager : public MiniGameManager {
public:
    MANAGER(SpookyConnectDotsSceneManager, MiniGameManager, ConnectDotsItemList, allObjectItemsList, checkPoints, mummyCheckPoint,
            flyingPoints, endCamPoint, endMummyPoint, smell_on_cake, smell_near_coffin, coffin, coffinMummy, kidMummyPrefab,
            momMummyAnimator, prefabSpark, gameCamera, cookingSound, coffinOpenSound, sniffingSound, thoughtSound, flyingSound,
            fallSound, walkingSound, bridgeBreakSound, crySound, yaaySound, boingSound, LeverSound, bridgeSound, cheerSound,
            chimeSound, beeFly, moveSound, apearSound, correctDropSound, wrongDropSound)

    std::vector<Ref<Object>> ConnectDotsItemList;  ///< the puzzles, in the order of this game
    std::vector<Ref<Object>> allObjectItemsList;   ///< all shapes that a puzzle can show
    std::vector<Ref<CheckPoint>> checkPoints;
    std::vector<Ref<Object>> mummyCheckPoint;  ///< where the kid stops before each of them
    std::vector<Ref<Object>> flyingPoints;     ///< out of the coffin
    Ref<Object> endCamPoint, endMummyPoint;
    Ref<Object> smell_on_cake, smell_near_coffin;
    Ref<Animator> coffin;
    Ref<Object> coffinMummy, kidMummyPrefab;
    Ref<Animator> momMummyAnimator;
    Ref<Object> prefabSpark, gameCamera;
    AudioClip cookingSound, coffinOpenSound, sniffingSound, thoughtSound, flyingSound, fallSound, walkingSound, bridgeBreakSound,
        crySound, yaaySound, boingSound, LeverSound, bridgeSound, cheerSound, chimeSound, beeFly, moveSound, apearSound,
        correctDropSound, wrongDropSound;

    Ref<Object> kidMummy;
    Ref<ConnectDots> connectDotItem;  ///< the puzzle of this checkpoint
    int checkPointIndex = 0;
    int MaxDrag = 1, dragCount = 0;  ///< shapes that this puzzle asks for, and those that have found their shadow

    void started() override;
    void OnClick();
    void KidMummyCheer(bool next);
    void FixBridge() { run(mendBridge()); }
    void ShowSpark(Vec2 place);
    void pointAt(Vec2 place);
    std::string mistakeInScene() const override;

protected:
    HelpingHand::Move nextMove() override;

private:
    float pace = 1;  ///< the story takes half the time once the child knows it
    Routine CameraMoveToKidMummy();
    Routine MoveKidMummyOutOfCoffin();
    Routine MoveMummyToNext();
    Routine ActivateCheckPoint();
    Routine RemoveCheckPointGame();
    Routine ActivateLever();
    Routine mendBridge();
    Routine GameOver();
    void walk(Ref<Object> to, float seconds);
    CheckPoint& here() const { return *checkPoints.at(checkPointIndex); }
};

}  // namespace spooky_dots
