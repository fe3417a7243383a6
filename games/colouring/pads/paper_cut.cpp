/*
 * Cuts a painted page into coloured figures, their rims and the land behind them, and finds the
 * shapes in a free drawing. Parts records which piece is on top in each cell and which lies below;
 * inColours, cutAwayHidden, behind and placeOf ask it whose paint a pixel shows. Gaps are filled
 * from known colours nearby, either by Colouring or by spreading over a grid. Places go from a
 * piece through its toPaint to pixels of the paint.
 */
#include "games/colouring/pads/paper_cut.h"

#include <optional>
#include <utility>

#include "engine/picture_pixels.h"
#include "games/colouring/pads/colouring_page.h"

namespace paper_cut {

namespace {

constexpr Pixel pencil{74, 87, 119, 255};
constexpr int rimCoarser = 3, rimWide = 3;  // of the grid of a rim
constexpr int inside = -1, outside = 0;     // of all shapes

/// A picture of colours that know how much they count.
class Colouring {
public:
    Colouring(int width, int height)
        : width(width), height(height), all(static_cast<size_t>(width) * static_cast<size_t>(height)) {}
    struct One {
        // Colours are held multiplied by their alpha, so that clear pixels add no tint to a sum;
        // weight counts the samples that went in and is 0 for a hole.
        float r = 0, g = 0, b = 0, a = 0, weight = 0;
        void add(const One& other, float share) {
            r += other.r * share, g += other.g * share, b += other.b * share, a += other.a * share;
            weight += other.weight * share;
        }
        Pixel pixel() const {
            if (a <= 0) return {};
            // Undoes the multiplication: r 100 at a 0.5 gives 200. An a of zero has returned
            // above, as it cannot divide.
            auto channel = [&](float value) { return static_cast<uint8_t>(std::clamp(value / a, 0.f, 255.f)); };
            return {channel(r), channel(g), channel(b), static_cast<uint8_t>(std::min(1.f, a) * 255)};
        }
    };
    One& at(int x, int y) {
        x = std::clamp(x, 0, width - 1), y = std::clamp(y, 0, height - 1);
        return all[static_cast<size_t>(y) * static_cast<size_t>(width) + static_cast<size_t>(x)];
    }

    /// What has no colour takes that of its neighbourhood, from near or far.
    void closeHoles() {
        if (width < 3 || height < 3) return;
        // Halved with rounding up, so an odd last column gets a cell too: 5 becomes 3, then 2,
        // where the recursion ends.
        Colouring coarse((width + 1) / 2, (height + 1) / 2);
        for (int y = 0; y < height; y++)
            for (int x = 0; x < width; x++) coarse.at(x / 2, y / 2).add(at(x, y), 1);
        for (auto& one : coarse.all)
            if (one.weight > 0) {
                One sum = one;
                one = {};
                // Brought back to weight 1, so a coarse cell with one known pixel of four counts
                // as much as a full one when it is blended.
                one.add(sum, 1 / sum.weight);
            }
        coarse.closeHoles();
        for (int y = 0; y < height; y++)
            for (int x = 0; x < width; x++) {
                if (at(x, y).weight > 0) continue;
                // The neighbour is on the side the pixel lies nearer to: x = 5 is in the right
                // half of coarse cell 2, so it takes 3, while x = 4 takes 1. Three quarters for
                // the own cell and one for the neighbour on each axis give 9, 3, 3 and 1
                // sixteenths.
                int besideX = x / 2 + (x % 2 ? 1 : -1), besideY = y / 2 + (y % 2 ? 1 : -1);
                One mixed;
                mixed.add(coarse.at(x / 2, y / 2), 9 / 16.f);
                mixed.add(coarse.at(besideX, y / 2), 3 / 16.f);
                mixed.add(coarse.at(x / 2, besideY), 3 / 16.f);
                mixed.add(coarse.at(besideX, besideY), 1 / 16.f);
                at(x, y) = mixed;
            }
    }

    int width, height;
    std::vector<One> all;
};

// The weight is 1 even where alpha is 0, so bare paper counts as known and is not filled like a
// hole.
Colouring::One paintOf(Pixel one) {
    float a = static_cast<float>(one.a) / 255;
    return {static_cast<float>(one.r) * a, static_cast<float>(one.g) * a, static_cast<float>(one.b) * a, a, 1};
}

}  // namespace

// ---- What lies where

namespace {

constexpr int partsCoarser = 2;  // than the paint
constexpr int columns = static_cast<int>(ColouringPage::size.x * density) / partsCoarser;
constexpr int rows = static_cast<int>(ColouringPage::size.y * density) / partsCoarser;

/// The middle of a pixel, on the piece.
Vec2 placeOn(const Rect& box, const Texture& picture, int x, int y) {
    // The half moves to the pixel's middle: in a picture 4 wide on a box from -1 to 1, x = 0 gives
    // -1 + 2 * 0.125 = -0.75.
    return box.min + box.size() * Vec2{(static_cast<float>(x) + 0.5f) / static_cast<float>(picture.width()),
                                       (static_cast<float>(y) + 0.5f) / static_cast<float>(picture.height())};
}

}  // namespace

/// Back from the paint to the pictures, so that a large one has no gaps.
Parts::Parts(const std::vector<Piece>& pieces) : all(static_cast<size_t>(columns) * rows), below(all.size()) {
    constexpr int solid = 60;
    for (auto& piece : pieces) {
        Texture picture = pixelsOf(piece.picture);
        Affine back = piece.toPaint.inverse();
        Rect reach = piece.toPaint.around(piece.box);
        Vec2 pixels{static_cast<float>(picture.width()), static_cast<float>(picture.height())};
        auto cell = [](float pixel, int end) { return std::clamp(static_cast<int>(pixel) / partsCoarser, 0, end); };
        for (int y = cell(reach.min.y, rows); y < cell(reach.max.y + partsCoarser, rows); y++)
            for (int x = cell(reach.min.x, columns); x < cell(reach.max.x + partsCoarser, columns); x++) {
                Vec2 place = back(Vec2{static_cast<float>(x) + 0.5f, static_cast<float>(y) + 0.5f} * partsCoarser);
                if (!piece.box.holds(place)) continue;
                Vec2 at = (place - piece.box.min) * pixels;
                int column = std::min(static_cast<int>(at.x / piece.box.size().x), picture.width() - 1);
                int row = std::min(static_cast<int>(at.y / piece.box.size().y), picture.height() - 1);
                if (picture.at(column, row).a < solid) continue;
                size_t cellThere = static_cast<size_t>(y) * columns + static_cast<size_t>(x);
                // A part may have several pieces; without this test its second one would put the
                // part below itself. Pieces of parts 2, 5 and 5 in turn leave 5 on top and 2
                // below.
                if (all[cellThere] == piece.part) continue;
                below[cellThere] = std::exchange(all[cellThere], static_cast<uint8_t>(piece.part));
            }
    }
}

namespace {
size_t cellAt(int x, int y) {
    // Takes pixels of the paint, not cells. Those beyond the page get the nearest cell at its
    // edge.
    x = std::clamp(x / partsCoarser, 0, columns - 1), y = std::clamp(y / partsCoarser, 0, rows - 1);
    return static_cast<size_t>(y) * columns + static_cast<size_t>(x);
}
}  // namespace

int Parts::at(int x, int y) const { return all[cellAt(x, y)]; }
int Parts::behind(int x, int y) const { return below[cellAt(x, y)]; }

// ---- Pieces

Texture inColours(const Piece& piece, const Texture& paint, const Parts& parts) {
    constexpr int coarser = 4;
    Texture made = pixelsOf(piece.picture);
    int width = made.width(), height = made.height();
    /// None where the paint there belongs to others.
    auto ownPaint = [&](int x, int y) -> std::optional<Pixel> {
        Vec2 at = piece.toPaint(placeOn(piece.box, made, x, y));
        // floor and not a plain cast, because the cast would turn -0.5 into 0 and so onto the
        // paper. The paper is tested before parts.at, which would answer with the part at the
        // edge.
        int column = static_cast<int>(std::floor(at.x)), row = static_cast<int>(std::floor(at.y));
        bool isOnPaper = column >= 0 && row >= 0 && column < paint.width() && row < paint.height();
        if (!isOnPaper || parts.at(column, row) != piece.part) return std::nullopt;
        return paint.at(column, row);
    };
    // A quarter-size copy of the piece's own paint, rounded up so that the last pixels have a
    // cell; closeHoles then extends it under whatever covers the piece.
    Colouring own((width + coarser - 1) / coarser, (height + coarser - 1) / coarser);
    for (int y = 0; y < height; y += coarser)
        for (int x = 0; x < width; x += coarser) {
            auto one = ownPaint(x, y);
            if (one) own.at(x / coarser, y / coarser) = paintOf(*one);
        }
    own.closeHoles();
    auto pixels = made.paint();
    for (int y = 0; y < height; y++)
        for (int x = 0; x < width; x++) {
            Pixel& pixel = pixels[static_cast<size_t>(y) * static_cast<size_t>(width) + static_cast<size_t>(x)];
            if (pixel.a == 0) continue;
            Pixel colour = ownPaint(x, y).value_or(own.at(x / coarser, y / coarser).pixel());
            // How much pencil is in the drawn pixel, read from red alone: 255 gives 0, the
            // pencil's 74 gives 1, and 164 gives 91 / 181, about a half. Darker ones are held at
            // 1.
            float line = std::clamp(static_cast<float>(255 - pixel.r) / static_cast<float>(255 - pencil.r), 0.f, 1.f);
            auto channel = [&](uint8_t own, uint8_t drawn) {
                // The paint goes over white by its alpha first and the pencil over that, so bare
                // paper comes out white and lines stay on top.
                return static_cast<uint8_t>(mix(mix(255.f, own, static_cast<float>(colour.a) / 255), drawn, line));
            };
            pixel = {channel(colour.r, pencil.r), channel(colour.g, pencil.g), channel(colour.b, pencil.b), pixel.a};
        }
    return made;
}

Colour colourOf(const Texture& coloured) {
    constexpr int step = 5, dark = 3 * 90;
    Colouring::One sum;
    for (int y = 0; y < coloured.height(); y += step)
        for (int x = 0; x < coloured.width(); x += step) {
            Pixel one = coloured.at(x, y);
            if (one.a == 255 && one.r + one.g + one.b > dark) sum.add(paintOf(one), 1);
        }
    // With no pixel both opaque and bright enough there is nothing to divide by, and the default
    // colour is returned.
    if (sum.weight == 0) return {};
    return Colour::bytes(static_cast<uint8_t>(sum.r / sum.weight), static_cast<uint8_t>(sum.g / sum.weight),
                         static_cast<uint8_t>(sum.b / sum.weight));
}

// Clears the pixels of picture that isHidden reports and returns their share of all that were not
// clear: 50 of 200 give 0.25. box belongs to picture, while piece gives the way to the paint. A
// second call with the same parts returns 0, as those pixels are clear by then.
float cutAwayHidden(Texture& picture, const Rect& box, const Piece& piece, const Parts& parts) {
    auto pixels = picture.paint();
    int solid = 0, hidden = 0;
    for (int y = 0; y < picture.height(); y++)
        for (int x = 0; x < picture.width(); x++) {
            Pixel& pixel = pixels[static_cast<size_t>(y) * static_cast<size_t>(picture.width()) + static_cast<size_t>(x)];
            if (pixel.a == 0) continue;
            solid++;
            Vec2 at = piece.toPaint(placeOn(box, picture, x, y));
            if (!parts.isHidden(piece.part, static_cast<int>(at.x), static_cast<int>(at.y))) continue;
            hidden++;
            pixel.a = 0;
        }
    return solid == 0 ? 0 : static_cast<float>(hidden) / static_cast<float>(solid);
}

// ---- The land behind

Covered::Covered(const Texture& page)
    : width(page.width() / coarser),
      height(page.height() / coarser),
      all(static_cast<size_t>(width) * static_cast<size_t>(height)) {}

void Covered::add(const Texture& puppet, const Rect& box, const Affine& toPaint) {
    constexpr int solid = 30;
    Vec2 step{box.size().x / static_cast<float>(puppet.width()), box.size().y / static_cast<float>(puppet.height())};
    for (int y = 0; y < puppet.height(); y++)
        for (int x = 0; x < puppet.width(); x++) {
            if (puppet.at(x, y).a < solid) continue;
            Vec2 at = toPaint(box.min + Vec2{static_cast<float>(x) * step.x, static_cast<float>(y) * step.y}) / coarser;
            if (isInside(static_cast<int>(at.x), static_cast<int>(at.y)))
                all[index(static_cast<int>(at.x), static_cast<int>(at.y))] = true;
        }
}

// Widens in two passes, along rows and then along columns, which makes a square: one cell grown by
// 2 becomes a row of 5, then 5 by 5.
void Covered::grow(int by) {
    for (bool isLevel : {true, false}) {
        // Each pass reads this copy, or cells it has just set would spread on to the edge of the
        // grid.
        auto before = all;
        for (int y = 0; y < height; y++)
            for (int x = 0; x < width; x++) {
                if (!before[index(x, y)]) continue;
                for (int i = -by; i <= by; i++) {
                    int column = isLevel ? x + i : x, row = isLevel ? y : y + i;
                    if (isInside(column, row)) all[index(column, row)] = true;
                }
            }
    }
}

Texture behind(const Texture& paint, const Covered& covered, const Parts& land) {
    constexpr int coarser = Covered::coarser;
    Texture made(covered.width, covered.height);
    auto pixels = made.paint();
    // While the parts are unknown everything counts as sky, so the pass for land then writes
    // nothing.
    auto partAt = [&](int x, int y) { return land.areKnown() ? land.at(x * coarser + 1, y * coarser + 1) : Parts::sky; };
    for (int part : {Parts::sky, Parts::land}) {  // their colours do not mix
        Colouring own(covered.width, covered.height);
        // Covered cells get no sample and so are holes that closeHoles fills from the same part.
        for (int y = 0; y < own.height; y++)
            for (int x = 0; x < own.width; x++)
                if (!covered.holds(x, y) && partAt(x, y) == part)
                    own.at(x, y) = paintOf(paint.at(x * coarser + 1, y * coarser + 1));
        own.closeHoles();
        for (int y = 0; y < own.height; y++)
            for (int x = 0; x < own.width; x++)
                if (partAt(x, y) == part)
                    pixels[static_cast<size_t>(y) * static_cast<size_t>(own.width) + static_cast<size_t>(x)] =
                        own.at(x, y).pixel();
    }
    return made;
}

/// Each pixel takes the nearest paint of what lies behind it.
Texture placeOf(int part, const Rect& area, const Texture& paint, const Parts& parts) {
    constexpr int coarser = 4;
    constexpr Pixel paper{255, 255, 255, 255};
    int left = static_cast<int>(area.min.x), low = static_cast<int>(area.min.y);
    CellGrid grid{std::max(1, static_cast<int>(area.size().x) / coarser), std::max(1, static_cast<int>(area.size().y) / coarser)};
    Texture made(grid.width, grid.height);
    auto pixels = made.paint();
    std::vector<int> behind(pixels.size());
    std::vector<size_t> edge;
    for (size_t cell = 0; cell < pixels.size(); cell++) {
        int x = left + grid.column(cell) * coarser + coarser / 2, y = low + grid.row(cell) * coarser + coarser / 2;
        int top = parts.at(x, y);
        // Under the part itself this is what it covers, elsewhere what is seen already, so the two
        // can match across the part's edge.
        behind[cell] = top == part ? parts.behind(x, y) : top;
        if (top == part || x < 0 || y < 0 || x >= paint.width() || y >= paint.height()) continue;
        Pixel one = paint.at(x, y);
        pixels[cell] = one.a < 128 ? paper : Pixel{one.r, one.g, one.b, 255};
        edge.push_back(cell);
    }
    std::vector<bool> isKnown(pixels.size());
    for (size_t cell : edge) isKnown[cell] = true;
    // Kept apart from isKnown, which the spreading changes, because the last loop must tell cells
    // seen from the start from filled ones.
    auto seen = isKnown;
    // At first colour passes just between cells with the same thing behind; the second round
    // starts from all known cells and fills the rest from whatever is next to them.
    for (bool isAnyGood : {false, true}) {  // at last also that of others
        if (isAnyGood) {
            edge.clear();
            for (size_t cell = 0; cell < pixels.size(); cell++)
                if (isKnown[cell]) edge.push_back(cell);
        }
        grid.spread(edge, [&](size_t from, size_t to) {
            if (isKnown[to] || (!isAnyGood && behind[to] != behind[from])) return false;
            isKnown[to] = true;
            pixels[to] = pixels[from];
            return true;
        });
    }
    for (size_t cell = 0; cell < pixels.size(); cell++) {
        bool isBeside = false;
        grid.beside(cell, [&](size_t there) { isBeside |= !seen[there]; });
        // Filled cells stay, and so does a seam of seen ones next to them, which overlaps the page
        // around the gap. Seam cells of a higher part other than the land are cleared.
        bool isInFront = behind[cell] > part && behind[cell] != Parts::land;
        if (seen[cell] && (!isBeside || isInFront)) pixels[cell].a = 0;
    }
    return made;
}

// ---- Rims

Texture rimOf(const Texture& puppet) {
    // Room for the reach on both sides, plus one for a rest in the division: 31 pixels are sampled
    // up to x = 30, cell 10, whose stamp ends at column 10 + 3 + 3 = 16 of 17.
    int width = puppet.width() / rimCoarser + 2 * rimWide + 1, height = puppet.height() / rimCoarser + 2 * rimWide + 1;
    Texture made(width, height, {255, 255, 255, 0});
    auto pixels = made.paint();
    for (int y = 0; y < puppet.height(); y += rimCoarser)
        for (int x = 0; x < puppet.width(); x += rimCoarser) {
            if (puppet.at(x, y).a < 128) continue;
            for (int up = -rimWide; up <= rimWide; up++)
                for (int right = -rimWide; right <= rimWide; right++) {
                    // Full up to a distance of two cells and fading to nothing at three: 2 right
                    // and 1 up is 2.24 away, which gives 0.76.
                    float share = std::clamp(
                        static_cast<float>(rimWide) - Vec2{static_cast<float>(right), static_cast<float>(up)}.length(), 0.f, 1.f);
                    int column = x / rimCoarser + rimWide + right, row = y / rimCoarser + rimWide + up;
                    auto& there = pixels[static_cast<size_t>(row) * static_cast<size_t>(width) + static_cast<size_t>(column)].a;
                    there = std::max(there, static_cast<uint8_t>(share * 255));
                }
        }
    return made;
}

Rect rimBox(const Texture& puppet, const Rect& own) {
    Vec2 step{own.size().x / static_cast<float>(puppet.width()) * rimCoarser,
              own.size().y / static_cast<float>(puppet.height()) * rimCoarser};
    Vec2 min = own.min - step * rimWide;
    return {min, min + step * Vec2{static_cast<float>(puppet.width() / rimCoarser + 2 * rimWide + 1),
                                   static_cast<float>(puppet.height() / rimCoarser + 2 * rimWide + 1)}};
}

// ---- A free drawing

void drawOver(Texture& paint, const Texture& lines, const Rect& area) {
    constexpr int dark = 140;
    Vec2 low = area.min, size = area.size();
    auto pixels = paint.paint();
    for (int y = std::max(0, static_cast<int>(low.y)); y < std::min(paint.height(), static_cast<int>(area.max.y)); y++)
        for (int x = std::max(0, static_cast<int>(low.x)); x < std::min(paint.width(), static_cast<int>(area.max.x)); x++) {
            Pixel line =
                lines.at(static_cast<int>((static_cast<float>(x) - low.x) / size.x * static_cast<float>(lines.width())),
                         static_cast<int>((static_cast<float>(y) - low.y) / size.y * static_cast<float>(lines.height())));
            if (line.a > dark && line.r + line.g + line.b < 3 * dark)
                pixels[static_cast<size_t>(y) * static_cast<size_t>(paint.width()) + static_cast<size_t>(x)] = pencil;
        }
}

template <class Belongs>
void Shapes::spread(size_t first, int shape, Belongs belongs) {
    auto& one = all[static_cast<size_t>(shape)];
    // Writing the shape takes a cell out of inside, which the callers' tests ask for, so it is not
    // gathered twice.
    grid.flood(first, belongs, [&](size_t cell) {
        cells[cell] = shape;
        int x = grid.column(cell), y = grid.row(cell);
        one = {one.size + 1, std::min(one.left, x), std::max(one.right, x), std::min(one.low, y), std::max(one.high, y)};
    });
}

Shapes::Shapes(const Texture& drawing)
    : grid{drawing.width() / coarser, drawing.height() / coarser},
      cells(static_cast<size_t>(grid.width) * static_cast<size_t>(grid.height), inside) {
    std::vector<bool> isDrawn(cells.size());
    for (int y = 0; y < grid.height; y++)
        for (int x = 0; x < grid.width; x++)
            for (int i = 0; i < coarser; i++)
                if (drawing.at(x * coarser + i, y * coarser + i).a > 0) isDrawn[grid.index(x, y)] = true;
    auto isFree = [&](size_t at) { return cells[at] == inside && !isDrawn[at]; };
    // Starts from all four edges, since lines that reach the edge can divide the outside into
    // several areas.
    for (int x = 0; x < grid.width; x++)
        for (int y : {0, grid.height - 1}) spread(grid.index(x, y), outside, isFree);
    for (int y = 0; y < grid.height; y++)
        for (int x : {0, grid.width - 1}) spread(grid.index(x, y), outside, isFree);
    // What the outside did not reach is lines and what they enclose. The test here leaves isDrawn
    // out, so both join into one shape, and the outside has to be filled before.
    for (size_t at = 0; at < cells.size(); at++) {
        if (cells[at] != inside) continue;
        all.emplace_back();
        spread(at, static_cast<int>(all.size()) - 1, [&](size_t one) { return cells[one] == inside; });
    }
}

Texture Shapes::cutOut(int shape, const Texture& drawing) const {
    auto& one = all[static_cast<size_t>(shape)];
    Texture made((one.right - one.left + 1) * coarser, (one.high - one.low + 1) * coarser);
    for (int y = 0; y < made.height(); y++)
        for (int x = 0; x < made.width(); x++) {
            int column = x + one.left * coarser, row = y + one.low * coarser;
            if (cells[grid.index(column / coarser, row / coarser)] != shape) continue;
            Pixel pixel = drawing.at(column, row);
            // Within the shape, clear pixels become white paper; those of other shapes were
            // skipped and keep the new texture's value.
            made.set(x, y, pixel.a > 0 ? pixel : Pixel{255, 255, 255, 255});
        }
    return made;
}

}  // namespace paper_cut
