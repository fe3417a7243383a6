#pragma once
#include "engine/event.h"

/// What has come from the child's account while the app is open. Whoever shows some of it shows it anew; and whoever has written
/// down what was here before joins both.
namespace arrivals {
inline Event<> onRecord;   ///< the player's record, and what was bought in the nail salon
inline Event<> onPicture;  ///< the profile picture and the recorded welcome
inline Event<> onRoom;     ///< the decorated room
}  // namespace arrivals
