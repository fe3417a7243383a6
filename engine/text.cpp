/*
 * Draws laid-out text from glyph images that are kept in shared texture pages. Drawing takes the
 * cached layout, chooses a pixel size for the glyphs, fetches each from the store, which renders
 * it on first use, and covers a rectangle with it. The store is emptied when a scene closes, so
 * nothing may keep a letter or page beyond that.
 */
#include "engine/text.h"

#include <unordered_map>

#include "engine/canvas.h"
#include "engine/shelves.h"

namespace {

constexpr int pageSide = 1024;

/// Where the letters lie that the screen shows. They are forgotten with their scene.
class Letters {
public:
    struct Letter {
        const gpu::Image* page = nullptr;  ///< none for a blank
        Rect spots;                        ///< in the page
        Rect box;                          ///< around the pen, in pixels
    };

    const Letter& get(GlyphId glyph, int pixelSize) {
        // Glyph and size share one key, the glyph in the upper half. Blanks are stored too, and
        // the reference outlives later insertions, as the map does not move its entries.
        auto [entry, isNew] = known.try_emplace(uint64_t(glyph) << 32 | uint32_t(pixelSize));
        if (isNew) entry->second = put(glyphBitmap(glyph, pixelSize));
        return entry->second;
    }
    void forget() {
        known.clear();
        pages.clear();
    }

private:
    struct Page {
        gpu::Image image{pageSide, pageSide, 1};
        Shelves shelves{pageSide};
    };

    /// With an empty pixel all around, into which it fades where it does not lie on whole pixels.
    Letter put(const GlyphBitmap& bitmap) {
        int width = bitmap.width + 2, height = bitmap.height + 2;
        // Blanks and glyphs of more than 1022 pixels either way get no page, and `draw` passes
        // over them.
        if (bitmap.coverage.empty() || width > pageSide || height > pageSide) return {};
        std::optional<Shelves::Spot> spot;
        if (!pages.empty()) spot = pages.back()->shelves.take(width, height);
        if (!spot) spot = pages.emplace_back(std::make_unique<Page>())->shelves.take(width, height);
        std::vector<uint8_t> framed(size_t(width) * height);
        for (int row = 0; row < bitmap.height; row++)
            std::copy_n(&bitmap.coverage[size_t(row) * bitmap.width], bitmap.width, &framed[size_t(row + 1) * width + 1]);
        gpu::Image& page = pages.back()->image;
        page.write(spot->x, spot->y, width, height, framed.data(), width);
        // Rows run down in the page but up in the world, so `low` takes the bottom row: a 10 by 12
        // spot at 0 0 gives 0 12 and 10 0.
        Vec2 low{float(spot->x), float(spot->y + height)}, high{float(spot->x + width), float(spot->y)};
        Vec2 corner{float(bitmap.left - 1), float(bitmap.top + 1)};
        return {&page, {low / pageSide, high / pageSide}, {corner - Vec2{0, float(height)}, corner + Vec2{float(width), 0}}};
    }

    std::unordered_map<uint64_t, Letter> known;
    // Held by pointer, because letters point to the images while this vector grows.
    std::vector<std::unique_ptr<Page>> pages;
};

Letters& letters() {
    static auto* one = new Letters;  // may hold images when the program ends
    return *one;
}

const bool isWatchingScenes = [] {
    game::at(game::Phase::closed, [] { letters().forget(); });
    return true;
}();

}  // namespace

const TextLayout& Text::layout() const {
    TextStyle style{font, isBold, size, width, fit, side, lineDistance};
    // The fields are public and can change unannounced, so they are compared at each call.
    if (isLaidOut && style == laidOutStyle && text == laidOutText) return laidOut;
    laidOut = layOut(text, style);
    laidOutStyle = style;
    laidOutText = text;
    isLaidOut = true;
    return laidOut;
}

Rect Text::bounds() const { return text.empty() ? Rect{} : object().world().around(layout().box); }

void Text::draw(Canvas& canvas) const {
    const Affine& world = object().world();
    auto& written = layout();
    float scale = std::sqrt(std::abs(world.determinant()));
    if (written.glyphs.empty() || scale <= 0) return;
    // A second look keeps the first one's verdict: `lastPlace` has been set by then, and moving
    // text would seem to rest.
    if (!canvas.isSecondLook()) isResting = !drawnSize || (world == lastPlace && canvas.pixel() == lastPixel);
    lastPlace = world;
    lastPixel = canvas.pixel();
    float wanted = written.size * scale / canvas.pixel();
    // Moving text keeps its glyph size within a factor of 1.5, which spares rendering at each
    // step: drawn at 40, it changes above 60 or below about 27.
    if (isResting || wanted > drawnSize * 1.5f || wanted < drawnSize / 1.5f) drawnSize = std::max(1, int(std::lround(wanted)));

    // Upright and at rest, letters lie pixel by pixel on the screen, which keeps them sharp.
    bool isSharp = isResting && world.b == 0 && world.c == 0 && world.a > 0 && world.a == world.d;
    // One pixel of a glyph image in the object's units: size 0.5 drawn at 50 gives 0.01.
    float pixel = isSharp ? canvas.pixel() / scale : written.size / float(drawnSize);
    Vec2 shift;
    if (isSharp) {
        Vec2 place = (Vec2{world.tx, world.ty} - canvas.view().min) / canvas.pixel();
        // Moves the origin to a whole screen pixel: at 10.3 it shifts by -0.3 pixels.
        shift = (Vec2{std::round(place.x), std::round(place.y)} - place) * pixel;
    }
    for (auto& glyph : written.glyphs) {
        auto& letter = letters().get(glyph.id, drawnSize);
        if (!letter.page) continue;
        Vec2 pen = Vec2{std::round(glyph.place.x / pixel), std::round(glyph.place.y / pixel)} * pixel + shift;
        canvas.cover(*letter.page, letter.spots, {pen + letter.box.min * pixel, pen + letter.box.max * pixel}, world, colour);
    }
}
