#pragma once
#include <nlohmann/json_fwd.hpp>

#include "engine/object.h"
#include "engine/texture.h"

/// Who looks into one includes `nlohmann/json.hpp`, which takes the compiler long.
using Json = nlohmann::json;

void to_json(Json& json, const Vec2& place);
void from_json(const Json& json, Vec2& place);
void to_json(Json& json, const Colour& colour);
void from_json(const Json& json, Colour& colour);

/// A picture that the child has made; none if there is none in it.
Json keptPicture(const Texture& picture);
Texture pictureIn(const Json& state);

/// A component whose state is kept between visits. What it returns is what it gets back: `state.get<MyRecord>()`.
class Saveable {
public:
    virtual ~Saveable() = default;
    /// The name of its state in the file, such as "CityGame.CitySaveableObject". It must never change.
    virtual std::string stateName() const = 0;
    virtual Json captureState() const = 0;
    virtual void restoreState(const Json& state) = 0;
};

/// The states of all `Saveable` components of an object, by their names.
Json captureStates(const Object& object);
/// Gives each its part; those without one stay as they are.
void restoreStates(const Object& object, const Json& states);

/// Marks an object whose `Saveable` components are kept.
class SaveableEntity : public Component {
public:
    COMPONENT(SaveableEntity, Component, id)
    std::string id;  ///< unique among all that share a file, and the same in every version of the app

    Json captureState() const;
    void restoreState(const Json& state);
    /// For authors of scenes: an id that nobody else has.
    void generateID();

    /// How saved records refer to other objects of the scene.
    struct ObjectLink {
        int instanceID = 0;  ///< 0 for none
        void linkTo(const Ref<Object>& object);
        friend void to_json(Json& json, const ObjectLink& link);
        friend void from_json(const Json& json, ObjectLink& link);
    };
};

/// The objects of a scene by ids that are the same at every visit, and in later versions of the app. An id comes from an object's
/// name, from what it looks like and from where it hangs; only twins count by their order. An object keeps its id wherever it is
/// taken.
class ObjectFinder {
public:
    static ObjectFinder& instance();
    /// Gives an id to all that have none.
    void numberAllOf(const Scene& scene);
    /// Something that was made in play, with all that belongs to it: with the id that it had at another visit, or 0 for a new
    /// one.
    void add(Object& made, int id = 0);
    /// None if it has no id. Also takes the ids of older files.
    Ref<Object> objectWith(int instanceID) const;
    /// 0 if it has none.
    int idOf(const Ref<Object>& object) const;

private:
    void number(Object& object, uint32_t id);
    void numberAll(const std::vector<Object*>& siblings, uint32_t parentsId);
    void numberByOrder(const std::vector<Object*>& siblings, uint32_t parentsId);
    bool isTaken(uint32_t id) const;
    std::unordered_map<int, Ref<Object>> objects;
    std::unordered_map<const Object*, int> ids;
    std::unordered_map<int, Ref<Object>> older;  ///< as they were numbered once, by their names and order alone
};
