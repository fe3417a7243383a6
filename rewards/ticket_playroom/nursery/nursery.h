#pragma once
#include "core/scene_components/taps.h"

namespace ticket_playroom {

/// Lives on the wall. It runs from a finger and from a toy in the hand; one that is thrown at it squashes it flat like a sticker,
/// until it peels itself off and comes back on its thread.
class WallSpider : public SceneTap {
public:
    COMPONENT(WallSpider, SceneTap, from, to, thread)
    Vec2 from, to;  ///< the corners of its wall
    Ref<Object> thread;
    bool isFlat = false;

    void contactBegan(Collider& other) override;

protected:
    void answer() override { crawl(); }

private:
    void crawl();
    Routine beFlat();
};

/// A rack full of balls; its flap opens and shuts with a tap, also on the balls in it.
class BallRack : public SceneTap {
public:
    COMPONENT(BallRack, SceneTap, flap)
    Ref<Collider> flap;
    bool isOpen = false;
    void frame() override;

protected:
    void answer() override;

private:
    bool isBallPressed = false;
};

/// One of the list. A toy that the child has hops, a shadow shakes its head.
class ToyPicture : public Tappable {
public:
    COMPONENT(ToyPicture, Tappable, picture)
    Ref<Sprite> picture;
    bool isOwned = false;
    void show(bool isOwned);

protected:
    void tapped() override;
};

/// Pictures of all toys; those that are still to be won are shadows.
class ToyList : public Component {
public:
    COMPONENT(ToyList, Component, panel, content, cell)
    OPERATIONS(ToyList, toggle)
    Ref<Object> panel, content, cell;

    void toggle();
    void started() override;
    void frame() override;

private:
    void update();
    int shown = -1;  ///< so many are owned
};

}  // namespace ticket_playroom
