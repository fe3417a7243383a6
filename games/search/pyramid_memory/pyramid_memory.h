#pragma once
#include "core/game_frame/mini_game_manager.h"
#include "engine/animator.h"
#include "engine/collider.h"
#include "engine/event.h"
#include "engine/sprite.h"

namespace pyramid_memory {

/// A door of the pyramid, and who is behind it. Each has its like in the other row.
class PyramidDoorTap : public Component {
public:
    COMPONENT(PyramidDoorTap, Component, door_base, pyramid_door_depth, pattern, numbers)
    Ref<Object> door_base;           ///< the leaf, which slides up
    Ref<Object> pyramid_door_depth;  ///< the light that shows who is there
    Ref<Sprite> pattern;
    Ref<Object> numbers;  ///< one of the things below it is the door's sign
    int door_id = -1;     ///< that of its like
    bool tap1 = false;    ///< opened
    bool tap2 = false;    ///< seen, or found
    Ref<Object> charObj, eyeObject;

    void created() override;
    void pressed() override;
    /// Who lives here moves in.
    void dwell(int id, Ref<Object> character);
    void DoorMoveUp();
    void DoorMoveDown();
    void MaskInteractionOn();
    void MaskInteractionOff();
    void PlaydanceAnimation();

private:
    void open();
    void reveal();
    void WrongMatch1();
    void WrongMatch2();
};

/// A part of an eye that turns to the finger, and back.
class PyramaidEye : public Component {
public:
    COMPONENT(PyramaidEye, Component)
    void frame() override;

private:
    void eyeFollow();
    void rest() { object().setTurn(0); }
};

/// A spider that comes down between the doors. Tapped, it climbs up or lets itself fall.
class Spider : public Component {
public:
    struct SubClass {
        float starx = 0, endx = 0;
        RECORD(SubClass, starx, endx)
    };
    COMPONENT(Spider, Component, net1, net2, spider_Sound, spider_random_x_pos)
    Ref<Object> net1, net2;  ///< its thread and its web
    Ref<Animator> anim;
    AudioClip spider_Sound;
    std::vector<SubClass> spider_random_x_pos;

    void created() override;
    void started() override { MoveObject(); }
    void pressed() override;
    void MoveObject();
    void FallObject();

private:
    void leave();
    void comeDown(float delay);
    void setNets(bool areShown);
};

/// Three storeys of a pyramid. In each the child first opens the doors by their signs, two of a kind at a time, and then
/// remembers who is behind them.
class SceneManagerPyramidMemoryMatch : public MiniGameManager {
public:
    MANAGER(SceneManagerPyramidMemoryMatch, MiniGameManager, phaseParent, character_prefabs, patterns, upperDoors1, lowerDoors1,
            upperDoors2, lowerDoors2, upperDoors3, lowerDoors3, eye_prefab, spdider, hint, door_Sound, character_Sound,
            right_sound, wrong_sound, comple_sound, Scene_move_sound, last_dance_Sound)
    using Doors = std::vector<Ref<PyramidDoorTap>>;
    Ref<Object> phaseParent;
    std::vector<Ref<Object>> character_prefabs;
    std::vector<Picture> patterns;
    Vec2 set_scale{0.6f, 0.6f};
    float Char_Pos_offSet = 1.8f;
    Doors upperDoors1, lowerDoors1, upperDoors2, lowerDoors2, upperDoors3, lowerDoors3;
    int temp_door_id = -1;         ///< of the first door of a pair; -1 while there is none
    Ref<PyramidDoorTap> temp_obj;  ///< that door
    int match_Count = 0;           ///< pairs in this part
    bool second_part = false;      ///< all doors are open, and the child remembers
    bool is_Phase2 = false, is_Phase3 = false;
    bool Is_door_move = false;  ///< no door answers
    static inline Event<> playaninmation;
    Ref<Object> eye_prefab, hint;
    Ref<Spider> spdider;
    AudioClip door_Sound, right_sound, wrong_sound, comple_sound, Scene_move_sound, last_dance_Sound;
    std::vector<AudioClip> character_Sound;

    void started() override;
    void ActiveSecondBool();
    void CompleteGAme();
    /// Counts a pair; true when it was the last one of this part.
    bool countPair();

protected:
    HelpingHand::Move nextMove() override;

private:
    void deal(Doors& upper, Doors& lower, bool havePatterns, bool haveNumbers);
    void Hand_Show();
    void moveTo(float height);
    Doors& lowerDoors() { return is_Phase3 ? lowerDoors3 : is_Phase2 ? lowerDoors2 : lowerDoors1; }
    Doors& upperDoors() { return is_Phase3 ? upperDoors3 : is_Phase2 ? upperDoors2 : upperDoors1; }
};

}  // namespace pyramid_memory
