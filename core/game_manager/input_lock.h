#pragma once
#include <memory>
#include <source_location>

/// Keeps taps out while it is set or held. Read and set it like a plain `bool`. Debug builds log who changed it, since a lock
/// that somebody forgot is a game that answers no finger.
class InputLock {
public:
    struct Change {
        bool isSet;
        std::source_location by;
        Change(bool isSet, std::source_location by = std::source_location::current()) : isSet(isSet), by(by) {}
    };
    /// Locks as long as it lives. In a routine that is until its end, also when it is stopped halfway:
    /// `InputLock::Hold still(GameManager::instance->worldLock);`
    class Hold {
    public:
        explicit Hold(const InputLock& lock) : count(lock.holds) { ++*count; }
        ~Hold() { --*count; }
        Hold(const Hold&) = delete;
        Hold& operator=(const Hold&) = delete;

    private:
        std::shared_ptr<int> count;
    };
    explicit InputLock(const char* name) : name(name) {}
    InputLock(const InputLock&) = delete;
    InputLock& operator=(const InputLock&) = delete;
    bool operator=(Change to);
    operator bool() const { return isSet || *holds > 0; }

private:
    const char* name;
    bool isSet = false;
    std::shared_ptr<int> holds = std::make_shared<int>(0);  ///< outlives the lock as long as somebody holds it
};
