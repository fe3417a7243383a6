#pragma once
#include <memory>

/// Keeps taps out while somebody holds it. Read it like a plain `bool`.
class InputLock {
public:
    /// Locks as long as it lives. In a routine that is until its end, also when it is stopped halfway:
    /// `InputLock::Hold still(GameManager::instance->worldLock);` A component that locks for a while keeps one in a
    /// `std::optional`.
    class Hold {
    public:
        explicit Hold(const InputLock& lock) : count(lock.holds) { ++*count; }
        ~Hold() { --*count; }
        Hold(const Hold&) = delete;
        Hold& operator=(const Hold&) = delete;

    private:
        std::shared_ptr<int> count;
    };
    InputLock() = default;
    InputLock(const InputLock&) = delete;
    InputLock& operator=(const InputLock&) = delete;
    operator bool() const { return *holds > 0; }

private:
    std::shared_ptr<int> holds = std::make_shared<int>(0);  ///< outlives the lock as long as somebody holds it
};
