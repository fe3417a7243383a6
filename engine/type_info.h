#pragma once
#include <span>
#include <string>
#include <vector>

#include "engine/fields.h"

/// Something that a button or a clip can call; nothing else can be called from data.
struct OperationInfo {
    std::string_view name;
    void (*call)(Component& on, const std::string& argument);
    bool takesArgument;
};

/// Which of its handlers a component has; the others cost nothing.
enum Handler : uint32_t {
    handlesFrame = 1,
    handlesLateFrame = 2,
    handlesTouch = 4,
    handlesHover = 8,
    handlesContact = 16,
    isDrawn = 32,
    handlesDrag = 64,      ///< moves along with the finger
    handlesRelease = 128,  ///< waits for the finger to lift
};

/// What scenes, copies and searches know of a kind of component.
struct TypeInfo {
    std::string_view name;   ///< `AppleDrag`
    std::string_view space;  ///< the namespace it stands in; empty for what all games share
    const TypeInfo* base = nullptr;
    Component* (*make)() = nullptr;  ///< none for kinds that are only derived from
    uint32_t handlers = 0;
    bool isManager = false;
    std::span<const FieldInfo> fields;
    std::span<const OperationInfo> operations;

    bool is(const TypeInfo& other) const {
        for (auto type = this; type; type = type->base)
            if (type == &other) return true;
        return false;
    }
    const FieldInfo* field(std::string_view name) const;
    const OperationInfo* operation(std::string_view name) const;
};

/// Every kind of component in the program.
const std::vector<const TypeInfo*>& allTypes();
/// The kind of that name: the one in `space` (a game's own), else the one that all share. None if there is none.
const TypeInfo* findType(std::string_view name, std::string_view space);

namespace types {
/// What is known of a kind, filled in when the program starts.
template <class T>
inline constinit TypeInfo infoOf;
bool add(const TypeInfo& type);
std::string_view spaceOf(const std::type_info& type);

/// Whether one of `sources`, with a `|` behind each but the last, describes the components of `header`: both lie in one folder
/// and have one name.
consteval bool isHome(std::string_view header, std::string_view sources) {
    auto name = [](std::string_view file) {
        file = file.substr(0, file.rfind('.'));
        size_t folder = file.rfind('/');
        return folder == file.npos ? file : file.substr(file.rfind('/', folder - 1) + 1);
    };
    for (size_t end; (end = sources.find('|')) != sources.npos; sources.remove_prefix(end + 1))
        if (name(header) == name(sources.substr(0, end))) return true;
    return name(header) == name(sources);
}

template <class Member>
struct Call;
template <class Holder>
struct Call<void (Holder::*)()> {
    static constexpr bool takesArgument = false;
    template <auto member>
    static void call(Component& on, const std::string&) {
        (static_cast<Holder&>(on).*member)();
    }
};
template <class Holder, class Argument>
struct Call<void (Holder::*)(Argument)> {
    static constexpr bool takesArgument = true;
    template <auto member>
    static void call(Component& on, const std::string& text) {
        using Value = std::remove_cvref_t<Argument>;
        if constexpr (std::is_same_v<Value, std::string>)
            (static_cast<Holder&>(on).*member)(text);
        else if constexpr (std::is_same_v<Value, bool>)
            (static_cast<Holder&>(on).*member)(text == "yes" || text == "true");
        else
            (static_cast<Holder&>(on).*member)(static_cast<Value>(std::stod(text)));
    }
};
template <auto member>
OperationInfo operation(std::string_view name) {
    using Kind = Call<decltype(member)>;
    return {name, &Kind::template call<member>, Kind::takesArgument};
}
}  // namespace types
