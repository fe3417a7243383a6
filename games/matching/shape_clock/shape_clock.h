#pragma once
#include "core/drag/drag.h"
#include "core/drag/onlooker.h"
#include "core/game_frame/mini_game_manager.h"
#include "engine/animator.h"
#include "engine/sprite.h"

namespace shape_clock {

/// A grey hollow in the clock. It takes the colours of the one shape that belongs there.
class Hollow : public Drop {
public:
    COMPONENT(Hollow, Drop, sprite)
    Ref<Sprite> spriteRenderer;
    Colour defaultColour;
    Picture sprite;  ///< the finished picture; the shape that shows the same one fits

    void started() override;
    void fill(Ref<Drag> shape);
};

/// A coloured shape that the child puts into its hollow.
class Shape : public Drag {
public:
    COMPONENT(Shape, Drag)
    void released() override;
    void onCompleteDrag();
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

/// Sleeps beside the clock until a shape has found its place, and watches with open eyes from then on.
class Sleeper : public Onlooker {
public:
    COMPONENT(Sleeper, Onlooker, wakes, awakeRight, awakeWrong, awakeTouched, awakeLaugh)
    std::string wakes = "happy", awakeRight = "happy", awakeWrong = "no", awakeTouched = "tap";
    AudioClip awakeLaugh;

    void wakeUp();
    /// From the edge of the view to the clock, as large as that.
    void joinIn(Vec2 place, float size);
};

/// The long hand of the clock. It follows the finger round the dial, and tells each hour that it comes to.
class LongHand : public Component {
public:
    COMPONENT(LongHand, Component, pointer, knob)
    Ref<Object> pointer;  ///< what turns
    Ref<Object> knob;     ///< its end, which the hint hand takes hold of

    void pressed() override { follow(); }
    void dragged() override { follow(); }
    void frame() override;

private:
    void follow();
    float wanted = 0;
};

/// The clock sleeps. Each shape wakes somebody beside it, and the fourth the clock itself, which rings and walks on in its sleep
/// to another place. In the end the child turns its hand through all hours, and the night into day.
class SceneManagerShapeMatchClock : public MiniGameManager {
public:
    MANAGER(SceneManagerShapeMatchClock, MiniGameManager, allDropItemsSet1, allDropItemsSet2, allDropItemsSet3, allDragItemsSet1,
            allDragItemsSet2, allDragItemsSet3, animator, world, tray, cuckoo, sleepers, longHand, sun, chimes,
            gameElementCountPerRound, balloonPopSound, tickTockSound, santaHoHoSound, sleepSnoringSound, cuckooSound)
    std::vector<Ref<Hollow>> allDropItemsSet1, allDropItemsSet2, allDropItemsSet3;
    std::vector<Ref<Shape>> allDragItemsSet1, allDragItemsSet2, allDragItemsSet3;
    Ref<Animator> animator;
    Ref<Object> world;                   ///< passes by while the clock walks
    Ref<Object> cuckoo;                  ///< hides behind the dial, and comes out once for each round that is done
    Ref<Object> tray;                    ///< there as long as shapes lie on it
    std::vector<Ref<Sleeper>> sleepers;  ///< three at each place
    Ref<LongHand> longHand;
    Ref<Object> sun;                ///< rises with the hours
    std::vector<AudioClip> chimes;  ///< one for each hour, from low to high
    int gameElementCountPerRound = 4;
    bool isSoundOff = false;  ///< the clock is awake
    AudioClip balloonPopSound, tickTockSound, santaHoHoSound, sleepSnoringSound, cuckooSound;

    void started() override;
    void dropComplete();
    /// It makes a face and sleeps on.
    void disturb(const std::string& state);
    /// The long hand has come to an hour, from 0 to 11.
    void strike(int hour);
    std::string mistakeInScene() const override;

protected:
    HelpingHand::Move nextMove() override;

private:
    using Hollows = std::vector<Ref<Hollow>>;
    using Shapes = std::vector<Ref<Shape>>;
    Routine story();
    Routine revealHollows(Hollows hollows);
    Routine revealShapes(Shapes shapes);
    Routine goOn();
    Routine walkOn();
    Routine snore();
    RoutineHandle snoring;
    void wake();
    Routine callCuckoo();
    void letTurn();
    Routine celebrate();
    Ref<Hollow> hollowAt(int hour) const;
    std::vector<int> struck;  ///< the hours that the child has turned to
};

}  // namespace shape_clock
