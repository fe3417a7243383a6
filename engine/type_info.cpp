/*
 * Collects the component kinds that announce themselves and finds them again by name and
 * namespace. Registration only appends a pointer to one shared list; the name index is built from
 * that list when a search needs it. Field and operation lookups climb from a kind through its
 * bases.
 */
#include "engine/type_info.h"

#include <cxxabi.h>

#include <cstdlib>
#include <memory>
#include <set>
#include <unordered_map>

namespace {
std::vector<const TypeInfo*>& known() {
    // Created on the first call, so kinds can register during static initialisation whichever
    // source file runs first.
    static std::vector<const TypeInfo*> all;
    return all;
}
}  // namespace

bool types::add(const TypeInfo& type) {
    known().push_back(&type);
    return true;
}

std::string_view types::spaceOf(const std::type_info& type) {
    // The set owns the text behind the returned views, and its nodes never move. `game::Apple`
    // gives `game`; a name without `::` gives an empty view.
    static std::set<std::string> all;
    std::unique_ptr<char, void (*)(void*)> text(abi::__cxa_demangle(type.name(), nullptr, nullptr, nullptr), std::free);
    std::string name = text ? text.get() : "";
    size_t end = name.rfind("::");
    return *all.insert(end == name.npos ? "" : name.substr(0, end)).first;
}

const std::vector<const TypeInfo*>& allTypes() { return known(); }

const TypeInfo* findType(std::string_view name, std::string_view space) {
    static std::unordered_map<std::string_view, std::vector<const TypeInfo*>> byName;
    static size_t count = 0;
    // `count` remembers how far the list is indexed, so kinds added after an earlier search are
    // still picked up.
    for (auto& all = allTypes(); count < all.size(); count++) byName[all[count]->name].push_back(all[count]);
    auto found = byName.find(name);
    if (found == byName.end()) return nullptr;
    const TypeInfo* shared = nullptr;
    for (const TypeInfo* type : found->second) {
        if (!space.empty() && type->space == space) return type;
        if (type->space.empty()) shared = type;
    }
    return shared;
}

// The nearest kind wins: a derived field hides a base's field of the same name.
const FieldInfo* TypeInfo::field(std::string_view name) const {
    for (auto type = this; type; type = type->base)
        for (auto& one : type->fields)
            if (one.name == name) return &one;
    return nullptr;
}

const OperationInfo* TypeInfo::operation(std::string_view name) const {
    for (auto type = this; type; type = type->base)
        for (auto& one : type->operations)
            if (one.name == name) return &one;
    return nullptr;
}
