#pragma once
#include "core/game_frame/mini_game_manager.h"
#include "core/repair/repair.h"
#include "core/scene_components/taps.h"
#include "engine/interface/button.h"
#include "games/search/snow_ride/ride.h"

namespace snow_ride {

using HammerTapFSSR = NailHammer;
using ColorTabFSSR = ColorTab;
using BrushDragFSSR = RepairBrush;
using PaintManagerFSSR = BrushedSurface;
using NextButtonFSSR = Button;
using HandTutiralFSSR = HelpingHand;

/// A hollow in a snowball, in which one toy fits.
class DropFixSlideSnowRide : public Drop {
public:
    COMPONENT(DropFixSlideSnowRide, Drop, toySprit)
    Picture toySprit;
    bool isFilled = false;

    void await(const Picture& toy, const Picture& shadow);
    void AfterMatched();
};

/// A toy that the child carries into its hollow.
class DragFixSlidSnowRide : public Drag {
public:
    COMPONENT(DragFixSlidSnowRide, Drag)
    void released() override;
};

/// It blocks the way and would like to play. With three toys it wakes up and rolls away.
class SnowBall : public SceneTap {
public:
    COMPONENT(SnowBall, SceneTap, hollows, face, awake, laugh, rollSound)
    std::vector<Ref<DropFixSlideSnowRide>> hollows;
    Ref<Sprite> face;
    Picture awake;
    AudioClip laugh, rollSound;

    Routine rollAway(Ref<Course> course);
    void joinSnowman(Ref<Object> place);

protected:
    void answer() override;
};

/// A warm piece that waits below a snowball and then jumps onto the rider.
class BodyObjectFSSR : public Component {
public:
    COMPONENT(BodyObjectFSSR, Component, clothsOnBodYObj, spritList)
    Ref<Sprite> clothsOnBodYObj;  ///< where the rider wears it
    std::vector<Picture> spritList;

    void started() override;
    void SpritChange();
};

/// Pushes the sledge while it is held.
class SpeedButton : public Button {
public:
    COMPONENT(SpeedButton, Button, slider)
    Ref<SladerSlidFSSR> slider;

    void pressed() override {
        Button::pressed();
        slider->SliderMove(true);
    }
    void released() override {
        slider->SliderMove(false);
        Button::released();
    }
};

/// A slide is patched, nailed and painted. Then a sledge goes down on it, far through the snow, and is stopped by three
/// snowballs. At each the rider gets something warm to wear.
class SceneManagerFixSlideAndSnowRide : public MiniGameManager {
public:
    MANAGER(SceneManagerFixSlideAndSnowRide, MiniGameManager, slider, cam, story, dropObj, dragObj, boatPatchSprit, patchParent,
            hammer, brush, colorSprite, enoughPaint, arrow, toyPrefab, shadowPrefab, toyTemplate, clothsObj, puzzelPoint,
            toySpownPos, snowBall, snowman, box, ColorButtonParent, lowerBar, speedButton, fillBar, night, dusk, startPos, speed,
            buster, sceneSound, swipeIn, tap, wrong, happy, wow, arrowTap, move, snowDrop, jumpSound, EndPoint, yaaa, leapSound,
            landSound, bumpSound)
    OPERATIONS(SceneManagerFixSlideAndSnowRide, NextButtonFunction)
    enum Step { intro, patching, nailing, painting, riding, playing, done } step = intro;

    Ref<SladerSlidFSSR> slider;
    Ref<CameraControllerFSSR> cam;
    Ref<Object> story;  ///< what the rider thinks of in the opening

    // ---- The repair
    std::vector<Ref<Object>> dropObj, dragObj;  ///< holes and patches
    std::vector<Picture> boatPatchSprit;        ///< one for each hole
    Ref<Object> patchParent;                    ///< the slide, which keeps them
    Ref<HammerTapFSSR> hammer;
    Ref<BrushDragFSSR> brush;
    Ref<PaintManagerFSSR> colorSprite;
    int enoughPaint = 5000;  ///< pixels
    Ref<Object> arrow;

    // ---- The ride
    std::vector<Picture> toyPrefab, shadowPrefab;  ///< three for each snowball, and the hollows that they have left
    Ref<Object> toyTemplate;
    std::vector<Ref<Object>> clothsObj;    ///< below the snowballs
    std::vector<Ref<Object>> puzzelPoint;  ///< where the sledge stops; the last one is the end
    std::vector<Ref<Object>> toySpownPos;
    std::vector<Ref<SnowBall>> snowBall;
    std::vector<Ref<Object>> snowman;  ///< where each snowball ends up
    float speed = 9;                   ///< gained by a push, each second
    float buster = 1.5f;               ///< what a booster multiplies it by

    // ---- What slides in and out, and the rest
    Ref<Object> box, ColorButtonParent, lowerBar, speedButton;
    Ref<Sprite> fillBar;
    Ref<Visual> night;              ///< falls while the sledge is under way,
    std::vector<Ref<Visual>> dusk;  ///< and darkens these
    Ref<Object> startPos;
    AudioClip sceneSound, swipeIn, tap, wrong, happy, wow, arrowTap, move, snowDrop, jumpSound, EndPoint, yaaa, leapSound,
        landSound, bumpSound;

    float fillAmout = 0;
    int dropCot = 0;         ///< patches placed
    int sliderPosCount = 0;  ///< stops passed
    int toyDropedCount = 0;
    int stopPoint = 0;     ///< snowballs that have let the sledge pass
    bool isArrow = false;  ///< the sledge may go

    void started() override;
    void frame() override;
    void NextButtonFunction();
    void FillProgresBar();
    void SpawnToyObject();
    void toyPlaced();
    void rideOn();
    void OnEndStop();

protected:
    HelpingHand::Move nextMove() override;

private:
    Routine SceneTrangition();
    void SpawnObjects();
    void PlaceAssigning();
    void patched(Ref<Object> patch);
    void HamarActivated();
    void nailed();
    Routine setOff();
    Routine barGoDown();
    Routine end();
    Tween slideIn(Ref<Object> panel, bool isIn = true);
    std::vector<Colour> used;  ///< colours on the slide
    std::vector<Ref<DragFixSlidSnowRide>> toys;
};

}  // namespace snow_ride
