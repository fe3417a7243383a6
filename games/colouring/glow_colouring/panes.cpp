/*
 * Finds the areas between the lines of a page on a grid of cells three pixels wide. A background
 * job works on its own copies in a fixed order: it marks line cells, floods each remaining area
 * with a number, drops crumbs, lets the panes grow over the lines, joins small ones to a neighbour
 * and measures the result. The panes must touch before borders can be counted, and sizes are final
 * only after the joining. The result is taken over in areKnown, which has to say true before a
 * pane is asked for.
 */
#include "games/colouring/glow_colouring/panes.h"

#include <algorithm>
#include <map>
#include <numeric>

#include "engine/background.h"

namespace glow_colouring {

namespace {
constexpr int line = -1, bare = 0;  // cells of no pane
}  // namespace

void Panes::find(const Texture& lines, const Rect& box, int width, int height) {
    constexpr int bright = 90;
    forget();
    coming = inBackground([lines, box, width, height] {
        // Pane 0 is there from the start and counts as outside, so bare can double as its number
        // and real panes begin at 1.
        Window made{{width / coarser, height / coarser}, {}, {{.isOutside = true}}};
        made.cells.assign(static_cast<size_t>(made.width) * static_cast<size_t>(made.height), bare);
        Vec2 step{static_cast<float>(lines.width()) / box.size().x, static_cast<float>(lines.height()) / box.size().y};
        for (int y = 0; y < made.height * coarser; y++)
            for (int x = 0; x < made.width * coarser; x++) {
                Vec2 place{static_cast<float>(x) + 0.5f, static_cast<float>(y) + 0.5f};
                if (!box.holds(place)) continue;
                Vec2 at = (place - box.min) * step;
                // One bright sample of the nine makes the whole cell a line, which helps thin
                // lines stay closed to the flood.
                if (lines
                        .at(std::min(lines.width() - 1, static_cast<int>(at.x)),
                            std::min(lines.height() - 1, static_cast<int>(at.y)))
                        .a > bright)
                    made.cells[made.index(x / coarser, y / coarser)] = line;
            }
        for (size_t i = 0; i < made.cells.size(); i++)
            if (made.cells[i] == bare) {
                made.all.emplace_back();
                made.spread(i, static_cast<int>(made.all.size()) - 1);
            }
        made.forgetCrumbs();
        made.closeLines();
        made.joinInner();
        made.measure();
        return made;
    });
}

void Panes::Window::spread(size_t first, int pane) {
    auto& one = all[static_cast<size_t>(pane)];
    auto isBare = [this](size_t cell) { return cells[cell] == bare; };
    flood(first, isBare, [&](size_t cell) {
        cells[cell] = pane;
        one.size++;
        one.isOutside |= isAtEdge(cell);
    });
}

void Panes::Window::forgetCrumbs() {
    constexpr int small = 60;
    for (int& cell : cells)
        if (cell != line && all[static_cast<size_t>(cell)].size < small) cell = line;
}

/// Each cell of a line goes to the pane that is nearest.
void Panes::Window::closeLines() {
    std::vector<size_t> edge;
    for (size_t i = 0; i < cells.size(); i++)
        if (cells[i] != line) edge.push_back(i);
    // Named in full, as Window has a spread of its own. The panes grow from all their cells; a
    // cell that was taken once is refused to the others.
    CellGrid::spread(std::move(edge), [this](size_t from, size_t to) {
        if (cells[to] != line) return false;
        cells[to] = cells[from];
        return true;
    });
}

/// An eye belongs to its face, and a spot to its wing, but a star to nobody. The smallest ones go first, each to whom it has most
/// of its border with.
void Panes::Window::joinInner() {
    constexpr int small = 1500;
    std::vector<std::map<int, int>> borders(all.size());
    for (int y = 0; y + 1 < height; y++)
        for (int x = 0; x + 1 < width; x++)
            for (size_t next : {index(x + 1, y), index(x, y + 1)})
                if (int one = cells[index(x, y)], other = cells[next]; one != other && one != line && other != line) {
                    borders[static_cast<size_t>(one)][other]++;
                    borders[static_cast<size_t>(other)][one]++;
                }
    std::vector<int> owner(all.size()), bySize;
    std::iota(owner.begin(), owner.end(), 0);
    auto ownerOf = [&](int pane) {
        while (owner[static_cast<size_t>(pane)] != pane) pane = owner[static_cast<size_t>(pane)];
        return pane;
    };
    for (int pane = 1; pane < static_cast<int>(all.size()); pane++)
        if (auto& one = all[static_cast<size_t>(pane)]; !one.isOutside && one.size < small) bySize.push_back(pane);
    std::ranges::sort(bySize, {}, [this](int pane) { return all[static_cast<size_t>(pane)].size; });
    for (int pane : bySize) {
        // Lengths are added up by who owns the neighbour now: 12 beside pane 3 and 9 beside pane
        // 5, which already belongs to 3, make 21 for 3.
        std::map<int, int> with;
        for (auto& [other, length] : borders[static_cast<size_t>(pane)])
            if (ownerOf(other) != pane) with[ownerOf(other)] += length;
        // A crumb has lost its cells and so borders on nothing.
        if (with.empty()) continue;
        int nearest = std::ranges::max_element(with, {}, [](auto& one) { return one.second; })->first;
        if (all[static_cast<size_t>(nearest)].isOutside) continue;
        owner[static_cast<size_t>(pane)] = nearest;
        // The owner takes over these borders, so that its own turn, which may come later, counts
        // the grown shape.
        for (auto& [other, length] : borders[static_cast<size_t>(pane)]) borders[static_cast<size_t>(nearest)][other] += length;
    }
    for (int& cell : cells)
        if (cell != line) cell = ownerOf(cell);
}

void Panes::Window::measure() {
    // The flood counted cells before the lines were shared out and panes joined; a pane that was
    // joined to another ends with size 0.
    for (auto& one : all) one.size = 0;
    for (int y = 0; y < height; y++)
        for (int x = 0; x < width; x++) {
            if (cells[index(x, y)] == line) continue;  // there are no panes at all
            auto& one = all[static_cast<size_t>(cells[index(x, y)])];
            Vec2 low = Vec2{static_cast<float>(x), static_cast<float>(y)} * coarser;
            Rect cell{low, low + Vec2{coarser, coarser}};
            one.area = one.size++ == 0 ? cell : one.area.with(cell);
        }
}

/// Where the clock runs faster than the other thread, it waits in the end.
bool Panes::areKnown() {
    constexpr int patience = 30;  // frames
    if (!coming.valid()) return !found.cells.empty();
    // The 30th call no longer asks but goes on to get, which blocks until the job is done.
    if (++waited < patience && coming.wait_for(std::chrono::seconds(0)) != std::future_status::ready) return false;
    found = coming.get();
    return true;
}

int Panes::at(int x, int y) const {
    int cell =
        found.cells[found.index(std::clamp(x / coarser, 0, found.width - 1), std::clamp(y / coarser, 0, found.height - 1))];
    return std::max(bare, cell);  // where lines cover all, there is no pane
}

}  // namespace glow_colouring
