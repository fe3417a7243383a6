#pragma once
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/geometry.h"
#include "engine/ref.h"

class Object;
class Component;
struct TypeInfo;

/// The text of one field in a scene: an attribute, or an element with one element an entry.
class FieldReader {
public:
    virtual ~FieldReader() = default;
    virtual const std::string& text() const = 0;
    /// The entries of a list, written `a, b, c` or as elements.
    virtual std::vector<std::unique_ptr<FieldReader>> entries() const = 0;
    /// A field of a record; none where the scene does not give it.
    virtual std::unique_ptr<FieldReader> field(std::string_view name) const = 0;
    virtual std::vector<std::string> fieldNames() const = 0;
    /// The object that the text names, as seen from the component that has the field. `Set1/*` names all below `Set1`.
    virtual std::vector<Object*> objects() const = 0;
    /// The nearest object of that name or path; none, without a complaint, if there is none.
    virtual Object* objectNamed(const std::string& path) const = 0;
    /// The component that holds the field.
    virtual Component& holder() const = 0;
    /// The text that the field stands in: `games/kitchen/Kitchen.xml`.
    virtual const std::string& file() const = 0;
    /// Calls back when all fields have been read, for what depends on several of them.
    virtual void whenAllAreRead(std::function<void(const FieldReader&)> check) const = 0;
    /// A mistake in the scene: an error of the build, a line in the log later.
    virtual void complain(const std::string& what) const = 0;
};

/// Which thing in a copy stands for which in the original.
class Copies {
public:
    std::unordered_map<const Thing*, Thing*> made;
    template <class T>
    Ref<T> of(const Ref<T>& original) const {
        auto found = made.find(original.get());
        return found == made.end() ? original : Ref<T>(static_cast<T*>(found->second));
    }
};

/// How a type is read from a scene. Types of our own join by a specialisation, plain records by `RECORD`. What holds things also
/// says how it is copied, since a copy has things of its own.
template <class T>
struct FieldType;

template <class T>
void copyField(const T& from, T& to, const Copies& copies) {
    if constexpr (requires { FieldType<T>::copy(from, to, copies); })
        FieldType<T>::copy(from, to, copies);
    else
        to = from;
}

struct FieldInfo {
    std::string_view name;
    void (*read)(void* holder, const FieldReader& from);
    void (*copy)(const void* from, void* to, const Copies& copies);
};

template <auto Member>
struct FieldOf;
template <class Holder, class Value, Value Holder::*Member>
struct FieldOf<Member> {
    /// A component comes as a pointer to `Component`, a record as itself.
    static Holder* of(void* holder) {
        if constexpr (std::is_base_of_v<Component, Holder>)
            return static_cast<Holder*>(static_cast<Component*>(holder));
        else
            return static_cast<Holder*>(holder);
    }
    static void read(void* holder, const FieldReader& from) { FieldType<Value>::read(from, of(holder)->*Member); }
    static void copy(const void* from, void* to, const Copies& copies) {
        copyField<Value>(of(const_cast<void*>(from))->*Member, of(to)->*Member, copies);
    }
};

/// What scenes may set in a record that a field holds: `struct Drink { RECORD(Drink, name, colour) ... };`
#define RECORD(Type, ...)                                                                      \
    static const std::vector<FieldInfo>& recordFields() {                                      \
        static const std::vector<FieldInfo> all = {__VA_OPT__(FIELD_LIST(Type, __VA_ARGS__))}; \
        return all;                                                                            \
    }

// One entry of a list for each name, up to 64 of them.
#define FIELD_ENTRY(Type, name) FieldInfo{#name, &FieldOf<&Type::name>::read, &FieldOf<&Type::name>::copy},
#define FIELD_PARENS ()
#define FIELD_EXPAND(...) FIELD_EXPAND3(FIELD_EXPAND3(FIELD_EXPAND3(FIELD_EXPAND3(__VA_ARGS__))))
#define FIELD_EXPAND3(...) FIELD_EXPAND2(FIELD_EXPAND2(FIELD_EXPAND2(FIELD_EXPAND2(__VA_ARGS__))))
#define FIELD_EXPAND2(...) FIELD_EXPAND1(FIELD_EXPAND1(FIELD_EXPAND1(FIELD_EXPAND1(__VA_ARGS__))))
#define FIELD_EXPAND1(...) __VA_ARGS__
#define FIELD_LIST(Type, ...) FIELD_EXPAND(FIELD_EACH(FIELD_ENTRY, Type, __VA_ARGS__))
#define FIELD_EACH(entry, Type, name, ...) entry(Type, name) __VA_OPT__(FIELD_AGAIN FIELD_PARENS(entry, Type, __VA_ARGS__))
#define FIELD_AGAIN() FIELD_EACH

// ---- The types that fields can have

namespace fields {
bool toBool(const FieldReader& from);
double toNumber(const FieldReader& from);
Vec2 toVec2(const FieldReader& from);
Colour toColour(const FieldReader& from);
Component* componentOf(Object& object, const TypeInfo& type);
void complainMissing(const FieldReader& from, std::string_view type);
std::string enumName(std::string_view signature);
}  // namespace fields

template <class T>
requires std::is_arithmetic_v<T>
struct FieldType<T> {
    static void read(const FieldReader& from, T& to) {
        if constexpr (std::is_same_v<T, bool>)
            to = fields::toBool(from);
        else
            to = static_cast<T>(fields::toNumber(from));
    }
};

template <>
struct FieldType<std::string> {
    static void read(const FieldReader& from, std::string& to) { to = from.text(); }
};
template <>
struct FieldType<Vec2> {
    static void read(const FieldReader& from, Vec2& to) { to = fields::toVec2(from); }
};
template <>
struct FieldType<Colour> {
    static void read(const FieldReader& from, Colour& to) { to = fields::toColour(from); }
};

/// Enumerations are written by the names of their values, the first 64 of which are known.
template <class T>
requires std::is_enum_v<T>
struct FieldType<T> {
    template <T value>
    static std::string name() {
        return fields::enumName(__PRETTY_FUNCTION__);
    }
    template <size_t... i>
    static std::vector<std::string> names(std::index_sequence<i...>) {
        return {name<static_cast<T>(i)>()...};
    }
    static void read(const FieldReader& from, T& to) {
        static const auto all = names(std::make_index_sequence<64>());
        for (size_t i = 0; i < all.size(); i++)
            if (all[i] == from.text()) {
                to = static_cast<T>(i);
                return;
            }
        from.complain("there is no value called " + from.text());
    }
};

template <class T>
struct FieldType<Ref<T>> {
    /// What `object` is to a field of this type: itself, or its component.
    static T* in(Object* object) {
        if constexpr (std::is_same_v<T, Object>)
            return object;
        else
            return static_cast<T*>(fields::componentOf(*object, T::type()));
    }
    static void read(const FieldReader& from, Ref<T>& to) {
        if (from.text() == "none") return void(to = nullptr);
        auto found = from.objects();
        T* thing = found.empty() ? nullptr : in(found[0]);
        if (!found.empty() && !thing) {
            if constexpr (!std::is_same_v<T, Object>) fields::complainMissing(from, T::typeName());
        }
        to = thing;
    }
    static void copy(const Ref<T>& from, Ref<T>& to, const Copies& copies) { to = copies.of(from); }
};

template <class T>
struct FieldType<std::vector<T>> {
    static void read(const FieldReader& from, std::vector<T>& to) {
        to.clear();
        for (auto& entry : from.entries()) {
            T value{};
            FieldType<T>::read(*entry, value);
            to.push_back(std::move(value));
        }
    }
    static void copy(const std::vector<T>& from, std::vector<T>& to, const Copies& copies) {
        to.assign(from.size(), T{});
        for (size_t i = 0; i < from.size(); i++) {
            T value{};
            copyField<T>(from[i], value, copies);
            to[i] = std::move(value);
        }
    }
};

/// A list of things takes all that a pattern such as `Set1/*` finds.
template <class T>
struct FieldType<std::vector<Ref<T>>> {
    static void read(const FieldReader& from, std::vector<Ref<T>>& to) {
        to.clear();
        for (auto& entry : from.entries()) {
            bool isPattern = entry->text().ends_with('*');
            if (entry->text() == "none") {
                to.emplace_back();
                continue;
            }
            auto found = entry->objects();
            for (Object* object : found) {
                if (T* thing = FieldType<Ref<T>>::in(object))
                    to.push_back(thing);
                else if (!isPattern) {
                    if constexpr (!std::is_same_v<T, Object>) fields::complainMissing(*entry, T::typeName());
                }
            }
        }
    }
    static void copy(const std::vector<Ref<T>>& from, std::vector<Ref<T>>& to, const Copies& copies) {
        to.clear();
        for (auto& one : from) to.push_back(copies.of(one));
    }
};

template <class T>
requires requires { T::recordFields(); }
struct FieldType<T> {
    static void read(const FieldReader& from, T& to) {
        for (auto& name : from.fieldNames()) {
            bool known = false;
            for (auto& field : T::recordFields())
                if (field.name == name) {
                    field.read(&to, *from.field(name));
                    known = true;
                }
            if (!known) from.complain("a record here has no field " + name);
        }
    }
    static void copy(const T& from, T& to, const Copies& copies) {
        for (auto& field : T::recordFields()) field.copy(&from, &to, copies);
    }
};
