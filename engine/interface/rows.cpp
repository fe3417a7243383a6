#include "engine/interface/rows.h"

#include "engine/collider.h"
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
    if (box == Rect{}) return {};
    box = object.parent()->world().inverse().around(box);
    return {box.min - place, box.max - place};
}

}  // namespace

void ChildLayout::frame() {
    std::vector<Object*> things;
    for (Object* one : object().children())
        if (one->isShown() && !one->isLeaving()) things.push_back(one);
    if (things == arranged) return;
    arranged = things;
    arrange(things);
}

void Row::arrange(const std::vector<Object*>& things) {
    float length = -spacing;
    for (Object* one : things) length += spacing + (isUpright ? boxOf(*one).size().y : boxOf(*one).size().x);
    float begin = isCentred ? -length / 2 : 0;
    for (Object* one : things) {
        Rect box = boxOf(*one);
        Vec2 place = one->localPosition();
        if (isUpright)
            place.y = -begin - box.max.y;
        else
            place.x = begin - box.min.x;
        one->setLocalPosition(place);
        begin += spacing + (isUpright ? box.size().y : box.size().x);
    }
}

void Grid::arrange(const std::vector<Object*>& things) {
    for (int i = 0; i < static_cast<int>(things.size()); i++)
        things[i]->setLocalPosition({float(i % columns) * cell.x, -float(i / columns) * cell.y});
}
