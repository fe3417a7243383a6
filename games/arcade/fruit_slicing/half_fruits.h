#pragma once
#include "core/drag/drag.h"
#include "core/drag/onlooker.h"
#include "core/game_frame/mini_game_manager.h"
#include "core/hint_hand/helping_hand.h"
#include "core/motion/rope.h"
#include "engine/animator.h"
#include "games/arcade/slicing.h"

namespace fruit_slicing {

/// The other half of a fruit, in the row.
class OtherHalf : public Component {
public:
    COMPONENT(OtherHalf, Component, half)
    void showOnBelt(const Picture& picture);
    Ref<Sprite> half;
    int kind = -1;  ///< which fruit
};

/// A hook on a rope, with half a fruit. The child pulls it onto the other half.
class Hook : public Drag {
public:
    COMPONENT(Hook, Drag, half, box)
    Ref<Rope> rope;  ///< that it hangs on
    Ref<Sprite> half;
    Ref<Object> box;  ///< where rope and hook are put away
    int kind = -1;

    void created() override;
    void pressed() override;
    void dragged() override;
    void released() override;
    /// Up and away: its half has been matched.
    void putAway();

private:
    Ref<OtherHalf> otherHalf();
};

/// Halves that hang on hooks go to their other halves; a black hole makes them whole. Then the squeezer fills a bowl with them.
class HalfFruitsGame : public MiniGameManager {
public:
    MANAGER(HalfFruitsGame, MiniGameManager, hooks, otherHalves, wholeFruits, middle, vacuum, squeezer, pourPlace, juice, drink,
            level, bowl, bowlFront, bowlBack, bowlFronts, bowlBacks, slots, porter, audience, blackHole, holeSound, wrongSound,
            bowlSound, wholeSound, matchSound, pipeSound, stepSound, takeSound)
    std::vector<Ref<Hook>> hooks;
    std::vector<Ref<OtherHalf>> otherHalves;
    std::vector<Ref<Sprite>> wholeFruits;
    Ref<Object> middle;  ///< the black hole's place
    Ref<Animator> vacuum, squeezer;
    Ref<Object> pourPlace, juice;  ///< the squeezer's spout, and what squirts out of it
    Ref<Sprite> drink;             ///< in the bowl
    Ref<Object> level, bowl;
    Ref<Sprite> bowlFront, bowlBack;
    std::vector<Picture> bowlFronts, bowlBacks;
    std::vector<Ref<Object>> slots;  ///< where fruit swims in the bowl
    Ref<Figure> porter;              ///< carries the bowl off
    Ref<Onlooker> audience;
    Ref<Object> blackHole;
    AudioClip holeSound, wrongSound, bowlSound, wholeSound, matchSound, pipeSound, stepSound, takeSound;
    bool isLocked = true;  ///< until the child gets here, and while two halves become one
    int wholeCount = 0;    ///< whole fruits so far

    void started() override;
    /// The level has come to the hooks.
    void begin();
    void match(Ref<Hook> hook, Ref<OtherHalf> other);

private:
    void deal();
    void chooseBowl();
    HelpingHand::Move nextMove() override;
    Routine makeWhole(Ref<Hook> hook, Ref<OtherHalf> other);
    Tween moveBeside(Ref<Sprite> half, float side);
    Routine showWhole(int id);
    Routine goToSqueezer();
    Routine squeeze(int id);
    Routine carryOff();
    Routine leave();
    std::vector<FruitKind> kinds;  ///< as many as there are hooks
};

}  // namespace fruit_slicing
