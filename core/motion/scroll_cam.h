#pragma once
#include <optional>

#include "engine/camera.h"

struct Finger;

/// On a camera: the finger pushes the view about a place that is larger than the screen, two fingers also make it larger, and
/// what is carried to an edge of the screen takes the view along. What lies beyond the place is never shown.
class ScrollCam : public Component {
public:
    COMPONENT(ScrollCam, Component, from, to, opening, openingSeconds, speed, nearest, edge, edgeSpeed)
    Vec2 from, to;                      ///< the corners of the place
    std::vector<Vec2> opening;          ///< the view flies to these first, one after the other
    std::vector<float> openingSeconds;  ///< the length of each flight
    float speed = 0;                    ///< how fast it follows the finger at the most; 0 for as fast as that is
    float nearest = 0;                  ///< how small its `size` gets under two fingers; 0 for as it is
    float edge = 100;                   ///< the pixels along the sides of the screen in which something carried moves it
    float edgeSpeed = 5;

    bool canScroll = false;  ///< the opening is over

    void started() override;
    void frame() override;
    /// Where the view can be, nearest to that place.
    Vec2 clamped(Vec2 middle) const;
    /// Goes there within what can be seen; a finger that rests on the view or pushes it goes on from there.
    void lookAt(Vec2 middle);
    /// The finger pushes the view, also where that has come to its end, and means nothing that it came down on.
    bool isPushed() const;

protected:
    /// Whether the finger may push the view now.
    virtual bool isFree() const { return true; }
    /// What that finger carries, which takes the view along at the edges instead of being in its way.
    virtual Ref<Object> carriedBy(const Finger&) const;
    /// Something carried can hold the view in one direction: cars only go sideways.
    virtual Vec2 follow(const Object&, Vec2 step) const { return step; }
    Ref<Camera> camera() const { return get<Camera>(); }

private:
    Routine open();
    void push();
    void pinch();
    void followCarried(const Finger& finger, const Object& carried);
    struct Grasp {
        Ref<Object> thing;
        Vec2 from;
        bool hasMoved = false;  ///< what stays where it is under the finger, such as a curtain, leaves the view in peace
    };
    std::vector<Grasp> grasps;
    float largest = 5;
    struct Hold {
        int finger;
        Vec2 place;  ///< in the world
    };
    std::optional<Hold> held;
    struct Pinch {
        int first, second;  ///< the fingers
        float apart;        ///< pixels between them
        Vec2 between;       ///< the place in the world in their middle, which stays there
    };
    std::optional<Pinch> pinched;
};
