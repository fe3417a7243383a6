#include "games/matching/scene_design/scene_design.h"

#include "core/drag/drag.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/touch.h"
#include "engine/visual.h"

namespace scene_design {

namespace {
SceneManagerSceneDesign& game() { return *SceneManagerSceneDesign::instance; }
constexpr int heldInFront = 2000;
}  // namespace

// ---- The picture

/// Nothing can be taken from the bar before it has arrived: a thing has to know its place there.
void SceeneDesignLevelController::started() {
    totalnumberobj = static_cast<int>(all_menu_obj_prefab.size());
    for (auto& place : allPosition) fill(place);
    for (auto& thing : findAll<MenuBar_drag_Obj>()) thing->get<Collider>()->setOn(false);
    Vec2 place = menubar->position();
    menubar->setPosition(place - Vec2{0, 5});
    move(menubar, place, 1).ease(Ease::linear).then([this] {
        for (auto& thing : findAll<MenuBar_drag_Obj>()) {
            thing->defaualtPos = thing->position();
            thing->get<Collider>()->setOn(true);
        }
        game().Tutorial_HandPosSet(allPosition.at(0)->getBelow<MenuBar_drag_Obj>(), hand_end_Pos);
    });
}

void SceeneDesignLevelController::fill(Ref<Object> place) {
    if (all_menu_obj_prefab.empty()) return;
    auto thing = copyAt(all_menu_obj_prefab.front(), place->position(), place);
    thing->get<MenuBar_drag_Obj>()->defaualtPos = place->position();
    all_menu_obj_prefab.erase(all_menu_obj_prefab.begin());
}

void SceeneDesignLevelController::After_match(Vec2 pos) {
    if (++count == totalnumberobj) {
        play(game().complete_sound, {.overlaps = true});
        run(BtnActive());
    }
    if (all_menu_obj_prefab.empty()) return;
    copyAt(game().particle_Effect1, pos);
    for (auto& place : allPosition)
        if (distance(place->position(), pos) < 0.01f) fill(place);
}

Routine SceeneDesignLevelController::BtnActive() {
    co_await seconds(0.6f);
    play(game().apear_sound, {.overlaps = true});
    menubar->hide();
    replay_Button->show();
    next_Button->show();
}

// ---- Things in the bar

void MenuBar_drag_Obj::started() {
    defscale = object().localScale();
    moveToLayer(this, Layer("MenuObject"));
}

void MenuBar_drag_Obj::pressed() {
    SoundManager::instance->PlayButtonSound();
    game().level().obj_anim_event(id);
    game().hideHand();
    shiftOrder(this, heldInFront);
    isHeld = true;
    motion::stopAll(this);
    scaleTo(this, game().level().default_scale_obj, 0.5f);
    offset = position() - touchingFinger().position();
    get<Collider>()->setOn(false);
    Drag::onHeld(this);
}

void MenuBar_drag_Obj::dragged() {
    if (isHeld) setPosition(touchingFinger().position() + offset);
}

void MenuBar_drag_Obj::released() {
    if (!std::exchange(isHeld, false) || !SceneManagerSceneDesign::instance) return;  // the scene may be left with it in the hand
    Ref<Scene_Match_obj> found;
    for (auto& collider : collidersInBox(touchingFinger().position(), {1, 1})) {
        auto place = collider->get<Scene_Match_obj>();
        if (place && place->id == id && !place->is_animate && !isTouchLost()) found = place;
    }
    if (found) {
        found->Shadow_On();
        Drag::onAccepted(this);
        play(game().match_sound, {.overlaps = true});
        game().level().After_match(defaualtPos);
        destroy();
    } else {
        Drag::onRefused(this);
        Back_to_defaultpos();
    }
    game().level().obj_anim_event_off(id);
}

void MenuBar_drag_Obj::Back_to_defaultpos() {
    motion::stopAll(this);
    scaleTo(this, defscale, 0.5f);
    move(this, defaualtPos, 0.5f).then([this] {
        get<Collider>()->setOn(true);
        shiftOrder(this, -heldInFront);
    });
}

// ---- Their places

void Scene_Match_obj::started() {
    auto& level = *object().getAbove<SceeneDesignLevelController>();
    level.obj_anim_event.listen(this, &Scene_Match_obj::Obj_anim);
    level.obj_anim_event_off.listen(this, &Scene_Match_obj::Obj_anim_Off);
    paint({0, 0, 0});
    if (anim()) anim()->setOn(false);
    hide();
}

void Scene_Match_obj::paint(Colour colour) {
    for (auto& one : object().allBelow<Visual>(true)) one->colour = colour;
}

void Scene_Match_obj::Obj_anim(int ii) {
    if (ii != id || is_animate) return;
    game().level().default_scale_obj = object().localScale();
    show();
    Animated_obj();
}

void Scene_Match_obj::Animated_obj() {
    Vec2 size = game().level().default_scale_obj;
    scaleTo(this, size + Vec2{size.x < 0 ? -0.15f : 0.15f, 0.15f}, 0.4f).loops(0, Loop::backAndForth);
}

void Scene_Match_obj::Obj_anim_Off(int ii) {
    if (ii != id) return;
    motion::stopAll(this);
    object().setLocalScale(game().level().default_scale_obj);
    if (!is_animate) hide();
}

void Scene_Match_obj::Shadow_On() {
    copyAt(game().particle_Effect2, position());
    is_animate = true;
    paint({1, 1, 1});
    if (anim() && !has_no_animation) anim()->setOn(true);
}

void Scene_Match_obj::pressed() {
    if (!is_animate) return;
    if (has_no_animation) {
        motion::finishAll(this);
        punchScale(this, {0.15f, 0.15f}, 0.5f);
    } else if (anim()->state() == "tap" && !anim()->hasEnded())
        return;
    else
        anim()->play("tap");
    hush(tap_sound);
    play(tap_sound, {.overlaps = true});
}

// ---- Buttons

void LoadLeavel::started() {
    colOff.listen(this, [this] { get<Collider>()->setOn(false); });
    defscale = object().localScale();
    object().setLocalScale(0);
    get<Collider>()->setOn(false);
    scaleTo(this, defscale, 1).ease(Ease::backOut).then([this] {
        get<Collider>()->setOn(true);
        ScaleUpDown();
    });
}

void LoadLeavel::ScaleUpDown() {
    scaleTo(this, defscale * 0.92f, 0.6f).then([this] { scaleTo(this, defscale * 1.08f, 0.6f).then([this] { ScaleUpDown(); }); });
}

void LoadLeavel::pressed() {
    motion::stopAll(this);
    SoundManager::instance->StopAllSfxAndButtonSound();
    SoundManager::instance->PlayButtonSound();
    colOff();
    replay ? game().Reset_Button_Press() : game().NextButtonPrass();
}

// ---- The game

void SceneManagerSceneDesign::started() {
    beginGame();
    shuffle(all_level);
    show(0);
}

void SceneManagerSceneDesign::show(int level) {
    if (level_obj) level_obj->destroy();
    level_count = level % static_cast<int>(all_level.size());
    level_obj = copyAt(all_level[level_count], {});
    level_obj->setIndex(0);  // behind all that the scene has in front of it
}

void SceneManagerSceneDesign::NextButtonPrass() {
    if (++play_count == total_numeber_play) return GameOver();
    Loading_Screen_Appaer([this] { show(level_count + 1); });
}

void SceneManagerSceneDesign::Reset_Button_Press() {
    Loading_Screen_Appaer([this] { show(level_count); });
}

void SceneManagerSceneDesign::Loading_Screen_Appaer(std::function<void()> change) {
    loading_Screen->setLocalScale(0);
    loading_Screen->show();
    scaleTo(loading_Screen, 30, 0.8f)
        .after(0.2f)
        .ease(Ease::linear)
        .onStart([this] { SoundManager::instance->PlayButtonSound(loader_sound); })
        .then([this, change] {
            change();
            scaleTo(loading_Screen, 0, 0.8f).ease(Ease::linear).then([this] { loading_Screen->hide(); });
        });
}

}  // namespace scene_design
