#pragma once
#include <functional>
#include <type_traits>
#include <vector>

#include "engine/fields.h"

struct OperationInfo;
struct TypeInfo;

namespace events {
bool isListening(Component* component);
/// Calls on, though one listener fails: the failure is logged with the listener's path.
void guarded(Component* component, const std::function<void()>& call);
}  // namespace events

/// Something that others can listen to. They are called in the order they came; those that have left are passed over.
template <class... Arguments>
class Event {
public:
    void listen(Component* who, std::function<void(Arguments...)> call) { listeners.push_back({who, std::move(call)}); }
    template <class Who, class Holder>
    void listen(Who* who, void (Holder::*operation)(Arguments...)) {
        listen(who, [who, operation](Arguments... arguments) { (who->*operation)(arguments...); });
    }
    void forget(Component* who) {
        for (auto& one : listeners)
            if (one.who == who) one.who = nullptr;
    }
    void operator()(Arguments... arguments);
    size_t count() const {
        size_t there = 0;
        for (auto& one : listeners) there += one.who.get() != nullptr;
        return there;
    }

private:
    struct Listener {
        Ref<Component> who;
        std::function<void(Arguments...)> call;
    };
    std::vector<Listener> listeners;
    int depth = 0;
};

template <class... Arguments>
void Event<Arguments...>::operator()(Arguments... arguments) {
    size_t count = listeners.size();  // who comes during the call is not called yet
    depth++;
    for (size_t i = 0; i < count; i++)
        if (Component* who = listeners[i].who.get(); who && events::isListening(who)) {
            auto call = listeners[i].call;
            events::guarded(who, [&] { call(arguments...); });
        }
    if (--depth == 0) std::erase_if(listeners, [](auto& one) { return !one.who; });
}

/// Most events have no arguments: their code is compiled once.
extern template void Event<>::operator()();

/// Operations that a scene binds to a field, such as what a button does: `onTap="GameManager.exit, Clock/Clock.laugh(3)"`.
/// An operation is looked for on the named object, else on the holder's own object, above it, then in the whole scene.
class Action {
public:
    void operator()() const;
    void add(Ref<Component> on, const OperationInfo& operation, std::string argument = "");
    /// Also code can answer.
    void add(Component* who, std::function<void()> call);
    bool isEmpty() const { return bound.empty(); }
    void clear() { bound.clear(); }

private:
    friend struct FieldType<Action>;
    struct Bound {
        Ref<Component> on;
        const OperationInfo* operation = nullptr;
        const TypeInfo* sought = nullptr;  ///< not there yet: the nearest one is called, as seen from `on`
        std::string argument;
        std::function<void()> call;
    };
    std::vector<Bound> bound;
};
template <>
struct FieldType<Action> {
    static void read(const FieldReader& from, Action& to);
    static void copy(const Action& from, Action& to, const Copies& copies);
};
