#pragma once
#include "core/drag/drag.h"
#include "core/scene_components/taps.h"
#include "engine/figure.h"

namespace diaper_change {

/// A piece of the worn diaper that a finger opens, by a tap or a pull: a tape or the front.
class DiaperFlap : public Offered {
public:
    COMPONENT(DiaperFlap, Offered, opened, openSound)
    Ref<Object> opened;  ///< how it looks then
    AudioClip openSound;

protected:
    void tapped() override;
};

/// A dirty diaper on a pet, with a cloud that was waiting in it. Once it is open it can be taken off, and belongs into the bin;
/// let go anywhere else, it is on the pet again.
class WornDiaper : public Drag {
public:
    COMPONENT(WornDiaper, Drag, flaps, arrow, cloud, spread, roll)
    std::vector<Ref<DiaperFlap>> flaps;  ///< in the order in which they open
    Ref<Object> arrow, cloud;
    Ref<Object> spread, roll;  ///< how it looks on the pet, and in a hand
    int openCount = 0;

    /// The next piece can be opened, or all is open.
    void awaitNext();
    bool isOpen() const { return openCount == static_cast<int>(flaps.size()); }
    void pressed() override;
    void released() override;

protected:
    void arrivedHome() override;

private:
    void setTakenOff(bool isOff);
};

/// It holds its breath until the dirty diaper is swallowed.
class DustBin : public Component {
public:
    COMPONENT(DustBin, Component, face, breathless)
    Ref<Object> face, breathless;
    void holdBreath(bool isHolding);
};

/// A pet of this scene, in the room and in the pop-up.
class DiaperPet : public SceneTap {
public:
    COMPONENT(DiaperPet, SceneTap, portrait, done, dirt, diaper)
    Ref<Figure> portrait;
    Ref<Object> done;    ///< its mark in the pop-up
    Ref<Object> dirt;    ///< what a tissue wipes away
    Ref<Object> diaper;  ///< the dirty one, as it is opened
    bool isChanged = false;

    void play(const std::string& state) { get<Animator>()->play(state); }
    /// Wears it here and in the pop-up; none takes it off.
    void wear(const Picture& picture);
    Vec2 bottom() const { return get<Figure>()->point("chest"); }

protected:
    void answer() override;
};

}  // namespace diaper_change
