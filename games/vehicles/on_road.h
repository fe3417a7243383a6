#pragma once
#include "engine/collider.h"

/// Something that a game's cars meet on their way.
template <class Car>
class OnRoad : public Component {
public:
    void contactBegan(Collider& other) override {
        if (!get<Collider>()->isWorking()) return;  // another part of the car was there first
        if (auto car = other.object().template getAbove<Car>()) meet(*car);
    }

protected:
    virtual void meet(Car& car) = 0;
    /// Nobody meets it any more.
    void leaveRoad() { get<Collider>()->setOn(false); }
};
