#pragma once
#include <climits>
#include <string>
#include <vector>

#include "core/paint/cell_grid.h"
#include "engine/geometry.h"
#include "engine/texture.h"

/// What scissors make of a page that a child has painted. Another thread can do all of it.
namespace paper_cut {

constexpr float density = 100;  ///< pixels of a page for each unit

/// A white picture with its lines, as it lies on a page. Figures and things are made of one or more of them.
struct Piece {
    std::string picture;
    Rect box;
    Affine toPaint;  ///< from places on it to pixels of the page
    int part = 0;    ///< to which figure or thing it belongs, counted from 1, from back to front
};

/// Which figure or thing each pixel of a page belongs to.
class Parts {
public:
    static constexpr int sky = 0, land = 255;  ///< behind all others
    Parts() = default;
    explicit Parts(const std::vector<Piece>& pieces);
    bool areKnown() const { return !all.empty(); }
    int at(int x, int y) const;
    /// What the one there hides.
    int behind(int x, int y) const;
    /// Whether another one lies there, in front of this one.
    bool isHidden(int part, int x, int y) const {
        int seen = at(x, y);
        return seen > part && seen != land;
    }

private:
    std::vector<uint8_t> all, below;
};

/// It takes the colours that lie there on the page. Behind others, and beyond the paper, it goes on in its own.
Texture inColours(const Piece& piece, const Texture& paint, const Parts& parts);

/// What it is coloured with, all in all.
Colour colourOf(const Texture& coloured);

/// Takes away what others hide, from a picture that lies in that box on the piece. Returns how much of it that was.
float cutAwayHidden(Texture& picture, const Rect& box, const Piece& piece, const Parts& parts);

/// The white rim that scissors leave around a puppet, and where it lies around a picture with that box.
Texture rimOf(const Texture& puppet);
Rect rimBox(const Texture& puppet, const Rect& own);

/// Where puppets stand, on a grid that is coarser than the page.
class Covered {
public:
    static constexpr int coarser = 3;
    explicit Covered(const Texture& page);
    void add(const Texture& puppet, const Rect& box, const Affine& toPaint);
    /// Small hands paint over the edge; what they left there belongs to the puppet.
    void grow(int by);
    bool holds(int x, int y) const { return all[index(x, y)]; }

    const int width, height;

private:
    bool isInside(int x, int y) const { return x >= 0 && y >= 0 && x < width && y < height; }
    size_t index(int x, int y) const { return static_cast<size_t>(y) * static_cast<size_t>(width) + static_cast<size_t>(x); }
    std::vector<bool> all;
};

/// The paint of the sky and the land, which go on behind the puppets.
Texture behind(const Texture& paint, const Covered& covered, const Parts& land);

/// What is seen of a page where one part of it has left its place, within an area of its pixels.
Texture placeOf(int part, const Rect& area, const Texture& paint, const Parts& parts);

/// Draws dark lines over the paint, from a picture that lies in that box on the page.
void drawOver(Texture& paint, const Texture& lines, const Rect& pixels);

/// What hangs together in a drawing, with all that its lines enclose.
class Shapes {
public:
    static constexpr int coarser = 3;
    /// Counted in cells of the coarser grid.
    struct Shape {
        int size = 0, left = INT_MAX, right = 0, low = INT_MAX, high = 0;
    };
    std::vector<Shape> all{{}};  ///< the first one is the paper around them

    explicit Shapes(const Texture& drawing);
    /// As a picture of its own.
    Texture cutOut(int shape, const Texture& drawing) const;

private:
    template <class Belongs>
    void spread(size_t first, int shape, Belongs belongs);

    CellGrid grid;
    std::vector<int> cells;
};

}  // namespace paper_cut
