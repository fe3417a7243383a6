#pragma once
#include "core/drag/drag.h"
#include "engine/game.h"

/// A thing that knows where it belongs.
class ThingWithPlace : public Drag {
public:
    COMPONENT(ThingWithPlace, Drag)
    /// None as long as there is none for it.
    virtual Ref<Object> ownPlace() const = 0;
    /// It can be taken up, or is in the child's hand.
    bool isInPlay() const;
};

/// The child brings it to a place of its own: `class Apple : public Belonging<Basket>`. What `fits` says holds for the finger as
/// well as for the hand that helps. It is enough that it touches its own place; a wrong one below it as well does no harm.
template <class Place>
class Belonging : public ThingWithPlace {
public:
    void released() override {
        if (isLetGo())
            if (auto place = firstUnder<Place>([this](Place& one) { return fits(one); }, reach())) {
                accept();
                placed(place);
            }
        Drag::released();
    }
    Ref<Object> ownPlace() const override {
        for (auto& place : findAll<Place>())
            if (fits(*place)) return place;
        return nullptr;
    }

protected:
    virtual bool fits(const Place& place) const = 0;
    /// The child has let it go there, and it was accepted.
    virtual void placed(Ref<Place> place) = 0;
    /// How large a box around its middle counts as "there".
    virtual Vec2 reach() const { return object().localScale(); }
};
