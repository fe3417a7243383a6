#pragma once
#include "core/world/props.h"
#include "town/town.h"

namespace fire_station {

/// Walks end over end: the end farther from the finger stays where it is, and the rest swings about it with the finger.
class Ladder : public Component {
public:
    COMPONENT(Ladder, Component, left, right, boundsAreaCollider)
    Ref<Object> left, right;         ///< its ends
    Ref<Object> boundsAreaCollider;  ///< out of this box it only swings back
    void pressed() override;
    void dragged() override;
    void released() override;

private:
    float fingerAngle() const;
    bool isDragging = false, isLeftPivot = false;
    float before = 0;
};

/// A letter, which the mailbox takes.
class Letter : public Spare {
public:
    COMPONENT(Letter, Spare)
};

/// Swallows letters, and throws one out when it is tapped.
class MailBox : public Gulp {
public:
    COMPONENT(MailBox, Gulp, letterList, letterImage, throwIn, throwOut)
    std::vector<Ref<Object>> letterList;
    Ref<Sprite> letterImage;  ///< the one that peeps out of the slot before it flies
    AudioClip throwIn = "gulp", throwOut = "pop";
    MailBox() { takes = "Letter"; }
    bool wants(const Movable& thing) const override;
    void released() override;

protected:
    void swallowed(Movable& thing) override;

private:
    double swallowsUntil = 0, throwsUntil = 0;
    Litter letters{6};
};

/// A tap turns the water on and off.
class Shower : public TapProp {
public:
    COMPONENT(Shower, TapProp, water)
    AudioClip water = "water";
    Shower();

protected:
    void answer() override;
};

}  // namespace fire_station
