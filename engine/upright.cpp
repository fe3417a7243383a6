#include "engine/upright.h"

namespace {

/// Numbers in a file from outside; what lies behind its end is 0.
struct Numbers {
    std::string_view bytes;
    bool isLowFirst = false;

    size_t at(size_t place, int count) const {
        size_t number = 0;
        for (int i = 0; i < count; i++) {
            size_t one = place + (isLowFirst ? count - 1 - i : i);
            number = number << 8 | (one < bytes.size() ? uint8_t(bytes[one]) : 0);
        }
        return number;
    }
};

/// 1 to 8; 1 is as it should be.
int markIn(std::string_view exif) {
    constexpr size_t head = 8, entry = 12, orientation = 0x112;
    if (exif.size() < head) return 1;
    Numbers numbers{exif, exif.starts_with("II")};
    size_t list = numbers.at(4, 4);
    for (size_t i = 0; i < numbers.at(list, 2); i++)
        if (size_t place = list + 2 + i * entry; numbers.at(place, 2) == orientation)
            return static_cast<int>(numbers.at(place + 8, 2));
    return 1;
}

/// Looks through what comes before the pixels.
int markOf(std::string_view jpeg) {
    constexpr std::string_view name("Exif\0\0", 6);
    constexpr uint8_t pixels = 0xda, exif = 0xe1;
    Numbers numbers{jpeg};
    for (size_t place = 2; numbers.at(place, 1) == 0xff && numbers.at(place + 1, 1) != pixels;) {
        size_t length = numbers.at(place + 2, 2);
        if (length < 2 || place + 2 + length > jpeg.size()) break;
        auto content = jpeg.substr(place + 4, length - 2);
        if (numbers.at(place + 1, 1) == exif && content.starts_with(name)) return markIn(content.substr(name.size()));
        place += 2 + length;
    }
    return 1;
}

}  // namespace

Texture upright(const Texture& lying, std::string_view jpeg) {
    int mark = markOf(jpeg);
    if (mark < 2 || mark > 8) return lying;
    // First rows become columns, then it is mirrored from left to right and from top to bottom.
    bool isTurned = mark > 4, isMirrored = mark == 2 || mark == 3 || mark == 6 || mark == 7,
         isUpsideDown = mark == 3 || mark == 4 || mark == 7 || mark == 8;
    int width = lying.width(), height = lying.height();
    Texture made(isTurned ? height : width, isTurned ? width : height);
    auto from = lying.pixels();
    auto to = made.paint();
    for (int row = 0; row < made.height(); row++)  // from above, as the mark means it
        for (int column = 0; column < made.width(); column++) {
            int x = isMirrored ? made.width() - 1 - column : column, y = isUpsideDown ? made.height() - 1 - row : row;
            if (isTurned) std::swap(x, y);
            to[size_t(made.height() - 1 - row) * made.width() + column] = from[size_t(height - 1 - y) * width + x];
        }
    return made;
}
