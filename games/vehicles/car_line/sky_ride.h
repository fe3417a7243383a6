#pragma once
#include "core/hint_hand/line_hand.h"
#include "games/vehicles/car_line/car.h"
#include "games/vehicles/car_line/road.h"

namespace car_line {

/// In the end the child draws one more road, anywhere in the sky, and the cars drive along it just as it is.
class SkyRide : public Component {
public:
    COMPONENT(SkyRide, Component, pen, road, hand, rideSound)
    Ref<RoadPen> pen;
    Ref<DrawnRoad> road;  ///< a template
    Ref<LineHand> hand;   ///< shows a loop
    AudioClip rideSound;

    /// Until the cars are on their second lap.
    Routine drive(Ref<Car> first);
    /// The child can draw.
    bool isOpen() const { return isWaiting; }
    void roadBegun();
    /// Whether it is now the road through the sky. What is too short for that disappears.
    bool takes(Ref<DrawnRoad> drawn);

private:
    Tween seeMoreSky();
    void lowerIntoView();
    void showHowToDraw();
    Tween lap(Ref<Car> first);
    void carry(Ref<Car> car, float way) const;

    bool isWaiting = false;
    Ref<DrawnRoad> way;
    Call hint;
};

}  // namespace car_line
