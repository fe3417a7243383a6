#pragma once
#include "rewards/ticket_playroom/toy_keeper.h"

namespace ticket_playroom {

/// Toys sit in it side by side and on top of each other.
class TrainWagon : public OpenSpot {
public:
    COMPONENT(TrainWagon, OpenSpot, width)
    float width = 5.2f;
    TrainWagon();

protected:
    void came(Movable&) override { arrange(); }
    void left(Movable&) override { arrange(); }

private:
    void arrange();
};

/// The toy on it sees itself in its side.
class MirrorWagon : public Spot {
public:
    COMPONENT(MirrorWagon, Spot, glass)
    Ref<Object> glass;
    MirrorWagon();
    bool wants(const Movable& thing) const override;
    void lateFrame() override;

protected:
    void came(Movable& toy) override;

private:
    Ref<Movable> seen;
    Ref<Object> image;
};

}  // namespace ticket_playroom
