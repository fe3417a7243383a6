#pragma once
#include "core/drag/belonging.h"
#include "core/drag/onlooker.h"
#include "core/game_frame/mini_game_manager.h"
#include "engine/animator.h"
#include "engine/sprite.h"

namespace shape_clock {

/// A grey hollow in the clock. It takes the colours of the one shape that belongs there.
class Hollow : public Drop {
public:
    COMPONENT(Hollow, Drop, whole)
    Ref<Sprite> ownSprite;
    Colour defaultColour;
    Picture whole;  ///< once it is filled; the shape that shows the same one fits

    void started() override;
    void fill(Ref<Drag> shape);
};

/// A coloured shape that the child puts into its hollow.
class Shape : public Belonging<Hollow> {
public:
    COMPONENT(Shape, Belonging<Hollow>)

protected:
    bool fits(const Hollow& hollow) const override { return hollow.whole == get<Sprite>()->picture; }
    void placed(Ref<Hollow> hollow) override;
};

/// The board for the shapes. It keeps its own size, however large the clock is that it belongs to.
class SidePanel : public Component {
public:
    COMPONENT(SidePanel, Component)
    void started() override;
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
class ShapeClockGame : public MiniGameManager {
public:
    MANAGER(ShapeClockGame, MiniGameManager, hollows1, hollows2, hollows3, shapes1, shapes2, shapes3, animator, hours, tray,
            sleepers, floor, shapesPerRound, popSound, tickTockSound, laughSound, snoringSound)
    std::vector<Ref<Hollow>> hollows1, hollows2, hollows3;
    std::vector<Ref<Shape>> shapes1, shapes2, shapes3;
    Ref<Animator> animator;
    std::vector<Ref<Object>> hours;      ///< from night to day; each round ends one of them
    Ref<Object> tray;                    ///< there as long as shapes lie on it
    std::vector<Ref<Sleeper>> sleepers;  ///< one wakes up after each round
    std::vector<Ref<Object>> floor;      ///< their places at the end, as large as they are there
    int shapesPerRound = 4;
    bool isAwake = false;  ///< the clock is awake
    AudioClip popSound, tickTockSound, laughSound, snoringSound;

    void started() override;
    void dropComplete();
    /// It makes a face and sleeps on.
    void disturb(const std::string& state);

private:
    using Hollows = std::vector<Ref<Hollow>>;
    using Shapes = std::vector<Ref<Shape>>;
    Routine story();
    Routine reveal(Hollows hollows, Shapes shapes);
    Routine stayAwake();
    Routine snore();
    RoutineHandle snoring;
    void wake();
    Routine dance();
};

}  // namespace shape_clock
