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

    void pressed() override;
    void frame() override;

private:
    bool isOnItsWay = false;  ///< once round
};

/// Lets things fall, each another picture, at another speed and turning in another way.
class FallingObjects : public Component {
public:
    COMPONENT(FallingObjects, Component, thingTemplate, interval, pictures, startPositionY, endPositionY, maxLeft, maxRight,
              order, selfStopTime)
    OPERATIONS(FallingObjects, begin, stop)
    Ref<Object> thingTemplate;  ///< its mover carries it, a child shows the picture
    float interval = 0.5f;      ///< seconds from one to the next
    std::vector<Picture> pictures;
    float startPositionY = 6, endPositionY = -6, maxLeft = -6, maxRight = 6;  ///< in the world
    int order = 25;
    float selfStopTime = 0;  ///< begins by itself and ends after so many seconds; with 0 it waits for `begin`

    void begin();
    void stop() { falling.stop(); }
    void started() override;

private:
    Routine fall();
    void drop();
    RoutineHandle falling;
};
