#pragma once
#include "engine/animator.h"
#include "world/props.h"
#include "world/spot.h"

/// What comes of a thing: one of its own list, else of the others. Without any it stays as it is.
Ref<Movable> convert(Movable& thing, Conversion change, const std::vector<Ref<Object>>& others = {});

/// A spot that works on what it is given, at once or behind its shut door. Its animator, or one above it, plays `work` if it
/// knows it.
class Machine : public Spot {
public:
    enum class Begins { atOnce, whenShut };
    COMPONENT(Machine, Spot, change, gives, seconds, throwsOut, sound, begins, door)
    Conversion change = Conversion::hot;  ///< which of the thing's own lists
    std::vector<Ref<Object>> gives;       ///< one of these comes of food that has no such list
    float seconds = 3;
    bool throwsOut = true;
    AudioClip sound;
    Begins begins = Begins::atOnce;  ///< `whenShut`: as soon as its door is shut on something
    Ref<Shutter> door;               ///< stays shut as long as it works, and opens for what it throws out

    bool isWorking() const { return isAtWork; }
    /// With `whenShut`, a tap on what it holds shuts the door on that.
    bool tapped(Movable&) override;
    std::string mistakeInScene() const override;

protected:
    void came(Movable& thing) override;
    void left(Movable& thing) override;
    void refused(Movable& thing) override;
    void opened() override;
    bool isBusy() const override { return isAtWork; }
    /// Nothing more than what it took; changed, if something comes of it.
    virtual void done(Ref<Movable>) {}

private:
    void begin();
    Routine job();
    void setAtWork(bool works);
    Ref<Animator> animator() const;
    RoutineHandle working;
    bool isAtWork = false;
    Ref<Movable> made;  ///< what it is done with; put back, it stays as it is
};
