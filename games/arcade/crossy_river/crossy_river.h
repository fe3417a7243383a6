#pragma once
#include "engine/text.h"
#include "games/arcade/stone_run.h"

namespace crossy_river {

using ObstacleMovement = DriftingStone;
using Collectable = StoneFind;

/// A layer of water as wide as the view, whose waves go on for ever: it flows by itself, and past a view that moves on.
class ParallaxCrossyRiver : public Component {
public:
    COMPONENT(ParallaxCrossyRiver, Component, speed, wave)
    float speed = 0.4f;  ///< to the left, in units a second
    float wave = 2;      ///< the length after which its picture repeats itself
    void lateFrame() override;

private:
    float flown = 0;
};

/// Dara crosses a river on the backs of turtles and hippos and on lilies, to bring Dovar a gift.
class SceneManagerCrossyRiver : public StoneRun {
public:
    MANAGER(SceneManagerCrossyRiver, StoneRun, bunny_Anim, banana_Prefab, giftbox, giftLid, giftInside, banana_PopUp,
            banana_count_text, skies, neighbours, dara_sound, stop_sound, no_Sound, blast_sound, dovar_sound, box_shake_sound,
            surprice_sound, pop_up_sound, num_sound)
    OPERATIONS(SceneManagerCrossyRiver, On_Replay_btn_Click)
    Ref<Animator> bunny_Anim;
    Ref<Object> banana_Prefab;
    Ref<Object> giftbox, giftLid, giftInside;
    Ref<Object> banana_PopUp;
    Ref<Text> banana_count_text;
    int banana_Count = 0;
    std::vector<Ref<Sprite>> skies;       ///< one for each stretch of the way, the later ones in front
    std::vector<Ref<Object>> neighbours;  ///< who lives beside the stones, one after another
    AudioClip dara_sound, stop_sound, no_Sound, blast_sound, dovar_sound, box_shake_sound, surprice_sound, pop_up_sound,
        num_sound;

    void started() override;
    void frame() override;
    void collected(StoneFind::Type what) override;
    void On_Replay_btn_Click() { replay(); }

protected:
    int kindOf(int index) override;
    void furnish(DriftingStone& stone, int kind) override;
    Routine loseHeart(Ref<Object> heart) override;
    Routine arrive() override;
    void showHeart(Ref<Object> heart) override;
};

}  // namespace crossy_river
