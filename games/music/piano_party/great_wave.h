#pragma once
#include "engine/audio.h"
#include "engine/object.h"

namespace piano_party {

/// Rolls in when every key has been played, and carries the band away on boards. Each note lets it swell. From under water a whale
/// takes them up on its back, from the clouds a rainbow takes them home.
class GreatWave : public Component {
public:
    COMPONENT(GreatWave, Component, rides, board, drowned, sound)
    std::vector<Ref<Object>> rides;    ///< the wave, the whale and the rainbow
    Ref<Object> board;                 ///< copied for each of the band
    std::vector<Ref<Object>> drowned;  ///< out of sight while there is water over them
    AudioClip sound;

    void come();
    void swell();
    bool isRolling() const { return object().isShown(); }
    void frame() override;

private:
    void leave();
    float surfaceAt(float x) const;
    /// In degrees.
    float slopeAt(float x) const;
    std::vector<Ref<Object>> boards;
    size_t ride = 0;  ///< the one that comes next, or rolls
};

}  // namespace piano_party
