#pragma once
#include "core/scene_components/taps.h"
#include "world/spot.h"

namespace space_centre {

/// People hop off again.
class AlienStage : public Spot {
public:
    COMPONENT(AlienStage, Spot)
    AlienStage() { refuses = "Person"; }

protected:
    void refused(Movable& thing) override;
};

/// The button calls a ship. It takes what stands on the stage and brings what it took the last time; to an empty stage it brings
/// that, or a present.
class AlienShipButton : public SceneTap {
public:
    COMPONENT(AlienShipButton, SceneTap, ship, hold, beam, stage, down, presents)
    Ref<Object> ship, beam;
    Ref<Spot> hold;  ///< what the ship has with it
    Ref<Spot> stage;
    float down = 5;  ///< how far it comes down
    std::vector<Ref<Object>> presents;

    bool isBusy() const { return visit.isRunning(); }

protected:
    void answer() override;

private:
    Routine visitStage();
    void heard(const AudioClip& clip) const;
    RoutineHandle visit;
};

}  // namespace space_centre
