#pragma once
#include "core/game_frame/closing_circle.h"
#include "core/game_frame/mini_game_manager.h"
#include "engine/animator.h"
#include "engine/collider.h"

namespace scene_design {

/// Where a thing belongs. Its shadow shows while the child holds the thing; placed, it lives and answers taps. It consists of
/// pictures that lie on each other, or of a figure below it that looks like them.
class Scene_Match_obj : public Component {
public:
    COMPONENT(Scene_Match_obj, Component, things, shadows, tap_sound)
    std::vector<Picture> things, shadows;
    int id = 0;
    bool is_animate = false;  ///< placed
    AudioClip tap_sound;

    /// How all its pictures lie around its place.
    Rect box() const;
    void rejoice();
    void created() override;
    void started() override;
    void pressed() override;
    void Shadow_On();

private:
    void Obj_anim(int ii);
    void Obj_anim_Off(int ii);
    void Animated_obj();
    Ref<Animator> anim() const { return look->get<Animator>(); }
    Ref<Object> look, shadow;
};

/// One picture that the child furnishes: the bar below it holds what belongs in it.
class SceeneDesignLevelController : public Component {
public:
    COMPONENT(SceeneDesignLevelController, Component, all_menu_obj_prefab, allPosition, replay_Button, next_Button, menubar)
    Event<int> obj_anim_event, obj_anim_event_off;          ///< a thing was taken from the bar, or let go
    std::vector<Ref<Scene_Match_obj>> all_menu_obj_prefab;  ///< the places of what is still to come
    std::vector<Ref<Object>> allPosition;
    int totalnumberobj = 0, count = 0;
    Vec2 default_scale_obj{1, 1};
    Ref<Object> replay_Button, next_Button, menubar;

    void started() override;
    void After_match(Ref<Object> freed);

private:
    void fill(Ref<Object> place);
    Routine rejoice();
    Routine BtnActive();
};

/// A thing in the bar, as large as that has room for it.
class MenuBar_drag_Obj : public Component {
public:
    COMPONENT(MenuBar_drag_Obj, Component)
    int id = 0;
    Vec2 offset, defaualtPos, defscale;

    /// Shows what belongs there.
    void become(const Scene_Match_obj& thing);
    void pressed() override;
    void dragged() override;
    void released() override;

private:
    void Back_to_defaultpos();
    bool isHeld = false;
    float sizeWhenTaken = 1;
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
    Ref<ClosingCircle> loading_Screen;
    Ref<Object> particle_Effect1, particle_Effect2;
    int play_count = 0, total_numeber_play = 3;

    void started() override;
    SceeneDesignLevelController& level() const { return *level_obj->get<SceeneDesignLevelController>(); }
    void NextButtonPrass();
    void Reset_Button_Press();
    void Tutorial_HandPosSet(Ref<Object> thing, Ref<Object> place) { showHint(thing, place); }
    void hideHand() { hideHint(); }

protected:
    HelpingHand::Move nextMove() override;

private:
    void show(int level);
    void Loading_Screen_Appaer(std::function<void()> change);
};

}  // namespace scene_design
