#pragma once
#include <filesystem>

/// Draws all texts into pictures, a row for each key and a column for each language, to be looked at.
void drawTextSheets(const std::filesystem::path& folder);
