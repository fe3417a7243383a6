#pragma once
#include <memory>
#include <optional>
#include <string>

/// Where a desktop keeps its user's secrets. It can be closed: then its owner has to open it first.
class KeyRing {
public:
    virtual ~KeyRing() = default;
    /// Empty if it holds none or does not answer; none if it holds one and stays closed, also after asking its owner.
    virtual std::optional<std::string> get(const std::string& name, bool mayAskOwner) = 0;
    /// False if it did not take it.
    virtual bool set(const std::string& name, const std::string& secret) = 0;
    /// False if it may still hold it.
    virtual bool remove(const std::string& name) = 0;
};

std::unique_ptr<KeyRing> desktopKeyRing();

/// From now on the protected settings lie in the key ring, where there is one. The program of the app calls it; tests and tools
/// leave the user's key ring alone.
void useKeyRing(std::unique_ptr<KeyRing> ring = desktopKeyRing());
