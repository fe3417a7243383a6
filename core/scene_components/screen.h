#pragma once
#include "engine/sprite.h"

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

/// A marker that rides along the end of a bar as it fills.
class FillBarSmilyTrack : public Component {
public:
    COMPONENT(FillBarSmilyTrack, Component, fillImage, multiplierPos, totalCoverDistance)
    Ref<Sprite> fillImage;
    Vec2 multiplierPos{1, 0};
    float totalCoverDistance = 1;  ///< the bar's length
    void frame() override { object().setLocalPosition(multiplierPos * totalCoverDistance * fillImage->fill); }
};
