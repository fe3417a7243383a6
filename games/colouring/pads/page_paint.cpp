#include "games/colouring/pads/page_paint.h"

#include "core/paint/cell_grid.h"

namespace {

/// Where a line of light was, the glass shines a little brighter.
Pixel lightened(Pixel from) {
    constexpr float light = 0.2f;
    auto channel = [](uint8_t value) { return static_cast<uint8_t>(mix(value, 255.f, light)); };
    return {channel(from.r), channel(from.g), channel(from.b), 255};
}

}  // namespace

/// Soft rims of the strokes keep their share.
void PagePaint::fillRest(int part) {
    pen = Pixel::of(penColour());
    auto pixels = seenTexture.paint();
    size_t at = 0;
    for (int y = 0; y < seenTexture.height(); y++)
        for (int x = 0; x < seenTexture.width(); x++, at++) {
            Pixel& pixel = pixels[at];
            if (pixel.a == 255 || partAt(x, y) != part) continue;
            Pixel below = paintedOver(pixel, x, y);
            auto channel = [&](uint8_t from, uint8_t to) {
                return static_cast<uint8_t>(mix(from, to, static_cast<float>(pixel.a) / 255));
            };
            pixel = {channel(below.r, pixel.r), channel(below.g, pixel.g), channel(below.b, pixel.b), 255};
        }
    hasPainted = true;
    seenTexture.changed();
}

/// Neon leaves an even light beside its lines.
Pixel PagePaint::thinned(Pixel from) const {
    constexpr uint8_t shine = 215;
    return {from.r, from.g, from.b, brushKind == BrushKind::GlowDraw ? shine : uint8_t{255}};
}

/// A neon line is white in its middle, and pale beside that.
bool PagePaint::isNeonCore(Pixel one) const {
    constexpr int strong = 100;
    return brushKind == BrushKind::GlowDraw && std::max({one.r, one.g, one.b}) - std::min({one.r, one.g, one.b}) < strong;
}

void PagePaint::runOn(int part, const Rect& area, int farthest) {
    constexpr int halfALine = 16;
    int left = static_cast<int>(area.min.x), right = std::min(seenTexture.width(), static_cast<int>(area.max.x));
    int low = static_cast<int>(area.min.y), high = std::min(seenTexture.height(), static_cast<int>(area.max.y));
    CellGrid grid{seenTexture.width(), seenTexture.height()};
    auto pixels = seenTexture.paint();
    auto painted = [&](bool withCores) {
        std::vector<size_t> all;
        for (int y = low; y < high; y++)
            for (int x = left; x < right; x++) {
                size_t at = grid.index(x, y);
                if (pixels[at].a > 0 && partAt(x, y) == part && (withCores || !isNeonCore(pixels[at]))) all.push_back(at);
            }
        return all;
    };
    auto takeOver = [&](size_t from, size_t to) {
        int x = grid.column(to), y = grid.row(to);
        if (x < left || x >= right || y < low || y >= high || partAt(x, y) != part) return false;
        pixels[to] = thinned(pixels[from]);
        return true;
    };
    std::vector<size_t> lines;
    auto coverCore = [&](size_t from, size_t to) {
        if (pixels[to].a == 0 || !isNeonCore(pixels[to]) || !takeOver(from, to)) return false;
        lines.push_back(to);
        return true;
    };
    grid.spread(painted(false), coverCore, halfALine);
    auto all = painted(true);
    grid.spread(
        all, [&](size_t from, size_t to) { return pixels[to].a == 0 && takeOver(from, to); }, farthest);
    for (size_t at : all)  // the faint rims of the strokes, too
        if (Pixel full = thinned(pixels[at]); pixels[at].a < full.a) pixels[at] = full;
    for (size_t at : lines) pixels[at] = lightened(pixels[at]);
    hasPainted = true;
    seenTexture.changed();
}

void PagePaint::closeGaps(int part, const Rect& area, int widest) {
    int left = static_cast<int>(area.min.x), right = std::min(seenTexture.width(), static_cast<int>(area.max.x));
    int low = static_cast<int>(area.min.y), high = std::min(seenTexture.height(), static_cast<int>(area.max.y));
    auto pixels = seenTexture.paint();
    auto closeLine = [&](int x, int y, int stepX, int stepY, int length) {
        auto at = [&](int i) -> Pixel& {
            return pixels[static_cast<size_t>(y + i * stepY) * static_cast<size_t>(seenTexture.width()) +
                          static_cast<size_t>(x + i * stepX)];
        };
        for (int i = 0, last = -1; i < length; i++) {
            if (partAt(x + i * stepX, y + i * stepY) != part) last = -1;
            if (at(i).a < thinned({}).a || partAt(x + i * stepX, y + i * stepY) != part) continue;
            for (int gap = last + 1; last >= 0 && i - last <= widest && gap < i; gap++)
                at(gap) = thinned(at(gap).a > 0 ? at(gap) : at(gap - 1));
            last = i;
        }
    };
    for (int y = low; y < high; y++) closeLine(left, y, 1, 0, right - left);
    for (int x = left; x < right; x++) closeLine(x, low, 0, 1, high - low);
    hasPainted = true;
    seenTexture.changed();
}
