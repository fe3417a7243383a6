#pragma once
#include <filesystem>

/// Puts the fonts that `content/fonts/fonts.txt` names, and that list itself, into a folder for the app.
void prepareFonts(const std::filesystem::path& outFolder);
