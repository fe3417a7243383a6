#pragma once
#include "engine/interface/button.h"

/// All buttons below it give way for a moment when they are tapped.
class SoftButtons : public Component {
public:
    COMPONENT(SoftButtons, Component)
    void started() override;
};

/// Buttons of which one is chosen: it is larger than the others, and its `Outline` is shown.
class ToggleButtonGroup : public Component {
public:
    COMPONENT(ToggleButtonGroup, Component, buttonGroup)
    OPERATIONS(ToggleButtonGroup, buttonClick)
    std::vector<Ref<Button>> buttonGroup;
    void buttonClick(int buttonId);
};
