/*
 * Cuts the square into shelves from y 0 on and each shelf into boxes across its whole width, both
 * in order and without gaps. `take` picks a box and `put` marks it, while `giveBack` joins free
 * neighbours, so that no two free boxes or free shelves stay side by side. A spot is known again
 * by its x and y alone.
 */
#include "engine/shelves.h"

#include <algorithm>

Shelves::Spot Shelves::put(Shelf& shelf, size_t box, int width) {
    Box& free = shelf.boxes[box];
    // Copied, as the insert may move the boxes and leave `free` dangling. Width 90 out of a free
    // 512 leaves a free box at x + 90, 422 wide.
    int x = free.x;
    if (free.width > width)
        shelf.boxes.insert(shelf.boxes.begin() + static_cast<long>(box) + 1, {x + width, free.width - width, false});
    shelf.boxes[box] = {x, width, true};
    return {x, shelf.y};
}

std::optional<Shelves::Spot> Shelves::take(int width, int height) {
    if (width > side || height > side) return {};
    int top = shelves.empty() ? 0 : shelves.back().y + shelves.back().height;
    // A shelf that would stay half empty is only used when there is no room for a new one.
    for (bool isPicky : {true, false}) {
        Shelf* best = nullptr;
        size_t bestBox = 0;
        for (auto& shelf : shelves) {
            if (shelf.height < height || (best && shelf.height >= best->height)) continue;
            // For a height of 40 the limit is 40 + 10 + 8 = 58.
            if (isPicky && !shelf.isFree() && shelf.height > height + height / 4 + 8) continue;
            for (size_t i = 0; i < shelf.boxes.size(); i++)
                if (!shelf.boxes[i].isTaken && shelf.boxes[i].width >= width) {
                    best = &shelf;
                    bestBox = i;
                    break;
                }
        }
        if (best && best->isFree() && best->height > height) {
            // A free shelf is parted into one that fits and the rest.
            Shelf rest{best->y + height, best->height - height, {{0, side, false}}};
            best->height = height;
            // The index outlives the insert, which may move the shelves and with them what `best`
            // points to.
            size_t at = static_cast<size_t>(best - shelves.data());
            shelves.insert(shelves.begin() + static_cast<long>(at) + 1, rest);
            best = &shelves[at];
        }
        if (best) return put(*best, bestBox, width);
        if (isPicky && top + height <= side) {
            shelves.push_back({top, height, {{0, side, false}}});
            return put(shelves.back(), 0, width);
        }
    }
    return {};
}

void Shelves::giveBack(Spot spot) {
    auto shelf = std::find_if(shelves.begin(), shelves.end(), [&](auto& one) { return one.y == spot.y; });
    if (shelf == shelves.end()) return;
    auto& boxes = shelf->boxes;
    auto box = std::find_if(boxes.begin(), boxes.end(), [&](auto& one) { return one.x == spot.x; });
    if (box == boxes.end()) return;
    box->isTaken = false;
    auto join = [](auto& row, auto first, auto& size) {
        auto next = first + 1;
        (*first).*size += (*next).*size;
        row.erase(next);
    };
    auto width = &Box::width;
    // The right neighbour goes first: erasing it leaves `box` valid for the look to the left.
    if (box + 1 != boxes.end() && !(box + 1)->isTaken) join(boxes, box, width);
    if (box != boxes.begin() && !(box - 1)->isTaken) join(boxes, box - 1, width);
    if (!shelf->isFree()) return;
    auto height = &Shelf::height;
    if (shelf + 1 != shelves.end() && (shelf + 1)->isFree()) join(shelves, shelf, height);
    if (shelf != shelves.begin() && (shelf - 1)->isFree()) join(shelves, shelf - 1, height);
    // One is enough, as free neighbours have just been joined.
    if (shelves.back().isFree()) shelves.pop_back();
}
