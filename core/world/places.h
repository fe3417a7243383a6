#pragma once
#include "core/world/spot.h"

// What several worlds have places of: to sit on, to look out of, to lie on.

SPOT(Chair, Spot, pose = Pose::sit);
/// A seat in all that drives, flies, sails or turns.
SPOT(Seat, Spot, takes = "Creature", pose = Pose::sit, size = 0.8f);
SPOT(SwingSeat, Spot, takes = "Creature", pose = Pose::sit, size = 0.8f);
SPOT(Plate, Spot, takes = "Food");
SPOT(Branch, Spot, refuses = "Person");

/// Behind a door. While it is shut nobody is drawn there, and his pictures take no memory.
class Door : public Spot {
public:
    COMPONENT(Door, Spot)
    Door() { size = 0.7f; }
    float sizeOf(const Movable& thing) const override;  ///< only people and animals get smaller

protected:
    void opened() override;

private:
    void showContent();
};
SPOT(Window, Door);

/// A stage: whoever stands here sings while the child is near.
class SingingPlace : public Spot {
public:
    COMPONENT(SingingPlace, Spot, stageSongList)
    std::vector<AudioClip> stageSongList;
    SingingPlace() { does = "singing1"; }

protected:
    void came(Movable&) override;
    void left(Movable&) override;

private:
    void sing();
};
