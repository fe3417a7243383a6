#pragma once
#include <source_location>

/// Keeps taps out while it is set. Read and set it like a plain `bool`. Debug builds log who changed it, since a lock that
/// somebody forgot is a game that answers no finger.
class InputLock {
public:
    struct Change {
        bool isSet;
        std::source_location by;
        Change(bool isSet, std::source_location by = std::source_location::current()) : isSet(isSet), by(by) {}
    };
    explicit InputLock(const char* name) : name(name) {}
    InputLock(const InputLock&) = delete;
    InputLock& operator=(const InputLock&) = delete;
    bool operator=(Change to);
    operator bool() const { return isSet; }

private:
    const char* name;
    bool isSet = false;
};
