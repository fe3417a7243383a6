#include "engine/device/device.h"

#include <SDL.h>
#include <sys/utsname.h>

#include <memory>
#include <random>

#include "engine/settings.h"

std::string device::id() {
    if (!settings.has("deviceId")) {
        std::random_device chance;  // the game's own source can be seeded, and then all devices would be one
        std::string digits;
        for (int i = 0; i < 32; i++) digits += "0123456789abcdef"[chance() % 16];
        settings.set("deviceId", digits);
    }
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
