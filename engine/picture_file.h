#pragma once
#include <filesystem>

#include "engine/geometry.h"

/// How many pixels the picture in a file has; PNG files tell without being unpacked. 0 0 where none can be read.
Vec2 sizeOfPictureFile(const std::filesystem::path& file);
