#pragma once
#include "engine/touch.h"

/// Takes the calls of every finger that touches it. Places are pixels of the screen.
class ITouchHandlerSD : public Component {
public:
    COMPONENT(ITouchHandlerSD, Component)
    virtual void OnTouchDown(Vec2 touchPos) = 0;
    virtual void OnTouchUp(Vec2 touchPos) = 0;
    virtual void OnTouchDrag(Vec2 touchPos) = 0;
    virtual void OnTouchExit(Vec2 touchPos) = 0;
    virtual void OnTouchEnter(Vec2 touchPos) = 0;
};

/// Follows each finger by itself and tells the things it touches. A finger that came down elsewhere and slides onto a thing
/// only enters and leaves it.
class TouchHandlerSD : public Component {
public:
    COMPONENT(TouchHandlerSD, Component)
    void frame() override;

private:
    struct Touch {
        int id;
        Vec2 place;
        Ref<ITouchHandlerSD> touched;
        bool beganOnOne;
    };
    std::vector<Touch> touches;

    void endLifted();
    void begin(const Finger& finger);
    static void move(Touch& touch, const Finger& finger);
};
