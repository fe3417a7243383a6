#pragma once
#include "engine/event.h"
#include "engine/interface/tappable.h"
#include "engine/sprite.h"

/// A button. A `button`, `card` or `key` sinks under the finger with all that lies on it, and is flat while it is switched off;
/// any other picture shrinks a little.
class Button : public Tappable {
public:
    COMPONENT(Button, Tappable, onTap)
    Action onTap;
    /// For those who answer to all buttons.
    static inline Event<> onAnyTap;

    void created() override;
    void enabled() override;
    void disabled() override;
    void pressed() override { setDown(true); }
    void dragged() override { setDown(isUnderFinger(object())); }
    void released() override;

protected:
    void tapped() override {
        onAnyTap();
        onTap();
    }

private:
    void setDown(bool isDown);
    void showAs(std::string_view state);
    Picture picture;  ///< at rest
    bool isDown = false;
};
