#pragma once
#include "core/keyboard/multi_touch_keyboard.h"
#include "games/music/piano_party/great_wave.h"

namespace piano_party {

/// The row of surfboards in front of the band. Each key has two voices, a piano and a flute, and a surfer, who leaps out of the
/// sea with its note and stays. Once all have been played, the great wave comes.
class Piano : public MultiTouchKeyboard {
public:
    COMPONENT(Piano, MultiTouchKeyboard, sparkPrefab, tide, wave)
    Ref<Object> sparkPrefab;
    Ref<Object> tide;  ///< in which the keys float from then on
    Ref<GreatWave> wave;
    void started() override;

protected:
    void playKey(Key key) override;
    void rest(Key key) override;
    bool isLocked() const override { return false; }

private:
    std::vector<Key> silent;  ///< not played since the last wave
};

}  // namespace piano_party
