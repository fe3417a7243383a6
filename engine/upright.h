#pragma once
#include <string_view>

#include "engine/texture.h"

/// A camera held upright stores its picture lying, with a mark that says how to turn it back. This turns what was read from
/// the JPEG file's bytes.
Texture upright(const Texture& lying, std::string_view jpeg);
