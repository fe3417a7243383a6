#pragma once
#include "engine/audio.h"
#include "engine/interface/button.h"

/// Shakes its button at every tap.
class ButtonTapAnimation : public Component {
public:
    COMPONENT(ButtonTapAnimation, Component)
    void started() override;

protected:
    virtual void answer();
};

/// The same with a sound: the usual click, or one of its own.
class ButtonSound : public ButtonTapAnimation {
public:
    enum SoundType { usual, specific };
    COMPONENT(ButtonSound, ButtonTapAnimation, soundType, audioClip)
    SoundType soundType = usual;
    AudioClip audioClip;

protected:
    void answer() override;
};

/// All buttons below it give way for a moment when they are tapped.
class SoftButtons : public Component {
public:
    COMPONENT(SoftButtons, Component)
    void started() override;
};

/// On a panel that comes up under busy fingers: its buttons follow a second later, so that nobody chooses by accident.
class LateButtons : public Component {
public:
    COMPONENT(LateButtons, Component)
    void enabled() override { run(bring()); }
    void disabled() override;

private:
    Routine bring();
    std::vector<Ref<Button>> waiting;
};

/// Buttons of which one is chosen: it is larger than the others, and its `Outline` is shown.
class ToggleButtonGroup : public Component {
public:
    COMPONENT(ToggleButtonGroup, Component, buttonGroup)
    OPERATIONS(ToggleButtonGroup, buttonClick)
    std::vector<Ref<Button>> buttonGroup;
    void buttonClick(int buttonId);
};
