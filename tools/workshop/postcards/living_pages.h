#pragma once
#include <filesystem>

/// Writes each colouring page whose text begins with `page alive` as a template, `pages/NAME`, in which everything that can be
/// coloured is an object of its own. Returns how many mistakes it has found.
int writeLivingPages(const std::filesystem::path& content);
