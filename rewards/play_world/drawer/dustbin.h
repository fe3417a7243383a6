#pragma once
#include "core/scene_state/saveable.h"
#include "world/spot.h"

namespace play_world {

/// Comes down while something is carried. What is held over it gets small, and is gone when it is let go there; whoever sat on it
/// gets away.
class Dustbin : public Spot, public Saveable {
public:
    COMPONENT(Dustbin, Spot, body, lid, hangsAt)
    Ref<Object> body, lid;
    Vec2 hangsAt;  ///< from where the scene has put it
    Dustbin();
    bool wants(const Movable& thing) const override;
    bool keepsMade() const override { return false; }
    void started() override;
    void frame() override;

    std::string stateName() const override { return "ThrownAway"; }
    Json captureState() const override;
    void restoreState(const Json& state) override;

protected:
    void came(Movable& thing) override;

private:
    Routine swallow(Ref<Movable> thing);
    void show(bool isShown);
    void open(bool isOpen);
    void forget(Movable& thing);
    Ref<Movable> carried;
    Vec2 homePlace;
    bool isDown = false, isOver = false, isEating = false;
    bool wasElsewhere = false;    ///< what hangs right there is carried away first, or it would be gone after a nudge
    std::vector<int> thrownAway;  ///< things of the scene that the drawer has, too; all others are there again at the next visit
    std::vector<int> missing;
};

}  // namespace play_world
