#include "games/colouring/pads/page_paint.h"

/// Soft rims of the strokes keep their share; neon leaves an even light.
void PagePaint::fillRest(int part) {
    constexpr uint8_t shine = 165;
    bool isNeon = brushKind == BrushKind::GlowDraw;
    pen = Pixel::of(penColour());
    auto pixels = seenTexture.paint();
    size_t at = 0;
    for (int y = 0; y < seenTexture.height(); y++)
        for (int x = 0; x < seenTexture.width(); x++, at++) {
            Pixel& pixel = pixels[at];
            if (pixel.a == 255 || partAt(x, y) != part) continue;
            Pixel below = isNeon ? pen : paintedOver(pixel, x, y);
            auto channel = [&](uint8_t from, uint8_t to) {
                return static_cast<uint8_t>(mix(from, to, static_cast<float>(pixel.a) / 255));
            };
            pixel = {channel(below.r, pixel.r), channel(below.g, pixel.g), channel(below.b, pixel.b),
                     isNeon ? std::max(shine, pixel.a) : uint8_t{255}};
        }
    hasPainted = true;
    seenTexture.changed();
}
