#include "games/colouring/pads/page_paint.h"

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
    int left = static_cast<int>(area.min.x), right = std::min(seenTexture.width(), static_cast<int>(area.max.x));
    int low = static_cast<int>(area.min.y), high = std::min(seenTexture.height(), static_cast<int>(area.max.y));
    auto pixels = seenTexture.paint();
    auto at = [&](int x, int y) -> Pixel& {
        return pixels[static_cast<size_t>(y) * static_cast<size_t>(seenTexture.width()) + static_cast<size_t>(x)];
    };
    using Places = std::vector<std::pair<int, int>>;
    /// What may take the colour beside it does so, step by step.
    auto spread = [&](Places edge, int steps, auto mayTake) {
        Places taken;
        for (int step = 0; step < steps && !edge.empty(); step++) {
            Places next;
            for (auto [x, y] : edge)
                for (auto [column, row] : {std::pair{x + 1, y}, {x - 1, y}, {x, y + 1}, {x, y - 1}}) {
                    bool isInside = column >= left && column < right && row >= low && row < high;
                    if (!isInside || !mayTake(at(column, row)) || partAt(column, row) != part) continue;
                    at(column, row) = thinned(at(x, y));
                    next.emplace_back(column, row);
                }
            taken.insert(taken.end(), next.begin(), next.end());
            edge = std::move(next);
        }
        return taken;
    };
    auto painted = [&](bool withCores) {
        Places all;
        for (int y = low; y < high; y++)
            for (int x = left; x < right; x++)
                if (at(x, y).a > 0 && partAt(x, y) == part && (withCores || !isNeonCore(at(x, y)))) all.emplace_back(x, y);
        return all;
    };
    constexpr int halfALine = 16;
    auto lines = spread(painted(false), halfALine, [this](Pixel one) { return one.a > 0 && isNeonCore(one); });
    auto all = painted(true);
    spread(all, farthest, [](Pixel one) { return one.a == 0; });
    for (auto [x, y] : all)  // the faint rims of the strokes, too
        if (Pixel full = thinned(at(x, y)); at(x, y).a < full.a) at(x, y) = full;
    for (auto [x, y] : lines) at(x, y) = lightened(at(x, y));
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
