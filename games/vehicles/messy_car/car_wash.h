#pragma once
#include "engine/audio.h"
#include "engine/particles.h"

namespace messy_car {

/// The car stands still while brush, water and dryer pass over it. A finger on the car helps with foam, water and a shine, and
/// then all goes faster. It hangs on the view.
class CarWash : public Component {
public:
    COMPONENT(CarWash, Component, pompom, waterHose, waterBillow, autoDryer, dryAirParticle, waterDroplet, soap, soapBubble,
              soapAudio, waterHoseAudio, dryerAudio, shineAudio)
    Ref<Object> pompom;  ///< the brush
    Ref<Object> waterHose, waterBillow, autoDryer;
    Ref<Particles> dryAirParticle, waterDroplet;
    Ref<Object> soap;        ///< holds the foam
    Ref<Object> soapBubble;  ///< a template: one bubble of the foam
    AudioClip soapAudio, waterHoseAudio, dryerAudio, shineAudio;
    bool applySoap = false;
    bool isHelped = false;  ///< a finger rubs the car
    bool wasHelped = false, isWashing = false;

    Routine automaticCarWash();
    void frame() override;

private:
    Routine brush();
    Routine rinse();
    Routine dry();
    Routine driveOff();
    void help();
    void addFoam(Vec2 place);
    void applySoapOnCarInAutomaticCarWash();
    void letBubbleRise();
    void removeMess();
    void removeFoam();
    void feel(const std::string& feeling);
    int startingLayer = 5000;  ///< later bubbles lie on top
    Ref<Object> touch;         ///< a template: what a finger on the car leaves; none is foam
    float passed = 0;          ///< of the present step, in seconds that pass faster with help
    float nextTouch = 0;
};

}  // namespace messy_car
