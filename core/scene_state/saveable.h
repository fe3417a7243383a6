#pragma once
#include <nlohmann/json.hpp>

#include "engine/object.h"

using Json = nlohmann::json;

inline void to_json(Json& json, const Vec2& place) { json = {{"x", place.x}, {"y", place.y}}; }
inline void from_json(const Json& json, Vec2& place) { place = {json.at("x"), json.at("y")}; }

/// A component whose state is kept between visits. What it returns is what it gets back: `state.get<MyRecord>()`.
class ISaveable {
public:
    virtual ~ISaveable() = default;
    /// The name of its state in the file, such as "CityGame.CitySaveableObject". It must never change.
    virtual std::string stateName() const = 0;
    virtual Json captureState() const = 0;
    virtual void restoreState(const Json& state) = 0;
};

/// Marks an object whose `ISaveable` components are kept.
class SaveableEntity : public Component {
public:
    COMPONENT(SaveableEntity, Component, id)
    std::string id;  ///< unique among all that share a file, and the same in every version of the app

    Json captureState() const;
    /// Gives each component its part; those without one stay as they are.
    void restoreState(const Json& state);
    /// For authors of scenes: an id that nobody else has.
    void generateID();

    /// How saved records refer to other objects of the scene.
    struct SaveableGameObject {
        int instanceID = 0;  ///< 0 for none
        void getIDFromGameObject(const Ref<Object>& object);
        NLOHMANN_DEFINE_TYPE_INTRUSIVE_WITH_DEFAULT(SaveableGameObject, instanceID)
    };
};

/// The objects of the scene by ids that are the same at every visit. An object keeps its id wherever it is taken.
class ObjectFinder {
public:
    static ObjectFinder& instance();
    void fetchAllSceneObjects(const Scene& scene);
    /// None if it was not in the scene when the objects were fetched.
    Ref<Object> tryGetGameObject(int instanceID) const;
    /// 0 if it has none.
    int idOf(const Ref<Object>& object) const;

private:
    void add(const std::vector<Object*>& siblings, uint32_t parentsId);
    std::unordered_map<int, Ref<Object>> objects;
};
