#pragma once
#include <filesystem>

/// Puts the content packs beside prepared content. Each lists the scenes, templates and movements of its folders with the
/// pictures that they name and the sounds that lie there. The app has all of that already, so they hold no copies of it; those
/// for the server do.
void writePacks(const std::filesystem::path& content);
