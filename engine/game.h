#pragma once
#include <cstdint>
#include <functional>
#include <string>
#include <vector>

#include "engine/object.h"

// ---- Time. A frame is 1/60 s, whatever the display does.

constexpr float frameLength = 1 / 60.f;
/// The length of the frame for handlers: 0 while game time is stopped.
float frameSeconds();
/// Game time since the program began.
double gameSeconds();
uint64_t frameCount();
/// Physics, tweens, delayed calls, waits and animators stand still; a scene change starts time again.
void stopTime();
void startTime();
bool isTimeStopped();

// ---- Chance. The source can be seeded, so that a test plays the same game again.

void seedRandom(uint64_t seed);
/// From `from` to `to`, which is left out.
int randomInt(int from, int to);
/// From `from` to `to`, both possible.
float randomFloat(float from, float to);
/// Every order is equally likely.
template <class List>
void shuffle(List& list) {
    for (int i = static_cast<int>(list.size()) - 1; i > 0; i--) std::swap(list[i], list[randomInt(0, i + 1)]);
}
template <class List>
auto& randomOf(List& list) {
    return list.at(randomInt(0, static_cast<int>(list.size())));
}

// ---- Scenes

/// One open scene.
class Scene {
public:
    std::string name;
    std::vector<Object*> roots;
    /// Put aside, it is unseen, untouched and silent, and its time stands still.
    bool isAside = false;
    bool isLasting = false;  ///< the one that holds what outlives scene changes
    Object* templates = nullptr;
};

/// A scene on its way in.
class SceneLoad {
public:
    struct State;
    SceneLoad() = default;
    explicit SceneLoad(std::shared_ptr<State> state) : state(std::move(state)) {}
    float progress() const;
    bool isDone() const;
    bool hasFailed() const;

private:
    std::shared_ptr<State> state;
};

bool sceneExists(const std::string& name);
/// Builds its objects and forgets them again, which tells all mistakes in its text.
void checkScene(const std::string& name);
/// Takes the place of all open scenes before the next frame, so that it has had a whole one when it is first seen. A name that
/// does not exist is logged, and nothing changes.
SceneLoad openScene(const std::string& name);
/// Its pictures and sounds are read while the game goes on; then it takes the place of the open scenes.
SceneLoad loadScene(const std::string& name);
/// On top of the open scenes.
SceneLoad addScene(const std::string& name);
void closeScene(const std::string& name, std::function<void()> closed = {});
/// The one whose name counts, that gives the main camera and takes in new objects: the one that came last.
const std::string& activeScene();
void makeActive(const std::string& name);
bool isOpen(const std::string& name);
void putAside(const std::string& name);
void takeBack(const std::string& name);

// ---- Objects

/// A new object, under a parent or in the active scene.
Ref<Object> createObject(const std::string& name, Ref<Object> parent = nullptr);
/// A copy of a template or of a living object as it is now. It is created and enabled when the call returns, and starts
/// before its first frame. A copy without parent keeps the place of its original.
Ref<Object> copy(Ref<Object> original, Ref<Object> parent = nullptr);
Ref<Object> copyAt(Ref<Object> original, Vec2 position, Ref<Object> parent = nullptr);
/// Looks the same and does nothing. It lies on its parent's place, as large as the original is in the world.
Ref<Object> copyLooks(Ref<Object> original, Ref<Object> parent);
template <class T>
Ref<T> copy(Ref<T> original, Ref<Object> parent = nullptr) {
    return copy(Ref<Object>(original), parent)->template get<T>();
}
/// A template from a file of its own, by its path without ending; none, and a line in the log, if there is none.
Ref<Object> objectTemplate(const std::string& path);
bool templateExists(const std::string& path);

Ref<Object> findObject(std::string_view name);
std::vector<Component*> findComponents(const TypeInfo& type, bool alsoHidden);
Component* findComponent(const TypeInfo& type, bool alsoHidden);
/// All of a kind in the open scenes, in the order of the tree.
template <class T>
std::vector<Ref<T>> findAll(bool alsoHidden = false) {
    std::vector<Ref<T>> all;
    for (Component* one : findComponents(T::type(), alsoHidden)) all.push_back(static_cast<T*>(one));
    return all;
}
template <class T>
Ref<T> findFirst(bool alsoHidden = false) {
    return static_cast<T*>(findComponent(T::type(), alsoHidden));
}
/// Counts all open objects from back to front of the tree, parents before their children.
uint32_t treeOrder(const Object& object);
/// Shown, not leaving, and its scene is not put aside: only such things are seen, touched and found.
bool takesPart(const Object& object);

// ---- The app

/// The app is paused (true) or comes back; raised after all components were told.
extern Event<bool> onAppPaused;
/// The device's back key.
extern Event<> onBackKey;
void quitApp();
bool isQuitting();

/// What the main loop and tests do.
namespace game {
/// One frame, without drawing.
void step();
void pause(bool isPaused);
bool isPaused();
/// Ends all scenes and forgets everything, for the next test.
void reset();
/// Other parts of the engine take their place in the frame. `paused` is the last call before the device may end the app.
enum class Phase { input, touch, physics, frame, animators, late, draw, end, closed, paused };
void at(Phase phase, std::function<void()> call);
/// A copy of this template comes before the first scene and stays for good, for scenes that rely on it.
void beginWith(std::string templatePath);
/// Reads what a scene shows, a little in each call, and returns how far it has come: 1 is all.
extern std::function<float(const std::string& scene)> preload;
}  // namespace game
