#include "engine/original.h"

#include "engine/tree.h"

namespace {
std::unordered_map<const Object*, Ref<Object>>& originals() {
    static auto* all = new std::unordered_map<const Object*, Ref<Object>>;  // outlives every object
    return *all;
}
}  // namespace

Ref<Object> originalOf(const Object& copy) {
    auto found = originals().find(&copy);
    return found == originals().end() ? nullptr : found->second;
}

void noteOriginal(Object& copy, const Object& original) {
    auto from = &original.scene() == &Tree::templates() ? Ref<Object>(const_cast<Object*>(&original)) : originalOf(original);
    if (from && &copy.scene() != &Tree::templates()) originals()[&copy] = from;
}

void forgetOriginal(const Object& copy) { originals().erase(&copy); }

std::string originalName(const Object& copy) {
    auto original = originalOf(copy);
    return original ? templateName(*original) : "";
}

std::string templateName(const Object& original) {
    std::string inner;
    const Object* home = &original;
    for (; home->parent(); home = home->parent().get()) inner = home->name + (inner.empty() ? "" : "/") + inner;
    for (auto& name : {home->name, home->name + ":" + inner})
        if (originalNamed(name).get() == &original) return name;
    return "";
}

Ref<Object> originalNamed(const std::string& name) {
    size_t colon = name.find(':');
    std::string file = name.substr(0, colon);
    Ref<Object> whole = templateExists(file) ? objectTemplate(file) : nullptr;
    if (colon == name.npos) return whole;
    for (Object* home : Tree::templates().roots)
        if (home->name == file) return home->child(name.substr(colon + 1));
    return nullptr;
}
