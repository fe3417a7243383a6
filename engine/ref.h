#pragma once
#include <cstdint>
#include <stdexcept>
#include <type_traits>
#include <typeinfo>

/// Thrown when a handle is used though its thing is gone.
struct GoneError : std::runtime_error {
    explicit GoneError(const std::type_info& type);
};

class Object;
class Component;

/// What handles can point to. When it ends, every handle to it reads as none.
class Thing {
public:
    Thing();
    Thing(const Thing&) = delete;
    Thing& operator=(const Thing&) = delete;
    virtual ~Thing();

private:
    template <class T>
    friend class Ref;
    uint32_t* turn;  ///< counts how many things have lived in this place
};

/// A handle to an object or a component. It is small, can be copied freely, and reads as none once its thing is gone.
/// A handle to an object also takes a component, and then means the component's object.
template <class T>
class Ref {
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    template <class U>
    requires std::is_convertible_v<U*, T*> Ref(U* to) : thing(to) {
        if (to) remember(static_cast<const Thing*>(to));
    }
    template <class U>
    requires std::is_convertible_v<U*, T*> Ref(const Ref<U>& to) : Ref(to.get()) {}
    template <class U>
    requires(std::is_same_v<T, Object>&& std::is_base_of_v<Component, U>) Ref(U* component)
        : Ref(component ? component->objectPointer() : nullptr) {}
    template <class U>
    requires(std::is_same_v<T, Object>&& std::is_base_of_v<Component, U>) Ref(const Ref<U>& component) : Ref(component.get()) {}

    /// The thing, or nullptr. Never keep the pointer longer than the call in which you took it.
    T* get() const { return turn && *turn == mine ? thing : nullptr; }
    T& operator*() const {
        if (!turn || *turn != mine) throw GoneError(typeid(T));
        return *thing;
    }
    T* operator->() const { return &**this; }
    explicit operator bool() const { return get() != nullptr; }
    template <class U>
    bool operator==(const Ref<U>& other) const {
        return get() == other.get();
    }
    bool operator==(std::nullptr_t) const { return !get(); }
    template <class U>
    requires std::is_base_of_v<Thing, U>
    bool operator==(const U* other) const { return get() == other; }

private:
    void remember(const Thing* to) {
        turn = to->turn;
        mine = *to->turn;
    }
    T* thing = nullptr;
    const uint32_t* turn = nullptr;
    uint32_t mine = 0;
};
