#pragma once
#include "core/game_frame/mini_game_manager.h"
#include "core/motion/rolling.h"
#include "core/pictures/photo_puzzle.h"
#include "engine/animator.h"

namespace car_jigsaw {

using CarJisawWheelRotate = Rolling;
using CarJigsawDrop = Sprite;  ///< a place in the silhouette; it takes the piece of its own picture

/// A quarter of the car, which the child carries to its place.
class CarJigsawDrag : public PhotoPiece {
public:
    COMPONENT(CarJigsawDrag, PhotoPiece)
    void pressed() override;
    void dragged() override;
    void released() override;

private:
    bool isHeld = false;
};

/// Something in the scenery that a piece has flown behind. A tap sends it away until the next round.
class CarjigsawTap : public Component {
public:
    COMPONENT(CarjigsawTap, Component, part_pos, sound)
    Ref<Object> part_pos;  ///< where a piece hides
    AudioClip sound;

    void created() override { def_scale = object().localScale(); }
    void pressed() override;
    void comeBack();
    /// A piece lies behind it.
    bool hides() const;
    void giggle();

private:
    Vec2 def_scale;
    bool isLeaving = false;
};

/// A tall car.
class CarJigSawCar : public Component {
public:
    COMPONENT(CarJigSawCar, Component, char_Pos, car_sound)
    Ref<Object> char_Pos;  ///< Dara's seat
    AudioClip car_sound;
};

/// Photographs the car and cuts the photograph into quarters.
class CarCutter : public PhotoCutter {
public:
    MANAGER(CarCutter, PhotoCutter)
    Routine blowApart(Ref<Object> car);
    void clear();
    /// The place in the silhouette where a piece belongs.
    Ref<Object> placeOf(Ref<Object> piece) const;

protected:
    Ref<PhotoPiece> makeLoose(Ref<Object> piece) override { return piece->add<CarJigsawDrag>(); }
};

/// A storm blows a car apart; its pieces hide, and the child puts it together again.
class SceneManagerCarJigsaw : public MiniGameManager {
public:
    MANAGER(SceneManagerCarJigsaw, MiniGameManager, all_car, hidden_item, total_count, dara_char, dara_anim, dara_Pos, wave,
            strom_Anim, leave_particle, movesound, dara_hi_sound, stromsound, dara_escape, dara_sad_sound, dara_happySound,
            rigth_Sound, wrong_sound, complete_sound, scene_reset_sound)
    std::vector<Ref<CarJigSawCar>> all_car;
    Ref<CarJigSawCar> car_main;
    std::vector<Ref<CarjigsawTap>> hidden_item;
    int car_count = 0, total_count = 3, match_count = 0;
    Ref<Object> dara_char;
    Ref<Animator> dara_anim;
    Ref<Object> dara_Pos;
    Ref<Object> wave;
    Ref<Animator> strom_Anim;
    Ref<Object> leave_particle;
    AudioClip movesound, dara_hi_sound, stromsound, dara_escape, dara_sad_sound, dara_happySound, rigth_Sound, wrong_sound,
        complete_sound, scene_reset_sound;
    bool isSearching = false;  ///< pieces and hiding places react

    void started() override;
    void placed(Ref<Object> piece);

private:
    Routine CarMovement();
    Routine AnimDelay();
    Routine MatchComplete();
    Routine Reset_Game();
    Routine drive(float to);
    void sit(bool isIn);
    void giggle();
    HelpingHand::Move nextMove() override;
    Vec2 dara_def_scal;
};

}  // namespace car_jigsaw
