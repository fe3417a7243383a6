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
    COMPONENT(Firefly, SceneTap, beeLight)
    Ref<Object> beeLight;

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
    MANAGER(DressUpGame, Manager, help, tuvo, tuvoAnimator, dressContainers, costumeRack, otherRack, bananaLeaf, ropeParent,
            jarBeeExitPlaces, beeColliders, beesInJar, jarCollider, jar, night, photo, music, selectSound, curtainSound, jarSound,
            jarTapSound, fireFlySound, fireFlyLightOffSound, yawnSound)
    OPERATIONS(DressUpGame, changeRack, tuvoDressReset, takePhoto)
    Ref<HelpingHand> help;
    Ref<TuvoDressManager> tuvo;
    Ref<Animator> tuvoAnimator;
    std::vector<Ref<GiftList>> dressContainers;  ///< a list for each kind of dress
    Ref<Object> costumeRack, otherRack;
    Ref<Object> bananaLeaf;  ///< the curtain
    float bananaLeafDefaultRotation = 0;
    Ref<Object> ropeParent;                     ///< pulls it
    std::vector<Ref<Object>> jarBeeExitPlaces;  ///< the jar's mouth, and a place before it
    std::vector<Ref<Collider>> beeColliders;
    std::vector<Ref<Object>> beesInJar;
    Ref<Collider> jarCollider;
    Ref<Animator> jar;
    Ref<Sprite> night;  ///< gets darker with every light that goes out
    Ref<SavePanel> photo;
    AudioClip music, selectSound, curtainSound, jarSound, jarTapSound, fireFlySound, fireFlyLightOffSound, yawnSound;
    bool isCostumeRackOn = false, canChangeRack = true;
    int beeTapCount = 0;  ///< lights that are off
    int jarTapCount = 0;  ///< fireflies that are out

    void started() override;
    void choose(int kind, int serialNo);
    void tuvoDressReset();
    void takePhoto();
    void changeRack();
    void doFlyAnim();
    void lightChanged(bool isOn);

private:
    Routine swapRacks();
    Routine letOut(int bee);
    Routine doResetWork();
    Routine backToJar(int bee);
    void spin();
    void showNewestCostume();
    bool hasNewestCostume = false;
    bool hasChosen = false;  ///< something from the rack that is shown
    std::vector<Vec2> jarBeePlaces, places;
};

}  // namespace dress_up
