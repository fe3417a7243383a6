#pragma once
#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <string_view>

#include "engine/geometry.h"

struct Pixel {
    uint8_t r = 0, g = 0, b = 0, a = 0;
    static Pixel of(const Colour& colour);
    bool operator==(const Pixel&) const = default;
};

/// A picture whose pixels code reads and paints. Copies of the handle mean the same texture; see `copy`.
class Texture {
public:
    struct Data;

    Texture() = default;
    Texture(int width, int height, Pixel fill = {});
    /// From the bytes of a PNG or JPEG file; none, and a line in the log, where they are damaged.
    static Texture decode(std::string_view bytes);
    /// None where there is no such file, too.
    static Texture read(const std::string& file);
    Texture copy() const;
    /// Another size, smoothly.
    Texture scaled(int width, int height) const;

    explicit operator bool() const { return data != nullptr; }
    bool operator==(const Texture&) const = default;
    int width() const;
    int height() const;

    /// Columns count from the left, rows from below, as places do.
    Pixel at(int x, int y) const;
    void set(int x, int y, Pixel pixel);
    /// All pixels, the lowest row first.
    std::span<const Pixel> pixels() const;
    /// The same for painting. Only what `changed` names is sent to the screen.
    std::span<Pixel> paint();
    void changed(int x, int y, int width, int height);
    void changed() { changed(0, 0, width(), height()); }

    std::string png() const;
    /// False where it could not be written.
    bool writePng(const std::string& file) const;

    Data& shared() const { return *data; }

private:
    std::shared_ptr<Data> data;
};
