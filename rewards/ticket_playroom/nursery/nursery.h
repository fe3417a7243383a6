#pragma once
#include "core/scene_components/taps.h"
#include "rewards/gifts/gift_list.h"

namespace ticket_playroom {

/// Lives on the wall. It runs from a finger and from a toy in the hand, mouth first; one that is thrown at it squashes it flat
/// like a sticker, until it peels itself off and comes back on its thread.
class WallSpider : public SceneTap {
public:
    COMPONENT(WallSpider, SceneTap, from, to, thread)
    Vec2 from, to;  ///< the corners of its wall
    Ref<Object> thread;
    bool isFlat = false;

    void contactBegan(Collider& other) override;
    void contactStays(Collider& other) override;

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
class ToyPicture : public Gift {
public:
    COMPONENT(ToyPicture, Gift)

protected:
    void tapped() override;
};

/// Opens and shuts the list of all toys. It makes room for whatever the child touches behind it, and for a new toy.
class ToyList : public Component {
public:
    COMPONENT(ToyList, Component, panel, pictures)
    OPERATIONS(ToyList, toggle)
    Ref<Object> panel;
    Ref<GiftList> pictures;

    void toggle();
    void started() override;
    void frame() override;

private:
    bool hasNewToy = false;  ///< its balloon is behind the list
};

}  // namespace ticket_playroom
