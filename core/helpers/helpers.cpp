#include "core/helpers/helpers.h"

#include <algorithm>
#include <cctype>

namespace {

bool isMadeOf(std::string_view text, std::string_view marks) {
    return !text.empty() && std::all_of(text.begin(), text.end(), [&](char c) {
        return std::isalnum(static_cast<unsigned char>(c)) || c == '_' || marks.find(c) != marks.npos;
    });
}

}  // namespace

bool isEmailAddress(std::string_view text) {
    size_t at = text.find('@');
    if (at == text.npos || !isMadeOf(text.substr(0, at), ".-+")) return false;
    std::string_view place = text.substr(at + 1);
    size_t last = place.rfind('.');
    if (last == place.npos || place.size() - last < 3) return false;
    for (size_t start = 0, dot = 0; dot != place.npos; start = dot + 1) {
        dot = place.find('.', start);
        if (!isMadeOf(place.substr(start, dot == place.npos ? dot : dot - start), "-")) return false;
    }
    return true;
}
