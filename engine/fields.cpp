#include "engine/fields.h"

#include "engine/event.h"
#include "engine/game.h"
#include "engine/lines.h"
#include "engine/palette.h"
#include "engine/tree.h"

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

/// The value's name at the end of a compiler's signature; numbers without a name give nothing.
std::string fields::enumName(std::string_view signature) {
    size_t begin = signature.rfind("value = ");
    if (begin == signature.npos) return "";
    auto name = signature.substr(begin + 8);
    name = name.substr(0, name.find_first_of(";]"));
    if (name.empty() || name[0] == '(' || std::isdigit(static_cast<unsigned char>(name[0]))) return "";
    size_t colon = name.rfind("::");
    return std::string(colon == name.npos ? name : name.substr(colon + 2));
}

// ---- Actions

/// The nearest of a kind: on the component's own object or above it, then in its scene, then a manager of the app.
static Component* nearest(Component& from, const TypeInfo& kind) {
    for (Object* at = &from.object(); at; at = at->parent().get())
        if (Component* found = fields::componentOf(*at, kind)) return found;
    for (Component* one : findComponents(kind, true))
        if (&one->object().scene() == &from.object().scene()) return one;
    return kind.isManager ? findManager(kind) : nullptr;
}

template void Event<>::operator()();

void Action::operator()() const {
    auto all = bound;
    for (auto& one : all) {
        Component* on = one.on.get();
        if (one.sought) on = on ? nearest(*on, *one.sought) : nullptr;
        if (on && !on->isLeaving()) events::guarded(on, [&] { one.call ? one.call() : one.operation->call(*on, one.argument); });
    }
}

void Action::add(Ref<Component> on, const OperationInfo& operation, std::string argument) {
    bound.push_back({on, &operation, nullptr, std::move(argument), {}});
}
void Action::add(Component* who, std::function<void()> call) { bound.push_back({who, nullptr, nullptr, "", std::move(call)}); }

void FieldType<Action>::read(const FieldReader& from, Action& to) {
    to.clear();
    for (auto& entry : from.entries()) {
        std::string text = entry->text(), argument;
        if (size_t open = text.find('('); open != text.npos && text.ends_with(')')) {
            argument = text.substr(open + 1, text.size() - open - 2);
            text = text.substr(0, open);
        }
        size_t dot = text.rfind('.'), slash = text.rfind('/');
        if (dot == text.npos) {
            entry->complain("\"" + text + "\" should be Component.operation");
            continue;
        }
        std::string type = text.substr(slash == text.npos ? 0 : slash + 1, dot - (slash == text.npos ? 0 : slash + 1)),
                    name = text.substr(dot + 1);
        auto matches = [&](Component& one) {
            for (auto info = &one.typeInfo(); info; info = info->base)
                if (info->name == type) return true;
            return false;
        };
        Component* found = nullptr;
        const TypeInfo* sought = nullptr;
        auto search = [&](Object& object) {
            for (auto& one : object.allComponents())
                if (!found && matches(*one)) found = one.get();
        };
        std::function<void(Object&)> below = [&](Object& object) {
            search(object);
            for (Object* one : object.children())
                if (!found) below(*one);
        };
        if (slash != text.npos) {
            if (auto object = from.objectNamed(text.substr(0, slash))) search(*object);
        } else {
            Object& own = from.holder().object();
            for (Object* at = &own; at && !found; at = at->parent().get()) search(*at);
            // Managers may come later. A template knows only its own text, not those that happen to be there already.
            bool isTemplate = &own.scene() == &Tree::templates();
            Object* top = &own;
            while (top->parent()) top = top->parent().get();
            if (!found) below(*top);
            for (Object* root : own.scene().roots)
                if (!found && !isTemplate) below(*root);
            for (auto one : allTypes())
                if (!found && one->name == type && (one->isManager || isTemplate)) sought = one;
        }
        const TypeInfo* kind = found ? &found->typeInfo() : sought;
        const OperationInfo* operation = kind ? kind->operation(name) : nullptr;
        if (!kind)
            entry->complain("there is no " + type + " to call");
        else if (!operation)
            entry->complain(type + " has no operation " + name);
        else if (operation->takesArgument == argument.empty())
            entry->complain(type + "." + name + (argument.empty() ? " needs an argument" : " takes no argument"));
        else
            to.bound.push_back({sought ? &from.holder() : found, operation, sought, argument, {}});
    }
}

void FieldType<Action>::copy(const Action& from, Action& to, const Copies& copies) {
    to.clear();
    for (auto& one : from.bound)
        if (one.operation) to.bound.push_back({copies.of(one.on), one.operation, one.sought, one.argument, {}});
}
