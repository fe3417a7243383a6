#include "games/search/pyramid_memory/pyramid_memory.h"

#include "core/sound_manager/sound_manager.h"
#include "engine/touch.h"

namespace pyramid_memory {

using Pyramid = SceneManagerPyramidMemoryMatch;

// ---- The doors

void PyramidDoorTap::created() { Pyramid::playaninmation.listen(this, &PyramidDoorTap::PlaydanceAnimation); }

void PyramidDoorTap::dwell(int id, Ref<Object> character) {
    auto& pyramid = *Pyramid::instance;
    door_id = id;
    charObj = copyAt(character, position() - Vec2{0, pyramid.Char_Pos_offSet}, this);
    charObj->setLocalScale(pyramid.set_scale);
    charObj->hide();
    eyeObject = copyAt(pyramid.eye_prefab, position(), this);
    eyeObject->hide();
}

void PyramidDoorTap::pressed() {
    auto& pyramid = *Pyramid::instance;
    pyramid.hint->hide();
    if (pyramid.Is_door_move) return;
    if (!tap1)
        open();
    else if (pyramid.second_part && !tap2)
        reveal();
}

void PyramidDoorTap::open() {
    auto& pyramid = *Pyramid::instance;
    if (pyramid.temp_door_id >= 0 && pyramid.temp_door_id != door_id) {
        pyramid.Is_door_move = true;
        shakeTurn(door_base, 4, 0.4f);
        after(0.1f, &PyramidDoorTap::WrongMatch1);
        return;
    }
    tap1 = true;
    if (pyramid.temp_door_id < 0) {
        pyramid.temp_door_id = door_id;
        pyramid.temp_obj = this;
        return DoorMoveUp();
    }
    play(pyramid.right_sound);
    DoorMoveUp();
    if (pyramid.countPair()) pyramid.after(1, &Pyramid::ActiveSecondBool);
}

void PyramidDoorTap::reveal() {
    auto& pyramid = *Pyramid::instance;
    eyeObject->hide();
    MaskInteractionOn();
    if (pyramid.temp_door_id >= 0 && pyramid.temp_door_id != door_id) {
        pyramid.Is_door_move = true;
        after(0.5f, &PyramidDoorTap::WrongMatch2);
        return;
    }
    tap2 = true;
    if (pyramid.temp_door_id < 0) {
        pyramid.temp_door_id = door_id;
        pyramid.temp_obj = this;
        return;
    }
    play(pyramid.right_sound);
    pyramid.temp_obj->PlaydanceAnimation();
    PlaydanceAnimation();
    if (pyramid.countPair()) pyramid.CompleteGAme();
}

/// The first door shuts again.
void PyramidDoorTap::WrongMatch1() {
    auto& pyramid = *Pyramid::instance;
    pyramid.temp_obj->tap1 = false;
    pyramid.temp_obj->DoorMoveDown();
    pyramid.temp_obj = nullptr;
    pyramid.temp_door_id = -1;
    play(pyramid.wrong_sound);
}

/// Both hide again.
void PyramidDoorTap::WrongMatch2() {
    auto& pyramid = *Pyramid::instance;
    pyramid.temp_obj->tap2 = false;
    for (auto& door : {pyramid.temp_obj, Ref<PyramidDoorTap>(this)}) {
        door->eyeObject->show();
        door->MaskInteractionOff();
    }
    pyramid.temp_obj = nullptr;
    pyramid.temp_door_id = -1;
    pyramid.Is_door_move = false;
    play(pyramid.wrong_sound);
}

void PyramidDoorTap::DoorMoveUp() {
    Pyramid::instance->Is_door_move = true;
    play(Pyramid::instance->door_Sound, {.overlaps = true});
    moveLocal(door_base, door_base->localPosition() + Vec2{0, 3.6f}, 0.5f).then([this] {
        eyeObject->show();
        hush(Pyramid::instance->door_Sound);
        Pyramid::instance->Is_door_move = false;
    });
}

void PyramidDoorTap::DoorMoveDown() {
    eyeObject->hide();
    Pyramid::instance->Is_door_move = true;
    play(Pyramid::instance->door_Sound, {.overlaps = true});
    moveLocal(door_base, door_base->localPosition() - Vec2{0, 3.6f}, 0.5f).then([] {
        hush(Pyramid::instance->door_Sound);
        Pyramid::instance->Is_door_move = false;
    });
}

void PyramidDoorTap::MaskInteractionOn() {
    play(randomOf(Pyramid::instance->character_Sound), {.overlaps = true});
    pyramid_door_depth->show();
    charObj->show();
}

void PyramidDoorTap::MaskInteractionOff() {
    pyramid_door_depth->hide();
    charObj->hide();
}

void PyramidDoorTap::PlaydanceAnimation() { charObj->child(0)->get<Animator>()->play("dance"); }

// ---- Eyes

void PyramaidEye::frame() {
    if (isPointerPressed()) eyeFollow();
}

void PyramaidEye::eyeFollow() {
    object().setTurn((pointer().position() - position()).angle() - 90);
    stopCalls(&PyramaidEye::rest);
    after(1.5f, &PyramaidEye::rest);
}

// ---- The spider

void Spider::created() { anim = get<Animator>(); }

void Spider::pressed() {
    play(spider_Sound);
    if (randomInt(0, 2) == 1)
        MoveObject();
    else
        FallObject();
}

void Spider::MoveObject() {
    leave();
    move(this, {position().x, 6}, 1).after(0.2f).then([this] { comeDown(0.5f); });
}

void Spider::FallObject() {
    leave();
    setNets(false);
    move(this, {position().x, -10}, 4).then([this] {
        setNets(true);
        comeDown(3);
    });
}

void Spider::leave() {
    motion::stopAll(this);
    get<Collider>()->setOn(false);
    anim->play("SpiderIdle");
}

void Spider::comeDown(float delay) {
    auto& between = randomOf(spider_random_x_pos);
    setPosition({randomFloat(between.starx, between.endx), 6});
    move(this, {position().x, 3}, randomFloat(0.5f, 1)).after(delay).ease(Ease::linear).then([this] {
        anim->play("spider");
        get<Collider>()->setOn(true);
    });
}

void Spider::setNets(bool areShown) {
    net1->setShown(areShown);
    net2->setShown(areShown);
}

// ---- The game

void Pyramid::started() {
    SoundManager::instance->PlayBackgroundMusic(bgSound, true);
    deal(upperDoors1, lowerDoors1, true, false);
    deal(upperDoors2, lowerDoors2, false, true);
    deal(upperDoors3, lowerDoors3, true, true);
    Hand_Show();
    enterGame();
}

void Pyramid::deal(Doors& upper, Doors& lower, bool havePatterns, bool haveNumbers) {
    shuffle(character_prefabs);
    shuffle(patterns);
    int count = static_cast<int>(upper.size());
    for (int id = 0; id < count; id++)
        for (auto& door : {upper[id], lower[id]}) {
            if (havePatterns) door->pattern->picture = patterns.at(id);
            if (haveNumbers) door->numbers->child(id)->show();
            door->dwell(id, character_prefabs.at(id));
        }
    swapPlaces(upper, count);
    swapPlaces(lower, count);
}

void Pyramid::Hand_Show() {
    hint->setPosition(randomOf(upperDoors())->position());
    hint->show();
}

/// Any door that is still to be opened, or found, and then the one that goes with it.
HelpingHand::Move Pyramid::nextMove() {
    if (Is_door_move || hint->isShown()) return {};
    for (auto* row : {&upperDoors(), &lowerDoors()})
        for (auto& door : *row)
            if (!(second_part ? door->tap2 : door->tap1) && (temp_door_id < 0 || door->door_id == temp_door_id)) return {door};
    return {};
}

bool Pyramid::countPair() {
    temp_door_id = -1;
    if (++match_Count < static_cast<int>(upperDoors().size())) return false;
    match_Count = 0;
    return true;
}

void Pyramid::ActiveSecondBool() {
    temp_obj = nullptr;
    second_part = true;
    Hand_Show();
}

void Pyramid::CompleteGAme() {
    spdider->FallObject();
    spdider->after(6, &Spider::MoveObject);
    after(1, [this] {
        play(last_dance_Sound);
        playaninmation();
    });
    play(comple_sound, {.overlaps = true});
    if (is_Phase3)
        after(2.5f, &Pyramid::GameOver);
    else if (std::exchange(is_Phase2, true)) {
        is_Phase3 = true;
        moveTo(22);
    } else
        moveTo(11);
}

void Pyramid::moveTo(float height) {
    move(phaseParent, {phaseParent->position().x, height}, 2.5f).after(2).onStart([this] {
        temp_obj = nullptr;
        temp_door_id = -1;
        second_part = false;
        match_Count = 0;
        play(Scene_move_sound);
    });
}

}  // namespace pyramid_memory
