#pragma once
#include "core/motion/rope.h"
#include "world/creature.h"

namespace farm {

/// Hangs on the rope above it, which lets the child pull it as far as it reaches, and works on whom it is held to: trimmers,
/// microphones. It has to be the rope's hook.
class HangingTool : public Component {
public:
    COMPONENT(HangingTool, Component, reach, taken, let)
    float reach = 0.7f;  ///< from its middle
    AudioClip taken = "click", let = "whoosh";

    void pressed() override;
    void dragged() override;
    void released() override;
    std::string mistakeInScene() const override;

protected:
    /// Whom it works on.
    virtual bool isFor(const Creature&) const = 0;
    virtual void began(Creature&) = 0;
    virtual void ended() = 0;  ///< the tool or he is gone from there
    bool isHeld = false;

private:
    void touch(Ref<Creature> next);
    Ref<Creature> who;
    bool isAtWork = false;
};

}  // namespace farm
