#include "core/links/links.h"

#include <SDL.h>

#include <algorithm>

#include "engine/log.h"

bool isLink(std::string_view text) {
    size_t start = text.starts_with("https://") ? 8 : text.starts_with("market://") ? 9 : text.npos;
    return start < text.size() && std::all_of(text.begin(), text.end(), [](char c) { return c > ' ' && c < 127; });
}

std::function<void(const std::string&)> linkOpener = [](const std::string& address) {
    if (SDL_OpenURL(address.c_str()) != 0) log("the link cannot be opened: " + std::string(SDL_GetError()));
};

void openLink(const std::string& address) { isLink(address) ? linkOpener(address) : log("this is no link that can be opened"); }
