/*
 * Turns a page's drawing into a coarse map that tells which figure each spot of paint belongs to.
 * find walks the drawing's objects on the calling thread and hands plain data to lookAt, which
 * reads the pictures on another thread. areKnown has to be asked until it is true, as it also
 * fetches the result; at may be called after that, since it indexes the map without checking that
 * there is one.
 */
#include "games/colouring/pads/page_parts.h"

#include "engine/background.h"
#include "engine/game.h"
#include "engine/picture_pixels.h"
#include "engine/sprite.h"
#include "games/colouring/pads/paper_cut.h"

namespace {
constexpr int coarser = 2;  // than the paint
constexpr int columns = static_cast<int>(ColouringPage::size.x * paper_cut::density) / coarser;
constexpr int rows = static_cast<int>(ColouringPage::size.y * paper_cut::density) / coarser;
}  // namespace

void PageParts::find(const ColouringPage& page) {
    parts.clear();
    // Without this, areKnown could still fetch the map of the page before.
    coming = {};
    waited = 0;
    std::string drawn = "pages/" + page.name;
    if (page.name.empty() || !page.lines || !templateExists(drawn)) return;
    auto made = copy(objectTemplate(drawn));
    Affine toPage = made->world().inverse();
    Vec2 middle = ColouringPage::size / 2 * paper_cut::density;
    // The page's origin is its middle while pixels count from a corner, so (0, 0) lands on half
    // the paint's size.
    Affine toPixels{paper_cut::density, 0, 0, paper_cut::density, middle.x, middle.y};
    std::vector<Piece> pieces;
    uint8_t part = 0;
    for (auto thing : made->child("Things")->children()) {
        // Numbers follow the order of the children and start at 1, because cells that no picture
        // reaches stay 0.
        part++;
        for (auto& sprite : thing->allBelow<Sprite>())
            pieces.push_back({sprite->picture.name(), sprite->picture.box(), toPixels * toPage * sprite->object().world(), part});
    }
    made->hide();
    made->destroy();
    coming = inBackground([pieces] { return lookAt(pieces); });
}

/// Back from the paint to the pictures, so that a large one has no gaps.
std::vector<uint8_t> PageParts::lookAt(const std::vector<Piece>& pieces) {
    constexpr int solid = 60;
    std::vector<uint8_t> all(static_cast<size_t>(columns) * rows);
    for (auto& piece : pieces) {
        Texture picture = pixelsOf(piece.picture);
        Affine back = piece.toPaint.inverse();
        Rect reach = piece.toPaint.around(piece.box);
        Vec2 pixels = Vec2{static_cast<float>(picture.width()), static_cast<float>(picture.height())};
        auto cell = [](float pixel, int end) { return std::clamp(static_cast<int>(pixel) / coarser, 0, end); };
        // The far end moves on by one cell so that a partly covered one is tested too: 101 gives
        // (101 + 2) / 2 = 51, so the last cell tried is 50, with pixels 100 and 101.
        for (int y = cell(reach.min.y, rows); y < cell(reach.max.y + coarser, rows); y++)
            for (int x = cell(reach.min.x, columns); x < cell(reach.max.x + coarser, columns); x++) {
                Vec2 place = back(Vec2{static_cast<float>(x) + 0.5f, static_cast<float>(y) + 0.5f} * coarser);
                if (!piece.box.holds(place)) continue;
                Vec2 at = (place - piece.box.min) * pixels;
                int column = std::min(static_cast<int>(at.x / piece.box.size().x), picture.width() - 1);
                int row = std::min(static_cast<int>(at.y / piece.box.size().y), picture.height() - 1);
                // Later pieces overwrite earlier ones, so their order decides which part is on
                // top.
                if (picture.at(column, row).a >= solid)
                    all[static_cast<size_t>(y) * columns + static_cast<size_t>(x)] = piece.part;
            }
    }
    return all;
}

/// Where the clock runs faster than the other thread, it waits in the end.
bool PageParts::areKnown() {
    constexpr int patience = 30;  // frames
    if (!coming.valid()) return !parts.empty();
    // The 30th call skips the test, and get then blocks until the map is there; the calls before
    // it return at once.
    if (++waited < patience && coming.wait_for(std::chrono::seconds(0)) != std::future_status::ready) return false;
    parts = coming.get();
    return true;
}

int PageParts::at(int x, int y) const {
    x = std::clamp(x / coarser, 0, columns - 1), y = std::clamp(y / coarser, 0, rows - 1);
    return parts[static_cast<size_t>(y) * columns + static_cast<size_t>(x)];
}
