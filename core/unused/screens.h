#pragma once
#include "engine/camera.h"
#include "engine/panel.h"
#include "engine/sprite.h"

/// Stretches its picture over the whole view.
class AutoStretchSprite : public Component {
public:
    COMPONENT(AutoStretchSprite, Component, stretchHeight, stretchWidth)
    bool stretchHeight = true, stretchWidth = true;
    void started() override;
};

/// Shows the list that belongs to this kind of device.
class PlatformList : public Component {
public:
    COMPONENT(PlatformList, Component, androidScrollView, iosScrollView)
    Ref<Object> androidScrollView, iosScrollView;
    void enabled() override;
};

/// A marker that rides along the end of a bar as it fills.
class FillBarMarker : public Component {
public:
    COMPONENT(FillBarMarker, Component, fillImage, direction, totalCoverDistance)
    Ref<Sprite> fillImage;
    Vec2 direction{1, 0};
    float totalCoverDistance = 1;  ///< the bar's length
    void frame() override { object().setLocalPosition(direction * totalCoverDistance * fillImage->fill); }
};

/// Shows as much of the world from left to right as the scene's designer saw, whatever the screen's shape.
class FixedWidthView : public Component {
public:
    COMPONENT(FixedWidthView, Component, screenWidthUsedToDesignLevel, screenHeightUsedToDesignLevel)
    int screenWidthUsedToDesignLevel = 2100, screenHeightUsedToDesignLevel = 900;

    void created() override {
        float designed = static_cast<float>(screenWidthUsedToDesignLevel) / static_cast<float>(screenHeightUsedToDesignLevel);
        if (auto camera = get<Camera>()) camera->size *= designed * screenHeight / screenWidth();
    }
};

/// Keeps a car in the middle of what the camera sees.
class CentredCar : public Component {
public:
    COMPONENT(CentredCar, Component, cam, myCar)
    Ref<Object> cam, myCar;
    void frame() override;
};
