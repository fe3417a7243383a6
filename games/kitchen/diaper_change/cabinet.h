#pragma once
#include "core/effects/soap_bubble.h"
#include "core/scene_components/taps.h"

namespace diaper_change {

/// A drawer of the chest. At first it shakes until it is opened; later each tap brings the next thing in it.
class Drawer : public SceneTap {
public:
    COMPONENT(Drawer, SceneTap, tray, openAt, makesDiapers, things)
    Ref<Object> tray;
    float openAt = -2.3f;  ///< how far it comes out
    bool makesDiapers = false;
    std::vector<Ref<Object>> things;  ///< what lies in it
    int tapCount = 0;                 ///< which of them comes next
    bool isOpen = false;

    void created() override;
    void callChild();
    /// The others make room for fresh ones.
    void keepOnly(Ref<Object> thing);
    /// Shut, and as it was in the beginning.
    void shut();
    bool isShaking() const { return shaking.isWaiting(); }
    Ref<Object> shownThing() const;

protected:
    void answer() override;

private:
    Routine showNext();
    void showOnly(int index);
    /// What lies in it, once it has come to rest.
    void letTake(bool canBeTaken);
    void addDiaper();
    Call shaking;
    bool isBusy = false;
};

/// Each touch takes a tissue out of it, which wipes as long as it is held.
class TissueBox : public Component {
public:
    COMPONENT(TissueBox, Component, tissueTemplate, colours, pullSound, wipeSound)
    Ref<Object> tissueTemplate;
    std::vector<Colour> colours;  ///< of the tissues
    AudioClip pullSound, wipeSound;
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
    COMPONENT(PowderOrToy, Tool, isPowder, cloud, sound)
    bool isPowder = false;  ///< it is turned over to be used
    Ref<Object> cloud;      ///< comes out meanwhile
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
    COMPONENT(WindowGuest, Component, song, isSongLooped, slides, onlyPassesBy)
    AudioClip song;
    bool isSongLooped = false;
    bool slides = false;        ///< in from the left and out to the right, where its animator has no `entry` and `tap`
    bool onlyPassesBy = false;  ///< gone as soon as it has come in
    void created() override { home = object().localPosition(); }
    void enabled() override;
    void disabled() override;
    void pressed() override;

private:
    Routine comeIn();
    Routine leave();
    Vec2 home;
};

}  // namespace diaper_change
