#pragma once
#include "core/game_frame/mini_game_manager.h"
#include "engine/animator.h"
#include "engine/body.h"
#include "engine/camera.h"
#include "engine/collider.h"
#include "engine/line_drawing.h"
#include "engine/sprite.h"

namespace bow_and_ghosts {

/// A ghost that came out of the house. A soft arrow makes it giggle, and then it is gone.
class ShootTheBhootGhost : public Component {
public:
    COMPONENT(ShootTheBhootGhost, Component, ghostAnim, giftBox, sheets, hit_Sound, fall_sound, pop_Sound, slap_sound, move_Down)
    Ref<Animator> ghostAnim;
    Ref<Object> giftBox;         ///< shown on the one ghost of a wave that carries it
    std::vector<Colour> sheets;  ///< it wears one of them
    AudioClip hit_Sound, fall_sound, pop_Sound, slap_sound, move_Down;

    void created() override;
    void Hit_arrow();

private:
    Routine After_Heat();
};

/// It shakes, because somebody wants out of its attic. Once the attic is open it answers taps.
class ShootTheBhootHouse : public Component {
public:
    COMPONENT(ShootTheBhootHouse, Component, anim, sound)
    bool tap = false;  ///< the attic is open
    Ref<Animator> anim;
    AudioClip sound;

    void pressed() override;
};

class ShootTheBhootBow : public Component {
public:
    COMPONENT(ShootTheBhootBow, Component, bowSprite, arrowSprite, arrow_col, rop1, rop2)
    Ref<Sprite> bowSprite, arrowSprite;
    Ref<Collider> arrow_col;  ///< the arrow can be pressed while it is on
    Ref<Object> rop1, rop2;   ///< the string, loose and drawn

    /// Loads the arrow.
    void RopeChange(bool r1, bool r2);
};

/// The path that an arrow takes to where the finger is.
struct Launch {
    float v0 = 0, angle = 0, time = 0;
    Vec2 placeAfter(float seconds) const;
};

/// The arrow on the bow. While the finger holds it, a line shows its way; let go, a copy of it flies there.
class ArrowProjectileMove : public Component {
public:
    COMPONENT(ArrowProjectileMove, Component, bow, _Step)
    Ref<ShootTheBhootBow> bow;
    float _Step = 0.05f;  ///< seconds between the points of the line
    Launch launch;
    Vec2 mousepos;  ///< where it aims
    Ref<ShootTheBhootGhost> ghost;
    Ref<ShootTheBhootHouse> house;  ///< what it aims at, if anything

    void pressed() override;
    void dragged() override;
    void released() override;

    /// To a place as seen from the arrow, over a top of that height.
    static Launch CalculatinPathWithHeight(Vec2 targetPos, float height);

private:
    void aim();
    void lookForTarget();
    void DrawPath();
    void load();
    Routine Coroutine_Movement();
    void land();
    bool isAiming = false;
};

/// Points to where its body flies.
class ShootTheBhootArrow : public Component {
public:
    COMPONENT(ShootTheBhootArrow, Component)
    Ref<Body> rb;
    Vec2 direction;
    float angle = 0;  ///< in degrees

    void started() override { rb = get<Body>(); }
    void frame() override;
};

/// Lets the camera rise and sink with what the arrow flies to.
class FollowCameraProjectile : public Component {
public:
    COMPONENT(FollowCameraProjectile, Component)
    Ref<Object> follow_obj;
    bool canMove = true;  ///< left alone

    void frame() override;
};

/// A house full of ghosts. Three waves of them come out, and one ghost of each has a new bow for the child.
class SceneManagerShootTheBhoot : public MiniGameManager {
public:
    MANAGER(SceneManagerShootTheBhoot, MiniGameManager, dara, dara_anim, house, house_anim, bow_Prefab, _Line, target,
            ghost_Prefab, ghost_spwan_Position, all_ghost_Move_position, total_Number_of_Round, progress_Bar, allBow, allArrow,
            particle, dara_happy_Sound, home_shake_ound, dara_Scare_Sound, window_Shake_Sound, dara_run_sound, move_sound,
            window_break_Sound, ghost_sound, ghost_Appear_Sound, gift_fall_Sound, gift_blast_Sound, confeti_sound,
            bowchange_sound, game_complete_Sound, dara_appear_Sound, dara_last_sound, broom_move_Sound, broom_disapear_sound)
    Ref<Object> dara;
    Ref<Animator> dara_anim;
    Ref<ShootTheBhootHouse> house;
    Ref<Animator> house_anim;
    Ref<Object> bow_Prefab;
    Ref<LineDrawing> _Line;
    Ref<Sprite> target;  ///< lies under the finger that aims
    Ref<Object> ghost_Prefab;
    std::vector<Ref<Object>> ghost_spwan_Position;  ///< the second one is the chimney
    std::vector<Ref<Object>> all_ghost_Move_position;
    int total_Number_of_Round = 3;
    Ref<Sprite> progress_Bar;
    std::vector<Picture> allBow, allArrow;  ///< the looks after each wave; the first is never taken
    Ref<Object> particle;
    AudioClip dara_happy_Sound, home_shake_ound, dara_Scare_Sound, window_Shake_Sound, dara_run_sound, move_sound,
        window_break_Sound, ghost_sound, ghost_Appear_Sound, gift_fall_Sound, gift_blast_Sound, confeti_sound, bowchange_sound,
        game_complete_Sound, dara_appear_Sound, dara_last_sound, broom_move_Sound, broom_disapear_sound;

    Ref<ShootTheBhootBow> bow_Obj;
    Vec2 bow_scene_DefaultPos;
    std::vector<Ref<ShootTheBhootGhost>> allghost;  ///< of this wave
    int Ghost_Count = 0, hit_count = 0;             ///< in this wave
    int round_count = 0;                            ///< waves cleared
    int changecount = 0;                            ///< how often the bow has changed

    void started() override;
    std::string mistakeInScene() const override;
    void SpawnGhostAndMove();
    void ArrowReset();
    void CheckHitCount();
    void Collect_Gift_box(Ref<Object> trans);

protected:
    HelpingHand::Move nextMove() override;

private:
    Routine Game_Intro_Task();
    void Spawn_Bow();
    Routine Spwan_Delay();
    void bringGhost(int index, bool hasGift);
    void ArrowOn();
    void Change_bow(bool f);
    void Next_Round_Check();
    void Next_Ghost_Appear() { run(Spwan_Delay()); }
    Routine Last_Scene();
    bool one_time = false;  ///< the hand has shown how a ghost is hit
};

}  // namespace bow_and_ghosts
