#pragma once
#include <filesystem>

/// Makes the file of each language from `content/localization/texts.txt`.
void prepareTexts(const std::filesystem::path& outFolder);
