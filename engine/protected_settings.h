#pragma once
#include <memory>
#include <string>
#include <string_view>

/// Keeps what lets others in: sessions and the addresses they belong to. Nothing of it may be logged.
class ProtectedSettings {
public:
    virtual ~ProtectedSettings() = default;
    /// Empty if there is none.
    virtual std::string get(std::string_view key) = 0;
    virtual void set(std::string_view key, std::string_view value) = 0;
    virtual void remove(std::string_view key) = 0;
};

/// A file that only its owner can read, until a device puts its own key store here.
extern std::unique_ptr<ProtectedSettings> protectedSettings;
