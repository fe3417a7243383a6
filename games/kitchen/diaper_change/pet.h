#pragma once
#include "core/drag/drag.h"
#include "core/scene_components/taps.h"
#include "engine/figure.h"

namespace diaper_change {

/// A piece of the worn diaper that a finger opens: a tape or the front.
class DiaperFlap : public Tappable {
public:
    COMPONENT(DiaperFlap, Tappable, opened, stripSound)
    Ref<Object> opened;  ///< how it looks then
    AudioClip stripSound;

protected:
    void tapped() override;
};

/// A dirty diaper on a pet, with a cloud that was waiting in it.
class WornDiaper : public Component {
public:
    COMPONENT(WornDiaper, Component, flaps, arrow, cloud)
    std::vector<Ref<DiaperFlap>> flaps;  ///< in the order in which they open
    Ref<Object> arrow, cloud;
    int diaperOpenCount = 0;

    /// The next piece can be opened, or all is open.
    void colliderOnSequenceOpen();
    bool isOpen() const { return diaperOpenCount == static_cast<int>(flaps.size()); }
};

/// Rolled up, it belongs into the bin.
class RolledDiaper : public Drag {
public:
    COMPONENT(RolledDiaper, Drag)
    void pressed() override;
    void released() override;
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
    COMPONENT(DiaperPet, SceneTap, portrait, waiting, done, dirt, diaper, cleaner, drawers, hideouts, sneezes, isFullOfAir)
    Ref<Figure> portrait;
    Ref<Figure> waiting;                ///< the same one, as it looks on while another pet is on the mat
    Ref<Object> done;                   ///< its mark in the pop-up
    Ref<Object> dirt;                   ///< what is to be wiped away,
    Picture cleaner;                    ///< and with what; none is a tissue
    Ref<Object> diaper;                 ///< the dirty one, as it is opened
    std::vector<int> drawers;           ///< what it needs before its new diaper
    std::vector<Ref<Object>> hideouts;  ///< it runs away, and is to be found in each of them
    bool sneezes = false;               ///< when it is powdered
    bool isFullOfAir = false;           ///< its dirty diaper carries it up into the air
    bool isChanged = false;
    bool isHiding = false;
    bool hasFlown = false;

    /// Its diaper is full of air, and that goes out with a toot.
    void fly();
    /// Once round about its belly while it goes there, in an arc of that height.
    Tween somersault(Vec2 goal, float height, float seconds);
    void play(const std::string& state) { get<Animator>()->play(state); }
    /// Wears it wherever it is seen; none takes it off.
    void wear(const Picture& picture);
    Vec2 bottom() const { return get<Figure>()->point("chest"); }

protected:
    void answer() override;

private:
    bool isFlying = false;
};

/// Powder in the air, until a finger wipes it away.
class PowderCloud : public Component {
public:
    COMPONENT(PowderCloud, Component)
    void frame() override;
    void blowAway();
};

/// One that looks on. When the mat is free, a touch lets it run there.
class NextPet : public Component {
public:
    COMPONENT(NextPet, Component, index)
    int index = 0;  ///< among all pets
    void pressed() override;
};

}  // namespace diaper_change
