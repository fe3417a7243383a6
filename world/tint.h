#pragma once
#include "core/scene_state/saveable.h"
#include "engine/game.h"

/// The colour of a fruit, and of all that is made of it: juice, ice cream and paint are drawn in white, and show it on `parts`.
class Tint : public Component, public Saveable {
public:
    COMPONENT(Tint, Component, colour, parts)
    Colour colour;
    std::vector<Ref<Object>> parts;
    void take(const Colour& from);
    void created() override { take(colour); }

    std::string stateName() const override { return "Tint"; }
    Json captureState() const override;
    void restoreState(const Json& state) override;
};
