#pragma once
#include "core/drag/tool.h"
#include "core/effects/soap_bubble.h"
#include "core/hint_hand/helping_hand.h"
#include "petcare/pet_room.h"
#include "petcare/washing/washing.h"

namespace bathroom {

// ---- What the child holds

/// Gives drops into the tub. After the sixth it fills up again.
class Bottle : public Component {
public:
    COMPONENT(Bottle, Component, animator, dropColour, shampooDrop, shampoo)
    Ref<Animator> animator;
    Colour dropColour;
    Ref<Object> shampooDrop;
    Ref<Sprite> shampoo;  ///< what is left in it
    int dropsGiven = 0;   ///< drops since it was full

    bool pour();

private:
    Routine refill();
};

/// Stands on a shelf and only gives drops.
class ShampooBottle : public Bottle {
public:
    COMPONENT(ShampooBottle, Bottle)
    void pressed() override;
};

/// Is heard when it is taken.
class WashTool : public Tool {
public:
    COMPONENT(WashTool, Tool)
    void pressed() override;
};

/// Rubbed on the pet, the bottle colours the foam; tapped, it gives a drop.
class ShampooInHand : public WashTool {
public:
    COMPONENT(ShampooInHand, WashTool)

protected:
    void work() override;
    void rest() override;
};

/// The sponge: white foam.
class Loofah : public WashTool {
public:
    COMPONENT(Loofah, WashTool)

protected:
    void work() override;
    void rest() override;
};

class Towel : public WashTool {
public:
    COMPONENT(Towel, WashTool, dryingTime)
    float dryingTime = 1;  ///< seconds after which the pet is dry
    float time = 0;

protected:
    void work() override;
    void rest() override;
};

/// Blows bubbles as long as it is swung.
class BubbleBlower : public BubbleWand {
public:
    COMPONENT(BubbleBlower, BubbleWand)
    void pressed() override;

protected:
    void rest() override;
};

// ---- The room

/// A toy of the tub. While the pet plays with it, it lies elsewhere.
class Toy : public Component {
public:
    COMPONENT(Toy, Component, action, sound, inPlay, reaction, playTime)
    int action = 0;  ///< by `Bathroom::Action`
    AudioClip sound;
    Ref<Object> inPlay;    ///< how it looks while the pet plays with it
    std::string reaction;  ///< what the pet does
    float playTime = 4;

    void pressed() override;
    void putBack();
    /// The child wants something else now.
    void interrupt();

private:
    uint64_t since = 0;  ///< the frame in which it was taken
};

/// On the water gun while the pet plays with it: a shot hits the glass between the child and the pet.
class WaterSplash : public Component {
public:
    COMPONENT(WaterSplash, Component, waterSplash)
    Ref<Visual> waterSplash;
    void enabled() override;
    void disabled() override;
};

class Bathroom : public PetRoom {
public:
    MANAGER(Bathroom, PetRoom, allFoamImages, help, tub, tuvoAnimator, showerWater, showerJet, tuvoJet, knob, fog, steamParent,
            sponge, tap, rubbing)
    OPERATIONS(Bathroom, startHotShower, toggleSpray)
    /// What fills the bar.
    enum Action { boat, waterGun, rubberDuck, shampooDrop, airBubbles };

    Ref<Object> allFoamImages;  ///< the foam that comes onto the pet
    Ref<HelpingHand> help;
    Ref<Animator> tub, tuvoAnimator;
    Ref<Object> showerWater;         ///< what falls onto the pet, with its sound
    Ref<Object> showerJet, tuvoJet;  ///< where it comes from
    Ref<Object> knob, fog, steamParent, sponge;
    AudioClip tap, rubbing;
    bool isShowerOn = false, isHotShowerOn = false, isCleaningByTowel = false;
    bool isSoaped = false, isRinsed = false;

    void startHotShower();
    void toggleSpray();
    /// A patch was rubbed with soap.
    void soaped();
    /// All is done: soap, water, towel.
    void dried();
    void clearFoamByTowel();
    void started() override;
    void frame() override;

protected:
    void rewarded() override;

private:
    void setWater(bool isOn, Ref<Object> jet);
    void closeHotWater();
    Routine clearFoam();
    /// First a sponge, then what is missing for the smiley.
    HelpingHand::Move nextMove() const;
    std::vector<Ref<Foam>> foams;
    int soapCount = 0;
};

}  // namespace bathroom
