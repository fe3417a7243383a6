#pragma once
#include "engine/object.h"

/// A part of something baked on which toppings stay.
class ToppingGround : public Component {
public:
    COMPONENT(ToppingGround, Component)
};

/// A topping: it stays where it is let go on something baked, and falls anywhere else. With a collider it can be moved again.
class Topping : public Component {
public:
    COMPONENT(Topping, Component, stuckSize)
    float stuckSize = 1;  ///< its scale on what it stays on
    bool isDropped = false;

    void follow(Vec2 finger);
    virtual void letGo();
    void pressed() override;
    void dragged() override;
    void released() override;
};

/// A picture in a panel of toppings; each touch takes a new one from it.
class ToppingMaker : public Component {
public:
    COMPONENT(ToppingMaker, Component, item)
    Ref<Object> item;

    void pressed() override;
    void dragged() override;
    void released() override;

private:
    Ref<Topping> taken;
};
