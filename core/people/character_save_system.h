#pragma once
#include "engine/files.h"

/// Where the people are that the child has made: "Character7.text" is number 7.
struct CharacterSaveSystem {
    static std::filesystem::path save_folder() { return dataFolder() / "AllCharacterData"; }
};
