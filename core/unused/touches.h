#pragma once
#include <optional>

#include "core/game_manager/input_lock.h"
#include "core/scene_components/taps.h"

/// Flashes in a colour drawn from its list; the first one is that of its rest.
class TouchColourChange : public SceneTap {
public:
    COMPONENT(TouchColourChange, SceneTap, sound, colours)
    Ref<AudioSource> sound;
    std::vector<Colour> colours{{1, 1, 1}, {0, 0, 1}, {0, 1, 0}, {0, 1, 1}, {1, 0, 1}, {1, 0, 0}, {1, 0.92156863f, 0.015686275f}};

protected:
    void answer() override;
};

/// Lights up while the finger is on any part of its group: on things under a parent of the same name.
class TouchFeedback : public Component {
public:
    COMPONENT(TouchFeedback, Component)
    void started() override { light(0); }
    void frame() override;
    void disabled() override { light(0); }

private:
    bool isGroupUnderPointer() const;
    void light(float alpha);
};

/// Keeps the buttons locked, but for a moment after each call.
class UnlocksButtons : public Component {
public:
    COMPONENT(UnlocksButtons, Component)
    OPERATIONS(UnlocksButtons, unlockButtons)
    void unlockButtons();

private:
    std::optional<InputLock::Hold> still;
};

/// A bee that flies off when its place is pressed, and is back at once.
class BeeTap : public Component {
public:
    COMPONENT(BeeTap, Component, bee, beePlace, clip1, clip2)
    Ref<Object> bee, beePlace;
    AudioClip clip1, clip2;  ///< the tap, and the flight

    void started() override;
    void pressed() override;
    void disabled() override;

private:
    void comeBack();
    Vec2 beeDefaultPlace;
};

/// Leaves its rest for the movement that its animator has for taps.
class TouchMovement : public SceneTap {
public:
    COMPONENT(TouchMovement, SceneTap, sound)
    OPERATIONS(TouchMovement, onAnimationComplete)
    Ref<AudioSource> sound;
    /// Called at the movement's end.
    void onAnimationComplete() { get<Animator>()->raise("idle"); }

protected:
    void answer() override;
};

/// Lies in front of its neighbours until the animator above it goes on.
class LayerChangeForAnimation : public Component {
public:
    COMPONENT(LayerChangeForAnimation, Component, layerGap)
    int layerGap = 0;

    void enabled() override;
    void frame() override;
    void disabled() override;

private:
    std::string state;
    float progress = 0;
};

/// A thing in the world that leads to another scene.
class SceneLink : public StillTap {
public:
    COMPONENT(SceneLink, StillTap, sceneName, setLayer)
    std::string sceneName;
    bool setLayer = true;  ///< lies among the interface
    void created() override;

protected:
    void tapped() override;
};
