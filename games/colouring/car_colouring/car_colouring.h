#pragma once
#include "core/game_frame/mini_game_manager.h"
#include "core/game_frame/touch_each.h"
#include "core/hint_hand/bare_spot.h"
#include "core/hint_hand/line_hand.h"
#include "core/motion/journey.h"
#include "core/motion/parallax.h"
#include "core/paint/paint_box.h"
#include "core/pictures/gallery.h"
#include "core/pictures/save_panel.h"
#include "games/colouring/car_colouring/car.h"
#include "games/colouring/car_colouring/drive.h"
#include "games/colouring/pads/later_tools.h"
#include "games/colouring/pads/stickers.h"

namespace car_colouring {

constexpr float leastRoom = 9.2f;  ///< a tablet's width between the tools
/// For a car, and on its picture.
Vec2 roomInYard();

/// It comes to the finger, wherever that is.
class Sponge : public Component {
public:
    COMPONENT(Sponge, Component)
    void frame() override;
};

/// The child chooses a car and colours it. On two full wheels it is off through the land. Then the child draws the road on which
/// it drives home, and washes off the mud of that road.
class SceneManagerCarColouring : public MiniGameManager {
public:
    MANAGER(SceneManagerCarColouring, MiniGameManager, allCarPrefabs, imageSelectMenu, carPlace, land, rainbow, evening, roadside,
            brushStart, brushEnd, box, colouringPalette, stickerTab, stickerTool, sticker, stickers, dustbin, savePanel,
            playButton, laterTools, courses, coursePlace, startPlace, line, tutorialHand, carMovePanel, popUpObject, star, sponge,
            lather, touchEach, breakSound, drawingSound, erasingSound, dragRightSound, starAppearSound, completeSound, moveSound)
    OPERATIONS(SceneManagerCarColouring, instantiateCar, goToSubGameMenu, stickerSelection, cameraClick, showGallery,
               carPlayButtonClick, onLineRendererPanelBackButtonClick)
    // Colouring
    std::vector<Ref<Car>> allCarPrefabs;  ///< templates
    Ref<Object> imageSelectMenu;          ///< where the child chooses one
    Ref<Object> carPlace;
    std::vector<Ref<Parallax>> land;   ///< passes by while the wheels turn on the spot
    Ref<Object> rainbow;               ///< for a full body
    Ref<Journey> evening;              ///< comes on the way home
    Ref<Object> roadside;              ///< passes by then in front of the car
    Ref<Object> brushStart, brushEnd;  ///< where the hand shows how to paint
    Ref<PaintBox> box;
    Ref<Object> colouringPalette;         ///< all tools
    Ref<Object> stickerTab, stickerTool;  ///< the row of stickers, and the mark on its button
    Ref<Object> sticker;                  ///< a template of its row
    std::vector<Picture> stickers;
    Ref<Object> dustbin;
    Ref<SavePanel> savePanel;
    Ref<Object> playButton;
    Ref<LaterTools> laterTools;
    // Driving
    std::vector<Ref<Course>> courses;  ///< templates
    Ref<Object> coursePlace, startPlace;
    Ref<Object> line;  ///< the road, in several layers
    Ref<LineHand> tutorialHand;
    Ref<Object> carMovePanel;  ///< the way back to the paint
    Ref<Object> popUpObject;
    std::vector<Ref<Object>> star;  ///< places there; the first thing on each is the star
    Ref<Sponge> sponge;
    Ref<Object> lather;  ///< a template
    Ref<TouchEach> touchEach;
    std::vector<AudioClip> breakSound;
    AudioClip drawingSound, erasingSound, dragRightSound, starAppearSound, completeSound;
    AudioClip moveSound;  ///< of the play button

    Ref<Car> carObject;
    Ref<Course> course;
    int starCount = 0;

    void instantiateCar(int id);
    /// Back to the choice. The car is gone, with its paint.
    void goToSubGameMenu();
    void stickerSelection();
    void cameraClick();
    void showGallery();
    void carPlayButtonClick();
    /// Back to the paint, with the same car.
    void onLineRendererPanelBackButtonClick();
    void carCollidedStar(Vec2 place);
    /// A part of the car is full, or no longer.
    void getOn();
    void gameEnd();
    /// The hand shows a way through the course, in so many seconds.
    void showWay(float delay);
    void hideWay();

    void created() override;
    void started() override;
    void frame() override;
    std::string mistakeInScene() const override;

private:
    enum Work { nothing, painting, sticking };
    Routine arrive();
    Routine lineDrawCarSpawn();
    Routine driveBack();
    Routine starAppear();
    Routine driveIntoWash();
    Routine wash();
    void leaveLather(Vec2 place);
    Routine showStars();
    Routine takeCowsAlong();
    Routine driveOff();
    Routine climb(Ref<Object> cow, int number);
    Routine leapHome();
    void letLandPass(bool isPassing);
    void letWork(Work what);
    void showTools(bool isShown);
    void showPlay(bool isShown);
    bool isInYard() const { return carObject && !course; }
    HelpingHand::Move nextMove() override;
    Work work = nothing;
    bool isCovered = false;
    bool isLeaping = false;  ///< at every touch
    int riders = 0;
    std::vector<Ref<Object>> foam, cows;
    BareSpot muddy;
    Call hint;
};

}  // namespace car_colouring
