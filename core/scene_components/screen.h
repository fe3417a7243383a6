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
