#pragma once
#include "core/character/musical_note_prefab.h"

namespace piano_songs {

/// A note that falls onto a key. Once that is played, it rises and fades away.
class FingerPuppetMusicNote : public MusicalNotePrefab {
public:
    COMPONENT(FingerPuppetMusicNote, MusicalNotePrefab)
    void started() override;
};

}  // namespace piano_songs
