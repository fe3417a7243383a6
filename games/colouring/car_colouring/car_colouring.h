#pragma once
#include "core/game_frame/mini_game_manager.h"
#include "core/hint_hand/line_hand.h"
#include "core/paint/paint_box.h"
#include "core/pictures/gallery.h"
#include "core/pictures/save_panel.h"
#include "games/colouring/car_colouring/car.h"
#include "games/colouring/car_colouring/drive.h"
#include "games/colouring/pads/stickers.h"

namespace car_colouring {

using PaintManagerColoringCar = PaintSurface;
using GalleryNormalColoringCar = GalleryNormal;
using SelectGalleryImageColoringCar = SelectGalleryImageNormal;

constexpr float leastRoom = 9.2f;  ///< a tablet's width between the tools
/// For a car, and on its picture.
Vec2 roomInYard();

/// The child chooses a car, colours it, and then draws the road on which it drives home.
class ColoringActivityControllerColoringCar : public MiniGameManager {
public:
    MANAGER(ColoringActivityControllerColoringCar, MiniGameManager, all_carprfab, imageSelectMenu, carPlace, brushStart, brushEnd,
            box, coloring_palet, stickertab, stickerTool, sticker, stickers, dustbin, savePanel, playbutton, obstacle_star,
            coursePlace, startPlace, line, tutorial_hand, car_move_panel, pop_up_obj, star, break_Sound, drawingSound,
            erasingSound, drag_right_sound, star_appear_sound, complete_sound, move_sound)
    OPERATIONS(ColoringActivityControllerColoringCar, instantiate_car, GotoSubgameMenu, StickerSelection, CameraClick,
               ShowGallery, Car_play_btn_click, On_line_renderer_panel_backbtnClick)
    // Colouring
    std::vector<Ref<CarColoringCarObj>> all_carprfab;  ///< templates
    Ref<Object> imageSelectMenu;                       ///< where the child chooses one
    Ref<Object> carPlace;
    Ref<Object> brushStart, brushEnd;  ///< where the hand shows how to paint
    Ref<PaintBox> box;
    Ref<Object> coloring_palet;           ///< all tools
    Ref<Object> stickertab, stickerTool;  ///< the row of stickers, and the mark on its button
    Ref<Object> sticker;                  ///< a template of its row
    std::vector<Picture> stickers;
    Ref<Object> dustbin;
    Ref<SavePanel> savePanel;
    Ref<Object> playbutton;
    // Driving
    std::vector<Ref<Course>> obstacle_star;  ///< templates
    Ref<Object> coursePlace, startPlace;
    Ref<Object> line;  ///< the road, in several layers
    Ref<LineHand> tutorial_hand;
    Ref<Object> car_move_panel;  ///< the way back to the paint
    Ref<Object> pop_up_obj;
    std::vector<Ref<Object>> star;  ///< places there; the first thing on each is the star
    std::vector<AudioClip> break_Sound;
    AudioClip drawingSound, erasingSound, drag_right_sound, star_appear_sound, complete_sound;
    AudioClip move_sound;  ///< of the play button

    Ref<CarColoringCarObj> car_obj;
    Ref<Course> obstacle;
    int star_count = 0;

    void instantiate_car(int id);
    /// Back to the choice. The car is gone, with its paint.
    void GotoSubgameMenu();
    void StickerSelection();
    void CameraClick();
    void ShowGallery();
    void Car_play_btn_click();
    /// Back to the paint, with the same car.
    void On_line_renderer_panel_backbtnClick();
    void Car_collied_Star(Vec2 place);
    void Game_End();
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
    Routine Line_draw_Car_Spwqan();
    Routine driveBack();
    Routine Star_Apear();
    void letWork(Work what);
    void showTools(bool isShown);
    void showPlay(bool isShown);
    bool isInYard() const { return car_obj && !obstacle; }
    HelpingHand::Move nextMove() override;
    Work work = nothing;
    bool isCovered = false;
    Call hint;
};
using SceneManagerColoringCar = ColoringActivityControllerColoringCar;

}  // namespace car_colouring
