#include "engine/picture_name.h"

#include <algorithm>
#include <charconv>

#include "engine/fingerprint.h"
#include "engine/lines.h"

namespace {

std::string shortest(float number) {
    char text[32];
    return {text, std::to_chars(text, text + sizeof text, number).ptr};
}

}  // namespace

std::string canonicalName(std::string_view name) {
    auto refuse = [&](const char* why) { throw ContentError("the picture \"" + std::string(name) + "\" " + why); };
    auto lines = readLines(name);
    if (lines.size() != 1) refuse("is not one line");
    auto& [thing, numbers, options, _] = lines[0];
    if (numbers.size() > 1) refuse("has more numbers than the size it is drawn at");
    if (!numbers.empty() && !(numbers[0][0] != '<' && numbers[0][0] != '>' && std::stof(numbers[0]) > 0))
        refuse("is drawn at no size");

    std::string text = thing;
    if (float size = lines[0].numberAt(0, 1); size != 1) text += " " + shortest(size);
    std::sort(options.begin(), options.end());
    for (size_t i = 0; i < options.size(); i++) {
        auto& [key, value] = options[i];
        if (i && options[i - 1].first == key) refuse("says the same thing twice");
        bool isQuoted = value.find(' ') != value.npos;
        text += " " + key;
        if (!value.empty()) text += isQuoted ? "=\"" + value + "\"" : "=" + value;
    }
    return text;
}

std::string pictureFile(std::string_view name) { return inHex(fingerprint(canonicalName(name))) + ".pix"; }
