#pragma once
#include "core/drag/drag.h"
#include "core/drag/onlooker.h"
#include "core/game_frame/mini_game_manager.h"
#include "engine/animator.h"
#include "engine/sprite.h"

namespace shape_clock {

/// A grey hollow in the clock. It takes the colours of the one shape that belongs there.
class ShapeMatchClockDropItem : public Drop {
public:
    COMPONENT(ShapeMatchClockDropItem, Drop, sprite)
    Ref<Sprite> spriteRenderer;
    Colour defaultColor;
    Picture sprite;  ///< the finished picture; the shape that shows the same one fits

    void started() override;
    void fill(Ref<Drag> shape);
};

/// A coloured shape that the child puts into its hollow.
class ShapeMatchClockDragItem : public Drag {
public:
    COMPONENT(ShapeMatchClockDragItem, Drag)
    void released() override;
    void OnCompleteDrag();
};

/// Face or bell of the clock: it answers in its sleep.
class ClockTap : public SceneTap {
public:
    COMPONENT(ClockTap, SceneTap, state, sound)
    std::string state;
    AudioClip sound;

protected:
    void answer() override;
};

/// A friend in bed, who watches with open eyes once the clock has rung.
class Sleeper : public Onlooker {
public:
    COMPONENT(Sleeper, Onlooker, awakeLaugh)
    AudioClip awakeLaugh;

    void wakeUp();
    /// Out of bed, to dance there.
    void getUp(Ref<Object> place);
};

/// The sleeping clock: three rounds of four shapes wake it up.
class SceneManagerShapeMAtchClock : public MiniGameManager {
public:
    MANAGER(SceneManagerShapeMAtchClock, MiniGameManager, allDropItemsSet_1, allDropItemsSet_2, allDropItemsSet_3,
            allDragItemsSet_1, allDragItemsSet_2, allDragItemsSet_3, animator, hours, tray, sleepers, floor,
            gameElementCountPerRound, balloonPopSound, tickTockSound, santaHOHOSound, sleepSnoringSound)
    std::vector<Ref<ShapeMatchClockDropItem>> allDropItemsSet_1, allDropItemsSet_2, allDropItemsSet_3;
    std::vector<Ref<ShapeMatchClockDragItem>> allDragItemsSet_1, allDragItemsSet_2, allDragItemsSet_3;
    Ref<Animator> animator;
    std::vector<Ref<Object>> hours;      ///< from night to day; each round ends one of them
    Ref<Object> tray;                    ///< there as long as shapes lie on it
    std::vector<Ref<Sleeper>> sleepers;  ///< one wakes up after each round
    std::vector<Ref<Object>> floor;      ///< their places at the end, as large as they are there
    int gameElementCountPerRound = 4;
    bool isSoundOff = false;  ///< the clock is awake
    AudioClip balloonPopSound, tickTockSound, santaHOHOSound, sleepSnoringSound;

    void started() override;
    void DropComplete();
    /// It makes a face and sleeps on.
    void disturb(const std::string& state);

protected:
    HelpingHand::Move nextMove() override;

private:
    using Hollows = std::vector<Ref<ShapeMatchClockDropItem>>;
    using Shapes = std::vector<Ref<ShapeMatchClockDragItem>>;
    Routine story();
    Routine reveal(Hollows hollows, Shapes shapes);
    Routine SoundOnOff();
    Routine PlaySnoringSound();
    void wake();
    Routine dance();
};

}  // namespace shape_clock
