#pragma once
#include "world/spot.h"

/// Turns about its place with the finger on it: wheels, windmills, taps. A tap gives it a push.
class Crank : public Component {
public:
    COMPONENT(Crank, Component, least, most, coasts)
    float least = 0, most = 0;  ///< degrees; the same for no limits
    bool coasts = false;        ///< goes on turning when it is let go

    /// Degrees since the start, against the clock.
    float turned() const { return sum; }
    void turnBy(float degrees);
    void pressed() override;
    void dragged() override;
    void released() override;

protected:
    /// After each step, which the finger has made or its own way.
    virtual void stepped(float) {}
    virtual void tapped();
    /// Sounds when a step passes a tooth, and is true then.
    bool ratchet(float step, float tooth) const;
    /// Goes on with its speed, of which it keeps that much in each frame.
    Routine coast(float keeps = 0.985f);
    bool isHeld = false;
    float speed = 0;  ///< degrees a frame

private:
    float fingerAngle() const;
    float sum = 0, before = 0;
};

/// A wheel that winds a door up, and down again against the clock. A tap winds it all the way.
class DoorWheel : public Crank {
public:
    COMPONENT(DoorWheel, Crank, door, opens, minY, maxY)
    Ref<Object> door;
    std::vector<Ref<Spot>> opens;  ///< what lies behind it
    float minY = 0, maxY = 3;

    void started() override;
    void pressed() override;

protected:
    void stepped(float degrees) override;
    void tapped() override;
    virtual void shut() {}    ///< it has come down
    virtual void opened() {}  ///< it has left the ground

private:
    void showInside();
    bool wasUp = false;  ///< when the finger came: a tap that slides winds it a little
};

/// Turns by itself and with the finger. A tap makes a wind; where there is always a breeze, so does a finger that has turned it.
class WindmillSails : public Crank {
public:
    COMPONENT(WindmillSails, Crank, breeze, onGust, onCalm)
    OPERATIONS(WindmillSails, blow)
    float breeze = 0.7f;    ///< degrees a frame without that wind; 0 rests, and costs nothing to draw
    Action onGust, onCalm;  ///< the wind rises; it has blown for two seconds
    bool isGusting = false;
    /// For a tap on the mill itself.
    void blow() { setFast(true); }
    void released() override;
    void frame() override;

protected:
    void stepped(float degrees) override;
    void tapped() override { setFast(!isGusting); }

private:
    void setFast(bool isFast);
};

/// Walks end over end, as a ladder does: the end farther from the finger stays where it is, and the rest swings about it with the
/// finger.
class EndOverEnd : public Component {
public:
    COMPONENT(EndOverEnd, Component, left, right, area)
    Ref<Object> left, right;  ///< its ends
    Ref<Object> area;         ///< out of this box it only swings back
    void pressed() override;
    void dragged() override;
    void released() override;

private:
    float fingerAngle() const;
    bool isDragging = false, isLeftPivot = false;
    float before = 0;
};

/// A beam with a spot at each end, which sinks where more things are: see-saws and scales.
class Tilt : public Component {
public:
    COMPONENT(Tilt, Component, beam, left, right, angles, byWeight, sound)
    Ref<Object> beam;
    Ref<Spot> left, right;
    std::vector<float> angles{12};  ///< below a difference of 2, from 2, from 3 and so on; the last one also if an end is empty
    bool byWeight = false;          ///< instead of by the height of the piles
    AudioClip sound;                ///< whenever the beam moves

    float difference() const;  ///< above 0 if the left end is heavier
    /// Weighs whenever something changes, also high up in a pile.
    void frame() override;

private:
    void weigh(float more);
    std::optional<float> weighed;
};

/// Swings on when the finger lets it go; a tap gives it a push.
class CornSwing : public Crank {
public:
    COMPONENT(CornSwing, Crank, pull, sound)
    float pull = 0.004f;  ///< how strongly it wants to hang, or stand, upright
    AudioClip sound = "squeak";
    CornSwing();
    void released() override;

protected:
    void tapped() override;

private:
    Routine swing();
};

class PunchingDoll : public CornSwing {
public:
    COMPONENT(PunchingDoll, CornSwing)
    PunchingDoll();
};
