#pragma once
#include "core/scene_state/saveable.h"

namespace play_world {

/// How a stored house lists what came out of the drawer: by its list and its place there, and with all that it holds inside its
/// own entry.
class Layout {
public:
    /// `worldId` is the id of the object below which the list stands; `recordName` is where the world writes of a single thing.
    Layout(int worldId, std::string recordName) : key(std::to_string(worldId)), recordName(std::move(recordName)) {}
    /// Takes these things out of the world's records and lists them.
    void pack(Json& state) const;
    /// And back. Without a list all stays as it is: older houses have none.
    void unpack(Json& state) const;

private:
    void unpackThing(Json thing, Json& state) const;
    std::string key, recordName;
};

}  // namespace play_world
