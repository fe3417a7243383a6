#pragma once
#include <filesystem>
#include <string>

#include "tools/workshop/sounds/catalogue.h"

/// A sound at its final loudness.
Signal finished(const SoundJob& job);
/// As the bytes of its Ogg file.
std::string coded(const SoundJob& job, const Signal& sound);

/// Makes all sounds of a project as Ogg files in a folder, and takes away those that no text asks for any more. What was made
/// before, here or in another folder of this machine, is not made again. Tells which new effects break the rules of their feels.
void renderSounds(const std::filesystem::path& project, const std::filesystem::path& folder);
