/*
 * Places the children of an object in rows, grids and rows without end. ChildLayout does so again
 * only when the children shown or the screen's width have changed. EndlessRow measures its
 * children once in `arrange`, copies them until they fill the view, and in each late frame moves
 * them to the round nearest to what is seen. Its spots and the object's children have to stay in
 * the same order, as they are paired by index.
 */
#include "engine/interface/rows.h"

#include "engine/camera.h"
#include "engine/collider.h"
#include "engine/interface/scroll_view.h"
#include "engine/visual.h"

namespace {

/// From its place to both of its ends, as seen from its parent.
Rect boxOf(const Object& object) {
    Rect box;
    if (auto collider = object.get<Collider>())
        box = collider->bounds();
    else if (auto visual = object.get<Visual>())
        box = visual->bounds();
    Vec2 place = object.localPosition();
    // What has neither collider nor visual, or empty bounds, takes up no room, though the spacing
    // around it stays.
    if (box == Rect{}) return {};
    box = object.parent()->world().inverse().around(box);
    return {box.min - place, box.max - place};
}

/// As much of a row as can be seen at once.
float mostSeen(const EndlessRow& row) {
    auto view = row.object().getAbove<ScrollView>();
    if (view && view->window != Vec2{} && !view->isAsWideAsView) return row.isUpright ? view->window.y : view->window.x;
    return row.isUpright ? 10 : 24;
}

}  // namespace

std::vector<Object*> ChildLayout::shown() const {
    std::vector<Object*> things;
    for (Object* one : object().children())
        if (one->isShown() && !one->isLeaving()) things.push_back(one);
    return things;
}

void ChildLayout::frame() {
    auto things = shown();
    // The new width is stored even if the children differ, so one change does not arrange twice.
    if (screenWidth() == std::exchange(screen, screenWidth()) && things == arranged) return;
    arranged = things;
    arrange(things);
}

void ChildLayout::lateFrame() {
    // For children that came after this frame's `frame`: they would be seen in a heap once.
    // `arranged` stays empty, so the next frame arranges them as usual.
    if (arranged.empty()) arrange(shown());
}

void Row::arrange(const std::vector<Object*>& things) {
    // Starts one spacing below zero, since there is one gap less than there are things.
    float length = -spacing;
    for (Object* one : things) length += spacing + (isUpright ? boxOf(*one).size().y : boxOf(*one).size().x);
    float begin = isCentred ? -length / 2 : 0;
    for (Object* one : things) {
        Rect box = boxOf(*one);
        Vec2 place = one->localPosition();
        // An upright row runs downwards, so the upper edge is what goes to the beginning.
        if (isUpright)
            place.y = -begin - box.max.y;
        else
            place.x = begin - box.min.x;
        one->setLocalPosition(place);
        begin += spacing + (isUpright ? box.size().y : box.size().x);
    }
}

void Grid::arrange(const std::vector<Object*>& things) {
    // Four things in three columns leave (4 + 2) % 3 + 1 = 1, and three leave 3, not 0. There has
    // to be at least one column.
    int count = static_cast<int>(things.size()), inLastRow = (count + columns - 1) % columns + 1;
    for (int i = 0; i < count; i++) {
        bool isInLastRow = i >= count - inLastRow;
        // Half of the columns that stay empty; a single row that is not full stays at the left.
        float gap = isCentred && isInLastRow && count > columns ? float(columns - inLastRow) / 2 : 0;
        things[i]->setLocalPosition({(float(i % columns) + gap) * cell.x, -float(i / columns) * cell.y});
    }
}

void EndlessRow::arrange() {
    const float seen = mostSeen(*this);
    // A copy of the list, because the copies made below join the object's own.
    auto things = object().children();
    spots.clear();
    ownCount = static_cast<int>(things.size());
    float end = 0, widest = 0;
    for (Object* one : things) {
        Rect box = boxOf(*one);
        float width = isUpright ? box.size().y : box.size().x;
        // Half of the spacing lies on each side: three things of 2 without spacing have their
        // middles at 1, 3 and 5, and the length is 6.
        spots.push_back({end + (width + spacing) / 2, width, -(isUpright ? box.middle().y : box.middle().x)});
        end += width + spacing;
        widest = std::max(widest, width);
    }
    ownLength = end;
    // Adds whole rounds until one widest thing more than the view is covered, so that none is seen
    // jumping to the other end. A row without length would never get there, hence `end > 0`.
    for (; end > 0 && end < seen + widest; end += ownLength)
        for (size_t i = 0; i < things.size(); i++) {
            copy(Ref<Object>(things[i]), this);
            spots.push_back({end + spots[i].middle, spots[i].width, spots[i].offset});
        }
    lateFrame();
}

void EndlessRow::lateFrame() {
    float whole = ownLength * float(spots.size()) / float(std::max(ownCount, 1)), gone = -place() * forward();
    auto& things = object().children();
    for (size_t i = 0; i < spots.size() && i < things.size(); i++) {
        // Moves it by whole lengths to the round nearest to the view: with a length of 6, a middle
        // of 1 and 6 gone by, round(5 / 6) = 1 puts it at 7.
        float middle = spots[i].middle + std::round((gone - spots[i].middle) / whole) * whole;
        Vec2 at = things[i]->localPosition();
        (isUpright ? at.y : at.x) = middle * forward() + spots[i].offset;
        if (at != things[i]->localPosition()) things[i]->setLocalPosition(at);
    }
}

int EndlessRow::middleAt(float place) const {
    // Measured to the edge and not to the middle, so that a wide thing still counts as near when
    // its middle is far off; inside of it the way is negative.
    auto way = [&](int i) { return std::abs(placeFor(i, place) - place) - spots[i].width / 2; };
    constexpr float equal = 0.001f;  // of two that are as near, the first one counts
    int nearest = 0;
    for (int i = 1; i < ownCount; i++)
        if (way(i) < way(nearest) - equal) nearest = i;
    return nearest;
}

float EndlessRow::placeFor(int index, float near) const {
    // Of all places that show this thing, the one nearest to `near`: forwards, with a middle of 3,
    // a length of 6 and -8 as `near`, it is -3 - 6 = -9.
    float there = -spots.at(index).middle * forward();
    return there + std::round((near - there) / ownLength) * ownLength;
}
