#pragma once
#include "core/paint/paint_surface.h"
#include "engine/particles.h"

/// Beside a `Movable`: held by the finger, it sprays its colour on each `SprayedSurface` below its nozzle.
class SprayCan : public Component {
public:
    COMPONENT(SprayCan, Component, canColour, rainbow, nozzle, spray)
    Colour canColour;
    std::vector<Colour> rainbow;  ///< a rainbow can draws one of these at each press
    Ref<Object> nozzle;
    Ref<Particles> spray;

    bool isSpraying() const { return sprays; }
    /// What comes out just now.
    Colour paint() const { return spray->colour; }

    void pressed() override;
    void released() override { stop(); }
    bool isToBeHeld() const override { return true; }
    void disabled() override { stop(); }

private:
    void stop();
    bool sprays = false;
};

/// A picture that only spray cans paint on; it rests while none is held over it. What lies in front keeps the paint off, but for
/// things to carry and the car that it is a part of.
class SprayedSurface : public PaintSurface {
public:
    COMPONENT(SprayedSurface, PaintSurface, onBegan, onEnded)
    Action onBegan, onEnded;  ///< it feels the paint, and no more
    void frame() override;

protected:
    bool paints(const Finger& finger) override;
    Colour penColour() const override { return can->paint(); }
    Vec2 brushAt(const Finger&) const override { return can->nozzle->position(); }

private:
    /// In that finger, and sprays here.
    Ref<SprayCan> canOf(const Finger& finger) const;
    bool isReached(Vec2 place) const;
    Ref<SprayCan> can;  ///< of the finger that paints just now
    bool isSprayed = false;
};
