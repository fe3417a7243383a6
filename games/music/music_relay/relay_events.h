#pragma once
#include "engine/event.h"
#include "engine/object.h"

namespace music_relay {

/// How the parts of the relay talk to each other: none of them needs to know another one.
struct RelayEvents {
    static inline Event<bool> onLanesOpen;         ///< the child can change lanes, or no longer
    static inline Event<int> onSoundsChanged;      ///< the song goes on in this set of sounds
    static inline Event<int, int> onNoteWanted;    ///< a set, and one of its notes
    static inline Event<int> onSongNote;           ///< has just sounded
    static inline Event<Ref<Object>> onCollected;  ///< the runner has come upon this
};

}  // namespace music_relay
