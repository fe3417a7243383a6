#pragma once
#include "core/paint/paint_surface.h"

/// Dust on something. It gives way where a tool is rubbed over it, and tells when enough of it is gone. Put it beside the dust's
/// sprite and a collider.
class DustArea : public PaintSurface {
public:
    COMPONENT(DustArea, PaintSurface, enough)
    float enough = 0.6f;  ///< the share of its own dust
    Event<> onClean;      ///< once, as soon as it is

    /// Other dust, or the same once more.
    void lie(const Texture& dust);
    /// A tool that is held over it; without one it rests.
    void rubWith(Ref<Object> tool) { duster = tool; }
    bool isClean() const { return all > 0 && static_cast<float>(cleared) >= enough * static_cast<float>(all); }

    void created() override;
    void frame() override;

protected:
    Vec2 brushAt(const Finger& finger) const override;
    bool isBrush(Object& held) const override { return duster == &held; }

private:
    void settle();
    Ref<Object> duster;
    int all = 0;  ///< dusty pixels
    bool wasTold = false;
};
