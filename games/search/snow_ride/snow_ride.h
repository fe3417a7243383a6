#pragma once
#include "core/game_frame/mini_game_manager.h"
#include "core/hint_hand/bare_spot.h"
#include "core/repair/repair.h"
#include "core/scene_components/taps.h"
#include "engine/interface/button.h"
#include "games/search/snow_ride/ride.h"

namespace snow_ride {

/// A hollow in a snowball, in which one toy fits.
class Hollow : public Drop {
public:
    COMPONENT(Hollow, Drop, toyPicture)
    Picture toyPicture;
    bool isFilled = false;

    void await(const Picture& toy, const Picture& shadow);
    void afterMatched();
};

/// A toy that the child carries into its hollow.
class Toy : public Drag {
public:
    COMPONENT(Toy, Drag)
    void released() override;
};

/// It blocks the way and would like to play. With three toys it wakes up and rolls away.
class SnowBall : public SceneTap {
public:
    COMPONENT(SnowBall, SceneTap, hollows, face, awake, laugh, rollSound)
    std::vector<Ref<Hollow>> hollows;
    Ref<Sprite> face;
    Picture awake;
    AudioClip laugh, rollSound;

    Routine rollAway(Ref<Course> course);
    void joinSnowman(Ref<Object> place);

protected:
    void answer() override;
};

/// A warm piece that waits below a snowball and then jumps onto the rider.
class WarmGarment : public Component {
public:
    COMPONENT(WarmGarment, Component, wornThere, pictures)
    Ref<Sprite> wornThere;  ///< where the rider wears it
    std::vector<Picture> pictures;

    void started() override;
    void spriteChange();
};

/// Pushes the sledge while it is held.
class SpeedButton : public Button {
public:
    COMPONENT(SpeedButton, Button, slider)
    Ref<Sledge> slider;

    void pressed() override;
    void released() override {
        slider->sliderMove(false);
        Button::released();
    }
};

/// A slide is patched, nailed and painted. Then a sledge goes down on it, far through the snow, and is stopped by three
/// snowballs. At each the rider gets something warm to wear.
class SnowRideGame : public MiniGameManager {
public:
    MANAGER(SnowRideGame, MiniGameManager, slider, cam, story, dropObj, dragObj, patchPictures, patchParent, hammer, brush,
            colourSprite, enoughPaint, arrow, toyPrefab, shadowTemplates, toyTemplate, garments, puzzlePoint, toySpawnPlaces,
            snowBall, snowman, box, colourButtonParent, lowerBar, speedButton, fillBar, night, dusk, startPlace, speed, boost,
            sceneSound, swipeIn, tap, wrong, happy, wow, arrowTap, move, snowDrop, jumpSound, endPoint, yaaa, leapSound,
            landSound, bumpSound)
    OPERATIONS(SnowRideGame, nextButtonFunction)
    enum Step { intro, patching, nailing, painting, riding, playing, done } step = intro;

    Ref<Sledge> slider;
    Ref<RideCamera> cam;
    Ref<Object> story;  ///< what the rider thinks of in the opening

    // ---- The repair
    std::vector<Ref<Object>> dropObj, dragObj;  ///< holes and patches
    std::vector<Picture> patchPictures;         ///< one for each hole
    Ref<Object> patchParent;                    ///< the slide, which keeps them
    Ref<NailHammer> hammer;
    Ref<RepairBrush> brush;
    Ref<BrushedSurface> colourSprite;
    int enoughPaint = 5000;  ///< pixels
    Ref<Object> arrow;

    // ---- The ride
    std::vector<Picture> toyPrefab, shadowTemplates;  ///< three for each snowball, and the hollows that they have left
    Ref<Object> toyTemplate;
    std::vector<Ref<Object>> garments;     ///< below the snowballs
    std::vector<Ref<Object>> puzzlePoint;  ///< where the sledge stops; the last one is the end
    std::vector<Ref<Object>> toySpawnPlaces;
    std::vector<Ref<SnowBall>> snowBall;
    std::vector<Ref<Object>> snowman;  ///< where each snowball ends up
    float speed = 9;                   ///< gained by a push, each second
    float boost = 1.5f;                ///< what a booster multiplies it by

    // ---- What slides in and out, and the rest
    Ref<Object> box, colourButtonParent, lowerBar, speedButton;
    Ref<Sprite> fillBar;
    Ref<Visual> night;              ///< falls while the sledge is under way,
    std::vector<Ref<Visual>> dusk;  ///< and darkens these
    Ref<Object> startPlace;
    AudioClip sceneSound, swipeIn, tap, wrong, happy, wow, arrowTap, move, snowDrop, jumpSound, endPoint, yaaa, leapSound,
        landSound, bumpSound;

    float fillAmount = 0;
    int droppedPatchCount = 0;  ///< patches placed
    int sliderPosCount = 0;     ///< stops passed
    int toyDroppedCount = 0;
    int stopPoint = 0;     ///< snowballs that have let the sledge pass
    bool isArrow = false;  ///< the sledge may go

    void started() override;
    void frame() override;
    void nextButtonFunction();
    void fillProgressBar();
    void spawnToyObject();
    void toyPlaced();
    void rideOn();
    void onEndStop();

protected:
    HelpingHand::Move nextMove() override;

private:
    Routine sceneTransition();
    void spawnObjects();
    void placeAssigning();
    void patched(Ref<Object> patch);
    void hammerActivated();
    void nailed();
    Routine setOff();
    Routine barGoDown();
    Routine end();
    Tween slideIn(Ref<Object> panel, bool isIn = true);
    std::vector<Colour> used;  ///< colours on the slide
    std::vector<Ref<Toy>> toys;
    BareSpot bare;
};

inline SnowRideGame& game() { return *SnowRideGame::instance; }

}  // namespace snow_ride
