#pragma once
#include <functional>

#include "engine/event.h"

/// Keeps the child's progress with the account, and brings it to a new device: the player's record, the decorated room, the
/// people that were made, and the profile picture with the recorded welcome.
///
/// Nothing is stored over a copy that this device has not seen yet: after a sign-in each part is asked for first.
struct ProgressBackup {
    static inline Event<> onRecordReplaced;   ///< the player's record has been replaced
    static inline Event<> onPictureReplaced;  ///< so have the picture and the recording

    /// After a sign-in. What the account has replaces what is here, and what it lacks it gets. Where it only has what this device
    /// had kept there before a sign-out, what the child has played here since stays and is kept, too.
    static void getAllData();
    /// When the app starts with an account. Progress made on another device comes here, unless the child has played on here
    /// since.
    static void getWhatIsNewer();
    /// Calls back when all is stored, or could not be.
    static void storeAllGameSpecificData(std::function<void()> whenDone = {});
    static void forgetWhatWasAgreed();
};
