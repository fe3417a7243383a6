#pragma once
#include <filesystem>

namespace figures {

/// Copies the texts of skeletons, poses and movements into the built content.
void copyTexts(const std::filesystem::path& content);

}  // namespace figures
