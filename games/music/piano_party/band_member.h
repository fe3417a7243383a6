#pragma once
#include "core/drag/drag.h"
#include "engine/animator.h"
#include "engine/audio.h"

namespace piano_party {

/// A member of the band. A tap lets it play the instrument of its spot, or rest. Carried onto another member, both change places,
/// and each goes on playing or resting there.
class BandMember : public Drag {
public:
    COMPONENT(BandMember, Drag, singingSound)
    Ref<Animator> animator;
    AudioClip singingSound;            ///< its own voice
    bool isPlayingInstrument = false;  ///< only taps change it

    void started() override;
    void pressed() override;
    void released() override;
    /// On a spot it plays, or rests; anywhere else it only falls silent.
    void playAnimationRespectToPosition(bool isIdleAnimation);
    void hopTo(Vec2 spot);
    /// In the air, between two spots.
    bool isOnTheWay() const { return isMoving || hopping.isRunning(); }

protected:
    void arrivedHome() override;

private:
    Routine hop();
    void perform() { playAnimationRespectToPosition(!isPlayingInstrument); }
    RoutineHandle hopping;
    AudioClip part;  ///< what it plays now
};

}  // namespace piano_party
