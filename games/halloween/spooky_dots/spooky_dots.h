#pragma once
#include "core/drag/belonging.h"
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
    bool isDrawing = false;

    void fly(bool isMoving);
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
    void hovered() override;
};

/// Where the shape with the same key fits.
class ShapeShadow : public Component {
public:
    COMPONENT(ShapeShadow, Component, key)
    static constexpr int none = -1;
    int key = none;
};

/// A shape that looks for its shadow.
class DrawnShape : public Belonging<ShapeShadow> {
public:
    COMPONENT(DrawnShape, Belonging<ShapeShadow>, key)
    int key = 0;

protected:
    bool fits(const ShapeShadow& shadow) const override { return shadow.key == key; }
    void placed(Ref<ShapeShadow> shadow) override;
    Vec2 reach() const override { return {1, 1}; }
};

/// First the child draws a shape from star to star, then it finds the shadow of that shape.
class ConnectDots : public Component {
public:
    COMPONENT(ConnectDots, Component, points, line, drawing, shine, bugTemplate, shapeBoard, shadowBoard, shapePlaces,
              shadowPlaces)
    std::vector<Ref<Star>> points;  ///< in the order of the drawing
    Ref<LineDrawing> line;
    Ref<Object> drawing;
    Ref<Object> shine;
    Ref<DrawingBug> bugTemplate, bug;
    Ref<Object> shapeBoard, shadowBoard;
    std::vector<Ref<Object>> shapePlaces;   ///< the middle one first
    std::vector<Ref<Object>> shadowPlaces;  ///< that of the right shadow first
    int counter = 1;                        ///< the star that the insect is to reach next

    void started() override;
    void nextPoint();

private:
    Routine bringBug();
    Routine flyToNext();
    Tween flyTo(Ref<Star> dot, float seconds);
    Routine comeAlive();
    Routine startMatching();
    Routine matchOne();
    void layShadows(int task);
    Routine matchThree();
    Tween showDropBoard();
    std::vector<Ref<Object>> otherShapes();
    void addShadow(Ref<Object> shape, int slot, float size, float turn, int key);
    void letDrag(Ref<Object> item, int key);
};

/// Mends the bridge, once it has been raised.
class BridgeLever : public Component {
public:
    COMPONENT(BridgeLever, Component, hint)
    Ref<Object> hint;
    bool isReady = false;

    void sinkBack();
    void raise();
    void pressed() override;
};

/// A bridge over lava.
class LavaBridge : public Component {
public:
    COMPONENT(LavaBridge, Component, halves, debris, lava, lever)
    std::vector<Ref<Object>> halves;  ///< its left and its right half
    std::vector<Ref<Object>> debris;
    Ref<Object> lava;
    Ref<BridgeLever> lever;
};

/// A little mummy follows the smell of its mother's cake. Wherever a bridge breaks, a picture of stars mends it.
class SpookyDotsGame : public MiniGameManager {
public:
    MANAGER(SpookyDotsGame, MiniGameManager, puzzles, shapes, bridges, kidStops, endOfWay, besideMother, smell, nearCoffin,
            coffin, sleeper, kidTemplate, mother, spark, camera, cookingSound, coffinOpenSound, sniffingSound, thoughtSound,
            flyingSound, fallSound, walkingSound, bridgeBreakSound, crySound, yaySound, boingSound, leverSound, bridgeSound,
            cheerSound, chimeSound, flyingBeeSound, moveSound, appearSound, rightSound, wrongSound)

    std::vector<Ref<Object>> puzzles;  ///< the puzzles, in the order of this game
    std::vector<Ref<Object>> shapes;   ///< all shapes that a puzzle can show
    std::vector<Ref<LavaBridge>> bridges;
    std::vector<Ref<Object>> kidStops;  ///< where the kid stops before each of them
    Ref<Object> endOfWay, besideMother;
    Ref<Object> smell, nearCoffin;
    Ref<Animator> coffin;
    Ref<Object> sleeper, kidTemplate;
    Ref<Animator> mother;
    Ref<Object> spark, camera;
    AudioClip cookingSound, coffinOpenSound, sniffingSound, thoughtSound, flyingSound, fallSound, walkingSound, bridgeBreakSound,
        crySound, yaySound, boingSound, leverSound, bridgeSound, cheerSound, chimeSound, flyingBeeSound, moveSound, appearSound,
        rightSound, wrongSound;

    Ref<Object> kid;
    Ref<ConnectDots> puzzle;  ///< the puzzle of this checkpoint
    int bridgeIndex = 0;
    int shapesAsked = 1, shapesMatched = 0;  ///< shapes that this puzzle asks for, and those that have found their shadow

    void started() override;
    void starTouched();
    void cheer(bool next);
    void fixBridge() { run(mendBridge()); }
    void showSpark(Vec2 place);
    void pointAt(Vec2 place);
    std::string mistakeInScene() const override;

protected:
    HelpingHand::Move nextMove() override;

private:
    std::vector<Ref<Object>> drawn;  ///< by the child
    Routine followSmell();
    Routine wakeKid();
    void joinKid(Ref<Object> shape, Vec2 from);
    Tween walkTo(Ref<Object> stop, Ref<Object> viewStop);
    Routine walkToNext();
    Routine breakBridge();
    Routine putPuzzleAway();
    Routine raiseLever();
    Routine mendBridge();
    Routine gameOver();
    LavaBridge& here() const { return *bridges.at(bridgeIndex); }
};

}  // namespace spooky_dots
