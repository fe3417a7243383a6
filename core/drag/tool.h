#pragma once
#include "core/drag/drag.h"

/// Something that the child works with: a sponge, a shower, a spoon. It works where the finger is, as long as it is held, and
/// goes back to its place without a word when it is let go.
class Tool : public Drag {
public:
    COMPONENT(Tool, Drag)
    Tool() { willAddOffset = false; }
    void dragged() override;
    void released() override;

protected:
    /// In each frame in which it is held.
    virtual void work() = 0;
    /// It was let go, or taken away.
    virtual void rest() = 0;
};
