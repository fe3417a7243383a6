#pragma once
#include "engine/event.h"
#include "engine/picture.h"
#include "engine/visual.h"

/// Turns on and on, or once round at each tap.
class RotateObject : public Component {
public:
    COMPONENT(RotateObject, Component, angle, speed, singleRotate)
    float angle = 0;
    float speed = 1;  ///< degrees a frame
    bool singleRotate = false;
    bool startSingleRotate = false;  ///< it is on its way round

    void pressed() override;
    void frame() override;
};

/// Lets things fall, each another picture, at another speed and turning in another way.
class FallingObjects : public Component {
public:
    COMPONENT(FallingObjects, Component, thingTemplate, delaySpeed, pictures, startPositionY, endPositionY, maxLeft, maxRight,
              layerIndex, selfStopTime)
    OPERATIONS(FallingObjects, letStart, stopFalling)
    Ref<Object> thingTemplate;  ///< its mover carries it, a child shows the picture
    float delaySpeed = 0.5f;    ///< seconds from one to the next
    std::vector<Picture> pictures;
    float startPositionY = 6, endPositionY = -6, maxLeft = -6, maxRight = 6;  ///< in the world
    int layerIndex = 25;
    float selfStopTime = 0;  ///< begins by itself and ends after so many seconds; with 0 it waits for `letStart`
    bool keepFalling = false;

    void letStart();
    void stopFalling() { keepFalling = false; }
    void started() override;
    void disabled() override { stopFalling(); }

private:
    Routine fall();
    void drop();
    RoutineHandle falling;
};
