#pragma once
#include "engine/object.h"

/// Stretches its picture over the whole view.
class AutoStretchSprite : public Component {
public:
    COMPONENT(AutoStretchSprite, Component, stretchHeight, stretchWidth)
    bool stretchHeight = true, stretchWidth = true;
    void started() override;
};

/// Shows the list that belongs to this kind of device.
class CheckPlateform : public Component {
public:
    COMPONENT(CheckPlateform, Component, androidScrollView, IosScrollView)
    Ref<Object> androidScrollView, IosScrollView;
    void enabled() override;
};

/// Where the pointer is, for what lies on the screen.
struct PointerEventDataExtensions {
    /// The middle of the world when it is over nothing.
    static Vec2 GetWorldPointerPosition();
    /// As seen from an object.
    static Vec2 GetLocalPointerPosition(const Ref<Object>& rectangle);
};

/// Not shown where the scene that it leads to does not exist.
class NeedsScene : public Component {
public:
    COMPONENT(NeedsScene, Component, sceneName)
    std::string sceneName;
    bool isThere() const;
    void created() override;
};

/// Says kindly that there is nothing yet: shown only while nothing can be touched in `things`.
class OpensSoon : public Component {
public:
    COMPONENT(OpensSoon, Component, things)
    Ref<Object> things;
    void started() override;
};
