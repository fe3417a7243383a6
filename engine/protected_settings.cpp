#include "engine/protected_settings.h"

#include "engine/settings.h"

namespace {

class ProtectedFile : public ProtectedSettings {
public:
    std::string get(std::string_view key) override { return file.get(key, ""); }
    void set(std::string_view key, std::string_view value) override {
        file.set(key, value);
        file.save();
    }
    void remove(std::string_view key) override {
        file.remove(key);
        file.save();
    }

private:
    // Without a last copy: what was signed out must be gone.
    Settings file{"protected.json", {.onlyOwner = true}};
};

}  // namespace

std::unique_ptr<ProtectedSettings> protectedSettings = std::make_unique<ProtectedFile>();
