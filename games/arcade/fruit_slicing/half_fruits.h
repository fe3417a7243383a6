#pragma once
#include "core/drag/drag.h"
#include "core/drag/onlooker.h"
#include "core/game_frame/mini_game_manager.h"
#include "core/game_frame/touch_each.h"
#include "core/hint_hand/helping_hand.h"
#include "core/motion/journey.h"
#include "core/motion/rope.h"
#include "engine/animator.h"
#include "engine/figure.h"
#include "games/arcade/slicing.h"

namespace fruit_slicing {

/// The other half of a fruit, in the row.
class OtherHalf : public Component {
public:
    COMPONENT(OtherHalf, Component, half, missing)
    Ref<Sprite> half, missing;
    int fruitSpriteId = -1;  ///< which fruit
};

/// A hook on a rope, with half a fruit. The child pulls it onto the other half.
class HookDrag : public Drag {
public:
    COMPONENT(HookDrag, Drag, half, box)
    Ref<Rope> rope;  ///< that it hangs on
    Ref<Sprite> half;
    Ref<Object> box;  ///< where rope and hook are put away
    int thisFruitSpriteId = -1;

    void created() override;
    void pressed() override;
    void released() override;
    void frame() override;
    /// Up and away: its half has been matched.
    void putAway();

private:
    Ref<OtherHalf> otherHalf();
};

/// Halves that hang on hooks go to their other halves; a black hole makes them whole. Then the child chooses which of them the
/// squeezer turns into the next layer of a giant drink.
class SceneManagerMatchTheHalfFruits : public MiniGameManager {
public:
    MANAGER(SceneManagerMatchTheHalfFruits, MiniGameManager, journey, hooks, fruitPart2Containers, fruitContainers, animationPos,
            vacuum, squeezer, pourPos, juice, levelParent, jar, layers, slots, character, audience, blackHole, drinker, glass,
            holeSound, wrongSound, bowlSound, wholeSound, matchSound, pipeSound, stepSound, takeSound)
    Ref<Journey> journey;  ///< from hall to hall
    std::vector<Ref<HookDrag>> hooks;
    std::vector<Ref<OtherHalf>> fruitPart2Containers;
    std::vector<Ref<Sprite>> fruitContainers;  ///< the whole fruits
    Ref<Object> animationPos;                  ///< the black hole's place
    Ref<Animator> vacuum, squeezer;
    Ref<Object> pourPos, juice;  ///< the squeezer's spout, and what squirts out of it
    Ref<Object> levelParent, jar;
    std::vector<Ref<Sprite>> layers;  ///< of the drink in the jar, the lowest first
    std::vector<Ref<Object>> slots;   ///< where the whole fruits wait beside the squeezer
    Ref<Figure> character;
    Ref<Onlooker> audience;
    Ref<Object> blackHole;
    Ref<Figure> drinker;  ///< gets the juice of each fruit that is whole again, and takes after it
    Ref<Object> glass;
    AudioClip holeSound, wrongSound, bowlSound, wholeSound, matchSound, pipeSound, stepSound, takeSound;
    bool isLocked = true;  ///< until the child gets here, and while two halves become one
    int counter = 0;       ///< whole fruits so far

    void started() override;
    /// First those that the child has sliced.
    void deal(std::vector<int> sliced);
    /// The level has come to the hooks.
    void setHandTutorial() { isLocked = false; }
    void match(Ref<HookDrag> hook, Ref<OtherHalf> other);

private:
    void mixPlaces();
    void showFirstPair();
    Routine bringTheRest();
    HelpingHand::Move nextMove() override;
    Routine doFruitCreateAnimation(Ref<HookDrag> hook, Ref<OtherHalf> other);
    Routine fruitAppearAnimation(int id);
    Routine pour(int id);
    Routine gotoNextLevel();
    Routine squeeze(int id);
    Routine waitForTouch(Ref<Object> thing);
    Routine characterAAppear();
    Routine layOut();
    Routine sip(int id, Ref<Sprite> layer);
    std::vector<int> squeezed;     ///< fruits in the jar, in the child's order
    size_t full = 0;               ///< layers of the jar
    std::vector<FruitKind> kinds;  ///< as many as there are hooks
    std::vector<int> kindNumbers;  ///< in the list of all fruits
};

}  // namespace fruit_slicing
