#pragma once
#include "core/drag/drag.h"
#include "core/game_frame/mini_game_manager.h"
#include "engine/animator.h"
#include "engine/line_drawing.h"
#include "engine/sprite.h"

namespace spooky_dots {

/// The insect that draws.
class DrawingBug : public Component {
public:
    COMPONENT(DrawingBug, Component, animator)
    Ref<Animator> animator;
    Ref<LineDrawing> drawnLine;
    bool startMoving = false;

    void setMovingValue(bool isMoving);
    void lookTo(Vec2 place);
    void frame() override;
};

/// A star of the sky. Only the next one in the drawing leads on.
class Star : public Component {
public:
    COMPONENT(Star, Component, highlight)
    Ref<Sprite> highlight;
    bool isActive = false;

    void wait();
    void activate();
    void blink();
    void stopBlinking();
    void pressed() override;
};

/// Where a shape of the same tag fits.
class ShapeShadow : public Component {
public:
    COMPONENT(ShapeShadow, Component, TAG)
    std::string TAG;
};

/// A shape that looks for its shadow.
class DrawnShape : public Drag {
public:
    COMPONENT(DrawnShape, Drag, TAG)
    std::string TAG;
    void released() override;
};

/// First the child draws a shape from star to star, then it finds the shadow of that shape.
class ConnectDots : public Component {
public:
    COMPONENT(ConnectDots, Component, points, line, revealItem, shine, prefabBug, dragItemBoard, dropItemBoard, dragItemPlaces,
              shadowPlaces)
    std::vector<Ref<Star>> points;  ///< in the order of the drawing
    Ref<LineDrawing> line;
    Ref<Object> revealItem;
    Ref<Object> shine;
    Ref<DrawingBug> prefabBug, bug;
    Ref<Object> dragItemBoard, dropItemBoard;
    std::vector<Ref<Object>> dragItemPlaces;  ///< the middle one first
    std::vector<Ref<Object>> shadowPlaces;    ///< that of the right shadow first
    int counter = 1;                          ///< the star that the insect is to reach next

    void started() override;
    void nextPoint();

private:
    Routine bugComesToFirstPoint();
    Routine flyToNext();
    Tween flyTo(Ref<Star> dot, float seconds);
    Routine showRevealItem();
    Routine switchToDragDrop();
    Routine matchOne();
    void layShadows(int task);
    Routine splitShapeMatching();
    Tween showDropBoard();
    std::vector<Ref<Object>> otherShapes();
    void addShadow(Ref<Object> shape, int slot, float size, float turn, const std::string& tag);
    void letDrag(Ref<Object> item, const std::string& tag);
};

/// Mends the bridge, once it has been raised.
class BridgeLever : public Component {
public:
    COMPONENT(BridgeLever, Component, hint)
    Ref<Object> hint;
    bool clickable = false;

    void moveLeverDown();
    void raise();
    void pressed() override;
};

/// A bridge over lava.
class LavaBridge : public Component {
public:
    COMPONENT(LavaBridge, Component, bridge, debris, lava, lever)
    std::vector<Ref<Object>> bridge;  ///< its left and its right half
    std::vector<Ref<Object>> debris;
    Ref<Object> lava;
    Ref<BridgeLever> lever;
};

/// A little mummy follows the smell of its mother's cake. Wherever a bridge breaks, a picture of stars mends it.
class SpookyDotsGame : public MiniGameManager {
public:
    MANAGER(SpookyDotsGame, MiniGameManager, puzzles, shapeItems, checkPoints, mummyCheckPoint, endCamPoint, endMummyPoint, smell,
            smellNearCoffin, coffin, coffinMummy, kidMummyTemplate, momMummy, prefabSpark, gameCamera, cookingSound,
            coffinOpenSound, sniffingSound, thoughtSound, flyingSound, fallSound, walkingSound, bridgeBreakSound, crySound,
            yaaySound, boingSound, leverSound, bridgeSound, cheerSound, chimeSound, beeFly, moveSound, appearSound,
            correctDropSound, wrongDropSound)

    std::vector<Ref<Object>> puzzles;     ///< the puzzles, in the order of this game
    std::vector<Ref<Object>> shapeItems;  ///< all shapes that a puzzle can show
    std::vector<Ref<LavaBridge>> checkPoints;
    std::vector<Ref<Object>> mummyCheckPoint;  ///< where the kid stops before each of them
    Ref<Object> endCamPoint, endMummyPoint;
    Ref<Object> smell, smellNearCoffin;
    Ref<Animator> coffin;
    Ref<Object> coffinMummy, kidMummyTemplate;
    Ref<Animator> momMummy;
    Ref<Object> prefabSpark, gameCamera;
    AudioClip cookingSound, coffinOpenSound, sniffingSound, thoughtSound, flyingSound, fallSound, walkingSound, bridgeBreakSound,
        crySound, yaaySound, boingSound, leverSound, bridgeSound, cheerSound, chimeSound, beeFly, moveSound, appearSound,
        correctDropSound, wrongDropSound;

    Ref<Object> kidMummy;
    Ref<ConnectDots> connectDotItem;  ///< the puzzle of this checkpoint
    int checkPointIndex = 0;
    int maxDrag = 1, dragCount = 0;  ///< shapes that this puzzle asks for, and those that have found their shadow

    void started() override;
    void onClick();
    void kidMummyCheer(bool next);
    void fixBridge() { run(mendBridge()); }
    void showSpark(Vec2 place);
    void pointAt(Vec2 place);
    std::string mistakeInScene() const override;

protected:
    HelpingHand::Move nextMove() override;

private:
    std::vector<Ref<Object>> drawn;  ///< by the child
    Routine cameraMoveToKidMummy();
    Routine moveKidMummyOutOfCoffin();
    void joinKid(Ref<Object> shape, Vec2 from);
    Tween walkTo(Ref<Object> stop, Ref<Object> viewStop);
    Routine moveMummyToNext();
    Routine activateCheckPoint();
    Routine removeCheckPointGame();
    Routine activateLever();
    Routine mendBridge();
    Routine gameOver();
    LavaBridge& here() const { return *checkPoints.at(checkPointIndex); }
};

}  // namespace spooky_dots
