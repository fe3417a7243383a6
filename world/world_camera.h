#pragma once
#include "core/motion/scroll_cam.h"
#include "engine/sprite.h"
#include "engine/until_closed.h"

/// The view of a free-play world, from corner to corner: pushed by the finger, moved along by what is carried to an edge, in two
/// heights. It opens at the area that was chosen in the menu.
class WorldCamera : public ScrollCam {
public:
    struct Start {
        std::string area;
        Vec2 at;
        RECORD(Start, area, at)
    };
    COMPONENT(WorldCamera, ScrollCam, starts, farSize, nearSize, zoomButton, zoomIn, zoomOut, shade)
    OPERATIONS(WorldCamera, zoom, darken)
    std::vector<Start> starts;  ///< several of one area: one of them; for an unknown area any
    float farSize = 5, nearSize = 3.5f;
    Ref<Object> zoomButton;  ///< shows what a tap on it does
    Picture zoomIn, zoomOut;
    Ref<Sprite> shade;  ///< a dark picture over the whole view, which is hidden while the weather is fine
    bool isNear = false;
    static inline UntilClosed<std::string> chosenArea;  ///< by the menu, for the world that opens next

    void zoom();
    /// For rain, and bright again after it.
    void darken(bool isDark);
    void started() override;

protected:
    Vec2 follow(const Object& carried, Vec2 step) const override;

private:
    Tween zooming;
};
