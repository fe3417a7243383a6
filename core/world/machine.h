#pragma once
#include "core/world/spot.h"

/// What comes of a thing: one of its own list, else of the others. Without any it stays as it is.
Ref<Movable> convert(Movable& thing, Conversion change, const std::vector<Ref<Object>>& others = {});

/// A spot that works on what it is given. Its animator, if it has one, plays `work`.
class Machine : public Spot {
public:
    COMPONENT(Machine, Spot, change, gives, seconds, throwsOut, sound)
    Conversion change = Conversion::hot;  ///< which of the thing's own lists
    std::vector<Ref<Object>> gives;       ///< one of these comes of what has no such list
    float seconds = 3;
    bool throwsOut = true;
    AudioClip sound;

    bool isWorking() const { return isAtWork; }
    std::string mistakeInScene() const override;

protected:
    void came(Movable& thing) override;
    void left(Movable& thing) override;
    bool isBusy() const override { return isAtWork; }
    /// Nothing more than what it took; changed, if something comes of it.
    virtual void done(Ref<Movable>) {}

private:
    Routine work();
    void setAtWork(bool works);
    RoutineHandle job;
    bool isAtWork = false;
    Ref<Movable> made;  ///< what it is done with; put back, it stays as it is
};
