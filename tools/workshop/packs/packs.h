#pragma once
#include <filesystem>

/// Makes the content packs out of prepared content, as far as they have changed, and puts them beside it. Each holds the
/// scenes, templates and movements of its folders with the pictures that they name and the sounds that lie there.
void writePacks(const std::filesystem::path& content);
