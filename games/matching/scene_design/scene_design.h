#pragma once
#include "core/game_frame/mini_game_manager.h"
#include "engine/animator.h"
#include "engine/collider.h"

namespace scene_design {

class Scene_Match_obj;

/// One picture that the child furnishes: the bar below it holds what belongs in it.
class SceeneDesignLevelController : public Component {
public:
    COMPONENT(SceeneDesignLevelController, Component, all_menu_obj_prefab, allPosition, replay_Button, next_Button, menubar,
              hand_end_Pos)
    Event<int> obj_anim_event, obj_anim_event_off;  ///< a thing was taken from the bar, or let go
    std::vector<Ref<Object>> all_menu_obj_prefab;   ///< what is still to come
    std::vector<Ref<Object>> allPosition;
    int totalnumberobj = 0, count = 0;
    Vec2 default_scale_obj{1, 1};
    Ref<Object> replay_Button, next_Button, menubar, hand_end_Pos;

    void started() override;
    void After_match(Vec2 pos);

private:
    void fill(Ref<Object> place);
    Routine BtnActive();
};

/// A thing in the bar.
class MenuBar_drag_Obj : public Component {
public:
    COMPONENT(MenuBar_drag_Obj, Component, id)
    int id = 0;
    Vec2 offset, defaualtPos, defscale;

    void started() override;
    void pressed() override;
    void dragged() override;
    void released() override;

private:
    void Back_to_defaultpos();
    bool isHeld = false;
};

/// Where a thing belongs. Its shadow shows while the child holds the thing; placed, it lives and answers taps.
class Scene_Match_obj : public Component {
public:
    COMPONENT(Scene_Match_obj, Component, id, has_no_animation, tap_sound)
    int id = 0;
    bool is_animate = false;  ///< placed
    bool has_no_animation = false;
    AudioClip tap_sound;

    void started() override;
    void pressed() override;
    void Shadow_On();

private:
    void paint(Colour colour);
    void Obj_anim(int ii);
    void Obj_anim_Off(int ii);
    void Animated_obj();
    Ref<Animator> anim() const { return object().getBelow<Animator>(true); }
};

/// The two buttons of a finished picture: once more, or the next one.
class LoadLeavel : public Component {
public:
    COMPONENT(LoadLeavel, Component, replay)
    bool replay = true;
    static inline Event<> colOff;

    void started() override;
    void pressed() override;
    void destroyed() override { colOff.forget(this); }

private:
    void ScaleUpDown();
    Vec2 defscale;
};

class SceneManagerSceneDesign : public MiniGameManager {
public:
    MANAGER(SceneManagerSceneDesign, MiniGameManager, all_level, match_sound, complete_sound, apear_sound, loader_sound,
            loading_Screen, particle_Effect1, particle_Effect2, total_numeber_play)
    std::vector<Ref<Object>> all_level;
    int level_count = 0;
    Ref<Object> level_obj;
    AudioClip match_sound, complete_sound, apear_sound, loader_sound;
    Ref<Object> loading_Screen, particle_Effect1, particle_Effect2;
    int play_count = 0, total_numeber_play = 3;

    void started() override;
    SceeneDesignLevelController& level() const { return *level_obj->get<SceeneDesignLevelController>(); }
    void NextButtonPrass();
    void Reset_Button_Press();
    void Tutorial_HandPosSet(Ref<Object> thing, Ref<Object> place) { showHint(thing, place); }
    void hideHand() { hideHint(); }

private:
    void show(int level);
    void Loading_Screen_Appaer(std::function<void()> change);
};

}  // namespace scene_design
