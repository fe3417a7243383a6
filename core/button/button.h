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
    enum SoundType { DEFAULT, SPECIFIC };
    COMPONENT(ButtonSound, ButtonTapAnimation, soundType, audioClip)
    SoundType soundType = DEFAULT;
    AudioClip audioClip;

protected:
    void answer() override;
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
