#pragma once
#include "core/drag/onlooker.h"
#include "engine/animator.h"
#include "engine/audio.h"
#include "engine/camera.h"
#include "engine/particles.h"
#include "engine/sprite.h"
#include "games/search/snow_ride/course.h"

namespace snow_ride {

/// A place on the course that does something to the sledge.
class CoursePoint : public Component {
public:
    COMPONENT(CoursePoint, Component)
    virtual void passed() = 0;
};

/// Throws the sledge forward.
class Booster : public CoursePoint {
public:
    COMPONENT(Booster, CoursePoint)
    void started() override;
    void passed() override;
};

/// Brakes the sledge, once.
class SnowHeap : public CoursePoint {
public:
    COMPONENT(SnowHeap, CoursePoint)
    void passed() override;

private:
    bool isFlat = false;
};

/// Halts the sledge, once: for a group of toys, or for good.
class StopPoint : public CoursePoint {
public:
    COMPONENT(StopPoint, CoursePoint)
    void passed() override;

private:
    bool hasActed = false;
};

/// A friend beside the track, who is glad to see the sledge.
class Spectator : public CoursePoint {
public:
    COMPONENT(Spectator, CoursePoint)
    void passed() override { get<Onlooker>()->cheer(); }
};

/// The sledge goes along the line of the course, and is pushed while the child holds the button.
class Sledge : public Component {
public:
    COMPONENT(Sledge, Component, animator, course, snow)
    Ref<Animator> animator;
    Ref<Course> course;
    Ref<Particles> snow;  ///< flies up behind it
    float velocity = 0;
    bool isPushed = false;  ///< the button is held

    /// Puts it on the course.
    void place(float x);

    void frame() override;

private:
    void push(float seconds);
    bool isFlying = false;
};

/// Stays close to what is repaired, and then runs along with the sledge: the faster, the wider it sees.
class RideCamera : public Component {
public:
    COMPONENT(RideCamera, Component, sledge, repairPlace)
    Ref<Sledge> sledge;
    Vec2 repairPlace;

    Routine zoomIn();
    Routine zoomOut();
    /// Has the sledge in view with what it has come to, and so much more above it than below.
    void showStop(float size, float rise);
    void lateFrame() override;

private:
    void follow();
    Tween zoom(float size, float seconds);
    Vec2 besideSledge() const;
    Vec2 lag;  ///< from beside the sledge, where it comes from another place
};

}  // namespace snow_ride
