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
    size_t at = email.find('@'), dot = email.find('.', at);
    if (dot == email.npos || !isMadeOf(email.substr(0, at), ".-") || !isMadeOf(email.substr(at + 1, dot - at - 1), "-"))
        return false;
    while (dot != email.npos) {
        size_t next = email.find('.', dot + 1);
        auto ending = email.substr(dot + 1, next == email.npos ? next : next - dot - 1);
        if (ending.size() < 2 || ending.size() > 3 || !isMadeOf(ending, "")) return false;
        dot = next;
    }
    return true;
}
