#pragma once
#include "core/effects/soap_bubble.h"
#include "core/scene_components/taps.h"

namespace diaper_change {

/// A drawer of the chest. At first it shakes until it is opened; later each tap brings the next thing in it.
class Drawer : public SceneTap {
public:
    COMPONENT(Drawer, SceneTap, drawer, openPosX, makesDiapers, childGameObject)
    Ref<Object> drawer;
    float openPosX = -2.3f;  ///< how far it comes out
    bool makesDiapers = false;
    std::vector<Ref<Object>> childGameObject;  ///< what lies in it
    int tapCount = 0;                          ///< which of them comes next
    bool isOpen = false;

    void created() override;
    void shakePosition();
    /// The others make room for fresh ones.
    void keepOnly(Ref<Object> thing);
    /// Shut, and as it was in the beginning.
    void closeCabinetForNew();
    bool isShaking() const { return shaking.isWaiting(); }
    Ref<Object> shownThing() const;

protected:
    void answer() override;

private:
    Routine showNext();
    void showOnly(int index);
    /// What lies in it; not while it glides, or it would come back to a wrong place.
    void letTake(bool canBeTaken);
    void makeObject();
    Call shaking;
    bool isBusy = false;
};

/// Each touch takes a tissue out of it, which wipes as long as it is held.
class TissueBox : public Component {
public:
    COMPONENT(TissueBox, Component, tissueTemplate, colours, tissueUse, eraseSound)
    Ref<Object> tissueTemplate;
    std::vector<Colour> colours;  ///< of the tissues
    AudioClip tissueUse, eraseSound;
    void pressed() override;
    void dragged() override;
    void released() override;

private:
    void wipe(bool isOnPet);
    Ref<Object> tissue;
    bool isWiping = false;
};

/// Something from a drawer that pets like: powder, a toy.
class PowderOrToy : public Tool {
public:
    COMPONENT(PowderOrToy, Tool, isPowder, powderParticleEffect, sound)
    bool isPowder = false;             ///< it is turned over to be used
    Ref<Object> powderParticleEffect;  ///< comes out meanwhile
    AudioClip sound;
    void pressed() override;

protected:
    void work() override;
    void rest() override;

private:
    bool isFelt = false;
};

/// The pet likes its bubbles.
class PetBubbleWand : public BubbleWand {
public:
    COMPONENT(PetBubbleWand, BubbleWand)
    void pressed() override;

protected:
    void rest() override;
};

/// A guest at the window: it comes in whenever it is shown, and leaves when it is tapped.
class WindowGuest : public Component {
public:
    COMPONENT(WindowGuest, Component, customAnimation, entryAnimationDuration, exitAnimationDuration, oneShot, itemCollider,
              parent, animator, sound, playLoop)
    bool customAnimation = false;  ///< slides in and out instead of playing "entry" and "tap"
    float entryAnimationDuration = 1, exitAnimationDuration = 1;
    bool oneShot = false;  ///< hides again as soon as it has come
    Ref<Collider> itemCollider;
    Ref<Object> parent;
    Ref<Animator> animator;
    AudioClip sound;
    bool playLoop = false;

    void created() override;
    void enabled() override;
    void disabled() override;
    void pressed() override;

private:
    Routine enableClick();
    Routine playTapAnim();
    Vec2 startPlace;
};

}  // namespace diaper_change
