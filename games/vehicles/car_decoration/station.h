#pragma once
#include "core/cars/decorated_car.h"
#include "core/hint_hand/helping_hand.h"
#include "engine/audio.h"

namespace car_decoration {

/// A place in the workshop. Its tools come up at the lower edge when the car is there.
class Station : public Manager {
public:
    COMPONENT(Station, Manager, row, card)
    Ref<Object> row, card;  ///< of what there is to choose from, and a template for each of them
    Ref<Object> first;      ///< what the hand taps until the child has found out how it goes here
    Ref<DecoratedCar> car;
    bool isPlayable = false;

    void enter(Ref<DecoratedCar> with);
    void leave();
    /// The car looks as it did before the child's work.
    virtual void carWasReset() {}
    /// What is to be done here; nothing when the child can go on.
    virtual HelpingHand::Move nextMove() { return isUnderstood ? HelpingHand::Move{} : HelpingHand::Move{first}; }

protected:
    virtual void arrived() {}
    virtual void departing() {}
    /// The child has found out how it goes here.
    void understood() { isUnderstood = true; }
    /// The car and its driver like what was done.
    void enjoy();

    bool isUnderstood = false;
};

}  // namespace car_decoration
