#pragma once
#include "core/scene_components/taps.h"
#include "engine/particles.h"
#include "world/spot.h"

/// What is busy has felt the tap all the same.
void showBusy(Component& busy);

/// Something that answers a tap: it plays a movement and a sound, `anew` also while it still plays. What moves along a rail
/// answers no push.
class TapProp : public SceneTap {
public:
    enum class Way { each, anew, toggle };
    COMPONENT(TapProp, SceneTap, does, sound, way, onTap)
    std::string does = "tap";  ///< a state of its animator; a toggle goes back to rest at the next tap
    AudioClip sound = "boing-small";
    Way way = Way::each;
    Action onTap;
    bool isActive = false;  ///< a toggle that is on

    void created() override;
    std::string mistakeInScene() const override;

protected:
    void answer() override;
};

/// A tap turns the water on and off.
class Shower : public TapProp {
public:
    COMPONENT(Shower, TapProp)
    Shower();

protected:
    void answer() override;
};

/// Works as long as the finger holds it and nothing stands on it: mixers, kettles, hoses. It can be something to carry.
class HoldProp : public Component {
public:
    COMPONENT(HoldProp, Component, does, sound, drops)
    std::string does = "work";  ///< a state of its animator, as long as that; with none it needs no animator
    AudioClip sound;
    Ref<Particles> drops;  ///< come out of it meanwhile
    bool isWorking() const { return works; }
    void pressed() override;
    void released() override { stop(); }
    bool isToBeHeld() const override { return true; }
    void disabled() override { stop(); }
    std::string mistakeInScene() const override;

private:
    void stop();
    bool works = false;
};

/// Its hands show the time of the day. A tap makes it bounce.
class Clock : public SceneTap {
public:
    COMPONENT(Clock, SceneTap, hours, minutes, seconds, tap)
    Ref<Object> hours, minutes, seconds;  ///< they point up at twelve; it may have no third one
    AudioClip tap = "tick-tock";
    void started() override;

protected:
    void answer() override;

private:
    void showTime();
};

/// A tap shows the next of its pictures, and the wind takes the old one away.
class Poster : public SceneTap {
public:
    COMPONENT(Poster, SceneTap, pictures)
    std::vector<Picture> pictures;
    void started() override;

protected:
    void answer() override;

private:
    size_t index = 0;
};

/// Doors, windows, lids and curtains: a tap opens or shuts them, with the spots behind.
class Shutter : public SceneTap {
public:
    struct Leaf {
        Ref<Object> part;
        Vec2 moves, scale{1, 1};  ///< from where it is when it is shut
        float turns = 0;
        RECORD(Leaf, part, moves, scale, turns)
    };
    COMPONENT(Shutter, SceneTap, leaves, look, opens, seconds, isOpen, sound, onTurned)
    OPERATIONS(Shutter, toggle, setOpen)
    std::vector<Leaf> leaves;
    Picture look;                  ///< instead of the first leaf's own: each house has its colour
    std::vector<Ref<Spot>> opens;  ///< take things only while it is open
    float seconds = 0.45f;
    bool isOpen = false;
    AudioClip sound = "door";
    Action onTurned;

    void toggle() { setOpen(!isOpen); }
    /// Shuts it, and until it is let go again a tap only rattles at it.
    void keepShut(bool keeps);
    void rattle();
    void setOpen(bool open);
    void created() override;
    void started() override;

protected:
    void answer() override;

private:
    bool isKept = false;
    void move(float overSeconds);
    struct Shut {
        Vec2 place, scale;
        float turn;
    };
    std::vector<Shut> shut;
};
