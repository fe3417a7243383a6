#pragma once
#include "engine/texture.h"

/// The pixels of a picture by its `name`, as a texture of its own. Other threads can ask, too.
Texture pixelsOf(const std::string& picture);
