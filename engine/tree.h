#pragma once
// For the engine's own files: how objects come, live and go.
#include "engine/game.h"

struct Tree {
    static Object* make(std::string name, Object* parent, Scene* scene);
    static void attach(Object& object, Object* parent, Scene& scene, int index = -1);
    static void detach(Object& object);

    /// Creates all components of the shown ones, then enables them; starts wait in a queue.
    static void wake(const std::vector<Object*>& roots);
    static void setActive(Object& object, bool active);
    static void startAll();
    static void enable(Component& component);
    static void disable(Component& component);
    static void setLeaving(Object& object);
    static void endRoutines(Object& root);

    /// While a scene is read: what is shown wakes with it.
    static void setShownQuietly(Object& object, bool shown) { object.shown = shown; }
    static Component& addQuietly(Object& object, const TypeInfo& type);
    /// Puts one of a derived type where a component was that nobody knows yet.
    static Component& specialise(Component& general, const TypeInfo& type);
    static void copyFields(const Copies& copies);
    static Object* copyTree(const Object& original, Object* parent, Scene& scene, Copies& copies, bool onlyLooks = false);
    /// Removes everything that left during the frame.
    static void clear();
    static void end(Object& root);
    static void moveToScene(Object& object, Scene& scene);

    static void frames(bool late);
    static uint32_t turnOf(const Component& component) { return component.turn; }
    /// All living components of exactly that type, templates included.
    static std::vector<Component*>& kind(const TypeInfo& type);
    static std::vector<std::unique_ptr<Scene>>& scenes();
    static Scene& lasting();
    static Scene& templates();
    static bool isHeard(const Component& component);  ///< neither leaving nor put aside
    static void number(Object& object, uint32_t& next);
    static uint32_t numberOf(const Object& object) { return object.treeNumber; }
    static uint32_t& structure();  ///< changes with every change of the tree
    /// The last name that no object had: failures tell it.
    static inline std::string soughtInVain;

    // Objects with colliders, when their place or state has changed. Each is noted once until it is watched again.
    static std::vector<Ref<Object>>& changed();
    static void noteChange(Object& object);
    static void noteChanges(Object& root);
    static void watch(Object& object) { object.isWatched = true; }
};

/// Runs a handler; an exception is logged with the object's path, and the app goes on.
template <class Function>
void guarded(const Component* component, Function&& call);
void logFailure(const Component* component, const std::string& what);

template <class Function>
void guarded(const Component* component, Function&& call) {
    Ref<Component> who = const_cast<Component*>(component);
    try {
        call();
    } catch (const std::exception& failure) {
        logFailure(who.get(), failure.what());
    } catch (...) {
        logFailure(who.get(), "unknown failure");
    }
}

/// Steps of the frame that live in files of their own.
namespace steps {
/// With `onlyInstant`, those without length that began after the others had moved.
void tweens(bool onlyInstant = false);
void calls();
void routines();
void endOfFrameRoutines();
void forgetMotions();
void touches();
/// So many frames follow before the system tells more: each hears its share of what fingers have done, in their order.
void shareTouches(int frames);
void takeScenes();
void forgetTouches();
void loseHoldsIn(const Scene& scene);
/// Things that left play during the frame let their finger go.
void checkHolds();
void endFingerHolds();
void bodies();
void contacts();
/// Tells what touched things that left, were hidden or were switched off during the frame.
void endContacts();
}  // namespace steps
