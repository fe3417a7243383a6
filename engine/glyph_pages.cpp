/*
 * Draws each letter once per size and keeps it packed on shared one-channel images of 1024 by 1024
 * pixels. glyphSpot rounds the size up to a step and looks up the pair of glyph and size; on a
 * miss, put draws the glyph, finds room on a page and writes it there. Pages and spots point into
 * each other's world, so the closed phase drops both together.
 */
#include "engine/glyph_pages.h"

#include <bit>
#include <memory>
#include <unordered_map>

#include "engine/game.h"
#include "engine/shelves.h"

namespace {

constexpr int pageSide = 1024;

struct Page {
    gpu::Image image{pageSide, pageSide, 1};
    Shelves shelves{pageSide};
};

struct Pages {
    // Held by pointer, so that the image addresses in the spots outlast the vector's growth and
    // the swaps in put.
    std::vector<std::unique_ptr<Page>> pages;
    std::unordered_map<uint64_t, GlyphSpot> spots;
};
Pages& all() {
    static auto* one = new Pages;  // may hold images when the program ends
    return *one;
}

const bool isWatchingScenes = [] {
    game::at(game::Phase::closed, [] { all() = {}; });
    return true;
}();

/// Growing texts do not need a new drawing for every pixel.
int drawnSize(float pixels) {
    // The step is an eighth of the power of two at or below the size: 100 pixels give steps of 8
    // and so 104, and the cap of 500 becomes 512.
    int least = std::clamp(static_cast<int>(std::ceil(pixels)), 8, 500);
    int step = std::max(2, static_cast<int>(std::bit_floor(static_cast<unsigned>(least)) / 8));
    return (least + step - 1) / step * step;
}

GlyphSpot put(const GlyphBitmap& glyph, float size) {
    if (glyph.coverage.empty()) return {};
    // An empty edge keeps neighbours from shining through.
    int width = glyph.width + 2, height = glyph.height + 2;
    std::vector<uint8_t> edged(size_t(width) * height);
    for (int y = 0; y < glyph.height; y++)
        std::copy_n(&glyph.coverage[size_t(y) * glyph.width], glyph.width, &edged[size_t(y + 1) * width + 1]);
    auto& pages = all().pages;
    std::optional<Shelves::Spot> spot;
    for (auto& page : pages)
        if ((spot = page->shelves.take(width, height))) {
            std::swap(page, pages.back());  // the one with room is asked first next time
            break;
        }
    if (!spot) {
        pages.push_back(std::make_unique<Page>());
        spot = pages.back()->shelves.take(width, height);
        if (!spot) return {};
    }
    // The page with the spot is the last one by now, either swapped there or just added.
    gpu::Image& image = pages.back()->image;
    image.write(spot->x, spot->y, width, height, edged.data(), width);
    constexpr float side = pageSide;
    float left = static_cast<float>(glyph.left - 1), top = static_cast<float>(glyph.top + 1);
    return {&image,
            {Vec2{float(spot->x), float(spot->y + height)} / side, Vec2{float(spot->x + width), float(spot->y)} / side},
            {Vec2{left, top - float(height)} / size, Vec2{left + float(width), top} / size}};
}

}  // namespace

const GlyphSpot& glyphSpot(GlyphId glyph, float pixels) {
    int size = drawnSize(pixels);
    auto [known, isNew] = all().spots.try_emplace(uint64_t(glyph) << 16 | uint64_t(size));
    if (isNew) known->second = put(glyphBitmap(glyph, size), static_cast<float>(size));
    return known->second;
}
