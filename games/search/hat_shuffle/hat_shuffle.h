#pragma once
#include "core/game_frame/mini_game_manager.h"
#include "engine/animator.h"
#include "engine/collider.h"
#include "engine/event.h"

namespace hat_shuffle {

/// A guest of the show, who comes with a fruit in the hand.
class CoconutCurumbaCharacter : public Component {
public:
    COMPONENT(CoconutCurumbaCharacter, Component, anim, left_hand_trans)
    Ref<Animator> anim;
    Ref<Object> left_hand_trans;
};

/// A fruit in four pictures that lie on each other: whole, and after each bite. A bite takes away the front-most.
class CurumbaFruit : public Component {
public:
    COMPONENT(CurumbaFruit, Component, f_part1, f_part2, f_part3, f_part4)
    Ref<Object> f_part1, f_part2, f_part3, f_part4;

    void Fruit_Eat_Animation() { run(eat()); }
    void All_part_On();

private:
    Routine eat();
    void bite();
};

/// A hat on the stage. The child taps the one that hides the fruit.
class Hat : public Component {
public:
    COMPONENT(Hat, Component)
    Ref<Collider> colliDer;

    void created() override;
    void pressed() override;
    /// Whenever two hats change places.
    void Hat_sound();
    /// To the place of another hat, in front of it or behind it.
    Tween pass(Vec2 to, bool isInFront, float seconds);
    Tween lift() { return moveLocal(this, {0, 0.5f}, 0.2f); }
    Tween sink() { return moveLocal(this, {0, 0}, 0.2f); }
    Tween tilt() { return turnTo(this, -45, 0.2f); }
    Tween straighten() { return turnTo(this, 0, 0.2f); }

private:
    bool hidesFruit() const;
    Routine showFruit();
    Routine showNothing();
};

/// Three guests bring a fruit each. It hides under one of the hats, these change places, and the child finds it.
class SceneManagerCoconutCurumba : public MiniGameManager {
public:
    MANAGER(SceneManagerCoconutCurumba, MiniGameManager, zaz_hat, allHat, zaz_yellow_hat, character_List, zazAnim, hat_Anim,
            item_prefabs, progress_item, hats, hat_Shuffels_name, overlay, hint, magic, confeti_partical, nothing, hi_sound,
            wand_sound, move_sound, fall_sound, effect_sound, thinking_Sound, sad_sound, happy_Sound, expression_sound,
            hat_open_sound, tada_sound, bite_sound, appear_sound, no_sound, right_sound, tik_sound)
    Ref<Object> zaz_hat;  ///< what lies on it moves with Zaz's head
    Ref<Object> allHat, zaz_yellow_hat;
    std::vector<Ref<CoconutCurumbaCharacter>> character_List;
    std::vector<Ref<Animator>> zazAnim;  ///< the two hosts
    Ref<Animator> hat_Anim;
    std::vector<Ref<Object>> item_prefabs;   ///< the fruits, one a turn
    std::vector<Ref<Object>> progress_item;  ///< the same fruits on the board; the tick is their first child
    std::vector<Ref<Hat>> hats;
    int temp_hat_id = 0;   ///< the hat that the fruit jumps under
    Ref<Object> temp_obj;  ///< this turn's fruit
    int item_count = 0;    ///< turns finished
    Ref<Object> character;
    Ref<Animator> char_anim;
    std::vector<std::string> hat_Shuffels_name;  ///< `12 31`: hat 1 passes in front of hat 2, then 3 in front of 1
    Ref<Object> overlay;                         ///< lies behind the fruit while it is eaten
    Ref<Object> magic, confeti_partical;         ///< effects
    Ref<Object> nothing;                         ///< what comes out of an empty hat
    bool hand_show = false;                      ///< the hand has pointed at a hat, which it does once
    bool can_tap_hat = false;                    ///< a hat was tapped, and others have to wait
    Ref<Object> hint;                            ///< the hand that taps
    AudioClip hi_sound, wand_sound, move_sound, fall_sound, effect_sound, thinking_Sound, sad_sound, happy_Sound,
        expression_sound, hat_open_sound, tada_sound, bite_sound, appear_sound, no_sound, right_sound, tik_sound;

    void started() override;
    void After_find_task();
    void Hat_Collider_On() { setTouchable(true); }
    void Hat_Collider_Off() { setTouchable(false); }

private:
    void dealFruits();
    void GameStart() { run(welcome()); }
    Routine welcome();
    Routine Cocomut_move();
    /// The story is longer then; later the child knows it.
    bool isFirstTurn() const { return item_count == 0; }
    Routine shuffleHats();
    Routine swapHats(std::string swaps);
    void Thinking_Anim_play();
    Routine sendToZaz();
    void Exit_Character() { run(celebrate()); }
    Routine celebrate();
    void EndTask();
    void hat_position_set();
    void letHatsFall(const std::string& state);
    void hostsPlay(const std::string& state);
    void setTouchable(bool on);
};

}  // namespace hat_shuffle
