#pragma once
#include <functional>

/// Keeps the child's progress with the account, and brings it to other devices: the player's record, the decorated room, the
/// people that were made, and the profile picture with the recorded welcome.
///
/// What comes from the account joins what is here and never takes its place; then the account gets both. So it does no harm if an
/// answer comes late or twice. Only what was made here while another account was signed in gives way.
struct ProgressBackup {
    /// After a sign-in, and when the app starts with an account.
    static void getAllData();
    /// Calls back when the account has all that is here but what it refuses, or when it could not be asked or told.
    static void storeAllGameSpecificData(const std::function<void(bool isKept)>& whenDone);
};
