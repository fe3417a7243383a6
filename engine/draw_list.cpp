/*
 * Keeps what is drawn in one sorted list and repairs it where it can instead of sorting it anew.
 * New and removed things wait in `fresh` and `gone` until `sorted` is called, which finds the
 * groups and panels around each stretch of the tree, pulls out what has moved and merges it back.
 * A group has two places: `listed` belongs to the last sorting and stays still until the next,
 * `current` is renewed when `placeOf` is asked.
 */
#include "engine/draw_list.h"

#include <algorithm>
#include <climits>
#include <tuple>

#include "engine/picture_store.h"
#include "engine/tree.h"

namespace {

auto rank(const DrawPlace& place) { return std::tie(place.layer, place.order, place.nearness, place.tree); }

int depthOf(const Group* group, Group* Group::*outer) {
    int depth = 0;
    for (; group; group = group->*outer) depth++;
    return depth;
}

}  // namespace

/// Things of different groups are compared where the groups around them lie side by side.
bool DrawList::isBefore(const DrawPlace& a, const DrawPlace& b, DrawPlace Group::*placeOfGroup) {
    if (a.group == b.group) return rank(a) < rank(b);
    const DrawPlace *first = &a, *second = &b;
    // Climbs from the deeper one until both lie in the same group. With a in group G inside H, and
    // b directly in H, the place of G stands for a and is compared with b.
    int firstDepth = depthOf(a.group, &Group::outer), secondDepth = depthOf(b.group, &Group::outer);
    for (; firstDepth > secondDepth; firstDepth--) first = &(first->group->*placeOfGroup);
    for (; secondDepth > firstDepth; secondDepth--) second = &(second->group->*placeOfGroup);
    while (first->group != second->group) {
        first = &(first->group->*placeOfGroup);
        second = &(second->group->*placeOfGroup);
    }
    return rank(*first) < rank(*second);
}

// Reads `current`, which is not renewed here, so both places should come fresh from `placeOf`.
bool DrawPlace::operator<(const DrawPlace& other) const { return DrawList::isBefore(*this, other, &Group::current); }

DrawList& DrawList::all() {
    static auto* one = new DrawList;  // outlives every static handle
    return *one;
}

// ---- Who is in it

void DrawList::add(Visual& visual) {
    if (auto group = dynamic_cast<Group*>(&visual)) {
        groups.push_back(group);
        regroup();
    } else if (auto mask = dynamic_cast<Mask*>(&visual))
        masks.push_back(mask);
    else
        fresh.push_back(&visual);
}

void DrawList::remove(Visual& visual) {
    if (std::erase(groups, &visual)) return regroup();
    // A thing still in `fresh` has no entry yet. One that may have an entry goes into `gone`,
    // where its address is only compared, never followed.
    if (std::erase(masks, &visual) || std::erase(fresh, &visual)) return;
    gone.push_back(&visual);
}

void DrawList::dropGone() {
    if (gone.empty()) return;
    std::sort(gone.begin(), gone.end());
    std::erase_if(entries, [&](const Entry& one) { return std::binary_search(gone.begin(), gone.end(), one.visual); });
    gone.clear();
}

// ---- Groups and panels around things

/// The tree is cut into stretches that lie in the same group and panel.
void DrawList::findAround() {
    if (structure == Tree::structure() && !isRegrouped) return;
    struct Part {
        uint32_t from, to;
        Group* group;
        Panel* panel;
    };
    std::vector<Part> parts;
    auto add = [&](Object& object, Group* group, Panel* panel) {
        // The last child of the last child, and so on, ends the stretch: everything below the
        // object is taken to lie between the two numbers.
        const Object* last = &object;
        while (!last->children().empty()) last = last->children().back();
        parts.push_back({treeOrder(object), treeOrder(*last), group, panel});
    };
    for (Group* one : groups) add(one->object(), one, nullptr);
    for (Panel* one : panels) add(one->object(), nullptr, one);
    std::sort(parts.begin(), parts.end(), [](auto& a, auto& b) { return std::tie(a.from, b.to) < std::tie(b.from, a.to); });

    arounds.assign(1, {});
    std::vector<std::pair<uint32_t, Around>> open;  // with the place in the tree where each ends
    auto begin = [&](uint32_t from, Around around) {
        around.from = from;
        // Two starts at one place become one entry, as with a group and a panel on the same
        // object.
        arounds.back().from == from ? void(arounds.back() = around) : arounds.push_back(around);
    };
    auto closeBefore = [&](uint64_t place) {
        while (!open.empty() && open.back().first < place) {
            uint32_t end = open.back().first;
            open.pop_back();
            begin(end + 1, open.empty() ? Around{} : open.back().second);
        }
    };
    // With a group over places 2 to 9 and a panel inside it over 4 to 6, entries start at 2
    // (group), 4 (both), 7 (group) and 10 (neither).
    for (auto& part : parts) {
        closeBefore(part.from);
        Around around = open.empty() ? Around{} : open.back().second;
        // Makes this group the nearest one and gives it the former nearest as `outer`.
        if (part.group) part.group->outer = std::exchange(around.group, part.group);
        if (part.panel) around.panel = part.panel;
        open.emplace_back(part.to, around);
        begin(part.from, around);
    }
    closeBefore(UINT64_MAX);
    structure = Tree::structure();
    isRegrouped = false;
    isRenumbered = true;
}

const DrawList::Around& DrawList::around(const Object& object) {
    findAround();
    if (arounds.size() == 1) return arounds[0];
    uint32_t place = treeOrder(object);
    return *std::prev(
        std::upper_bound(arounds.begin(), arounds.end(), place, [](uint32_t at, auto& one) { return at < one.from; }));
}

// ---- Places

DrawPlace DrawList::placeNow(const Visual& visual, const Group* group, const Panel* panel) {
    DrawPlace place{visual.layer.index, visual.order, -visual.object().depth(), treeOrder(visual.object()), group};
    if (panel) {
        // A panel can lift a thing to its own layer but never lowers it, and adds its order: layer
        // 0, order 3 in a panel of layer 2, order 10 becomes 2 and 13.
        place.layer = std::max(place.layer, panel->layer.index);
        place.order += panel->order;
    }
    return place;
}

DrawPlace DrawList::placeNow(const Group& group) { return placeNow(group, group.outer, around(group.object()).panel); }

DrawList::Around DrawList::aroundNow(const Object& object) {
    Around here = around(object);
    for (Group* group = here.group; group; group = group->outer) group->current = placeNow(*group);
    return here;
}

DrawPlace DrawList::placeOf(const Visual& visual) {
    Around here = aroundNow(visual.object());
    auto own = dynamic_cast<const Group*>(&visual);
    // A group lies in its own stretch, so `here.group` would be the group itself. Its place among
    // the things outside is the one just renewed.
    return own ? own->current : placeNow(visual, here.group, here.panel);
}

DrawPlace DrawList::placeOf(const Object& object) {
    Around here = aroundNow(object);
    return {here.panel ? here.panel->layer.index : 0, here.panel ? here.panel->order : 0, -object.depth(), treeOrder(object),
            here.group};
}

const std::vector<DrawList::Entry>& DrawList::sorted() {
    // Must come before the entries are visited below, since the removed things may no longer
    // exist.
    dropGone();
    findAround();
    for (Group* group : groups) {
        DrawPlace now = placeNow(*group);
        group->hasMoved = !isRenumbered && now != group->listed;
        group->listed = now;
    }
    auto isBefore = [](const Entry& a, const Entry& b) { return DrawList::isBefore(a.place, b.place, &Group::listed); };
    moved.clear();
    if (isRenumbered) {
        // Most changes of the tree leave the order as it was.
        for (auto& entry : entries) {
            const Around& here = around(entry.visual->object());
            entry.panel = here.panel;
            entry.place = placeNow(*entry.visual, here.group, here.panel);
        }
        if (!std::is_sorted(entries.begin(), entries.end(), isBefore)) std::sort(entries.begin(), entries.end(), isBefore);
        isRenumbered = false;
    } else {
        auto isMoved = [](const Group* group) {
            while (group && !group->hasMoved) group = group->outer;
            return group != nullptr;
        };
        // What stays is still in order among itself. An entry is pulled out if its own place has
        // changed or if a group at any level around it has moved, for that changes how it compares
        // with things outside.
        std::erase_if(entries, [&](Entry& entry) {
            DrawPlace now = placeNow(*entry.visual, entry.place.group, entry.panel);
            if (now == entry.place && !isMoved(now.group)) return false;
            entry.place = now;
            moved.push_back(entry);
            return true;
        });
    }
    for (Visual* one : fresh) {
        const Around& here = around(one->object());
        moved.push_back({placeNow(*one, here.group, here.panel), one, here.panel});
    }
    fresh.clear();
    if (moved.empty()) return entries;
    std::sort(moved.begin(), moved.end(), isBefore);
    // Only the moved ones were sorted; the merge then passes once over all. Swapping keeps the
    // memory of both lists for the next call.
    merged.resize(entries.size() + moved.size());
    std::merge(entries.begin(), entries.end(), moved.begin(), moved.end(), merged.begin(), isBefore);
    std::swap(entries, merged);
    return entries;
}
