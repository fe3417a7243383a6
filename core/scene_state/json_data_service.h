#pragma once
#include <filesystem>

#include "core/scene_state/saveable.h"

/// Keeps JSON in files: the number of its bytes, seven bits at a time, then the indented text.
struct JSONDataService {
    /// False, with a line in the log, if it could not be written; the old file then stays as it was.
    static bool saveData(const std::filesystem::path& path, const Json& data, bool encrypted);
    /// The same behind the frame's back, without encryption.
    static void saveSoon(const std::filesystem::path& path, Json data);
    /// Throws if there is no such file or nothing of it can be read. A damaged one is put aside for its last good copy.
    static Json loadData(const std::filesystem::path& path, bool encrypted);

    // The states that a scene begins with are plain text.
    static bool saveDefaultData(const std::filesystem::path& path, const Json& data);
    static Json loadDefaultData(std::string_view dataContent);
};
