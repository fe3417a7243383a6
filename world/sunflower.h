#pragma once
#include "core/scene_components/taps.h"

/// A flower with a face: each tap pulls a petal out. Left in peace for a moment, it grows them all again.
class Sunflower : public SceneTap {
public:
    COMPONENT(Sunflower, SceneTap, petals, petal, sounds, waitsForLast)
    Ref<Object> petals;             ///< go in this order
    Picture petal;                  ///< instead of the yellow one
    std::vector<AudioClip> sounds;  ///< of each petal, if it has one of its own
    bool waitsForLast = false;      ///< nothing grows again until all are gone, and then one by one
    void started() override;
    /// How many it still has.
    size_t count() const { return petals->children().size() - pulled; }

protected:
    void answer() override;

private:
    void letFly(const Ref<Object>& one);
    Routine growAgain();
    size_t pulled = 0;
    bool isGrowing = false;
};
