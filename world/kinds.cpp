#include "world/kinds.h"

#include "engine/lines.h"

Kinds::Kinds(std::string_view text) {
    for (auto& name : split(std::string(text), ','))
        if (!name.empty()) names.push_back(name);
}

bool Kinds::has(const Object& thing) const {
    if (!thing.tag.empty() && std::find(names.begin(), names.end(), thing.tag) != names.end()) return true;
    for (auto& one : thing.allComponents())
        for (auto type = &one->typeInfo(); type; type = type->base)
            if (std::find(names.begin(), names.end(), type->name) != names.end()) return true;
    return false;
}

std::string Kinds::unknown() const {
    for (auto& name : names)
        if (std::isupper(static_cast<unsigned char>(name[0])) &&
            std::none_of(allTypes().begin(), allTypes().end(), [&](auto type) { return type->name == name; }))
            return name;
    return "";
}

std::string mistakeInTemplates(const Object& maker, std::initializer_list<const std::vector<Ref<Object>>*> lists) {
    // Templates of one text lie side by side, below one object that holds them all.
    auto whole = [](const Object& one) {
        auto at = &one;
        while (at->parent() && at->parent()->parent()) at = at->parent().get();
        return at;
    };
    for (auto list : lists)
        for (auto& thing : *list)
            if (thing && whole(*thing) == whole(maker))
                return thing->name + " is a thing that stands here; give the template another name";
    return "";
}

std::string Changeable::mistakeInScene() const { return mistakeInTemplates(object(), {&hot, &cold, &juice, &colour, &clothing}); }
