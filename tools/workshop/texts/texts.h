#pragma once
#include <filesystem>

/// Makes the file of each language from `content/localization/texts.txt` and from the `texts.txt` of single games.
void prepareTexts(const std::filesystem::path& outFolder);
