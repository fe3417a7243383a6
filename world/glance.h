#pragma once
#include "engine/game.h"

/// The eyes of a machine: they follow what the child carries.
class Glance : public Component {
public:
    COMPONENT(Glance, Component)
    void started() override { home = object().localPosition(); }
    void frame() override;

private:
    Vec2 home, off;
};
