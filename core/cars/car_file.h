#pragma once
#include <filesystem>
#include <optional>
#include <vector>

#include "engine/texture.h"

/// What the child has stuck on a car.
struct StickerData {
    int spriteId = 0;      ///< in the list of stickers
    int sortingOrder = 0;  ///< later ones lie above
    Vec2 position;         ///< on the car
    bool operator==(const StickerData&) const = default;
};

struct CarData {
    std::vector<Pixel> paint;  ///< of the body, its lowest row first
    std::vector<StickerData> stickers;
    int propsId = 0;  ///< 0 for none, then counted from 1
    int wheelId = 0;
    bool operator==(const CarData&) const = default;
};

/// Each decorated car has a file of its own, by the car's number.
struct CarFiles {
    static std::filesystem::path folder();
    /// How the cars looked before the child decorated them.
    static std::filesystem::path defaultFolder();
    static bool isThere(const std::filesystem::path& path, int carId);
    /// Behind the frame's back; `read` waits for it.
    static void write(const std::filesystem::path& path, int carId, CarData car);
    /// None without a file. One that is damaged is put aside, and counts as none.
    static std::optional<CarData> read(const std::filesystem::path& path, int carId);
};
