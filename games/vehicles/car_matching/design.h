#pragma once
#include <filesystem>
#include <vector>

#include "engine/fields.h"

namespace car_matching {

/// A sticker of a design.
struct StickerInfo {
    int spriteId = 0;
    int sortingOrder = 0;
    Vec2 position;  ///< on the car
    RECORD(StickerInfo, spriteId, sortingOrder, position)
};

/// How a car looks that is to be copied. All numbers are places in the lists of the game; -1 is none.
struct Design {
    int texColor = -1, texPattern = -1, texGlitter = -1;  ///< one of them
    std::vector<StickerInfo> stickerDatas;
    int propsId = -1;  ///< counted from 1
    int wheelId = 0;
    RECORD(Design, texColor, texPattern, texGlitter, stickerDatas, propsId, wheelId)
};

/// Designs in files, for authors.
struct DesignFiles {
    static std::filesystem::path folder();
    static void saveFile(const std::filesystem::path& path, const Design& data, int carId);
    /// False, and `data` stays as it is, where there is none.
    static bool readFile(const std::filesystem::path& path, int carId, Design& data);
};

}  // namespace car_matching
