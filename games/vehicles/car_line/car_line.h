#pragma once
#include "core/drag/drag.h"
#include "core/game_frame/mini_game_manager.h"
#include "core/people/made_character.h"
#include "engine/animator.h"
#include "games/vehicles/car_line/car.h"
#include "games/vehicles/car_line/road.h"

namespace car_line {

/// Ground whose top carries cars. Roads join it.
class Ground : public Component {
public:
    COMPONENT(Ground, Component)
};

/// Where all things of a level stand; for each of its three cars one entry.
class CarLineDrawLevelInformation : public Component {
public:
    COMPONENT(CarLineDrawLevelInformation, Component, car_Position, flag_Position, allCollectablePos, allDropPos)
    std::vector<Ref<Object>> car_Position, flag_Position;
    std::vector<Ref<Object>> allCollectablePos;  ///< below each the places of what the car collects,
    std::vector<Ref<Object>> allDropPos;         ///< and of those who wait for it
};

/// What a car meets on its way: things to collect, which it drives through, and the flag at the end.
class CarlineObstacle : public Component {
public:
    COMPONENT(CarlineObstacle, Component, isFlag)
    bool isFlag = false;
    void contactBegan(Collider& other) override;

private:
    bool isReached = false;
};

/// Water that a car falls into: it sinks.
class WaterCollision : public Component {
public:
    COMPONENT(WaterCollision, Component, p, water_sound)
    Ref<Object> p;  ///< a template: the splash
    AudioClip water_sound;
    void contactBegan(Collider& other) override;
};

/// What the car has brought, for the child to hand out.
class CarlineDragObj : public Drag {
public:
    COMPONENT(CarlineDragObj, Drag)
    void pressed() override;
    void released() override;
    void ScaleUpDown();

private:
    void arrivedHome() override;
};

/// Somebody who waits for one of these things, and takes any of them.
class CarlineDropObj : public Drop {
public:
    COMPONENT(CarlineDropObj, Drop, thought_Bubble, present, anim_name, objsound, sound_Delay)
    Ref<Object> thought_Bubble;
    Ref<Object> present;                 ///< the same thing in its hand
    std::vector<std::string> anim_name;  ///< how it is glad
    AudioClip objsound;
    float sound_Delay = 0;
    bool is_drop = false;  ///< it has got its thing

    void MatchComplete();
};

/// A child who is dressed anew each time.
class CarlineDrawCharacter : public Component {
public:
    COMPONENT(CarlineDrawCharacter, Component)
    void started() override {
        auto child = get<CharacterMakerCharacter>();
        child->ChangeRandom();
        for (auto grownUps : {ChaterSpriteType::beard, ChaterSpriteType::tatoo}) child->ChanegeSprite(grownUps, 0);
    }
};

/// Three cars, one after another: the child draws a road to the flag, the car drives over it and collects what floats above
/// it, and the child hands that out to those who wait behind the flag.
class SceneMangerCarLineGame : public MiniGameManager {
public:
    MANAGER(SceneMangerCarLineGame, MiniGameManager, all_level, all_car, flag, play_btn, reset_btn, line_draw_parent, play_anim,
            tutorial_hand1, collectable_sound, flag_sound, move_sound, camera_Move_Sound, game_Reset_Sound)
    OPERATIONS(SceneMangerCarLineGame, On_Play_Btn_Click, Reset_Game)
    std::vector<Ref<CarLineDrawLevelInformation>> all_level;  ///< templates, as are the cars
    std::vector<Ref<CarLineCarController>> all_car;
    Ref<Object> flag;
    Ref<Object> play_btn, reset_btn;
    Ref<LinesDrawer> line_draw_parent;
    Ref<Animator> play_anim;
    Ref<HandDrag> tutorial_hand1;  ///< shows how to draw
    AudioClip collectable_sound, flag_sound, move_sound, camera_Move_Sound, game_Reset_Sound;

    int level_Count = 0;
    int car_count = 0;
    std::vector<Ref<CarLineCarController>> cars;
    Ref<CarLineCarController> carController;  ///< whose turn it is
    int Obj_Count = 0;                        ///< things on board
    bool stop_LineDraw = false;

    void started() override;
    void On_Play_Btn_Click();
    /// The road is gone, and the car back at its start.
    void Reset_Game();
    void roadBegun();
    void collect(Ref<Object> thing);
    void reachFlag(Ref<Object> flag);
    std::string mistakeInScene() const override;

private:
    void comeNearer();
    void Set_carAndObstacel_LevelWise();
    Routine play();
    Routine CompletefirstStep();
    Routine CollectObjSpwan();
    Routine moveCamera();
    void showHowToDraw();
    void letDraw(bool canDraw);
    void removeRoads();

    HelpingHand::Move nextMove() override;

    std::vector<Ref<Object>> flags, collecteable_obj;
    std::vector<Ref<CarlineDropObj>> guests;  ///< three for each car
    Ref<CarlineDragObj> delivered;            ///< what the child hands out now
    Call attempt, hint;
    bool isAtFlag = false;
};

}  // namespace car_line
