#pragma once
#include <array>
#include <map>
#include <string>

namespace pictures {

/// Red, green and blue from 0 to 255, and how solid it is.
struct Tone {
    float r = 0, g = 0, b = 0, alpha = 1;

    bool operator==(const Tone&) const = default;
    Tone faded(float to) const { return {r, g, b, to}; }
};
Tone mix(const Tone& from, const Tone& to, float share);
/// `#a6dc62`, or the short `#fff`.
Tone readTone(std::string_view hex);
std::string inHex(const Tone& tone);

/// Light, middle and dark: each colour of the palette has these three.
using Tones = std::array<Tone, 3>;
using Palette = std::map<std::string, Tones, std::less<>>;
Palette readPalette(std::string_view text);

/// The air between a thing and the eye takes its share of all colours.
struct Air {
    float haze = 0;
    Tone colour;

    Tone operator()(const Tone& tone) const { return mix(tone, colour, haze).faded(tone.alpha); }
};

/// Exchanges colours: leaf for blossom, fur for cinnamon-dark.
using Tints = std::map<std::string, std::string, std::less<>>;

}  // namespace pictures
