#pragma once
#include "core/cars/decorated_car.h"
#include "engine/audio.h"

namespace car_decoration {

/// A place in the workshop. Its tools come up at the lower edge when the car is there.
class Station : public Manager {
public:
    COMPONENT(Station, Manager, hint)
    Ref<Object> hint;  ///< a hand that shows what to do, for those who do nothing for a while
    Ref<DecoratedCar> car;
    bool canTapOnPlayableUI = false;

    void enter(Ref<DecoratedCar> with);
    void leave();

protected:
    virtual void arrived() {}
    virtual void departing() {}
    /// The child has found out how it goes here.
    void understood();
    /// The car and its driver like what was done.
    void enjoy();

private:
    bool isUnderstood = false;
    Call hintCall;
};

}  // namespace car_decoration
