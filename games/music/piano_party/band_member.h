#pragma once
#include "core/drag/drag.h"
#include "engine/animator.h"
#include "engine/audio.h"

namespace piano_party {

/// A member of the band. A tap lets it play the instrument of its spot, or rest. Carried onto another member, both change places,
/// and each goes on playing or resting there. Let go anywhere else, it comes back and rests.
class BandMember : public Drag {
public:
    COMPONENT(BandMember, Drag, singing)
    Ref<Animator> animator;
    AudioClip singing;  ///< its own voice
    bool isPlayingInstrument = false;

    void started() override;
    void pressed() override;
    void released() override;
    void hopTo(Vec2 spot);
    /// In the air, between two spots.
    bool isOnTheWay() const { return isMoving || changing.isRunning(); }

protected:
    void arrivedHome() override;

private:
    Routine hop();
    /// Plays on its spot, if it wants to.
    void perform();
    void fallSilent();
    RoutineHandle changing;  ///< to another spot
    AudioClip part;          ///< what it plays now
};

}  // namespace piano_party
