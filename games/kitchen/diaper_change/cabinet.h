#pragma once
#include "core/effects/soap_bubble.h"
#include "core/scene_components/taps.h"

namespace diaper_change {

/// A drawer of the chest. At first it shakes until it is opened; later each tap brings the next thing in it.
class CabinetDiaperDisine : public SceneTap {
public:
    COMPONENT(CabinetDiaperDisine, SceneTap, drawer, openPosX, makesDiapers, childGameobject)
    Ref<Object> drawer;
    float openPosX = -2.3f;  ///< how far it comes out
    bool makesDiapers = false;
    std::vector<Ref<Object>> childGameobject;  ///< what lies in it
    int tapCount = 0;                          ///< which of them comes next
    bool isOpen = false;

    void created() override;
    void ShakePosation();
    /// The others make room for fresh ones.
    void keepOnly(Ref<Object> thing);
    /// Shut, and as it was in the beginning.
    void CloseCabinateForNew();
    bool isShaking() const { return shaking.isWaiting(); }
    Ref<Object> shownThing() const;

protected:
    void answer() override;

private:
    Routine showNext();
    void showOnly(int index);
    /// What lies in it; not while it glides, or it would come back to a wrong place.
    void letTake(bool canBeTaken);
    void InstantiateObject();
    Call shaking;
    bool isBusy = false;
};

/// Each touch takes a tissue out of it, which wipes as long as it is held.
class NapkinBoxDiaperDesign : public Component {
public:
    COMPONENT(NapkinBoxDiaperDesign, Component, tissuePrefab, colors, tissueUse, errage)
    Ref<Object> tissuePrefab;
    std::vector<Colour> colors;  ///< of the tissues
    AudioClip tissueUse, errage;
    void pressed() override;
    void dragged() override;
    void released() override;

private:
    void wipe(bool isOnPet);
    Ref<Object> tissue;
    bool isWiping = false;
};

/// Something from a drawer that pets like: powder, a toy.
class PowderDiaperDesign : public Tool {
public:
    COMPONENT(PowderDiaperDesign, Tool, power, powerParticalEffct, sound)
    bool power = false;              ///< it is turned over to be used
    Ref<Object> powerParticalEffct;  ///< comes out meanwhile
    AudioClip sound;
    void pressed() override;

protected:
    void work() override;
    void rest() override;

private:
    bool isFelt = false;
};

/// The pet likes its bubbles.
class AirBublePopDiaperDesign : public BubbleWand {
public:
    COMPONENT(AirBublePopDiaperDesign, BubbleWand)
    void pressed() override;

protected:
    void rest() override;
};

/// A guest at the window: it comes in whenever it is shown, and leaves when it is tapped.
class DressAdon : public Component {
public:
    COMPONENT(DressAdon, Component, CustomAnim, EntryanimDur, ExitanimDur, oneShot, itemCollider, parent, animator, sound,
              playLoop)
    bool CustomAnim = false;  ///< slides in and out instead of playing "entry" and "tap"
    float EntryanimDur = 1, ExitanimDur = 1;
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
    Routine EnableClick();
    Routine PlayTapAnim();
    Vec2 defaultPos;
};

}  // namespace diaper_change
