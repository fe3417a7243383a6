#pragma once
#include <cstdint>
#include <filesystem>
#include <istream>
#include <optional>
#include <vector>

#include "engine/geometry.h"

/// A drawn picture, as the workshop makes it and the engine loads it.
struct PictureData {
    int width = 0, height = 0;
    float density = 100;        ///< pixels for one unit of the world
    Vec2 origin;                ///< in pixels, from the lower left corner to the place that lies at 0 0
    bool isReadable = false;    ///< code reads or paints its pixels, so they stay in memory
    std::vector<uint8_t> rgba;  ///< four bytes a pixel, colours multiplied with alpha, the top row first
};

/// From a file's start; none if it is damaged.
std::optional<PictureData> readPicture(std::istream&& from);
/// Only its size and place, without the pixels.
std::optional<PictureData> measurePicture(std::istream&& from);

/// Writes beside the old file and takes its place at the end; false where that failed. `source` tells what the picture
/// was made from, for those who want to know whether it is still the newest.
bool writePicture(const std::filesystem::path& file, const PictureData& picture, uint64_t source = 0);

/// What the picture in a file was made from; none where there is no such file, or its head is damaged.
std::optional<uint64_t> pictureSource(const std::filesystem::path& file);
