#pragma once
#include "core/drag/belonging.h"
#include "core/drag/tool.h"
#include "core/paint/paint_surface.h"
#include "core/scene_components/taps.h"

/// It takes the patch of the same picture, which closes it.
class Hole : public Drop {
public:
    COMPONENT(Hole, Drop)
};

class Patch : public Belonging<Hole> {
public:
    COMPONENT(Patch, Belonging<Hole>)
    static inline Event<Ref<Object>> onFixed;

protected:
    bool fits(const Hole& hole) const override;
    void placed(Ref<Hole> hole) override;
    Vec2 reach() const override { return {1.2f, 1.2f}; }
};

/// Nails one place after another, a tap each.
class NailHammer : public Component {
public:
    COMPONENT(NailHammer, Component, nail, hammerSound)
    Ref<Object> nail;  ///< template
    AudioClip hammerSound;
    Event<> onDone;

    void begin(std::vector<Ref<Object>> all);
    void pressed() override {
        if (!isStriking) run(strike());
    }

private:
    Routine strike();
    std::vector<Ref<Object>> places;
    size_t driven = 0;  ///< nails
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
