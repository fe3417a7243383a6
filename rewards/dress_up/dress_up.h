#pragma once
#include "core/hint_hand/helping_hand.h"
#include "core/pictures/gallery.h"
#include "core/pictures/save_panel.h"
#include "core/scene_components/taps.h"
#include "rewards/gifts/dresses.h"

namespace dress_up {

/// A firefly whose light can be switched off. The room gets a little darker, and Tuvo a little more tired.
class Firefly : public SceneTap {
public:
    COMPONENT(Firefly, SceneTap, light)
    Ref<Object> light;

protected:
    void answer() override;
};

/// Lets out one firefly after another.
class FireflyJar : public SceneTap {
public:
    COMPONENT(FireflyJar, SceneTap)

protected:
    void answer() override;
};

/// Two racks full of clothes behind a curtain, a mirror, fireflies for the light, and a camera.
class DressUpGame : public Manager {
public:
    MANAGER(DressUpGame, Manager, help, tuvo, body, lists, costumeRack, otherRack, curtain, rope, wayOut, flyingBees, jarBees,
            jarCollider, jar, night, photo, music, selectSound, curtainSound, jarSound, jarTapSound, flySound, lightSound,
            yawnSound)
    OPERATIONS(DressUpGame, changeRack, undress, takePhoto)
    Ref<HelpingHand> help;
    Ref<TuvoDressManager> tuvo;
    Ref<Animator> body;
    std::vector<Ref<GiftList>> lists;  ///< a list for each kind of dress
    Ref<Object> costumeRack, otherRack;
    Ref<Object> curtain;
    float curtainTurn = 0;
    Ref<Object> rope;                 ///< pulls it
    std::vector<Ref<Object>> wayOut;  ///< the jar's mouth, and a place before it
    std::vector<Ref<Collider>> flyingBees;
    std::vector<Ref<Object>> jarBees;
    Ref<Collider> jarCollider;
    Ref<Animator> jar;
    Ref<Sprite> night;  ///< gets darker with every light that goes out
    Ref<SavePanel> photo;
    AudioClip music, selectSound, curtainSound, jarSound, jarTapSound, flySound, lightSound, yawnSound;
    bool isCostumeRackOn = false, canChangeRack = true;
    int lightsOff = 0, beesOut = 0;

    void started() override;
    void choose(int kind, int serialNo);
    void undress();
    void takePhoto();
    void changeRack();
    void letOneOut();
    void lightChanged(bool isOn);

private:
    HelpingHand::Move nextMove();
    Routine swapRacks();
    Routine letOut(int bee);
    Routine backToDay();
    Routine backToJar(int bee);
    void spin();
    void showNewestCostume();
    bool hasNewestCostume = false;
    bool hasChosen = false;  ///< something from the rack that is shown
    bool isRopeKnown = false;
    std::vector<Vec2> placesInJar, placesOutside;
};

}  // namespace dress_up
