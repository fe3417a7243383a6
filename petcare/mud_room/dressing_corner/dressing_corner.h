#pragma once
#include "core/scene_components/taps.h"
#include "engine/particles.h"
#include "petcare/mud_room/tools.h"

namespace dressing_corner {

/// Hangs from its 0 0 and is drawn shut. A finger pulls it to any height.
class PullCurtain : public Component {
public:
    static constexpr float rolledUp = 0.14f;
    COMPONENT(PullCurtain, Component, length, hangs)
    float length = 3;        ///< when it is shut
    float hangs = rolledUp;  ///< so much of it, at first
    bool isSecret = false;   ///< what happens behind it, so no finger draws it
    /// By where it hangs now, whoever has moved it there.
    bool hangsOpen() const { return share() < 0.5f; }
    Tween pull(bool open, float seconds);
    void started() override { object().setLocalScale({1, hangs}); }
    void pressed() override;
    void dragged() override;
    void released() override;

private:
    float share() const { return object().localScale().y; }
    float grip = 0;
    bool isHeld = false;
};

/// Behind its curtain whoever stands there gets into the next costume. Meanwhile nobody comes or goes.
class DressingBooth : public Spot {
public:
    COMPONENT(DressingBooth, Spot, curtain, glitter)
    OPERATIONS(DressingBooth, pull)
    Ref<PullCurtain> curtain;
    Ref<Particles> glitter;
    DressingBooth() { takes = "Person"; }
    void pull();

protected:
    void refused(Movable& thing) override;

private:
    Routine change();
    int next = 0;
};

/// Zaz thinks that nobody sees him.
class HidingZaz : public mud_room::Ticklish {
public:
    COMPONENT(HidingZaz, SceneTap, curtain, zaz)
    OPERATIONS(HidingZaz, pull)
    Ref<PullCurtain> curtain;
    Ref<Object> zaz;
    void pull();
    void beTickled() override;

protected:
    void answer() override;

private:
    Routine hide();
    Routine greet();
    bool isHidden = false;
};

}  // namespace dressing_corner
