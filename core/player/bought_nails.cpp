/*
 * Marks each bought thing with a setting of 1 and finds them again by trying 500 names, 100 of
 * each kind. `add` and `all` share that list, so a name outside it is neither stored nor found.
 */
#include "core/player/bought_nails.h"

#include <algorithm>
#include <array>

#include "engine/settings.h"

namespace bought_nails {

static const std::vector<std::string>& allNames() {
    constexpr int most = 100;  // of a kind
    static const std::vector<std::string> names = [] {
        std::vector<std::string> names;
        for (Kind kind : {patterns, whiteStickers, stickers, papers, gems})
            for (int i = 0; i < most; i++) names.push_back(name(kind, i));
        return names;
    }();
    return names;
}

std::string name(Kind kind, int number) {
    // In the order of `Kind`, whose value is the index here.
    constexpr std::array kinds{"Pattern", "WhiteSticker", "ColorSticker", "Nailpaper", "Gems"};
    return kinds.at(kind) + std::to_string(number);
}

std::vector<std::string> all() {
    auto names = allNames();
    std::erase_if(names, [](auto& name) { return settings.get(name, 0) != 1; });
    return names;
}

void add(const std::string& name) {
    if (std::ranges::find(allNames(), name) != allNames().end()) settings.set(name, 1);
}

}  // namespace bought_nails
