#pragma once
#include <optional>

#include "engine/event.h"
#include "engine/object.h"

/// Beside a `Button` that gives something out of a tray: the finger can also pull it out. Where it lets go beside the tray, the
/// button does what it does after a tap.
class PullOut : public Component {
public:
    COMPONENT(PullOut, Component, look, onPull)
    Action onPull;                            ///< for a tool, which is to work at once: puts it into the finger's hand
    Ref<Object> look;                         ///< what the finger carries; without it the button's last child
    static inline std::optional<Vec2> place;  ///< while the button acts: where that was let go; none after a tap
    void dragged() override;
    void released() override;
    void disabled() override;

private:
    Ref<Object> carried;
};
