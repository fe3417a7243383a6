#include "games/matching/scene_design/scene_design.h"

#include "core/drag/drag.h"
#include "core/drag/joins_in.h"
#include "core/effects/confetti.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/sprite.h"
#include "engine/touch.h"

namespace scene_design {

namespace {
SceneManagerSceneDesign& game() { return *SceneManagerSceneDesign::instance; }
constexpr int heldInFront = 2000;
}  // namespace

// ---- The picture

/// Nothing can be taken from the bar before it has arrived: a thing has to know its place there.
void SceeneDesignLevelController::started() {
    totalnumberobj = static_cast<int>(all_menu_obj_prefab.size());
    Ref<Object> first = all_menu_obj_prefab.front();
    for (auto& place : allPosition) fill(place);
    for (auto& thing : findAll<MenuBar_drag_Obj>()) thing->get<Collider>()->setOn(false);
    Vec2 place = menubar->position();
    menubar->setPosition(place - Vec2{0, 5});
    move(menubar, place, 1).ease(Ease::linear).then([this, first] {
        for (auto& thing : findAll<MenuBar_drag_Obj>()) {
            thing->defaualtPos = thing->position();
            thing->get<Collider>()->setOn(true);
        }
        game().Tutorial_HandPosSet(allPosition.at(0)->getBelow<MenuBar_drag_Obj>(), first);
    });
}

void SceeneDesignLevelController::fill(Ref<Object> place) {
    if (all_menu_obj_prefab.empty()) return;
    createObject("Thing", place)->add<MenuBar_drag_Obj>()->become(*all_menu_obj_prefab.front());
    all_menu_obj_prefab.erase(all_menu_obj_prefab.begin());
}

void SceeneDesignLevelController::After_match(Ref<Object> freed) {
    if (++count == totalnumberobj) {
        play(game().complete_sound, {.overlaps = true});
        run(rejoice());
        run(BtnActive());
    }
    if (all_menu_obj_prefab.empty()) return;
    copyAt(game().particle_Effect1, freed->position());
    fill(freed);
}

/// The friends come into the picture, and all that the child has brought there jumps for joy, one after another.
Routine SceeneDesignLevelController::rejoice() {
    copyAt(objectTemplate("core/effects/confetti"), {0, 6});
    JoinsIn::call();
    for (auto& thing : object().allBelow<Scene_Match_obj>()) {
        thing->rejoice();
        co_await seconds(0.15f);
    }
}

Routine SceeneDesignLevelController::BtnActive() {
    co_await seconds(0.6f);
    play(game().apear_sound, {.overlaps = true});
    menubar->hide();
    replay_Button->show();
    next_Button->show();
}

// ---- Things in the bar

constexpr Vec2 roomInBar{2.75f, 2.05f};

static Rect boxOf(const std::vector<Picture>& pictures) {
    Rect all = pictures.at(0).box();
    for (auto& one : pictures) all = all.with(one.box());
    return all;
}

static void lay(const std::vector<Picture>& pictures, Ref<Object> on) {
    for (auto& one : pictures) createObject("Picture", on)->add<Sprite>()->picture = one;
}

void MenuBar_drag_Obj::become(const Scene_Match_obj& thing) {
    id = thing.id;
    lay(thing.things, objectPointer());
    Rect box = thing.box();
    float share = std::min({roomInBar.x / box.size().x, roomInBar.y / box.size().y, 1.4f});
    defscale = {share, share};
    auto collider = object().add<Box>();
    collider->size = Vec2{2.6f, 2.2f} / share;
    collider->offset = box.middle();
    object().setLocalPosition(-box.middle() * share);
    defaualtPos = position();
    object().setLocalScale(0);
    scaleTo(this, defscale, 0.3f).ease(Ease::backOut);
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
    sizeWhenTaken = object().localScale().y;
    get<Collider>()->setOn(false);
    Drag::onHeld(this);
}

void MenuBar_drag_Obj::dragged() {
    // It grows under the finger, which stays where it has taken it.
    if (isHeld) setPosition(touchingFinger().position() + offset * (object().localScale().y / sizeWhenTaken));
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
        game().level().After_match(object().parent());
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

Rect Scene_Match_obj::box() const { return boxOf(things); }

void Scene_Match_obj::created() {
    id = object().index();
    Rect own = box().with(Rect{});  // also where it stands, to which the hand leads
    auto collider = object().add<Box>();
    collider->size = Vec2{std::max(1.9f, own.size().x * 0.85f), std::max(1.9f, own.size().y * 0.85f)};
    collider->offset = own.middle();
    if (object().children().empty()) {
        lay(things, createObject("Look", objectPointer()));
        object().child(0)->add<Animator>();
    }
    look = object().child(0);
    shadow = createObject("Shadow", objectPointer());
    lay(shadows, shadow);
}

void Scene_Match_obj::started() {
    auto& level = *object().getAbove<SceeneDesignLevelController>();
    level.obj_anim_event.listen(this, &Scene_Match_obj::Obj_anim);
    level.obj_anim_event_off.listen(this, &Scene_Match_obj::Obj_anim_Off);
    look->hide();
    hide();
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
    shadow->hide();
    look->show();
}

void Scene_Match_obj::rejoice() { anim()->play(anim()->knows("happy") ? "happy" : "hop"); }

void Scene_Match_obj::pressed() {
    if (!is_animate) return;
    if (anim()->state() == "tap" && !anim()->hasEnded()) return;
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

HelpingHand::Move SceneManagerSceneDesign::nextMove() {
    for (auto& thing : findAll<MenuBar_drag_Obj>())
        if (thing->get<Collider>()->isOn())
            for (auto& place : level_obj->allBelow<Scene_Match_obj>(true))
                if (place->id == thing->id) return {thing, place};
    if (auto next = level().next_Button; next->isActive() && next->get<Collider>()->isOn()) return {next, nullptr};
    return {};
}

void SceneManagerSceneDesign::NextButtonPrass() {
    if (++play_count == total_numeber_play) {
        level().replay_Button->hide();
        level().next_Button->hide();
        return GameOver();
    }
    Loading_Screen_Appaer([this] { show(level_count + 1); });
}

void SceneManagerSceneDesign::Reset_Button_Press() {
    Loading_Screen_Appaer([this] { show(level_count); });
}

void SceneManagerSceneDesign::Loading_Screen_Appaer(std::function<void()> change) {
    after(0.2f, [this, change] {
        SoundManager::instance->PlayButtonSound(loader_sound);
        endConfetti();
        loading_Screen->close(0.8f).then([this, change] {
            change();
            loading_Screen->open(0.8f);
        });
    });
}

}  // namespace scene_design
