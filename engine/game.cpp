#include "engine/game.h"

#include <array>
#include <map>
#include <random>
#include <unordered_map>

#include "engine/audio.h"
#include "engine/camera.h"
#include "engine/content.h"
#include "engine/files.h"
#include "engine/kept.h"
#include "engine/log.h"
#include "engine/scene_reader.h"
#include "engine/settings.h"
#include "engine/tree.h"
#include "engine/until_closed.h"
#include "engine/visual.h"

Event<bool> onAppPaused;
Event<> onBackKey;

struct SceneLoad::State {
    enum Kind { replace, add, close } kind;
    std::string name;
    std::function<void()> closed;
    bool isDone = false, hasFailed = false, isPreloading = false;
    float progress = 0;
};

namespace {

uint64_t frameNumber = 1;
uint64_t gameFrames = 0;
bool isStopped = false, isPausedNow = false, isQuittingNow = false;
std::mt19937_64 source{std::random_device{}()};
std::string active;
std::vector<std::shared_ptr<SceneLoad::State>> loads;
std::map<std::string, Ref<Object>> templateFiles;
bool hasBegun = false;

std::array<std::vector<std::function<void()>>, 10>& phases() {
    static std::array<std::vector<std::function<void()>>, 10> all;
    return all;
}
std::vector<std::string>& firstTemplates() {
    static std::vector<std::string> all;
    return all;
}
/// Values announce themselves before the program begins, so the list is made when it is first asked for.
auto& beginnings() {
    static std::vector<std::function<void()>> all;
    return all;
}

void callPhase(game::Phase phase) {
    for (auto& call : phases()[static_cast<size_t>(phase)]) guarded(nullptr, call);
}

/// The text of a scene or template, by its path in the content.
SceneText sceneText(const std::string& file) { return {file.substr(file.find('/') + 1), readContent(file).value_or("")}; }

Scene* sceneNamed(const std::string& name) {
    for (auto& scene : Tree::scenes())
        if (scene->name == name && !scene->isLasting) return scene.get();
    return nullptr;
}

Scene& sceneForNew() {
    if (Scene* scene = sceneNamed(active)) return *scene;
    for (auto it = Tree::scenes().rbegin(); it != Tree::scenes().rend(); ++it)
        if (!(*it)->isLasting) return **it;
    Tree::scenes().push_back(std::make_unique<Scene>());
    return *Tree::scenes().back();
}

void endScene(Scene& scene) {
    steps::loseHoldsIn(scene);  // while all that the held things know is still there
    kept::keepAllOf(scene);
    for (Object* root : scene.roots) Tree::setLeaving(*root);
    steps::checkHolds();
    steps::endContacts();
    for (Object* root : scene.roots) Tree::endRoutines(*root);  // they know each other's things
    while (!scene.roots.empty()) Tree::end(*scene.roots.front());
    if (Object* templates = scene.templates) {
        scene.templates = nullptr;
        Tree::end(*templates);
    }
    std::erase_if(Tree::scenes(), [&](auto& one) { return one.get() == &scene; });
}

/// Not awake yet, so that it can be put in its place first.
Object* copyAsleep(const Object& original, Object* parent, Scene& scene, bool onlyLooks = false) {
    Copies copies;
    Object* made = Tree::copyTree(original, parent, scene, copies, onlyLooks);
    Tree::copyFields(copies);
    return made;
}

void makeFirstObjects() {
    if (std::exchange(hasBegun, true)) return;
    for (auto& path : firstTemplates()) {
        if (!templateExists(path)) continue;
        Tree::wake({copyAsleep(*objectTemplate(path), nullptr, Tree::lasting())});
    }
}

void beginScene(const std::string& name) {
    makeFirstObjects();
    auto file = sceneFile(name);
    Tree::scenes().push_back(std::make_unique<Scene>());
    Scene& scene = *Tree::scenes().back();
    scene.name = name;
    scene.templates = Tree::make(name, nullptr, &Tree::templates());
    active = name;
    readScene(sceneText(file), scene, *scene.templates);
    Tree::wake(scene.roots);
}

}  // namespace

// ---- Time and chance

float frameSeconds() { return isStopped ? 0 : frameLength; }
double gameSeconds() { return static_cast<double>(gameFrames) / 60; }
uint64_t frameCount() { return frameNumber; }
void stopTime() { isStopped = true; }
void startTime() { isStopped = false; }
bool isTimeStopped() { return isStopped; }

void seedRandom(uint64_t seed) { source.seed(seed); }
int randomInt(int from, int to) {
    if (to <= from) return from;
    return std::uniform_int_distribution<int>(from, to - 1)(source);
}
float randomFloat(float from, float to) {
    constexpr uint32_t steps = 1u << 24;
    float share = static_cast<float>(std::uniform_int_distribution<uint32_t>(0, steps)(source)) / steps;
    return from + (to - from) * share;
}

// ---- Scenes

std::vector<std::unique_ptr<Scene>>& Tree::scenes() {
    static std::vector<std::unique_ptr<Scene>> all;
    return all;
}
Scene& Tree::lasting() {
    for (auto& scene : scenes())
        if (scene->isLasting) return *scene;
    auto scene = std::make_unique<Scene>();
    scene->isLasting = true;
    scenes().insert(scenes().begin(), std::move(scene));
    return *scenes().front();
}
Scene& Tree::templates() {
    static Scene store{.name = "templates"};
    return store;
}

float SceneLoad::progress() const { return state ? state->progress : 0; }
bool SceneLoad::isDone() const { return state && state->isDone; }
bool SceneLoad::hasFailed() const { return state && state->hasFailed; }

namespace {
SceneLoad request(SceneLoad::State::Kind kind, const std::string& name, bool isPreloading = false,
                  std::function<void()> closed = {}) {
    auto state = std::make_shared<SceneLoad::State>(SceneLoad::State{kind, name, std::move(closed)});
    state->isPreloading = isPreloading && game::preload;
    if (kind != SceneLoad::State::close && sceneFile(name).empty()) {
        logMistake("there is no scene called " + name);
        state->hasFailed = true;
        return SceneLoad(state);
    }
    loads.push_back(state);
    return SceneLoad(state);
}
}  // namespace

// Ready before the static values of other files, one of which fills it.
[[gnu::init_priority(101)]] std::function<float(const std::string&)> game::preload;

void checkScene(const std::string& name) {
    auto file = sceneFile(name);
    Scene scene{.name = name};
    scene.templates = Tree::make(name, nullptr, &Tree::templates());
    bool isRead = readScene(sceneText(file), scene, *scene.templates);
    if (isRead && std::ranges::none_of(scene.roots, [](Object* root) { return bool(root->getBelow<Camera>(true)); }))
        onSceneMistake(file.substr(file.find('/') + 1) + ":1: nobody can see or touch the scene: it has no <Camera/>");
    while (!scene.roots.empty()) Tree::end(*scene.roots.front());
    Tree::end(*scene.templates);
}

/// Doors and signs ask in each frame, and the text has to be opened for it.
bool sceneExists(const std::string& name) {
    static std::unordered_map<std::string, bool> known;
    static uint32_t edition = 0;
    if (edition != contentEdition()) known.clear();
    edition = contentEdition();
    auto [scene, isNew] = known.try_emplace(name, false);
    if (!isNew) return scene->second;
    auto file = sceneFile(name);
    if (file.empty()) return false;
    std::string start(64, ' ');
    openContent(file)->read(start.data(), static_cast<std::streamsize>(start.size()));
    return scene->second = start.find("<scene isAsleep=\"yes\"") == start.npos;
}
SceneLoad openScene(const std::string& name) { return request(SceneLoad::State::replace, name); }
SceneLoad loadScene(const std::string& name) { return request(SceneLoad::State::replace, name, true); }
SceneLoad addScene(const std::string& name) { return request(SceneLoad::State::add, name, true); }
void closeScene(const std::string& name, std::function<void()> closed) {
    request(SceneLoad::State::close, name, false, std::move(closed));
}
const std::string& activeScene() { return active; }
void makeActive(const std::string& name) {
    if (sceneNamed(name)) active = name;
}
bool isOpen(const std::string& name) { return sceneNamed(name) != nullptr; }
void putAside(const std::string& name) {
    if (Scene* scene = sceneNamed(name)) scene->isAside = true;
}
void takeBack(const std::string& name) {
    Scene* scene = sceneNamed(name);
    if (!scene) return;
    scene->isAside = false;
    for (Object* root : scene->roots) Tree::noteChanges(*root);
}

void steps::takeScenes() {
    for (auto& load : std::vector(loads)) {
        if (load->isPreloading) {
            load->progress = game::preload(load->name);
            if (load->progress < 1) continue;
        }
        std::erase(loads, load);
        if (load->kind == SceneLoad::State::close) {
            if (Scene* scene = sceneNamed(load->name)) endScene(*scene);
            if (!sceneNamed(active)) active = sceneForNew().name;
            if (load->closed) guarded(nullptr, load->closed);
        } else {
            if (load->kind == SceneLoad::State::replace) {
                while (true) {
                    auto old =
                        std::find_if(Tree::scenes().begin(), Tree::scenes().end(), [](auto& one) { return !one->isLasting; });
                    if (old == Tree::scenes().end()) break;
                    endScene(**old);
                }
                isStopped = false;
                steps::endFingerHolds();
                callPhase(game::Phase::closed);
            }
            beginScene(load->name);
        }
        Tree::startAll();
        Tree::clear();
        load->progress = 1;
        load->isDone = true;
    }
}

// ---- Objects

Ref<Object> createObject(const std::string& name, Ref<Object> parent) {
    Object* made = Tree::make(name, parent.get(), parent ? nullptr : &sceneForNew());
    Tree::wake({made});
    return made;
}

Ref<Object> copy(Ref<Object> original, Ref<Object> parent) {
    Object* made = copyAsleep(*original, parent.get(), parent ? parent->scene() : sceneForNew());
    if (!parent && original->parent() && &original->scene() != &Tree::templates()) {
        made->setPosition(original->position());
        made->setTurn(original->turn());
        made->setLocalScale(original->scale());
    }
    if (!made->parent() || made->parent()->isActive()) Tree::wake({made});
    return made;
}

Ref<Object> copyLooks(Ref<Object> original, Ref<Object> parent) {
    Object* made = copyAsleep(*original, parent.get(), parent->scene(), true);
    made->setLocalPosition({});
    made->setLocalScale(original->scale());
    if (parent->isActive()) Tree::wake({made});
    return made;
}

Ref<Object> copyAt(Ref<Object> original, Vec2 position, Ref<Object> parent) {
    Object* made = copyAsleep(*original, parent.get(), parent ? parent->scene() : sceneForNew());
    made->setPosition(position);
    if (!made->parent() || made->parent()->isActive()) Tree::wake({made});
    return made;
}

bool templateExists(const std::string& path) {
    auto made = templateFiles.find(path);
    return (made != templateFiles.end() && made->second) || !templateFile(path).empty();
}

Ref<Object> objectTemplate(const std::string& path) {
    auto& made = templateFiles[path];
    if (made) return made;
    auto file = templateFile(path);
    if (file.empty()) {
        logMistake("there is no template called " + path);
        return nullptr;
    }
    Object* home = Tree::make(path, nullptr, &Tree::templates());
    Object* object = readTemplate(sceneText(file), *home);
    return templateFiles[path] = object;
}

namespace {
template <class Visit>
bool visit(Object& object, const Visit& call) {
    if (object.isLeaving()) return false;
    if (call(object)) return true;
    for (size_t i = 0; i < object.children().size(); i++)
        if (visit(*object.children()[i], call)) return true;
    return false;
}
/// All objects of the open scenes in the order of the tree, until the call says that it has enough.
template <class Visit>
void visitAll(const Visit& call) {
    for (auto& scene : Tree::scenes()) {
        if (scene->isAside) continue;
        for (size_t i = 0; i < scene->roots.size(); i++)
            if (visit(*scene->roots[i], call)) return;
    }
}
}  // namespace

Ref<Object> findObject(std::string_view name) {
    Ref<Object> found;
    visitAll([&](Object& one) {
        if (!one.isActive() || one.name != name) return false;
        found = &one;
        return true;
    });
    if (!found) Tree::soughtInVain = name;
    return found;
}

namespace {
/// Calls for all of a kind that take part, in no order.
template <class Visit>
void visitKind(const TypeInfo& type, bool alsoHidden, const Visit& call) {
    static std::unordered_map<const TypeInfo*, std::vector<std::vector<Component*>*>> kinds;
    auto& derived = kinds[&type];
    if (derived.empty())
        for (const TypeInfo* one : allTypes())
            if (one->is(type)) derived.push_back(&Tree::kind(*one));
    for (auto* all : derived)
        for (Component* one : *all) {
            const Object& object = one->object();
            if (one->isLeaving() || object.scene().isAside || &object.scene() == &Tree::templates()) continue;
            if (alsoHidden || object.isActive()) call(one);
        }
}

bool isBefore(const Component* a, const Component* b) {
    if (a->objectPointer() != b->objectPointer()) return treeOrder(a->object()) < treeOrder(b->object());
    for (auto& one : a->object().allComponents())
        if (one.get() == a || one.get() == b) return one.get() == a && a != b;
    return false;
}
}  // namespace

std::vector<Component*> findComponents(const TypeInfo& type, bool alsoHidden) {
    std::vector<Component*> all;
    visitKind(type, alsoHidden, [&](Component* one) { all.push_back(one); });
    std::sort(all.begin(), all.end(), isBefore);
    return all;
}

Component* findComponent(const TypeInfo& type, bool alsoHidden) {
    Component* first = nullptr;
    visitKind(type, alsoHidden, [&](Component* one) {
        if (!first || isBefore(one, first)) first = one;
    });
    return first;
}

uint32_t treeOrder(const Object& object) {
    static uint32_t known = UINT32_MAX;
    if (known != Tree::structure()) {
        known = Tree::structure();
        uint32_t next = 0;
        for (auto& scene : Tree::scenes())
            for (Object* root : scene->roots) Tree::number(*root, next);
    }
    return Tree::numberOf(object);
}

bool takesPart(const Object& object) { return object.isActive() && !object.isLeaving() && !object.scene().isAside; }

// ---- The app

void quitApp() { isQuittingNow = true; }
bool isQuitting() { return isQuittingNow; }

void game::at(Phase phase, std::function<void()> call) { phases()[static_cast<size_t>(phase)].push_back(std::move(call)); }

void game::beginWith(std::string templatePath) { firstTemplates().push_back(std::move(templatePath)); }

void game::step() {
    steps::takeScenes();  // first, so that a scene has had a whole frame before it is seen
    frameNumber++;
    if (!isStopped) gameFrames++;
    callPhase(Phase::input);
    Tree::startAll();
    steps::touches();
    callPhase(Phase::touch);
    Tree::startAll();
    if (!isStopped) {
        callPhase(Phase::physics);
        steps::bodies();
        steps::contacts();
    }
    Tree::frames(false);
    callPhase(Phase::frame);
    steps::tweens();
    if (!isStopped) steps::calls();
    steps::routines();
    Tree::startAll();  // nothing is seen before it has started
    callPhase(Phase::animators);
    steps::tweens(true);
    Tree::frames(true);
    callPhase(Phase::late);
    steps::endOfFrameRoutines();
    Tree::startAll();
    steps::checkHolds();
    steps::endContacts();
    Tree::clear();
    steps::tweens(true);
    callPhase(Phase::end);
}

bool game::isPaused() { return isPausedNow; }

void game::pause(bool isPaused) {
    if (isPaused == isPausedNow) return;
    isPausedNow = isPaused;
    if (isPaused) steps::forgetTouches();
    mixer.setPaused(isPaused);
    for (auto& scene : Tree::scenes())
        for (size_t i = 0; i < scene->roots.size(); i++)
            visit(*scene->roots[i], [&](Object& one) {
                for (size_t c = 0; c < one.allComponents().size(); c++) {
                    Component& component = *one.allComponents()[c];
                    if (component.isWorking()) guarded(&component, [&] { component.appPaused(isPaused); });
                }
                return false;
            });
    onAppPaused(isPaused);
    if (!isPaused) return;
    kept::keepAll();
    callPhase(Phase::paused);
    // The device may end the app now, and some listeners have only just begun to write.
    settings.save();
    finishWriting();
}

void until_closed::add(std::function<void()> begin) { beginnings().push_back(std::move(begin)); }

void until_closed::beginAnew() {
    for (auto& begin : beginnings()) begin();
}

void game::reset() {
    steps::forgetTouches();
    steps::endFingerHolds();
    while (!Tree::scenes().empty()) endScene(*Tree::scenes().back());
    loads.clear();  // only now: things can ask for another scene when they end
    callPhase(Phase::closed);
    while (!Tree::templates().roots.empty()) Tree::end(*Tree::templates().roots.front());
    templateFiles.clear();
    steps::forgetMotions();
    mixer.reset();
    until_closed::beginAnew();
    active.clear();
    isStopped = isPausedNow = isQuittingNow = hasBegun = false;
}
