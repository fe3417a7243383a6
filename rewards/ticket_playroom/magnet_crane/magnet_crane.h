#pragma once
#include <array>

#include "core/motion/rope.h"
#include "world/rail.h"
#include "world/spot.h"

namespace ticket_playroom {

/// Runs along the rail with the rope, by the finger or drawn by what hangs there.
class CraneTrolley : public PushCar {
public:
    COMPONENT(CraneTrolley, PushCar, winch)
    Ref<Object> winch;  ///< turns as the rope gets longer
    void drawTowards(float x);
    void frame() override;

private:
    float rope = 0;
};

/// Pulls up what is magnetic and near, four things at the most. It trembles with greed at what the child has in the hand.
class CraneMagnet : public Spot {
public:
    COMPONENT(CraneMagnet, Spot, trolley, sparks, pupils)
    Ref<CraneTrolley> trolley;
    Ref<Object> sparks;
    Ref<Object> pupils;
    CraneMagnet();

    bool wants(const Movable& thing) const override;
    void started() override;
    void frame() override;
    void pressed() override;
    void dragged() override;
    void released() override;

protected:
    void came(Movable& thing) override;
    void left(Movable& thing) override;

private:
    static bool isMagnetic(const Movable& thing);
    Vec2 poles() const;
    Rope& rope() const;
    void seek();
    void tremble();
    void attract(Movable& thing);
    void letGo();
    bool isHeld = false;
    Vec2 grip;
    float pace = 0;                     ///< to the right, in units a frame
    Ref<Movable> beloved;               ///< at which it looks
    std::array<Ref<Movable>, 4> bunch;  ///< who hangs at which place
};

}  // namespace ticket_playroom
