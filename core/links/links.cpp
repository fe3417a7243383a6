#include "core/links/links.h"

#include <SDL.h>
#include <curl/curl.h>

#include <algorithm>

#include "core/game_manager/game_manager.h"
#include "core/localization/localization_manager.h"
#include "engine/log.h"
#include "engine/settings.h"

bool isLink(std::string_view text) {
    size_t start = text.starts_with("https://") ? 8 : text.starts_with("market://") ? 9 : text.npos;
    constexpr size_t longest = 2000;  // some are kept in the player's record
    return start < text.size() && text.size() <= longest &&
           std::all_of(text.begin(), text.end(), [](char c) { return c > ' ' && c < 127; });
}

std::function<bool()> hasStore = [] { return SDL_GetPlatform() == std::string_view("Android"); };

bool leadsSomewhere(const std::string& address) { return !address.empty() && (!address.starts_with("market:") || hasStore()); }

std::string pageAddress(const std::string& setting) {
    std::string address = settings.get(setting, "");
    return leadsSomewhere(address) ? address : "";
}

std::function<bool(const std::string&)> linkOpener = [](const std::string& address) {
    if (!leadsSomewhere(address)) return log("there is no store on this device"), false;  // the system would not say so
    if (SDL_OpenURL(address.c_str()) == 0) return true;
    return log("the link cannot be opened: " + std::string(SDL_GetError())), false;
};

bool openLink(const std::string& address) {
    if (isLink(address)) return linkOpener(address);
    return log("this is no link that can be opened"), false;
}

void sayNotAvailable() {
    GameManager::instance->showMessage(LocalizationManager::instance->getLocalizedValue("Not available on this device"));
}

bool openOrExplain(const std::string& address) {
    if (openLink(address)) return true;
    sayNotAvailable();
    return false;
}

std::string escaped(const std::string& text) {
    char* made = curl_easy_escape(nullptr, text.data(), static_cast<int>(text.size()));
    std::string whole = made;
    curl_free(made);
    return whole;
}
