#pragma once
#include "engine/audio.h"
#include "engine/particles.h"

namespace messy_car {

/// The car stands still while brush, water and dryer pass over it. A finger on the car helps with foam, water and a shine, and
/// then all goes faster. It hangs on the view.
class CarWash : public Component {
public:
    COMPONENT(CarWash, Component, scrubber, pipe, curtain, dryer, air, drops, foam, soapBubble, soapSound, waterSound, dryerSound,
              shineSound)
    Ref<Object> scrubber, pipe, curtain, dryer;
    Ref<Particles> air, drops;
    Ref<Object> foam;        ///< its bubbles lie in it
    Ref<Object> soapBubble;  ///< a template: one bubble of the foam
    AudioClip soapSound, waterSound, dryerSound, shineSound;
    bool isSoaping = false;
    bool isHelped = false;  ///< a finger rubs the car
    bool wasHelped = false, isWashing = false;

    Routine washCar();
    void frame() override;

private:
    Routine brush();
    Routine rinse();
    Routine dry();
    Routine driveOff();
    void help();
    void addFoam(Vec2 place);
    void soapCar();
    void letBubbleRise();
    void removeMess();
    void removeFoam();
    void feel(const std::string& feeling);
    int topBubble = 5000;  ///< later bubbles lie on top
    Ref<Object> touch;     ///< a template: what a finger on the car leaves; none is foam
    float passed = 0;      ///< of the present step, in seconds that pass faster with help
    float nextTouch = 0;
};

}  // namespace messy_car
