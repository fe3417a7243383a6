#include "engine/device/device.h"

#include <SDL.h>
#include <openssl/evp.h>
#include <sys/utsname.h>

#include <memory>
#include <random>

#include "engine/files.h"
#include "engine/settings.h"

namespace {

/// The same again where all that the app has kept was lost: an account that is open on this device opens on no other. The
/// system's own number stays here.
std::string newId() {
    std::string known = readFile("/etc/machine-id").value_or("");
    if (known.empty()) {
        std::random_device chance;  // the game's own source can be seeded, and then all devices would be one
        for (int i = 0; i < 8; i++) known += std::to_string(chance());
    }
    known += dataFolder().string();  // each user of the device has one
    uint8_t hash[EVP_MAX_MD_SIZE];
    EVP_Digest(known.data(), known.size(), hash, nullptr, EVP_sha256(), nullptr);
    std::string digits;
    for (int i = 0; i < 16; i++) (digits += "0123456789abcdef"[hash[i] >> 4]) += "0123456789abcdef"[hash[i] & 15];
    return digits;
}

}  // namespace

std::string device::id() {
    if (!settings.has("deviceId")) settings.set("deviceId", newId());
    return settings.get("deviceId", "");
}

std::string device::name() {
    utsname names;
    return uname(&names) == 0 ? names.machine : "";
}

std::string device::platform() { return SDL_GetPlatform(); }

std::string device::country() {
    std::unique_ptr<SDL_Locale, void (*)(void*)> wanted(SDL_GetPreferredLocales(), SDL_free);
    for (auto* one = wanted.get(); one && one->language; one++)
        if (one->country) return one->country;
    return "";
}

std::vector<std::string> device::languages() {
    std::vector<std::string> all;
    std::unique_ptr<SDL_Locale, void (*)(void*)> wanted(SDL_GetPreferredLocales(), SDL_free);
    for (auto* one = wanted.get(); one && one->language; one++) all.push_back(one->language);
    return all;
}
