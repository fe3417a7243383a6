#pragma once
#include <filesystem>

/// Makes the file of each language from all `texts.txt`: the app's in `content/localization`, and those of single games.
void prepareTexts(const std::filesystem::path& outFolder);
