#pragma once
#include <coroutine>
#include <memory>
#include <string>
#include <vector>

#include "engine/event.h"
#include "engine/geometry.h"
#include "engine/motion.h"
#include "engine/ref.h"
#include "engine/routine.h"
#include "engine/type_info.h"

class Scene;
class Collider;

/// A thing in a scene: a name, a place, and components that give it its looks and its behaviour.
class Object final : public Thing {
public:
    std::string name;
    std::string tag;
    std::string group;  ///< what cameras and queries can pick by; "UI" is the interface
    /// Its own group, else that of the nearest thing above it that has one.
    const std::string& wholeGroup() const;

    // ---- Where it is. A place is in the world; `local` ones are as seen from the parent.
    Vec2 position() const;
    void setPosition(Vec2 place);
    Vec2 localPosition() const { return place; }
    void setLocalPosition(Vec2 place);
    /// Degrees, against the clock.
    float turn() const;
    void setTurn(float degrees);
    float localTurn() const { return degrees; }
    void setLocalTurn(float degrees);
    Vec2 localScale() const { return size; }
    void setLocalScale(Vec2 scale);
    void setLocalScale(float scale) { setLocalScale(Vec2{scale, scale}); }
    /// How large it is in the world, with the scales of all above it.
    Vec2 scale() const;
    /// Smaller is nearer to the eye; decides only between things of one layer and order.
    float depth() const;
    void setDepth(float depth);
    float localDepth() const { return ownDepth; }
    void setLocalDepth(float depth) { ownDepth = depth; }
    /// Turns about the upright and the level axis, which squeeze the picture.
    void setFlip(float aboutX, float aboutY);
    Vec2 flip() const { return flipped; }
    /// From own places into those of the world.
    const Affine& world() const;

    // ---- The tree
    Ref<Object> parent() const { return above; }
    /// Under another object, or none; it stays where it is in the world, or keeps its local place.
    void setParent(Ref<Object> to, bool staysInPlace = true);
    const std::vector<Object*>& children() const { return below; }
    Ref<Object> child(size_t index) const { return below.at(index); }
    /// By name or by a path of names; none if there is none.
    Ref<Object> child(std::string_view path) const;
    int index() const;
    void setIndex(int index);
    std::string path() const;
    Scene& scene() const { return *home; }

    // ---- Shown and hidden. Hidden things are neither seen nor touched and get no frames.
    void show() { setShown(true); }
    void hide() { setShown(false); }
    void setShown(bool shown);
    /// Its own switch; it can still be hidden by something above it.
    bool isShown() const { return shown; }
    /// Shown, and so is all above it.
    bool isActive() const { return active; }
    /// Takes effect at the end of the frame.
    void destroy();
    bool isLeaving() const { return leaving; }
    /// Stays when the scene is replaced, with all below it.
    void makeLasting();

    // ---- Components
    template <class T>
    Ref<T> add() {
        return static_cast<T*>(&add(T::type()));
    }
    Component& add(const TypeInfo& type);
    /// The first of a kind, derived ones included; none if there is none.
    template <class T>
    Ref<T> get() const {
        for (auto& one : components)
            if (T* found = as<T>(*one)) return found;
        return nullptr;
    }
    /// On this object or below it, depth first.
    template <class T>
    Ref<T> getBelow(bool alsoHidden = false) const {
        std::vector<Ref<T>> all;
        collect(all, alsoHidden, true);
        return all.empty() ? Ref<T>() : all[0];
    }
    template <class T>
    std::vector<Ref<T>> allBelow(bool alsoHidden = false) const {
        std::vector<Ref<T>> all;
        collect(all, alsoHidden, false);
        return all;
    }
    /// On this object or above it.
    template <class T>
    Ref<T> getAbove() const {
        for (const Object* at = this; at; at = at->above)
            if (auto found = at->get<T>()) return found;
        return nullptr;
    }
    template <class T>
    static T* as(Component& component);
    const std::vector<std::unique_ptr<Component>>& allComponents() const { return components; }

    // ---- Added by shakes and punches on top of the place, the turn and the scale
    struct Sway {
        Vec2 place;
        float turn = 0;
        Vec2 scale;
        bool operator==(const Sway&) const = default;
    };
    const Sway& sway() const { return swaying; }
    void setSway(const Sway& sway);

    ~Object() override;

private:
    friend class Scene;
    friend class Scenes;
    friend class Component;
    friend struct Tree;
    Object() = default;

    template <class T>
    bool collect(std::vector<Ref<T>>& all, bool alsoHidden, bool onlyFirst) const {
        if (leaving || (!alsoHidden && !shown)) return false;
        for (auto& one : components)
            if (T* found = as<T>(*one)) {
                all.push_back(found);
                if (onlyFirst) return true;
            }
        for (size_t i = 0; i < below.size(); i++)
            if (below[i]->collect(all, alsoHidden, onlyFirst)) return true;
        return false;
    }
    void moved();

    Vec2 place, size{1, 1}, flipped;
    float degrees = 0, ownDepth = 0;
    Sway swaying;
    mutable Affine cached;
    mutable bool isKnown = false;
    uint32_t treeNumber = 0;

    Object* above = nullptr;
    std::vector<Object*> below;
    Scene* home = nullptr;
    std::vector<std::unique_ptr<Component>> components;
    bool shown = true, active = false, wasCreated = false, leaving = false;
    bool isWatched = false;  ///< colliders want to know of the next change
};

/// A piece of behaviour or looks on an object. Override the handlers you need; all others cost nothing.
class Component : public Thing {
public:
    // ---- Life, in this order. Calls of a switched-off or hidden component wait until it is switched on and shown.
    virtual void created() {}    ///< once, before anything else of the scene has started
    virtual void enabled() {}    ///< each time it is switched on or shown
    virtual void started() {}    ///< once, when all others of the scene are ready
    virtual void frame() {}      ///< 60 times a second
    virtual void lateFrame() {}  ///< after all frame handlers, tweens, routines and animators
    virtual void disabled() {}
    virtual void destroyed() {}
    /// The app goes to the background (true) or comes back.
    virtual void appPaused(bool) {}
    /// What is wrong with the scene that it was put into, for the build to refuse. By default nothing is.
    virtual std::string mistakeInScene() const { return {}; }

    // ---- Touch, for the front-most collider under the finger. See `touch.h` for the finger itself.
    virtual void pressed() {}
    virtual void dragged() {}
    virtual void released() {}
    virtual void hovered() {}  ///< each frame that the finger is over its collider, whatever lies in front
    virtual void hoverEnded() {}
    /// Whether it takes the finger away from something below it on the tree: asked when that is touched, and once again when the
    /// finger moves. What was touched is told that the touch is lost.
    virtual bool takesTouch() { return false; }
    /// Whether it is touched also while the world is locked.
    virtual bool answersAlways() const { return false; }
    /// Whether it works as long as a finger keeps still on it, like a pedal. Elsewhere that one gives way to the next.
    virtual bool isToBeHeld() const { return false; }

    // ---- Contacts with other colliders
    virtual void contactBegan(Collider&) {}
    virtual void contactStays(Collider&) {}
    virtual void contactEnded(Collider&) {}

    // ---- Its object, in short
    Object& object() const { return *owner; }
    Object* objectPointer() const { return owner; }
    Vec2 position() const { return owner->position(); }
    void setPosition(Vec2 place) { owner->setPosition(place); }
    const std::string& name() const { return owner->name; }
    void show() { owner->show(); }
    void hide() { owner->hide(); }
    void destroy() { owner->destroy(); }
    template <class T>
    Ref<T> get() const {
        return owner->get<T>();
    }

    /// Switched off, it gets no frames and no touches; calls, events and contacts still reach it.
    void setOn(bool on);
    bool isOn() const { return on; }
    /// Switched on, and its object is shown.
    bool isWorking() const { return on && owner->isActive() && !isLeaving(); }
    /// Takes the component off its object at the end of the frame.
    void remove();
    bool isLeaving() const { return leaving || owner->isLeaving(); }
    virtual const TypeInfo& typeInfo() const = 0;

    // ---- What it sets in motion. All of it ends without a call when the component is gone.
    /// Runs at once up to its first wait. Ends when the object is hidden.
    RoutineHandle run(Routine routine);
    void stopRoutines();
    /// Calls back in so many seconds of game time, at least one frame later.
    template <class Function>
    Call after(float seconds, Function&& function) {
        return addCall(seconds, 0, std::forward<Function>(function));
    }
    template <class Function>
    Call every(float first, float interval, Function&& function) {
        return addCall(first, interval, std::forward<Function>(function));
    }
    /// Stops the delayed calls of one operation: `stopCalls(&Clock::snore)`.
    template <class Holder>
    void stopCalls(void (Holder::*function)()) {
        stopCalls(callKey(function));
    }
    void stopCalls() { stopCalls(std::string()); }

    // The motions of `motion.h`, of this object or any other: `move(this, boat, 0.5f)`, `scaleTo(cloud, 0, 1)`.
#define OWN_MOTION(name, parameters, arguments) \
    Tween name parameters { return motion::name arguments.ownedBy(this); }
    OWN_MOTION(move, (Ref<Object> what, Vec2 to, float seconds), (what, to, seconds))
    OWN_MOTION(moveLocal, (Ref<Object> what, Vec2 to, float seconds), (what, to, seconds))
    OWN_MOTION(moveBy, (Ref<Object> what, Vec2 by, float seconds), (what, by, seconds))
    OWN_MOTION(turnTo, (Ref<Object> what, float degrees, float seconds), (what, degrees, seconds))
    OWN_MOTION(turnBy, (Ref<Object> what, float degrees, float seconds), (what, degrees, seconds))
    OWN_MOTION(scaleTo, (Ref<Object> what, Vec2 scale, float seconds), (what, scale, seconds))
    OWN_MOTION(scaleTo, (Ref<Object> what, float scale, float seconds), (what, scale, seconds))
    OWN_MOTION(jump, (Ref<Object> what, Vec2 to, float height, int hops, float seconds), (what, to, height, hops, seconds))
    OWN_MOTION(follow,
               (Ref<Object> what, std::vector<Vec2> places, float seconds, bool isSmooth = true,
                std::function<void(int)> reached = {}),
               (what, std::move(places), seconds, isSmooth, std::move(reached)))
    OWN_MOTION(fade, (Ref<Visual> what, float alpha, float seconds), (what, alpha, seconds))
    OWN_MOTION(tint, (Ref<Visual> what, Colour to, float seconds), (what, to, seconds))
    OWN_MOTION(number, (float from, float to, float seconds, std::function<void(float)> set),
               (this, from, to, seconds, std::move(set)))
    OWN_MOTION(shake, (Ref<Object> what, Vec2 strength, float seconds), (what, strength, seconds))
    OWN_MOTION(shakeTurn, (Ref<Object> what, float degrees, float seconds), (what, degrees, seconds))
    OWN_MOTION(punch, (Ref<Object> what, Vec2 by, float seconds), (what, by, seconds))
    OWN_MOTION(punchScale, (Ref<Object> what, Vec2 by, float seconds), (what, by, seconds))
    OWN_MOTION(punchTurn, (Ref<Object> what, float degrees, float seconds), (what, degrees, seconds))
#undef OWN_MOTION

    Component() = default;
    Component(const Component&) = delete;
    ~Component() override;

private:
    friend class Object;
    friend class Scene;
    friend class Scenes;
    friend struct Tree;

    template <class Function>
    Call addCall(float first, float interval, Function&& function) {
        if constexpr (std::is_member_function_pointer_v<std::remove_cvref_t<Function>>)
            return addCall(first, interval, boundCall(function), callKey(function));
        else
            return addCall(first, interval, std::function<void()>(std::forward<Function>(function)), std::string());
    }
    template <class Holder>
    std::function<void()> boundCall(void (Holder::*function)()) {
        return [this, function] { (static_cast<Holder*>(this)->*function)(); };
    }
    template <class Holder>
    static std::string callKey(void (Holder::*function)()) {
        return std::string(reinterpret_cast<const char*>(&function), sizeof function);
    }
    Call addCall(float first, float interval, std::function<void()> function, std::string key);
    void stopCalls(const std::string& key);

    Object* owner = nullptr;
    std::vector<Component*>* kind = nullptr;  ///< all of its type, where it stands in this `row`
    uint32_t row = 0;
    uint32_t turn = 0;  ///< how often it was disabled
    bool on = true, wasCreated = false, isEnabled = false, wasStarted = false, leaving = false, hasRun = false;
};

/// The one of its kind that a scene is run by. Created before all others, started after them, and its frames come first.
class Manager : public Component {
public:
    static const TypeInfo& type();
    static std::string_view typeName() { return "Manager"; }
};

Component* findManager(const TypeInfo& type);

/// The living manager of a kind: the first that was created and is not leaving.
template <class T>
class Instance {
public:
    T* get() const { return static_cast<T*>(findManager(T::type())); }
    T& operator*() const { return *Ref<T>(get()); }
    T* operator->() const { return &**this; }
    explicit operator bool() const { return get() != nullptr; }
    operator Ref<T>() const { return get(); }
};

template <class T>
T* Object::as(Component& component) {
    if (component.leaving) return nullptr;
    if constexpr (requires { requires std::is_same_v<typename T::ComponentType, T>; })
        return component.typeInfo().is(T::type()) ? static_cast<T*>(&component) : nullptr;
    else
        return dynamic_cast<T*>(&component);
}

/// What is compiled here; several sources that are compiled together name themselves.
#ifndef SOURCES
#define SOURCES __BASE_FILE__
#endif

/// Stands first in every component: its name, what it derives from, and the fields that scenes may set and copies take over.
/// `class AppleDrag : public Drag { COMPONENT(AppleDrag, Drag, colour, crunch) ... };`
/// What it says is compiled once, in the source that is named like the header: `apple_drag.cpp` for `apple_drag.h`.
#define COMPONENT(Type, Base, ...)                                               \
public:                                                                          \
    using ComponentType = Type;                                                  \
    static std::string_view typeName() { return #Type; }                         \
    static const TypeInfo& type() { return types::infoOf<Type>; }                \
    const TypeInfo& typeInfo() const override { return type(); }                 \
                                                                                 \
private:                                                                         \
    friend struct types::Access;                                                 \
    template <class Self>                                                        \
    static std::vector<FieldInfo> listFields() {                                 \
        return {__VA_OPT__(FIELD_LIST(Self, __VA_ARGS__))};                      \
    }                                                                            \
    [[maybe_unused]] static constexpr auto isDescribed =                         \
        &types::Described<Type, Base, types::isHome(__FILE__, SOURCES)>::isDone; \
                                                                                 \
public:

/// The same for a manager, with its `instance`.
#define MANAGER(Type, Base, ...)                     \
    COMPONENT(Type, Base __VA_OPT__(, ) __VA_ARGS__) \
    static inline const Instance<Type> instance{};

/// What buttons and clips may call, each with at most one fixed argument.
#define OPERATIONS(Type, ...)                            \
    template <class Self>                                \
    static std::vector<OperationInfo> listOperations() { \
        return {OPERATION_LIST(Self, __VA_ARGS__)};      \
    }
#define OPERATION_ENTRY(Type, name) types::operation<&Type::name>(#name),
#define OPERATION_LIST(Type, ...) FIELD_EXPAND(FIELD_EACH(OPERATION_ENTRY, Type, __VA_ARGS__))

namespace types {
/// Sees which handlers a kind has, also where they are not public.
struct Access {
    template <class T>
    static constexpr uint32_t handlers() {
#define HANDLED(name, Signature, flag) \
    if constexpr (!requires { requires std::is_same_v<decltype(&T::name), Signature>; }) found |= flag;
        uint32_t found = 0;
        using Plain = void (Component::*)();
        using Contact = void (Component::*)(Collider&);
        HANDLED(frame, Plain, handlesFrame)
        HANDLED(lateFrame, Plain, handlesLateFrame)
        HANDLED(pressed, Plain, handlesTouch)
        HANDLED(dragged, Plain, handlesTouch | handlesDrag)
        HANDLED(released, Plain, handlesTouch | handlesRelease)
        HANDLED(hovered, Plain, handlesHover)
        HANDLED(hoverEnded, Plain, handlesHover)
        HANDLED(contactBegan, Contact, handlesContact)
        HANDLED(contactStays, Contact, handlesContact)
        HANDLED(contactEnded, Contact, handlesContact)
#undef HANDLED
        return found;
    }
    template <class T>
    static Component* make() {
        return new T;
    }
    template <class T>
    static const std::vector<FieldInfo>& fields() {
        static const auto all = T::template listFields<T>();
        return all;
    }
    template <class T>
    static const std::vector<OperationInfo>& operations() {
        static const auto all = [] {
            if constexpr (requires { T::template listOperations<T>(); })
                return T::template listOperations<T>();
            else
                return std::vector<OperationInfo>();
        }();
        return all;
    }
};

template <class T, class Base>
bool describe() {
    TypeInfo& info = infoOf<T>;
    info.name = T::typeName();
    info.space = spaceOf(typeid(T));
    if constexpr (!std::is_same_v<Base, Component>) info.base = &Base::type();
    if constexpr (!std::is_abstract_v<T>) info.make = &Access::make<T>;
    info.handlers = Access::handlers<T>();
    if (std::is_base_of_v<Visual, T>) info.handlers |= isDrawn;
    info.isManager = std::is_base_of_v<Manager, T>;
    info.fields = Access::fields<T>();
    info.operations = Access::operations<T>();
    return add(info);
}
template <class T, class Base, bool isHome>
struct Described {
    static inline const bool isDone = describe<T, Base>();
};
/// Elsewhere there is nothing to do.
template <class T, class Base>
struct Described<T, Base, false> {
    static constexpr bool isDone = false;
};
}  // namespace types
