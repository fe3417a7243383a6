#pragma once
#include "world/spot.h"

/// The rod: at a tap a fish jumps. Let go, it flies back to where it stood. Whoever fishes never lets go of it: who pulls at it
/// takes him up.
class FishingRod : public Movable {
public:
    COMPONENT(FishingRod, Movable)
    FishingRod() { missed = Missed::fliesHome; }
    void dragged() override;

protected:
    void tapped() override;
    void arrived(Spot&) override { object().setLocalTurn(35); }  // a hand holds it up
};

/// Whoever sits here gets the rod.
class FishingSeat : public Spot {
public:
    COMPONENT(FishingSeat, Spot, rod)
    Ref<FishingRod> rod;
    FishingSeat() {
        takes = "Person";
        pose = Pose::sit;
    }
    void started() override;

protected:
    void came(Movable& person) override;
    void left(Movable& person) override;

private:
    void giveRodTo(Movable& person);
    void giveFreeRod();  ///< that nobody has, to whoever sits here
};
