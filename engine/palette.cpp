/*
 * Looks colours up by hex digits or by a palette name with an optional tone. The palette is read
 * from the content folder at the first lookup of a name and kept from then on, so later changes to
 * the file do not show.
 */
#include "engine/palette.h"

#include <array>
#include <charconv>
#include <fstream>
#include <map>
#include <sstream>
#include <stdexcept>

#include "engine/content.h"

namespace {

std::optional<Colour> fromHex(std::string_view digits) {
    uint32_t value = 0;
    auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), value, 16);
    // All digits must be used up, so `12345g` fails although its beginning can be read.
    if (error != std::errc() || end != digits.data() + digits.size() || (digits.size() != 6 && digits.size() != 8)) return {};
    // Six digits get a full alpha: e5484d becomes e5484dff.
    if (digits.size() == 6) value = value << 8 | 0xff;
    return Colour::bytes(value >> 24, value >> 16 & 255, value >> 8 & 255, value & 255);
}

/// The palette's lines are a name and three tones: light, middle, dark.
const std::map<std::string, std::array<Colour, 3>, std::less<>>& palette() {
    static const auto all = [] {
        std::map<std::string, std::array<Colour, 3>, std::less<>> tones;
        std::ifstream in(contentFolder() / "palette.txt");
        for (std::string line; std::getline(in, line);) {
            std::istringstream words(line);
            std::string name, light, middle, dark;
            // Skips blank lines, remarks and lines with too few words. Of two lines with the same
            // name the later one counts.
            if (!(words >> name >> light >> middle >> dark) || light[0] != '#') continue;
            auto a = fromHex(light.substr(1)), b = fromHex(middle.substr(1)), c = fromHex(dark.substr(1));
            if (a && b && c) tones[name] = {*a, *b, *c};
        }
        return tones;
    }();
    return all;
}

}  // namespace

std::optional<Colour> colourNamed(std::string_view name) {
    if (name.starts_with('#')) return fromHex(name.substr(1));
    // `leaf-dark` is split into `leaf` and `dark`; without a dash the whole is the name and the
    // tone is `mid`.
    size_t dash = name.find('-');
    auto found = palette().find(name.substr(0, dash));
    if (found == palette().end()) return {};
    auto tone = dash == name.npos ? "mid" : name.substr(dash + 1);
    if (tone == "light") return found->second[0];
    if (tone == "mid") return found->second[1];
    if (tone == "dark") return found->second[2];
    return {};
}

Colour colour(std::string_view name) {
    auto found = colourNamed(name);
    if (!found) throw std::invalid_argument("there is no colour " + std::string(name));
    return *found;
}
