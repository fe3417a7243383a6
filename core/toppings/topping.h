#pragma once
#include <optional>

#include "engine/collider.h"

/// Put it beside the collider of whatever toppings stay on: a cake, a dress, a car.
class ToppingGround : public Component {
public:
    COMPONENT(ToppingGround, Component, holder, cutsOff, inner)
    Ref<Object> holder;                    ///< gets them, and takes them along when it moves; by default what the ground lies in
    bool cutsOff = false;                  ///< what hangs over is cut off, by a `Mask` in the holder
    float inner = 1;                       ///< the share of it, around its middle, on which things lie if it cuts nothing off
    std::vector<Ref<Collider>> coveredBy;  ///< lies in front of it: there nothing stays, since nobody would see it

    void created() override;
    int count() const;  ///< with those that are on their way
    bool isCovered(Vec2 place) const;
    /// As far from its middle as it must be to lie a pace from all others.
    Vec2 freePlace(float pace) const;
    /// Of many toppings, those that later ones have covered.
    void removeHidden();
    /// Where something lies that was let go over its rim.
    virtual Vec2 nearestPlace(Vec2 place) const;
};

/// It stays where it is let go on its ground, slides onto it from the rim, and falls anywhere else. With a collider it can be
/// moved again; the one that was touched last lies on top.
class Topping : public Component {
public:
    COMPONENT(Topping, Component, stuckSize)
    float stuckSize = 1;  ///< its scale on what it stays on
    bool isDropped = false;
    std::optional<Vec2> flightGoal;  ///< while it flies by itself

    void follow(Vec2 finger);
    virtual void letGo();
    /// After a flight.
    virtual void landed() { letGo(); }
    void fall();
    /// By itself, to where there is room.
    void flyTo(Ref<ToppingGround> ground);
    void pressed() override;
    void dragged() override;
    void released() override;

    /// Whether it stays there; by default anywhere.
    virtual bool belongsOn(const ToppingGround&) const { return true; }

protected:
    void stickTo(Ref<ToppingGround> ground);
    Vec2 grip;  ///< its middle, from the finger that has picked it up: a tap leaves it where it lies

private:
    bool comeOff();
    Ref<ToppingGround> groundBelow() const;
};

/// A picture in a panel of toppings. The finger pulls a new one out of it; after a tap it flies to the ground that has the
/// fewest.
class ToppingMaker : public Component {
public:
    COMPONENT(ToppingMaker, Component, item)
    Ref<Object> item;  ///< a template; without a picture it gets that of the panel

    void pressed() override;
    void dragged() override;
    void released() override;

protected:
    /// A new one is in the child's hand.
    virtual void made(Ref<Topping>) {}

private:
    Ref<Topping> taken;
};
