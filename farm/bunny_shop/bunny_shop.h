#pragma once
#include "engine/animator.h"
#include "world/costume.h"
#include "world/grower.h"
#include "world/props.h"
#include "world/wish.h"

namespace bunny_shop {

/// Between a keeper and the street: he presses his nose against it while he waits, and it goes down when somebody brings food.
class NosePane : public Component {
public:
    COMPONENT(NosePane, Component, keeper, wish, pane, nose)
    Ref<Animator> keeper;
    Ref<Wish> wish;
    Ref<Object> pane, nose;
    void frame() override;

private:
    bool isDown = false;
};

/// The glass before the goods: a granted wish opens it, and it shuts when something is taken out.
class ShopWindow : public Shutter {
public:
    COMPONENT(ShopWindow, Shutter, wish)
    OPERATIONS(ShopWindow, shut)
    Ref<Wish> wish;
    void shut();

protected:
    void answer() override;
};

/// Shows one dress after another, and hands out a copy of the one it wears.
class Mannequin : public Giver {
public:
    COMPONENT(Mannequin, Giver, look, front, neck, hat, onGiven)
    OPERATIONS(Mannequin, step)
    Ref<Object> look;
    Ref<Sprite> front, neck, hat;
    Action onGiven;
    Mannequin() { intoFinger = true; }
    void step(int by);
    void started() override { step(0); }

protected:
    Ref<Object> next() override { return gives[index]; }
    void gave(Movable&) override;

private:
    size_t index = 0;
};

/// Grows what somebody wishes for, soon after the last one was taken, and waits for his next wish.
class WishGrower : public Grower {
public:
    COMPONENT(WishGrower, Grower, wish)
    Ref<Wish> wish;
    WishGrower() { every = {4, 8}; }

protected:
    Ref<Object> next() override;
};

}  // namespace bunny_shop
