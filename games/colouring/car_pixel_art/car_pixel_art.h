#pragma once
#include "engine/animator.h"
#include "games/colouring/pixel_game.h"

namespace car_pixel_art {

using CarPixelDrow = PixelDrow;

/// A truck brings a picture of toy bricks. Dara dusts it too well, half of it falls off, and the child builds it again.
class CarSceneManagerPixelArt : public PixelGame {
public:
    MANAGER(CarSceneManagerPixelArt, PixelGame, car_board_area, car_anim, pixel_board_anim, selection_obj, intro_backup,
            dara_char, dara_anim, dust1, dust2, hintButton, car_sound, move_sound, appear_sound, fall_sound, dara_apear,
            dara_duster, dara_exit, dara_bye_Sound, clip1, clip2, bells, parade, toys)
    Ref<Object> car_board_area;
    Ref<Animator> car_anim, pixel_board_anim;
    Ref<Object> selection_obj;  ///< the paints, below the screen until they are needed
    Ref<Object> intro_backup;   ///< holds the falling blocks
    Ref<Object> dara_char;
    Ref<Animator> dara_anim;
    Ref<Sprite> dust1, dust2;
    Ref<Object> hintButton;
    AudioClip car_sound, move_sound, appear_sound, fall_sound, dara_apear, dara_duster, dara_exit, dara_bye_Sound, clip1, clip2;
    std::vector<AudioClip> bells;  ///< falling blocks ring in turn
    Ref<Object> parade;
    std::vector<Ref<Object>> toys;  ///< in the parade, one for each picture of a visit
    int level_count = 0;           ///< the picture that is kept for the next visit
    int currentGamePlayCount = 0;  ///< pictures finished in this visit
    bool one_time_show = false;    ///< the hand has shown how it is done

    void started() override;
    void disabled() override;
    void ChangeColorWork(int PixelIndex) override;

protected:
    int& savedLevel() override { return level_count; }
    int& levelsPlayed() override { return currentGamePlayCount; }
    void SavePogress() override;
    void SetPixelColor() override;
    void painted(int index, bool isRight) override;
    void complete() override;

private:
    Routine Starting_Scene_Activity();
    Routine Block_fall();
    void drop(int index);
    Routine OnGameComplete();
    Routine truckLeaves();
    /// All that the child has built drives past, and stops to be admired.
    Routine OnGameEnd();
};

}  // namespace car_pixel_art
