#pragma once
#include "core/character/rising_note.h"

namespace piano_songs {

/// A note that falls onto a key. Once that is played, it rises and fades away.
class FallingNote : public RisingNote {
public:
    COMPONENT(FallingNote, RisingNote)
    void started() override;
};

}  // namespace piano_songs
