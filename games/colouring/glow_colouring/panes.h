#pragma once
#include <future>
#include <vector>

#include "core/paint/cell_grid.h"
#include "engine/texture.h"

namespace glow_colouring {

/// The areas that the lines of a page enclose, like those of a stained window. Small ones belong to
/// a neighbour.
class Panes {
public:
    struct Pane {
        int size = 0;  ///< in cells
        Rect area;     ///< in pixels of the paint
        bool isOutside = false;
    };
    /// A moment later another thread has found them; box is where the lines lie, in pixels of the paint.
    void find(const Texture& lines, const Rect& box, int width, int height);
    void forget() { *this = {}; }
    bool areKnown();
    int at(int x, int y) const;
    const Pane& operator[](int pane) const { return found.all[static_cast<size_t>(pane)]; }
    /// How much of it has this.
    template <class Has>
    float share(int pane, Has has) const {
        int painted = 0;
        for (int y = 0; y < found.height; y++)
            for (int x = 0; x < found.width; x++)
                if (found.cells[found.index(x, y)] == pane) painted += has(x * coarser + 1, y * coarser + 1);
        return static_cast<float>(painted) / static_cast<float>((*this)[pane].size);
    }

private:
    static constexpr int coarser = 3;  // than the paint
    struct Window : CellGrid {
        std::vector<int> cells;
        std::vector<Pane> all;
        void spread(size_t first, int pane);
        void forgetCrumbs();
        void closeLines();
        void joinInner();
        void measure();
    };
    Window found;
    std::future<Window> coming;
    int waited = 0;
};

}  // namespace glow_colouring
