#pragma once
#include <cstdint>
#include <filesystem>
#include <istream>
#include <memory>
#include <optional>
#include <utility>
#include <vector>

#include "engine/geometry.h"

/// For memory that is written right after it was made: a vector fills it with zeros first, which takes as long as reading
/// a picture.
template <class T>
struct Unfilled : std::allocator<T> {
    template <class Other>
    struct rebind {
        using other = Unfilled<Other>;
    };
    template <class Other, class... Values>
    void construct(Other* at, Values&&... values) {
        if constexpr (sizeof...(Values) == 0)
            ::new (static_cast<void*>(at)) Other;
        else
            ::new (static_cast<void*>(at)) Other(std::forward<Values>(values)...);
    }
};
using PixelBytes = std::vector<uint8_t, Unfilled<uint8_t>>;

/// A drawn picture, as the workshop makes it and the engine loads it.
struct PictureData {
    int width = 0, height = 0;
    float density = 100;      ///< pixels for one unit of the world
    Vec2 origin;              ///< in pixels, from the lower left corner to the place that lies at 0 0
    bool isReadable = false;  ///< code reads or paints its pixels, so they stay in memory
    PixelBytes rgba;          ///< four bytes a pixel, colours multiplied with alpha, the top row first

    /// As it lies around its 0 0, in units.
    Rect box() const;
};

/// From a file's start; none if it is damaged. With a part of its box, only the rows and columns that show that part: large
/// pictures need much less memory then.
std::optional<PictureData> readPicture(std::istream&& from, const Rect& part = {});
/// Only its size and place, without the pixels.
std::optional<PictureData> measurePicture(std::istream&& from);

/// Writes beside the old file and takes its place at the end; false where that failed. `source` tells what the picture
/// was made from, for those who want to know whether it is still the newest.
bool writePicture(const std::filesystem::path& file, const PictureData& picture, uint64_t source = 0);

/// What the picture in a file was made from; none where there is no such file, or its head is damaged.
std::optional<uint64_t> pictureSource(const std::filesystem::path& file);
