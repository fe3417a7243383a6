#include "games/halloween/bow_and_ghosts/bow_and_ghosts.h"

#include "core/game_manager/game_manager.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/figure.h"
#include "engine/log.h"
#include "engine/touch.h"

namespace bow_and_ghosts {

namespace {
constexpr float gravity = -14, degreesPerRadian = 57.29578f;
constexpr int fewestGhosts = 5, chimney = 1;
constexpr Vec2 bowPlace{-5, -3.2f};
constexpr Colour white{1, 1, 1}, red{1, 0.25f, 0.25f};

SceneManagerShootTheBhoot& game() { return *SceneManagerShootTheBhoot::instance; }
}  // namespace

// ---- Ghosts and their house

void ShootTheBhootGhost::created() { ghostAnim->get<Figure>()->colour = randomOf(sheets); }

void ShootTheBhootGhost::Hit_arrow() {
    get<Collider>()->setOn(false);
    copyAt(GameManager::instance->particleEffect, position());
    run(After_Heat());
}

Routine ShootTheBhootGhost::After_Heat() {
    game().CheckHitCount();
    if (giftBox->isShown())
        game().Collect_Gift_box(giftBox);
    else
        game().ArrowReset();

    switch (randomInt(0, 3)) {
        case 0:
            ghostAnim->play("bhoot_puff");
            play(pop_Sound);
            co_await seconds(0.5f);
            break;
        case 1:
            ghostAnim->play("ghost_slap_and_hit_expression");
            play(slap_sound, {.overlaps = true});
            co_await seconds(0.5f);
            play(hit_Sound, {.overlaps = true});
            co_await seconds(1);
            play(move_Down);
            turnBy(this, 60, 0.1f).ease(Ease::linear).loops(0, Loop::adding);
            co_await moveBy(this, {0, -10}, 2);
            break;
        default:
            ghostAnim->play("ghost_angel_two");
            play(slap_sound, {.overlaps = true});
            play(fall_sound);
            co_await seconds(8);
    }
    destroy();
}

void ShootTheBhootHouse::pressed() {
    if (!tap || anim->state() == "house_tap_two") return;
    anim->play("house_tap_two");
    play(sound);
}

// ---- The bow and its arrow

void ShootTheBhootBow::RopeChange(bool r1, bool r2) {
    arrowSprite->setOn(true);
    arrow_col->setOn(true);
    rop1->setShown(r1);
    rop2->setShown(r2);
}

Vec2 Launch::placeAfter(float seconds) const {
    return {v0 * std::cos(angle) * seconds, v0 * std::sin(angle) * seconds + gravity / 2 * seconds * seconds};
}

Launch ArrowProjectileMove::CalculatinPathWithHeight(Vec2 targetPos, float height) {
    float upwards = std::sqrt(-2 * gravity * height);
    float atTarget = std::sqrt(std::max(0.f, upwards * upwards + 2 * gravity * targetPos.y));
    Launch launch;
    launch.time = (-atTarget - upwards) / gravity;
    launch.angle = std::atan2(upwards * launch.time, targetPos.x);
    launch.v0 = upwards / std::sin(launch.angle);
    return launch;
}

void ArrowProjectileMove::pressed() {
    isAiming = true;
    bow->arrow_col->setOn(false);
    game().hideHint();
    game().target->object().show();
    aim();
}

void ArrowProjectileMove::dragged() {
    if (isAiming) aim();
}

void ArrowProjectileMove::aim() {
    mousepos = touchingFinger().position();
    Vec2 way = mousepos - position();
    launch = CalculatinPathWithHeight(way, std::max(0.01f, way.y + way.length() / 5));
    lookForTarget();
    DrawPath();
    bow->object().setTurn(std::clamp(launch.angle * degreesPerRadian, 10.f, 80.f));
}

void ArrowProjectileMove::lookForTarget() {
    ghost = nullptr;
    house = nullptr;
    for (auto& collider : collidersAt(mousepos)) {
        ghost = collider->get<ShootTheBhootGhost>();
        house = collider->get<ShootTheBhootHouse>();
        if (house && house->tap) house = nullptr;
        if (ghost || house) break;
    }
    game().target->object().setPosition(mousepos);
    game().target->colour = ghost || house ? red : white;
}

void ArrowProjectileMove::DrawPath() {
    auto& points = game()._Line->points;
    points.clear();
    for (float t = 0; t < launch.time; t += std::max(0.01f, _Step)) points.push_back(position() + launch.placeAfter(t));
    points.push_back(mousepos);
}

void ArrowProjectileMove::released() {
    if (!std::exchange(isAiming, false)) return;
    game().target->object().hide();
    if (isTouchLost()) {
        game()._Line->points.clear();
        load();
    } else
        run(Coroutine_Movement());
}

void ArrowProjectileMove::load() { bow->RopeChange(false, true); }

Routine ArrowProjectileMove::Coroutine_Movement() {
    Vec2 start = position();
    bow->rop1->show();
    bow->rop2->hide();
    play(game().broom_move_Sound, {.loops = true});
    auto shot = createObject("Shot");
    shot->setPosition(start);
    moveToLayer(copyLooks(this, shot), Layer("layerondrag"));
    bow->arrowSprite->setOn(false);

    auto camera = findFirst<FollowCameraProjectile>();
    if (ghost) {
        camera->follow_obj = ghost;
        camera->canMove = false;
    } else if (!house)
        scaleTo(shot, 0, launch.time + 2).ease(Ease::linear);
    turnBy(shot, -60, 0.1f).ease(Ease::linear).loops(0, Loop::adding);
    for (float t = 0; t < launch.time; t += frameSeconds()) {
        shot->setPosition(start + launch.placeAfter(t));
        co_await nextFrame();
    }
    shot->setPosition(start + launch.placeAfter(launch.time));
    co_await seconds(0.2f);

    game()._Line->points.clear();
    hush(game().broom_move_Sound);
    land();
    camera->canMove = true;
    move(camera, {0, 0}, 0.5f);
    shot->destroy();
}

void ArrowProjectileMove::land() {
    if (house)
        game().SpawnGhostAndMove();
    else if (ghost)
        ghost->Hit_arrow();
    else {
        copyAt(objectTemplate("core/effects/puff"), mousepos);
        load();
        play(game().broom_disapear_sound);
    }
}

void ShootTheBhootArrow::frame() {
    direction = rb->speed;
    angle = std::atan2(direction.y, direction.x) * degreesPerRadian;
    object().setTurn(angle);
}

void FollowCameraProjectile::frame() {
    if (canMove || !follow_obj) return;
    Vec2 goal{0, follow_obj->position().y};
    setPosition(position() + (goal - position()) * std::min(1.f, frameSeconds()));
}

// ---- The game

std::string SceneManagerShootTheBhoot::mistakeInScene() const {
    if (all_ghost_Move_position.size() <= fewestGhosts) return "there are too few places for ghosts";
    size_t looks = static_cast<size_t>(total_Number_of_Round) + 1;
    if (allBow.size() < looks || allArrow.size() < looks) return "each wave brings another bow and arrow";
    return "";
}

void SceneManagerShootTheBhoot::started() {
    beginGame();
    setGravity({0, gravity});
    run(Game_Intro_Task());
}

Routine SceneManagerShootTheBhoot::Game_Intro_Task() {
    house_anim->setOn(false);
    dara_anim->play("deviremimi_dance");
    play(dara_happy_Sound);
    co_await seconds(3);
    play(home_shake_ound);
    house_anim->setOn(true);
    co_await seconds(1);
    play(dara_Scare_Sound);
    dara_anim->play("mimiscared3");
    play(window_Shake_Sound, {.loops = true});
    co_await seconds(2.2f);
    play(dara_run_sound, {.overlaps = true, .delay = 0.3f});
    dara_anim->play("run");
    dara->setLocalScale(dara->localScale() * Vec2{-1, 1});
    moveBy(dara, {-16, 0}, 2.5f).ease(Ease::sineIn);
    after(3, &SceneManagerShootTheBhoot::Spawn_Bow);
}

void SceneManagerShootTheBhoot::Spawn_Bow() {
    bow_Obj = copyAt(bow_Prefab, bowPlace - Vec2{10, 0})->get<ShootTheBhootBow>();
    bow_Obj->arrow_col->setOn(false);
    play(move_sound);
    move(bow_Obj, bowPlace, 2).then([this] {
        bow_scene_DefaultPos = bow_Obj->position();
        after(0.5f, [this] {
            hand->showWay(bow_Obj->arrowSprite, house_anim->object().child("Look/Attic"));
            ArrowOn();
        });
    });
}

/// The loaded arrow belongs to the attic, and then to any ghost.
HelpingHand::Move SceneManagerShootTheBhoot::nextMove() {
    if (!bow_Obj || !bow_Obj->arrow_col->isWorking()) return {};
    if (!house->tap) return {bow_Obj->arrowSprite, house_anim->object().child("Look/Attic")};
    for (auto& ghost : allghost)
        if (ghost && ghost->get<Collider>()->isWorking()) return {bow_Obj->arrowSprite, ghost};
    return {};
}

void SceneManagerShootTheBhoot::SpawnGhostAndMove() {
    hush(window_Shake_Sound);
    play(window_break_Sound);
    house_anim->play("crack_window");
    house->tap = true;
    run(Spwan_Delay());
}

Routine SceneManagerShootTheBhoot::Spwan_Delay() {
    allghost.clear();
    play(ghost_sound);
    co_await seconds(1.5f);
    Ghost_Count = randomInt(fewestGhosts, static_cast<int>(all_ghost_Move_position.size()));
    int withGift = randomInt(0, Ghost_Count);
    for (int i = 0; i < Ghost_Count; i++) {
        co_await seconds(0.7f);
        bringGhost(i, i == withGift);
    }
    co_await seconds(2.5f);
    if (!std::exchange(one_time, true)) hand->showWay(bow_Obj->arrowSprite, randomOf(allghost));
    ArrowOn();
}

void SceneManagerShootTheBhoot::bringGhost(int index, bool hasGift) {
    float size = randomFloat(0.4f, 0.7f);
    int from = randomInt(0, static_cast<int>(ghost_spwan_Position.size()));
    auto ghost = copyAt(ghost_Prefab, ghost_spwan_Position[from]->position())->get<ShootTheBhootGhost>();
    allghost.push_back(ghost);
    ghost->giftBox->setShown(hasGift);
    ghost->object().setLocalScale(0);
    scaleTo(ghost, Vec2{randomInt(0, 2) ? size : -size, size}, 2.5f);
    play(ghost_Appear_Sound, {.overlaps = true});

    Vec2 out = ghost->position();
    if (from == chimney) {
        house_anim->play("house_chimney_animation");
        out.y = 2;
    } else
        out.x = static_cast<float>(randomInt(-1, 2));
    move(ghost, out, 1).ease(Ease::linear).then([this, ghost, index] {
        shiftOrder(ghost, 100 + 20 * index);
        move(ghost, all_ghost_Move_position[index]->position(), 1).ease(Ease::linear);
    });
}

void SceneManagerShootTheBhoot::ArrowOn() { bow_Obj->RopeChange(false, true); }

void SceneManagerShootTheBhoot::ArrowReset() {
    if (hit_count != Ghost_Count) after(1.8f, &SceneManagerShootTheBhoot::ArrowOn);
}

void SceneManagerShootTheBhoot::CheckHitCount() {
    if (++hit_count == Ghost_Count) after(1.4f, &SceneManagerShootTheBhoot::Next_Round_Check);
}

void SceneManagerShootTheBhoot::Collect_Gift_box(Ref<Object> trans) {
    bool goesOn = hit_count != Ghost_Count;
    log(goesOn ? "true" : "false");
    trans->setParent(nullptr);
    trans->setTurn(0);
    trans->setLocalScale(1);
    moveToLayer(trans, Layer("layerondrag"));
    play(gift_fall_Sound);
    scaleTo(trans, 3.5f, 1.5f);
    move(trans, {0, 0}, 1.5f).then([this, trans, goesOn] {
        bow_Obj->setPosition(trans->position() + Vec2{0, 1});
        play(gift_blast_Sound, {.overlaps = true});
        play(confeti_sound, {.overlaps = true});
        Change_bow(goesOn);
        trans->destroy();
    });
}

void SceneManagerShootTheBhoot::Change_bow(bool f) {
    changecount++;
    play(bowchange_sound);
    copyAt(particle, bow_Obj->position());
    ArrowOn();
    bow_Obj->arrow_col->setOn(false);
    bow_Obj->bowSprite->picture = allBow.at(changecount);
    bow_Obj->arrowSprite->picture = allArrow.at(changecount);
    move(bow_Obj, bow_scene_DefaultPos, 0.8f).after(1.5f).then([this, f] { bow_Obj->arrow_col->setOn(f); });
}

void SceneManagerShootTheBhoot::Next_Round_Check() {
    round_count++;
    progress_Bar->fill = static_cast<float>(round_count) / static_cast<float>(total_Number_of_Round);
    punchScale(progress_Bar->object().parent(), {0.15f, 0.15f}, 0.6f);
    play(game_complete_Sound);
    if (round_count == total_Number_of_Round) {
        run(Last_Scene());
        return;
    }
    hit_count = 0;
    after(1.5f, &SceneManagerShootTheBhoot::Next_Ghost_Appear);
    log(std::to_string(round_count) + "Round complete");
}

Routine SceneManagerShootTheBhoot::Last_Scene() {
    bow_Obj->arrow_col->setOn(false);
    move(bow_Obj, bowPlace - Vec2{10, 0}, 1).after(0.5f).then([this] { bow_Obj->hide(); });
    dara->setLocalScale(dara->localScale() * Vec2{-1, 1});
    play(dara_appear_Sound, {.loops = true});
    co_await seconds(1);
    dara_anim->play("dara walk cycle 2 whistle");
    co_await moveBy(dara, {16, 0}, 3).ease(Ease::linear);
    hush(dara_appear_Sound);
    dara_anim->play("deviremimi_dance");
    play(dara_last_sound);
    co_await seconds(1.2f);
    GameOver();
}

}  // namespace bow_and_ghosts
