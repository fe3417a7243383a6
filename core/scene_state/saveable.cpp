#include "core/scene_state/saveable.h"

#include <array>
#include <chrono>
#include <iomanip>

#include "engine/game.h"

namespace {

template <class Function>
void eachSaveable(const Object& object, const Function& call) {
    for (auto& component : object.allComponents())
        if (auto saveable = dynamic_cast<ISaveable*>(component.get())) call(*component, *saveable);
}

/// Spreads texts evenly over all numbers.
uint32_t mixIn(uint32_t sum, std::string_view text) {
    for (unsigned char c : text) sum = (sum ^ c) * 16777619;
    return sum;
}

}  // namespace

// ---- Entities

Json SaveableEntity::captureState() const {
    Json state = Json::object();
    eachSaveable(object(), [&](Component&, ISaveable& one) { state[one.stateName()] = one.captureState(); });
    return state;
}

void SaveableEntity::restoreState(const Json& state) {
    eachSaveable(object(), [&](Component& component, ISaveable& one) {
        if (auto part = state.find(one.stateName()); part != state.end())
            events::guarded(&component, [&] { one.restoreState(*part); });
    });
}

void SaveableEntity::generateID() {
    auto now = std::chrono::system_clock::now();
    auto second = std::chrono::floor<std::chrono::seconds>(now);
    auto fraction = std::chrono::duration_cast<std::chrono::microseconds>(now - second).count() * 10;
    std::time_t time = std::chrono::system_clock::to_time_t(now);
    std::tm local{};
    localtime_r(&time, &local);
    std::ostringstream text;
    text << std::put_time(&local, "%x_%H:%M:%S.") << std::setfill('0') << std::setw(7) << fraction << std::hex;
    char before = '_';
    for (int digits : {8, 4, 4, 4, 12}) {
        text << std::exchange(before, '-');
        for (int i = 0; i < digits; i++) text << randomInt(0, 16);
    }
    text << '_' << std::dec << randomInt(0, 1000);
    id = text.str();
    std::erase(id, ' ');
}

void SaveableEntity::SaveableGameObject::getIDFromGameObject(const Ref<Object>& object) {
    instanceID = ObjectFinder::instance().idOf(object);
}

// ---- Finding objects again

ObjectFinder& ObjectFinder::instance() {
    static ObjectFinder instance;
    return instance;
}

void ObjectFinder::fetchAllSceneObjects(const Scene& scene) {
    objects.clear();
    add(scene.roots, 2166136261);
}

/// An object's id comes from its path; twins count by their order.
void ObjectFinder::add(const std::vector<Object*>& siblings, uint32_t parentsId) {
    for (Object* object : siblings) {
        uint32_t id = mixIn(parentsId, "/" + object->name);
        while (id == 0 || objects.contains(static_cast<int>(id))) id++;
        objects[static_cast<int>(id)] = object;
        add(object->children(), id);
    }
}

Ref<Object> ObjectFinder::tryGetGameObject(int instanceID) const {
    auto found = objects.find(instanceID);
    return found == objects.end() ? nullptr : found->second;
}

int ObjectFinder::idOf(const Ref<Object>& object) const {
    for (auto& [id, known] : objects)
        if (object && known == object) return id;
    return 0;
}
