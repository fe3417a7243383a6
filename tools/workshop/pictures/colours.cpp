/*
 * Reads colours from their written form, writes them back and mixes them. readPalette takes each
 * line through readTone, whose errors know only the word, and adds the place in the file.
 */
#include "tools/workshop/pictures/colours.h"

#include <cmath>
#include <cstdio>

#include "engine/geometry.h"
#include "engine/lines.h"

namespace pictures {

Tone mix(const Tone& from, const Tone& to, float share) {
    return {::mix(from.r, to.r, share), ::mix(from.g, to.g, share), ::mix(from.b, to.b, share),
            ::mix(from.alpha, to.alpha, share)};
}

Tone readTone(std::string_view hex) {
    std::string digits(hex.substr(1));
    // Each digit of the short form stands for two equal ones: #fa0 is #ffaa00.
    if (digits.size() == 3) digits = {digits[0], digits[0], digits[1], digits[1], digits[2], digits[2]};
    if (digits.size() != 6 || digits.find_first_not_of("0123456789abcdefABCDEF") != digits.npos)
        throw ContentError(std::string(hex) + " is no colour");
    int value = std::stoi(digits, nullptr, 16);
    return {float(value >> 16), float(value >> 8 & 255), float(value & 255)};
}

std::string inHex(const Tone& tone) {
    char text[8];
    // Rounded, then cut to two digits each, so that the seven characters and the closing zero fill
    // the text exactly. How solid the tone is gets lost.
    std::snprintf(text, sizeof text, "#%02x%02x%02x", int(std::lround(tone.r)) & 255, int(std::lround(tone.g)) & 255,
                  int(std::lround(tone.b)) & 255);
    return text;
}

Palette readPalette(std::string_view text) {
    Palette palette;
    for (auto& line : readLines(text)) try {
            if (line.options.size() < 3) throw ContentError("a colour has three tones");
            auto tone = [&](size_t i) { return readTone(line.options[i].first); };
            // Further words on the line are ignored, and a name that comes twice keeps its last
            // tones.
            palette[line.name] = {tone(0), tone(1), tone(2)};
        } catch (const ContentError& error) {
            throw ContentError("content/palette.txt", line.number, error.what());
        }
    return palette;
}

}  // namespace pictures
