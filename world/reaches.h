#pragma once
#include "world/spot.h"

/// Works on what is near its nozzle, and on what it is held over: extinguishers, feathers, a mower on its rail. What can be
/// carried works as long as it is in the finger, all else as long as the finger holds it; what moves by itself calls `reach` in
/// its `frame`.
class Reaches : public Component {
public:
    COMPONENT(Reaches, Component, nozzle, length)
    Ref<Object> nozzle;
    float length = 2;
    void dragged() override;
    void released() override { rest(); }
    void disabled() override { rest(); }

    /// Works on all that is near now.
    void reach();
    /// Nothing is near any more.
    void rest();

protected:
    /// In each frame, for each thing, person and place with a collider that it reaches.
    virtual void touches(Object& thing) = 0;
    /// It reaches this one no longer.
    virtual void leaves(Object&) {}

private:
    std::vector<Ref<Object>> reached;
};
