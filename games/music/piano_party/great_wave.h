#pragma once
#include "engine/audio.h"
#include "engine/object.h"

namespace piano_party {

/// Rolls in when every key has been played, and carries the band on boards. Each note lets it swell. The first one leaves them
/// all under water, the next one brings them up again.
class GreatWave : public Component {
public:
    COMPONENT(GreatWave, Component, board, drowned, sound)
    Ref<Object> board;                 ///< copied for each of the band
    std::vector<Ref<Object>> drowned;  ///< out of sight while there is water over them
    AudioClip sound;

    void come();
    void swell();
    bool isRolling() const { return object().isShown(); }
    void frame() override;

private:
    void leave();
    std::vector<Ref<Object>> boards;
};

}  // namespace piano_party
