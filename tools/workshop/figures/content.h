#pragma once
#include <filesystem>

namespace figures {

/// Copies the texts of skeletons, poses and movements into the built content.
void copyTexts(const std::filesystem::path& content);
/// Prepares the whole cast, and tells `onSceneMistake` what is wrong in its movements.
void prepareCast();
/// Writes the figures that were prepared so far, for scenes too, and removes all others.
void writePrepared(const std::filesystem::path& content);

}  // namespace figures
