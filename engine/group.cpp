/*
 * Reads places in the draw list from text, tells whether a group's window hides a point, and moves
 * the range in which a mask acts. An order of INT_MIN or INT_MAX is an open end, which lift and
 * setLayer leave as it is.
 */
#include "engine/group.h"

#include <climits>

#include "engine/canvas.h"

void FieldType<ListPlace>::read(const FieldReader& from, ListPlace& to) {
    const std::string& text = from.text();
    size_t blank = text.rfind(' ');
    to.layer = Layer(text.substr(0, blank == text.npos ? 0 : blank));
    // `characters 20` gives 20; without a blank the whole text is read as the order, and std::stoi
    // throws where it finds no number.
    to.order = std::stoi(text.substr(blank == text.npos ? 0 : blank + 1));
}

ListPlace ListPlace::inFrontOfAll() {
    ListPlace place{.order = INT_MAX};
    place.layer.index = INT_MAX;
    return place;
}

bool isCutOff(const Object& object, Vec2 place) {
    // The object's own group counts, too, and the place is turned into each group's own space
    // first.
    for (const Object* at = &object; at; at = at->parent().get())
        if (auto group = at->get<Group>(); group && group->window != Vec2{})
            if (!Rect::around({}, group->window).holds(at->world().inverse()(place))) return true;
    return false;
}

Rect Mask::bounds() const { return {}; }

/// The canvas keeps what is more solid than the colour's alpha.
void Mask::draw(Canvas& canvas) const { canvas.picture(picture, object().world(), {1, 1, 1, threshold}); }

void Mask::lift(int steps) {
    for (ListPlace* end : {&from, &to})
        if (end->order != INT_MIN && end->order != INT_MAX) end->order += steps;
}
void Mask::setLayer(Layer layer) {
    for (ListPlace* end : {&from, &to})
        if (end->order != INT_MIN && end->order != INT_MAX) end->layer = layer;
}
