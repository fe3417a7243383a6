#include "engine/type_info.h"

#include <cxxabi.h>

#include <cstdlib>
#include <memory>

namespace {
std::vector<const TypeInfo& (*)()>& announced() {
    static std::vector<const TypeInfo& (*)()> all;
    return all;
}
}  // namespace

bool types::add(const TypeInfo& (*type)()) {
    announced().push_back(type);
    return true;
}

std::string types::spaceOf(const std::type_info& type) {
    std::unique_ptr<char, void (*)(void*)> text(abi::__cxa_demangle(type.name(), nullptr, nullptr, nullptr), std::free);
    std::string name = text ? text.get() : "";
    size_t end = name.rfind("::");
    return end == name.npos ? "" : name.substr(0, end);
}

const std::vector<const TypeInfo*>& allTypes() {
    static std::vector<const TypeInfo*> all;
    while (all.size() < announced().size()) all.push_back(&announced()[all.size()]());
    return all;
}

const TypeInfo* findType(std::string_view name, std::string_view space) {
    const TypeInfo* shared = nullptr;
    for (const TypeInfo* type : allTypes())
        if (type->name == name) {
            if (!space.empty() && type->space == space) return type;
            if (type->space.empty()) shared = type;
        }
    return shared;
}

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
