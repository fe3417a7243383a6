#pragma once
#include "core/paint/paint_surface.h"
#include "core/scene_state/saveable.h"
#include "engine/particles.h"

/// Beside a `Movable`: held by the finger, it sprays its colour on each `SprayedSurface` below its nozzle.
class SprayCan : public Component {
public:
    COMPONENT(SprayCan, Component, canColour, rainbow, nozzle, spray, spraySound)
    Colour canColour;
    std::vector<Colour> rainbow;  ///< a rainbow can goes through these instead
    Ref<Object> nozzle;
    Ref<Particles> spray;
    AudioClip spraySound = "spray-hiss";

    bool isSpraying() const { return since >= 0; }
    /// What comes out just now.
    Colour paint() const;

    void pressed() override;
    void dragged() override;
    void released() override { stop(); }
    void disabled() override { stop(); }

private:
    void stop();
    double since = -1;
};

/// A picture that only spray cans paint on; it rests while none is held over it. What lies in front keeps the paint off, but for
/// things to carry and the car that it is a part of. It is still there at the next visit.
class SprayedSurface : public PaintSurface, public Saveable {
public:
    COMPONENT(SprayedSurface, PaintSurface, onBegan, onEnded)
    Action onBegan, onEnded;  ///< it feels the paint, and no more
    void frame() override;

    std::string stateName() const override { return "SprayedSurface"; }
    Json captureState() const override;
    void restoreState(const Json& state) override;

protected:
    Colour penColour() const override { return can->paint(); }
    Vec2 brushAt(const Finger&) const override { return can->nozzle->position(); }

private:
    bool isReached(Vec2 place) const;
    Ref<SprayCan> can;
};
