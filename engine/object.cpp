/*
 * Keeps the tree of objects with their places, and leads their components through creating,
 * enabling, starting, frames and destroying. A change of place just marks world places as unknown,
 * and world() works them out again when asked. Waking creates the fresh components before it
 * enables them; enabling queues those not yet started, and startAll() starts them and enters them
 * for the frames. destroy() and remove() only mark and queue, and clear() takes down what was
 * queued. The queues, the frame lists and the list of managers are shared by all scenes.
 */
#include "engine/object.h"

#include <algorithm>
#include <unordered_map>

#include "engine/collider.h"
#include "engine/draw_list.h"
#include "engine/log.h"
#include "engine/original.h"
#include "engine/tree.h"
#include "engine/visual.h"

namespace {

/// Components that are called every frame, in the order in which they began. One that was disabled since then has come
/// to another turn, and its old entry no longer counts.
struct Frames {
    struct Entry {
        Ref<Component> component;
        uint32_t turn;
        // Enabled in turn 3, disabled and enabled again, a component has an old entry with 3 and a
        // new one with 4. Just the new one counts, so it is not called twice in a frame.
        bool isValid() const { return component && Tree::turnOf(*component) == turn; }
    };
    std::vector<Entry> managers, others;

    void add(Component* component) {
        (component->typeInfo().isManager ? managers : others).push_back({component, Tree::turnOf(*component)});
    }
    template <class Function>
    void each(Function&& call) {
        for (auto* list : {&managers, &others}) {
            std::erase_if(*list, [](auto& one) { return !one.isValid(); });
            // The count is taken beforehand, so what is added during these calls waits for the
            // next frame. The entry is copied because adding can move the list, and checked again
            // because an earlier call may have disabled or destroyed the component.
            for (size_t i = 0, count = list->size(); i < count; i++)
                if (Entry one = (*list)[i]; one.isValid()) call(*one.component);
        }
    }
};
Frames frameHandlers, lateHandlers;
std::vector<Ref<Component>> toStart;
std::vector<Ref<Object>> leavingObjects;
std::vector<Ref<Component>> leavingComponents;
// These are plain pointers, unlike the queues above, so a manager must be erased here before it is
// deleted.
std::vector<Component*> managers;

}  // namespace

// ---- Places

void Object::moved() {
    // world() makes everything above known before the object itself, so an unknown object has a
    // wholly unknown subtree. Moving it again before anyone asks costs nothing.
    if (!isKnown) return;  // then none below is known either
    isKnown = false;
    if (isWatched) Tree::noteChange(*this);
    for (Object* one : below) one->moved();
}

const Affine& Object::world() const {
    if (isKnown) return cached;
    // Flipping about one axis narrows the other by the cosine: 60 degrees about y halve the width,
    // and 180 degrees mirror it. The factor turns degrees into radians.
    Vec2 squeeze{flipped.y == 0 ? 1 : std::cos(flipped.y * 0.01745329252f),
                 flipped.x == 0 ? 1 : std::cos(flipped.x * 0.01745329252f)};
    // Sway is added for the world place alone and leaves the object's own place, turn and size
    // untouched.
    Affine own = Affine::of(place + swaying.place, degrees + swaying.turn, (size + swaying.scale) * squeeze);
    cached = above ? above->world() * own : own;
    isKnown = true;
    return cached;
}

// The sway of those above counts here, but not the object's own, so that setPosition() can undo
// exactly this step.
Vec2 Object::position() const { return above ? above->world()(place) : place; }

void Object::setPosition(Vec2 to) { setLocalPosition(above ? above->world().inverse()(to) : to); }

void Object::setLocalPosition(Vec2 to) {
    if (to == place) return;
    place = to;
    moved();
}

/// What is mirrored turns all below it the other way.
float Object::turn() const {
    // With 30 degrees of its own below a parent mirrored by size (-1, 1) and turned by 10, the sum
    // is 10 - 30 = -20. Two negative sides cancel out and mirror nothing.
    float sum = degrees;
    for (auto at = above; at; at = at->above) sum = at->degrees + (at->size.x * at->size.y < 0 ? -sum : sum);
    return sum;
}

// The inverse of turn(): each mirrored object above changes the sign once. In the example there,
// asking for -20 gives -20 - 10 = -30, and the one mirror makes it 30.
void Object::setTurn(float to) {
    float own = above ? to - above->turn() : to;
    for (auto at = above; at; at = at->above)
        if (at->size.x * at->size.y < 0) own = -own;
    setLocalTurn(own);
}

void Object::setLocalTurn(float to) {
    if (to == degrees) return;
    degrees = to;
    moved();
}

void Object::setLocalScale(Vec2 to) {
    if (to == size) return;
    size = to;
    moved();
}

Vec2 Object::scale() const {
    Vec2 all = size;
    for (auto at = above; at; at = at->above) all = all * at->size;
    return all;
}

float Object::depth() const {
    float sum = 0;
    for (auto at = this; at; at = at->above) sum += at->ownDepth;
    return sum;
}

// Shifts its own share by what is lacking: with 2 of its own and 5 from above, a depth of 10 makes
// its own 2 + 10 - 7 = 5.
void Object::setDepth(float to) { ownDepth += to - depth(); }

void Object::setFlip(float aboutX, float aboutY) {
    flipped = {aboutX, aboutY};
    moved();
}

void Object::setSway(const Sway& to) {
    if (to == swaying) return;
    swaying = to;
    moved();
}

// ---- The tree

Ref<Object> Object::child(std::string_view path) const {
    size_t slash = path.find('/');
    auto first = path.substr(0, slash);
    for (Object* one : below)
        if (one->name == first) {
            if (slash == path.npos) return one;
            // Several children may share a name, so if the rest of the path is not below this one,
            // the search goes on with the next.
            if (auto found = one->child(path.substr(slash + 1))) return found;
        }
    // Inner calls leave the rest of the path here, and the outermost writes last, so after a
    // failed search it holds the whole path.
    Tree::soughtInVain = path;
    return nullptr;
}

const std::string& Object::wholeGroup() const {
    auto at = this;
    while (at->group.empty() && at->above) at = at->above;
    return at->group;
}

int Object::index() const {
    auto& row = above ? above->below : home->roots;
    return static_cast<int>(std::find(row.begin(), row.end(), this) - row.begin());
}

void Object::setIndex(int to) {
    auto& row = above ? above->below : home->roots;
    row.erase(row.begin() + index());
    // The row is one shorter after the erasing, so in a row of four, 9 is clamped to 3, the last
    // place.
    row.insert(row.begin() + std::clamp<int>(to, 0, static_cast<int>(row.size())), this);
    Tree::structure()++;
}

std::string Object::path() const {
    std::string text = name;
    for (auto at = above; at; at = at->above) text = at->name + "/" + text;
    return home && !home->name.empty() ? home->name + ": " + text : text;
}

void Object::setParent(Ref<Object> to, bool staysInPlace) {
    Object* parent = to.get();
    if (parent == above) return;
    // Checked before anything is changed, so a refused parent leaves the tree as it was.
    for (auto at = parent; at; at = at->above)
        if (at == this) throw std::logic_error(path() + " cannot be put below itself");
    // These depend on the old parent and must be read before detaching.
    Vec2 before = position();
    float turnBefore = turn();
    Vec2 scaleBefore = scale();
    Scene* scene = parent ? parent->home : home;
    Tree::detach(*this);
    Tree::attach(*this, parent, *scene);
    if (staysInPlace) {
        setPosition(before);
        setTurn(turnBefore);
        Vec2 around = parent ? parent->scale() : Vec2{1, 1};
        // A world scale of 6 below a parent of 2 needs 3 of its own. A parent scaled to 0 counts
        // as 1 here, to avoid dividing by zero.
        setLocalScale({scaleBefore.x / (around.x == 0 ? 1 : around.x), scaleBefore.y / (around.y == 0 ? 1 : around.y)});
    }
    Tree::setActive(*this, shown && (!parent || parent->active));
    if (leaving) leavingObjects.push_back(this);  // the one that it was to leave with may no longer be above it
}

void Object::setShown(bool to) {
    if (shown == to) return;
    shown = to;
    // Roots among the templates stay inactive even when shown, and with them all that is below.
    Tree::setActive(*this, shown && (above ? above->active : home != &Tree::templates()));
}

void Object::destroy() {
    if (leaving) return;
    Tree::setLeaving(*this);
    // The whole subtree is marked, but its top alone is queued, since end() takes the children
    // along.
    leavingObjects.push_back(this);
}

void Object::makeLasting() {
    if (above) setParent(nullptr);
    if (home->isLasting) return;
    Tree::detach(*this);
    Tree::attach(*this, nullptr, Tree::lasting());
}

Component& Object::add(const TypeInfo& type) {
    Component& made = Tree::addQuietly(*this, type);
    // On an object that is not awake, the component stays uncreated until wake() reaches it. The
    // flag is set before the call, so that created() cannot be called a second time.
    if (active && wasCreated) {
        made.wasCreated = true;
        guarded(&made, [&] { made.created(); });
        Tree::enable(made);
    }
    return made;
}

Object::~Object() = default;

// ---- Components

std::vector<Component*>& Tree::kind(const TypeInfo& type) {
    static auto* all = new std::unordered_map<const TypeInfo*, std::vector<Component*>>;  // outlives every component
    return (*all)[&type];
}

// The last of the kind moves into the freed row and is told its new number, which makes removal
// quick but does not keep the order. A component that was never entered has no kind.
Component::~Component() {
    if (!kind) return;
    (*kind)[row] = kind->back();
    (*kind)[row]->row = row;
    kind->pop_back();
}

const TypeInfo& Manager::type() {
    static const TypeInfo info{.name = "Manager", .isManager = true};
    return info;
}

void Component::setOn(bool to) {
    if (on == to) return;
    on = to;
    if (owner->isWatched) Tree::noteChange(*owner);
    // On an inactive object just the flag changes, and wake() looks at it later.
    if (on && owner->active && wasCreated)
        Tree::enable(*this);
    else if (!on)
        Tree::disable(*this);
}

void Component::remove() {
    if (leaving) return;
    // It stays enabled until clear(), but frames() and findManager() pass it over from now on.
    leaving = true;
    leavingComponents.push_back(this);
}

Component* findManager(const TypeInfo& type) {
    for (Component* one : managers)
        if (one->typeInfo().is(type) && !one->isLeaving()) return one;
    return nullptr;
}

bool events::isListening(Component* component) { return Tree::isHeard(*component); }
void events::guarded(Component* component, const std::function<void()>& call) { ::guarded(component, call); }

void logFailure(const Component* component, const std::string& what) {
    logMistake(component ? component->object().path() + " " + std::string(component->typeInfo().name) + ": " + what
                         : "failed: " + what);
}

// ---- Life

uint32_t& Tree::structure() {
    // Raised when an object is attached, detached or given another index, so a remembered number
    // shows whether the tree has changed since.
    static uint32_t changes = 0;
    return changes;
}

std::vector<Ref<Object>>& Tree::changed() {
    static std::vector<Ref<Object>> all;
    return all;
}
void Tree::noteChange(Object& object) {
    // Cleared so that further moves do not queue the object again until something watches it anew.
    object.isWatched = false;
    changed().push_back(&object);
}
void Tree::noteChanges(Object& root) {
    if (root.isWatched) noteChange(root);
    for (Object* one : root.below) noteChanges(*one);
}

// Parents are numbered before their children and siblings in their order: root 0, first child 1,
// its child 2, second child 3.
void Tree::number(Object& object, uint32_t& next) {
    object.treeNumber = next++;
    for (Object* one : object.below) number(*one, next);
}

// With a parent, the scene is taken from it and `scene` is not used; without one, `scene` must not
// be null. end() deletes the object.
Object* Tree::make(std::string name, Object* parent, Scene* scene) {
    auto* object = new Object;
    object->name = std::move(name);
    attach(*object, parent, parent ? *parent->home : *scene);
    return object;
}

void Tree::attach(Object& object, Object* parent, Scene& scene, int index) {
    object.above = parent;
    auto& row = parent ? parent->below : scene.roots;
    row.insert(index < 0 ? row.end() : row.begin() + index, &object);
    moveToScene(object, scene);
    // moved() does nothing for an unknown object, so it is declared known first. Otherwise a
    // watched object might change its parent unnoticed.
    object.isKnown = true;
    object.moved();
    structure()++;
}

void Tree::moveToScene(Object& object, Scene& scene) {
    object.home = &scene;
    for (Object* one : object.below) moveToScene(*one, scene);
}

// The object keeps its old scene and cached place, so it must be attached again or deleted next.
void Tree::detach(Object& object) {
    auto& row = object.above ? object.above->below : object.home->roots;
    std::erase(row, &object);
    object.above = nullptr;
    structure()++;
}

// Enters the component with its owner, its kind and, outside the templates, the managers, but
// neither creates nor enables it. That is left to add() or wake().
Component& Tree::addQuietly(Object& object, const TypeInfo& type) {
    if (!type.make) throw std::logic_error(std::string(type.name) + " is only there to be derived from");
    Component* made = type.make();
    made->owner = &object;
    object.components.emplace_back(made);
    made->kind = &Tree::kind(type);
    made->row = static_cast<uint32_t>(made->kind->size());
    made->kind->push_back(made);
    if (type.isManager && object.home != &templates()) managers.push_back(made);
    if (type.handlers & handlesContact || type.is(Collider::type())) noteChange(object);
    return *made;
}

// Puts a component of another type in the place of `general`, taking over nothing but `on`.
// `general` is not told of its end.
Component& Tree::specialise(Component& general, const TypeInfo& type) {
    auto& all = general.owner->components;
    Component& made = addQuietly(*general.owner, type);
    made.on = general.on;
    std::erase(managers, &general);
    // addQuietly() has put the new one last. Moving it into the old place destroys `general`,
    // which must not be touched afterwards, and keeps the order of the components.
    auto place = std::find_if(all.begin(), all.end(), [&](auto& one) { return one.get() == &general; });
    *place = std::move(all.back());
    all.pop_back();
    return made;
}

namespace {
// Gathers parents before children. What is hidden or leaving is passed over together with all
// below it.
void collectShown(Object* object, bool parentActive, std::vector<Object*>& all) {
    if (!object->isShown() || !parentActive || object->isLeaving()) return;
    all.push_back(object);
    for (Object* one : object->children()) collectShown(one, true, all);
}
}  // namespace

// Works in passes: all objects become active, then the fresh components are created, then those
// switched on are enabled. So enabled() can rely on its neighbours having been created.
void Tree::wake(const std::vector<Object*>& roots) {
    std::vector<Object*> all;
    for (Object* root : roots) collectShown(root, !root->above || root->above->active, all);
    std::vector<Ref<Component>> fresh, woken;
    for (Object* object : all) {
        if (object->active) continue;
        object->active = true;
        if (object->isWatched) noteChange(*object);
        for (auto& one : object->components) {
            if (!one->wasCreated) fresh.push_back(one.get());
            woken.push_back(one.get());
        }
        // From here on add() creates and enables at once, so components added by the calls below
        // need not be in these lists.
        object->wasCreated = true;
    }
    auto managersFirst = [](auto& list) {
        std::stable_partition(list.begin(), list.end(), [](auto& one) { return one->typeInfo().isManager; });
    };
    managersFirst(fresh);
    // Each one is checked anew, since a call before it may have destroyed or removed it, or
    // created it by another way.
    for (auto& one : fresh)
        if (one && !one->wasCreated && !one->isLeaving()) {
            one->wasCreated = true;
            guarded(one.get(), [&] { one->created(); });
        }
    managersFirst(woken);
    for (auto& one : woken)
        if (one && one->wasCreated && one->on && one->owner->active) enable(*one);
}

void Tree::setActive(Object& object, bool active) {
    if (active && !object.active)
        wake({&object});
    else if (!active && object.active) {
        // Set before the calls, so that a component switched on by a disabled() below is not
        // enabled again.
        object.active = false;
        if (object.isWatched) noteChange(object);
        // Counted by index, because disabled() may add components and move the list.
        for (size_t i = 0; i < object.components.size(); i++) {
            Component& one = *object.components[i];
            disable(one);
            one.stopRoutines();
        }
        for (size_t i = 0; i < object.below.size(); i++) setActive(*object.below[i], false);
    }
}

void Tree::enable(Component& component) {
    if (component.isEnabled || component.isLeaving()) return;
    component.isEnabled = true;
    if (component.typeInfo().handlers & isDrawn) DrawList::all().add(static_cast<Visual&>(component));
    // One that was started before goes straight back to the frames; a new one waits for
    // startAll(). Either way enabled() comes before the next frame, and for a new one before
    // started().
    if (component.wasStarted) {
        uint32_t handlers = component.typeInfo().handlers;
        if (handlers & handlesFrame) frameHandlers.add(&component);
        if (handlers & handlesLateFrame) lateHandlers.add(&component);
    } else
        toStart.push_back(&component);
    guarded(&component, [&] { component.enabled(); });
}

void Tree::disable(Component& component) {
    if (!component.isEnabled) return;
    component.isEnabled = false;
    // Voids the entries in the frame lists without a search; they are dropped at the next round.
    component.turn++;
    if (component.typeInfo().handlers & isDrawn) DrawList::all().remove(static_cast<Visual&>(component));
    guarded(&component, [&] { component.disabled(); });
}

void Tree::startAll() {
    // started() may enable further components, which are started in another round of the same
    // call. The limit ends a chain that keeps making new ones.
    for (int round = 0; !toStart.empty() && round < 100; round++) {
        auto batch = std::move(toStart);
        toStart.clear();
        std::stable_partition(batch.begin(), batch.end(), [](auto& one) { return one && !one->typeInfo().isManager; });
        for (auto& one : batch) {
            // A component enabled, disabled and enabled again before its start is queued twice;
            // `wasStarted` stops the second.
            if (!one || one->wasStarted || !one->isEnabled || one->isLeaving()) continue;
            // Components of a scene that is aside stay queued, and once nothing else is left, the
            // loop ends without using up its rounds.
            if (one->owner->home->isAside) {
                toStart.push_back(one);
                continue;
            }
            one->wasStarted = true;
            uint32_t handlers = one->typeInfo().handlers;
            // Entered before started() is called: if that disables the component, the turn has
            // changed and the entry no longer counts.
            if (handlers & handlesFrame) frameHandlers.add(one.get());
            if (handlers & handlesLateFrame) lateHandlers.add(one.get());
            guarded(one.get(), [&] { one->started(); });
        }
        if (std::all_of(toStart.begin(), toStart.end(), [](auto& one) { return one && one->owner->home->isAside; })) return;
    }
}

bool Tree::isHeard(const Component& component) { return !component.isLeaving() && !component.owner->home->isAside; }

void Tree::frames(bool late) {
    (late ? lateHandlers : frameHandlers).each([&](Component& one) {
        if (!isHeard(one)) return;
        guarded(&one, [&] { late ? one.lateFrame() : one.frame(); });
    });
}

void Tree::setLeaving(Object& object) {
    object.leaving = true;
    for (Object* one : object.below) setLeaving(*one);
}

void Tree::endRoutines(Object& root) {
    for (auto& one : root.components) one->stopRoutines();
    for (Object* one : root.below) endRoutines(*one);
}

void Tree::end(Object& root) {
    setActive(root, false);
    // Children go with their parent; all are told before the first is gone.
    std::vector<Object*> all{&root};
    // The list grows while it is walked, level by level, so parents stand before their children.
    for (size_t i = 0; i < all.size(); i++) all.insert(all.end(), all[i]->below.begin(), all[i]->below.end());
    for (Object* object : all)
        for (size_t i = 0; i < object->components.size(); i++) {
            Component& one = *object->components[i];
            if (one.wasCreated) guarded(&one, [&] { one.destroyed(); });
        }
    endRoutines(root);  // also those of hidden things, and while they still find what they refer to
    // Some may have been taken away meanwhile.
    for (Object* one : all) {
        // A destroyed() may have moved an object out from under the root. It is deleted all the
        // same, so it must first leave its new parent, which would otherwise keep a pointer to it.
        Object* top = one;
        while (top->above && top != &root) top = top->above;
        if (top != &root) detach(*one);
    }
    detach(root);
    // Backwards, so that children are deleted before their parents.
    for (auto it = all.rbegin(); it != all.rend(); ++it) {
        for (auto& one : (*it)->components) std::erase(managers, one.get());
        forgetOriginal(**it);
        delete *it;
    }
}

void Tree::clear() {
    // The calls below may destroy or remove more. The queues are emptied before they are walked,
    // so such additions come in the next round.
    for (int round = 0; round < 100 && !(leavingObjects.empty() && leavingComponents.empty()); round++) {
        for (auto& one : std::exchange(leavingComponents, {})) {
            if (!one) continue;
            disable(*one);
            one->stopRoutines();
            if (one->wasCreated) guarded(one.get(), [&] { one->destroyed(); });
            std::erase(managers, one.get());
            std::erase_if(one->owner->components, [&](auto& owned) { return owned.get() == one.get(); });
        }
        // destroy() and a later setParent() can queue the same object twice; its second reference
        // is empty once the first has been dealt with.
        for (auto& one : std::exchange(leavingObjects, {}))
            if (one) end(*one);
    }
}

Object* Tree::copyTree(const Object& original, Object* parent, Scene& scene, Copies& copies, bool onlyLooks) {
    Object* made = make(original.name, parent, &scene);
    made->tag = original.tag;
    made->group = original.group;
    // Set directly, without moved(), because attaching has just left the world place unknown.
    made->place = original.place;
    made->size = original.size;
    made->flipped = original.flipped;
    made->degrees = original.degrees;
    made->ownDepth = original.ownDepth;
    made->shown = original.shown;
    noteOriginal(*made, original);
    // Objects and components are both entered, so that a reference into the original tree can be
    // matched with its twin. Of a component just the type and `on` are carried over here.
    copies.made[&original] = made;
    for (auto& one : original.components) {
        if (one->leaving || (onlyLooks && !one->typeInfo().is(Visual::type()))) continue;
        Component& twin = addQuietly(*made, one->typeInfo());
        twin.on = one->on;
        copies.made[one.get()] = &twin;
    }
    for (size_t i = 0; i < original.below.size(); i++)
        if (!original.below[i]->leaving) copyTree(*original.below[i], made, scene, copies, onlyLooks);
    return made;
}
