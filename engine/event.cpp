#include "engine/event.h"

#include "engine/game.h"
#include "engine/tree.h"

namespace {

/// The parts of `Clock/Clock.laugh(3)`. There may be no object and no argument; without a component it names nothing to call.
struct CallText {
    std::string object, component, operation, argument;

    explicit CallText(std::string text) {
        if (size_t open = text.find('('); open != text.npos && text.ends_with(')')) {
            argument = text.substr(open + 1, text.size() - open - 2);
            text.resize(open);
        }
        if (size_t slash = text.rfind('/'); slash != text.npos) {
            object = text.substr(0, slash);
            text.erase(0, slash + 1);
        }
        if (size_t dot = text.rfind('.'); dot != text.npos) {
            component = text.substr(0, dot);
            operation = text.substr(dot + 1);
        }
    }
};

Component* componentOn(const Object& object, const std::string& kind) {
    for (auto& one : object.allComponents())
        for (auto info = &one->typeInfo(); info; info = info->base)
            if (info->name == kind) return one.get();
    return nullptr;
}

Component* componentFrom(const Object& object, const std::string& kind) {
    if (auto found = componentOn(object, kind)) return found;
    for (Object* one : object.children())
        if (auto found = componentFrom(*one, kind)) return found;
    return nullptr;
}

bool isInTemplate(const Object& object) { return &object.scene() == &Tree::templates(); }

/// While a scene is read. A template knows only its own text, not those that happen to be there already.
Component* componentAround(Object& own, const std::string& kind) {
    Object* top = &own;
    for (Object* at = &own; at; at = at->parent().get()) {
        if (auto found = componentOn(*at, kind)) return found;
        top = at;
    }
    if (auto found = componentFrom(*top, kind); found || isInTemplate(own)) return found;
    for (Object* root : own.scene().roots)
        if (auto found = componentFrom(*root, kind)) return found;
    return nullptr;
}

/// Of what is not there yet: managers may come later, and around a copy of a template there is more than in its text.
const TypeInfo* kindToCome(const Object& own, const std::string& kind) {
    auto& all = allTypes();
    auto found = std::ranges::find_if(all, [&](auto one) { return one->name == kind && (one->isManager || isInTemplate(own)); });
    return found == all.end() ? nullptr : *found;
}

/// While the game runs: on the component's own object or above it, then in its scene, then a manager of the app.
Component* nearestOf(const TypeInfo& kind, Component& from) {
    for (Object* at = &from.object(); at; at = at->parent().get())
        if (Component* found = fields::componentOf(*at, kind)) return found;
    for (Component* one : findComponents(kind, true))
        if (&one->object().scene() == &from.object().scene()) return one;
    return kind.isManager ? findManager(kind) : nullptr;
}

}  // namespace

template void Event<>::operator()();

void Action::operator()() const {
    auto all = bound;
    for (auto& one : all) {
        Component* on = one.on.get();
        if (one.sought) on = on ? nearestOf(*one.sought, *on) : nullptr;
        if (on && !on->isLeaving()) events::guarded(on, [&] { one.call ? one.call() : one.operation->call(*on, one.argument); });
    }
}

void Action::add(Ref<Component> on, const OperationInfo& operation, std::string argument) {
    bound.push_back({on, &operation, nullptr, std::move(argument), {}});
}
void Action::add(Component* who, std::function<void()> call) { bound.push_back({who, nullptr, nullptr, "", std::move(call)}); }

void FieldType<Action>::read(const FieldReader& from, Action& to) {
    to.clear();
    Object& own = from.holder().object();
    for (auto& entry : from.entries()) {
        CallText text(entry->text());
        auto& [object, component, operation, argument] = text;
        if (component.empty()) {
            entry->complain("\"" + entry->text() + "\" should be Component.operation");
            continue;
        }
        Component* found = nullptr;
        const TypeInfo* sought = nullptr;
        if (object.empty()) {
            found = componentAround(own, component);
            if (!found) sought = kindToCome(own, component);
        } else if (auto named = from.objectNamed(object))
            found = componentOn(*named, component);

        const TypeInfo* kind = found ? &found->typeInfo() : sought;
        const OperationInfo* called = kind ? kind->operation(operation) : nullptr;
        if (!kind)
            entry->complain("there is no " + component + " to call");
        else if (!called)
            entry->complain(component + " has no operation " + operation);
        else if (called->takesArgument == argument.empty())
            entry->complain(component + "." + operation + (argument.empty() ? " needs an argument" : " takes no argument"));
        else
            to.bound.push_back({sought ? &from.holder() : found, called, sought, argument, {}});
    }
}

void FieldType<Action>::copy(const Action& from, Action& to, const Copies& copies) {
    to.clear();
    for (auto& one : from.bound)
        if (one.operation) to.bound.push_back({copies.of(one.on), one.operation, one.sought, one.argument, {}});
}
