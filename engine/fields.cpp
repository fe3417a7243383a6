#include "engine/fields.h"

#include "engine/game.h"
#include "engine/lines.h"
#include "engine/palette.h"

namespace {
double numberIn(const std::string& text, const FieldReader& from) {
    char* end = nullptr;
    double number = std::strtod(text.c_str(), &end);
    if (text.empty() || *end) from.complain("\"" + text + "\" is no number");
    return number;
}
}  // namespace

bool fields::toBool(const FieldReader& from) {
    const std::string& text = from.text();
    if (text != "yes" && text != "no") from.complain("\"" + text + "\" should be yes or no");
    return text == "yes";
}

double fields::toNumber(const FieldReader& from) { return numberIn(from.text(), from); }

Vec2 fields::toVec2(const FieldReader& from) {
    std::vector<float> all;
    for (auto& word : split(from.text(), ' '))
        if (!word.empty()) all.push_back(static_cast<float>(numberIn(word, from)));
    if (all.empty() || all.size() > 2) from.complain("\"" + from.text() + "\" should be two numbers");
    return all.empty() ? Vec2{} : Vec2{all.front(), all.back()};
}

Colour fields::toColour(const FieldReader& from) {
    auto colour = colourNamed(from.text());
    if (!colour) from.complain("there is no colour " + from.text());
    return colour.value_or(Colour{});
}

Component* fields::componentOf(Object& object, const TypeInfo& type) {
    for (auto& one : object.allComponents())
        if (one->typeInfo().is(type)) return one.get();
    return nullptr;
}

void fields::complainMissing(const FieldReader& from, std::string_view type) {
    from.complain(from.text() + " has no component " + std::string(type));
}

/// The value's name at the end of a compiler's signature. What a number without a name gives there, `(Side)5`, no scene says.
std::string fields::enumName(std::string_view signature) {
    constexpr std::string_view before = "value = ";
    auto name = signature.substr(signature.rfind(before) + before.size());
    name = name.substr(0, name.find_first_of(";]"));
    size_t colon = name.rfind("::");
    return std::string(colon == name.npos ? name : name.substr(colon + 2));
}
