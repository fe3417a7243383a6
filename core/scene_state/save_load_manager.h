#pragma once
#include "core/scene_state/saveable.h"

/// Keeps the state of a scene: every `SaveableEntity` by its id, in one file of the data folder. Its owner calls `Initialize`
/// once the scene stands, then `Load`; the scene says when to `Save`.
class SaveLoadManager : public Component {
public:
    COMPONENT(SaveLoadManager, Component, persistantSaveFilePath, defaultSaveFilePath)
    OPERATIONS(SaveLoadManager, Save, Load)
    std::string persistantSaveFilePath;  ///< below the data folder
    std::string defaultSaveFilePath;     ///< names the state in `content/json` that counts until something is saved

    static inline Event<> OnSaveCompleted, OnLoadCompleted;

    void Initialize();
    /// Entities that are not in the scene now keep the state that the file has.
    void Save();
    void Load();
    /// For authors: writes a state to begin with into the data folder, from where it goes into the content.
    void SaveDefaultFile(const Json& collection) const;

private:
    Json currentState() const;
    std::filesystem::path file;
};
