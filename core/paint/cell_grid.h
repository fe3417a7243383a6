#pragma once
#include <cstddef>
#include <vector>

/// A grid of cells in rows, the first row first.
struct CellGrid {
    int width = 0, height = 0;

    size_t index(int x, int y) const { return static_cast<size_t>(y) * static_cast<size_t>(width) + static_cast<size_t>(x); }

    int column(size_t cell) const { return static_cast<int>(cell % static_cast<size_t>(width)); }
    int row(size_t cell) const { return static_cast<int>(cell / static_cast<size_t>(width)); }

    /// The up to four cells that share a side with it.
    template <class Each>
    void beside(size_t cell, Each each) const {
        int x = column(cell), y = row(cell);
        if (x + 1 < width) each(cell + 1);
        if (x > 0) each(cell - 1);
        if (y + 1 < height) each(cell + static_cast<size_t>(width));
        if (y > 0) each(cell - static_cast<size_t>(width));
    }

    /// Takes a cell and all that hang together with it. What was taken may belong no longer.
    template <class Belongs, class Take>
    void flood(size_t first, Belongs belongs, Take take) const {
        if (!belongs(first)) return;
        std::vector<size_t> open{first};
        take(first);
        while (!open.empty()) {
            size_t cell = open.back();
            open.pop_back();
            beside(cell, [&](size_t next) {
                if (!belongs(next)) return;
                take(next);
                open.push_back(next);
            });
        }
    }
};
