#pragma once

#include <filesystem>

#include "core/scene_state/saveable.h"

/// Keeps the state of a scene: every `SaveableEntity` by its id, in one file of the data folder. Its owner calls `initialize`
/// once the scene stands, then `load`; the scene says when to `save`.
class SaveLoadManager : public Component {
public:
    COMPONENT(SaveLoadManager, Component, persistentSaveFilePath, defaultSaveFilePath)
    OPERATIONS(SaveLoadManager, save, load)
    std::string persistentSaveFilePath;  ///< below the data folder
    std::string defaultSaveFilePath;     ///< names the state in `content/json` that counts until something is saved

    static inline Event<> onSaveCompleted, onLoadCompleted;

    void initialize();
    /// Entities that are not in the scene now keep the state that the file has.
    void save();
    void load();
    /// For authors: writes a state to begin with into the data folder, from where it goes into the content.
    void saveDefaultFile(const Json& collection) const;

private:
    Json currentState() const;
    std::filesystem::path file;
};
