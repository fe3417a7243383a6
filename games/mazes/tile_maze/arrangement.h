#pragma once
#include "core/drag/belonging.h"
#include "engine/animator.h"

/// Where a maze ends and the child makes something of what it has found. The things come out of their box, three at a time; the
/// next ones follow when these have found their places.
class MazeWorkshop : public Component {
public:
    COMPONENT(MazeWorkshop, Component, places, figureGoal, wormHole)
    std::vector<Ref<Object>> places;  ///< where they are laid out
    Ref<Object> figureGoal;           ///< where the figure goes
    Ref<Animator> wormHole;           ///< and vanishes: it knows `open` and `shut`
    size_t dropCount = 0;             ///< things of this maze that have found their places
    size_t roundCount = 0;            ///< times that it has laid out things before

    void startArrangement();
    void countPlaced();
    /// The figure goes into the hole.
    Routine swallow(Ref<Object> figure);

private:
    Routine layOut(Ref<Object> thing, Vec2 place);
};

class FoundThing;

/// A place for one of those things, or for all of them.
class FoundThingPlace : public Component {
public:
    COMPONENT(FoundThingPlace, Component)
    virtual bool takes(const FoundThing&) const { return true; }
    virtual void take(FoundThing&) {}
};

/// A thing that the child puts in its place.
class FoundThing : public Belonging<FoundThingPlace> {
public:
    COMPONENT(FoundThing, Belonging<FoundThingPlace>, kind, atRest, inHand)
    int kind = 0;                     ///< which places it fits
    float atRest = 1, inHand = 1.2f;  ///< its size

    void pressed() override;
    /// It lies where it was laid out, and can be taken.
    virtual void laidOut();

protected:
    bool fits(const FoundThingPlace& place) const override { return place.takes(*this); }
    void placed(Ref<FoundThingPlace> place) override;
    Vec2 reach() const override { return {1, 1}; }
    void arrivedHome() override;
};
