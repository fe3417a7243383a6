#pragma once
#include "engine/touch.h"

/// Takes the calls of every finger that touches it. Places are pixels of the screen.
class TouchTarget : public Component {
public:
    COMPONENT(TouchTarget, Component)
    virtual void onTouchDown(Vec2 place) = 0;
    virtual void onTouchUp(Vec2 place) = 0;
    virtual void onTouchDrag(Vec2 place) = 0;
    virtual void onTouchExit(Vec2 place) = 0;
    virtual void onTouchEnter(Vec2 place) = 0;
};

/// Follows each finger by itself and tells the things it touches. A finger that came down elsewhere and slides onto a thing
/// only enters and leaves it.
class TouchTracker : public Component {
public:
    COMPONENT(TouchTracker, Component)
    void frame() override;

private:
    struct Touch {
        int id;
        Vec2 place;
        Ref<TouchTarget> touched;
        bool beganOnOne;
    };
    std::vector<Touch> touches;

    void endLifted();
    void begin(const Finger& finger);
    static void move(Touch& touch, const Finger& finger);
};
