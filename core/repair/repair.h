#pragma once
#include "core/drag/tool.h"
#include "core/paint/paint_surface.h"
#include "core/scene_components/taps.h"

/// A hole that one patch of the same picture closes.
class Hole : public Drop {
public:
    COMPONENT(Hole, Drop)
};

/// Of all holes that it touches it takes the one that fits.
class Patch : public Drag {
public:
    COMPONENT(Patch, Drag)
    static inline Event<Ref<Object>> onFixed;
    void released() override;
};

/// Nails one place after another, a tap each.
class NailHammer : public Component {
public:
    COMPONENT(NailHammer, Component, nail, hammerSound)
    Ref<Object> nail;  ///< template
    AudioClip hammerSound;
    Event<> onDone;
    std::vector<Ref<Object>> places;
    int counter = 0;  ///< nails driven

    void begin(std::vector<Ref<Object>> patches);
    void pressed() override {
        if (!isStriking) run(strike());
    }

private:
    Routine strike();
    bool isStriking = false;
};

/// Paints as long as it is held, where its tip is.
class RepairBrush : public Tool {
public:
    COMPONENT(RepairBrush, Tool, surface)
    Ref<PaintSurface> surface;
    Colour colour;
    Event<> onTaken;  ///< it has a new colour
    Event<> onRest;   ///< it was let go

    void take(Colour colour);
    void pressed() override;

protected:
    void work() override {}
    void rest() override;
};

/// What the brush paints. It counts in `covered`.
class BrushedSurface : public PaintSurface {
public:
    COMPONENT(BrushedSurface, PaintSurface, brush)
    Ref<RepairBrush> brush;

protected:
    Colour penColour() const override { return brush->colour; }
    Vec2 brushAt(const Finger&) const override { return brush->position(); }
};

/// Dips the brush into its colour.
class ColourTab : public Offered {
public:
    COMPONENT(ColourTab, Offered, colour, brush, tick)
    Colour colour;
    Ref<RepairBrush> brush;
    Ref<Object> tick;

protected:
    void tapped() override;
};
