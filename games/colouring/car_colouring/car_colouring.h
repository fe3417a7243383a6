#pragma once
#include "core/game_frame/mini_game_manager.h"
#include "core/hint_hand/line_hand.h"
#include "core/paint/paint_box.h"
#include "core/pictures/gallery.h"
#include "core/pictures/save_panel.h"
#include "games/colouring/car_colouring/car.h"
#include "games/colouring/car_colouring/drive.h"
#include "games/colouring/pads/page_card.h"
#include "games/colouring/pads/page_sheet.h"
#include "games/colouring/pads/stickers.h"

namespace car_colouring {

constexpr float leastRoom = 9.2f;  ///< a tablet's width between the tools
/// For a car, and on its picture.
Vec2 roomInYard();

/// The child chooses a car, colours it, and then draws the road on which it drives home. With the same tools it colours pages.
class CarColouringGame : public MiniGameManager {
public:
    MANAGER(CarColouringGame, MiniGameManager, cars, menu, carButtons, yard, carPlace, brushStart, brushEnd, box, palette, sheet,
            pages, blank, pageCard, pageCards, pageArrows, stickerRow, stickerTool, sticker, stickers, dustbin, savePanel,
            playButton, courses, coursePlace, startPlace, line, wayHand, wayBack, popUp, starPlaces, arrivalSounds, drawingSound,
            erasingSound, starSound, prizeSound, completeSound, moveSound)
    OPERATIONS(CarColouringGame, takeCar, turnPage, goToMenu, openStickers, takePhoto, showGallery, driveOff, goBackToPaint)
    // Colouring
    std::vector<Ref<Car>> cars;  ///< templates
    Ref<Object> menu;            ///< where the child chooses one, or a page
    Ref<Object> carButtons;
    Ref<Object> yard, carPlace;
    Ref<Object> brushStart, brushEnd;  ///< where the hand shows how to paint
    Ref<PaintBox> box;
    Ref<Object> palette;  ///< all tools
    Ref<PageSheet> sheet;
    std::vector<ColouringPage> pages;
    Picture blank;           ///< the card of an empty sheet
    Ref<PageCard> pageCard;  ///< a template
    Ref<Object> pageCards, pageArrows;
    Ref<Object> stickerRow, stickerTool;  ///< the row of stickers, and the mark on its button
    Ref<Object> sticker;                  ///< a template of its row
    std::vector<Picture> stickers;
    Ref<Object> dustbin;
    Ref<SavePanel> savePanel;
    Ref<Object> playButton;
    // Driving
    std::vector<Ref<Course>> courses;  ///< templates
    Ref<Object> coursePlace, startPlace;
    Ref<Object> line;  ///< the road, in several layers
    Ref<LineHand> wayHand;
    Ref<Object> wayBack;  ///< to the paint
    Ref<Object> popUp;
    std::vector<Ref<Object>> starPlaces;  ///< on the pop-up; the first thing on each is the star
    std::vector<AudioClip> arrivalSounds;
    AudioClip drawingSound, erasingSound, starSound, prizeSound, completeSound;
    AudioClip moveSound;  ///< of the play button

    Ref<Car> car;
    Ref<Course> course;
    int starCount = 0;

    void takeCar(int id);
    void openPage(const ColouringPage& page);
    /// To the one before or after it, round and round.
    void turnPage(bool isBack);
    /// Back to the choice. The car is gone, with its paint; pages stay as they are.
    void goToMenu();
    void openStickers();
    void takePhoto();
    void showGallery();
    void driveOff();
    /// Back to the paint, with the same car.
    void goBackToPaint();
    void starCaught(Vec2 place);
    void arriveHome();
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
    Routine driveToCourse();
    void awaitRoad();
    Vec2 startOfCourse() const;
    float sizeOnCourse() const;
    Routine driveBack();
    Routine celebrate();
    void gatherCows();
    Routine turn(bool isBack);
    void fitToScreen();
    void holdStickers();
    void beginToPaint();
    std::vector<Ref<PaintSurface>> areas() const;
    void letPaint(bool isAllowed);
    void letStickersMove(bool isAllowed);
    void letWork(Work what);
    void putToolsAside();
    void showTools(bool isShown);
    void showPlay(bool isShown);
    bool isOnPage() const { return sheet->object().isShown(); }
    bool canLeavePaint() const { return work != nothing && !isTurning; }
    HelpingHand::Move nextMove() override;
    Work work = nothing;
    bool isCovered = false, isTurning = false;
    Call hint;
};

}  // namespace car_colouring
