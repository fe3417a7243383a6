#pragma once
#include <algorithm>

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
/// well as for the hand that helps.
template <class Place>
class Belonging : public ThingWithPlace {
public:
    void released() override {
        if (isLetGo()) {
            Vec2 beside = isPutOnWrongPlace() ? Vec2{} : reach();
            if (auto place = firstUnder<Place>([this](Place& one) { return fits(one); }, beside)) {
                accept();
                placed(place);
            }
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

private:
    /// Its middle lies in that of a place where it does not belong. However near its own one is, the child does not mean that.
    bool isPutOnWrongPlace() const {
        return std::ranges::any_of(collidersAt(position()), [this](auto& collider) {
            auto place = collider->template get<Place>();
            Rect area = collider->bounds();
            return place && !fits(*place) && Rect::around(area.middle(), area.size() / 2).holds(position());
        });
    }
};
