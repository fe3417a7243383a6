#pragma once
#include <memory>
#include <string>
#include <string_view>

/// Keeps what lets others in: sessions and the addresses they belong to. Nothing of it may be logged.
class ProtectedSettings {
public:
    virtual ~ProtectedSettings() = default;
    /// Empty if there is none, or if it cannot be read now.
    virtual std::string get(std::string_view key) = 0;
    /// Whether there may be one that cannot be read now. It can be set anew or removed nevertheless.
    virtual bool isClosed(std::string_view) { return false; }
    virtual void set(std::string_view key, std::string_view value) = 0;
    virtual void remove(std::string_view key) = 0;
    /// Clears away what was replaced or removed while it was closed, as soon as that is possible, and then tells what it was.
    virtual std::string clearLeft(std::string_view) { return ""; }
};

/// A file that only its owner can read, until a device puts its own key store here.
extern std::unique_ptr<ProtectedSettings> protectedSettings;
