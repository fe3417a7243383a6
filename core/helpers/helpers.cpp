#include "core/helpers/helpers.h"

#include "engine/visual.h"

namespace {

bool isMadeOf(std::string_view text, std::string_view marks) {
    return !text.empty() && std::all_of(text.begin(), text.end(), [&](char c) {
        return std::isalnum(static_cast<unsigned char>(c)) || c == '_' || marks.find(c) != marks.npos;
    });
}

}  // namespace

void Helpers::spriteOrderInLayerUpDown(Ref<Object> transform, int orderIncreaseValue) {
    shiftOrder(transform, orderIncreaseValue);
}

bool Helpers::checkEmail(std::string_view email) {
    size_t at = email.find('@');
    if (at == email.npos || !isMadeOf(email.substr(0, at), ".-+")) return false;
    std::string_view place = email.substr(at + 1);
    size_t last = place.rfind('.');
    if (last == place.npos || place.size() - last < 3) return false;
    for (size_t start = 0, dot = 0; dot != place.npos; start = dot + 1) {
        dot = place.find('.', start);
        if (!isMadeOf(place.substr(start, dot == place.npos ? dot : dot - start), "-")) return false;
    }
    return true;
}
