#pragma once
#include <filesystem>

/// Writes each postcard as a template in which everything lives, `postcards/NAME`. Returns how many mistakes it has found.
int writePostcards(const std::filesystem::path& content);
