#include "core/scene_state/saveable.h"

#include <array>
#include <chrono>
#include <iomanip>
#include <nlohmann/json.hpp>

#include "engine/base64.h"
#include "engine/figure.h"
#include "engine/game.h"
#include "engine/lines.h"
#include "engine/sprite.h"

namespace {

template <class Function>
void eachSaveable(const Object& object, const Function& call) {
    for (auto& component : object.allComponents())
        if (auto saveable = dynamic_cast<Saveable*>(component.get())) call(*component, *saveable);
}

/// Spreads texts evenly over all numbers.
uint32_t mixIn(uint32_t sum, std::string_view text) {
    for (unsigned char c : text) sum = (sum ^ c) * 16777619;
    return sum;
}

/// What it shows, without its size, which may change in a later version.
std::string lookOf(const Object& object) {
    std::string whole;
    if (auto figure = object.get<Figure>()) {
        if (figure->figure.puppet) whole = figure->figure.puppet->name();
    } else if (auto sprite = object.get<Sprite>())
        whole = sprite->picture.name();
    std::string look;
    for (auto& word : split(whole, ' '))
        if (!word.empty() && !std::isdigit(static_cast<unsigned char>(word[0]))) look += " " + word;
    return look;
}

}  // namespace

void to_json(Json& json, const Vec2& place) { json = {{"x", place.x}, {"y", place.y}}; }
void from_json(const Json& json, Vec2& place) { place = {json.at("x"), json.at("y")}; }
void to_json(Json& json, const Colour& colour) { json = {colour.r, colour.g, colour.b, colour.a}; }
void from_json(const Json& json, Colour& colour) { colour = {json.at(0), json.at(1), json.at(2), json.at(3)}; }
void to_json(Json& json, const SaveableEntity::ObjectLink& link) { json["instanceID"] = link.instanceID; }
void from_json(const Json& json, SaveableEntity::ObjectLink& link) { link.instanceID = json.value("instanceID", 0); }

Json keptPicture(const Texture& picture) { return picture ? Json(toBase64(picture.png())) : Json(); }

Texture pictureIn(const Json& state) {
    auto bytes = state.is_string() ? fromBase64(state.get<std::string>()) : std::nullopt;
    return bytes ? Texture::decode(*bytes) : Texture();
}

Json captureStates(const Object& object) {
    Json states = Json::object();
    eachSaveable(object, [&](Component& component, Saveable& one) {
        events::guarded(&component, [&] { states[one.stateName()] = one.captureState(); });
    });
    return states;
}

void restoreStates(const Object& object, const Json& states) {
    eachSaveable(object, [&](Component& component, Saveable& one) {
        if (auto part = states.find(one.stateName()); part != states.end())
            events::guarded(&component, [&] { one.restoreState(*part); });
    });
}

Json SaveableEntity::captureState() const { return captureStates(object()); }

void SaveableEntity::restoreState(const Json& state) { restoreStates(object(), state); }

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

void SaveableEntity::ObjectLink::linkTo(const Ref<Object>& object) { instanceID = ObjectFinder::instance().idOf(object); }

// ---- Finding objects again

ObjectFinder& ObjectFinder::instance() {
    static ObjectFinder instance;
    return instance;
}

void ObjectFinder::numberAllOf(const Scene& scene) {
    std::erase_if(objects, [](auto& one) { return !one.second; });
    std::erase_if(ids, [this](auto& one) { return !objects.contains(one.second); });
    bool isNew = std::ranges::none_of(scene.roots, [this](Object* root) { return idOf(root) != 0; });
    if (isNew) {
        older.clear();
        numberByOrder(scene.roots, 2166136261);
    }
    numberAll(scene.roots, mixIn(2166136261, scene.name));
}

void ObjectFinder::add(Object& made, int id) {
    auto own = static_cast<uint32_t>(id);
    if (id == 0)
        for (own = mixIn(2166136261, "made"); isTaken(own);) own++;
    number(made, own);
    numberAll(made.children(), own);
}

bool ObjectFinder::isTaken(uint32_t id) const {
    auto found = objects.find(static_cast<int>(id));
    return id == 0 || (found != objects.end() && found->second);
}

void ObjectFinder::number(Object& object, uint32_t id) {
    objects[static_cast<int>(id)] = &object;
    ids[&object] = static_cast<int>(id);
}

void ObjectFinder::numberAll(const std::vector<Object*>& siblings, uint32_t parentsId) {
    for (Object* object : siblings) {
        auto id = static_cast<uint32_t>(idOf(object));
        if (id == 0) {
            id = mixIn(parentsId, ":" + object->name + lookOf(*object));
            while (isTaken(id)) id++;
            number(*object, id);
        }
        numberAll(object->children(), id);
    }
}

void ObjectFinder::numberByOrder(const std::vector<Object*>& siblings, uint32_t parentsId) {
    for (Object* object : siblings) {
        uint32_t id = mixIn(parentsId, "/" + object->name);
        while (id == 0 || older.contains(static_cast<int>(id))) id++;
        older[static_cast<int>(id)] = object;
        numberByOrder(object->children(), id);
    }
}

Ref<Object> ObjectFinder::objectWith(int instanceID) const {
    for (auto all : {&objects, &older})
        if (auto found = all->find(instanceID); found != all->end() && found->second) return found->second;
    return nullptr;
}

int ObjectFinder::idOf(const Ref<Object>& object) const {
    auto found = ids.find(object.get());
    if (found == ids.end()) return 0;
    auto known = objects.find(found->second);
    return known != objects.end() && known->second == object ? found->second : 0;
}
