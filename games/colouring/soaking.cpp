/*
 * Uncovers a coloured picture through a blot that grows from the finger, and puts outlines around
 * things so that they can be touched. Both measure a thing by what is seen of it, in world units.
 */
#include "games/colouring/soaking.h"

#include "engine/collider.h"
#include "engine/group.h"
#include "engine/sprite.h"
#include "games/colouring/alive.h"

namespace {

constexpr float soakingTime = 0.6f;
constexpr float smallHand = 1.6f;

// Something without visible bounds counts as a single point at its position, so the callers still
// get a usable place.
Rect seenOf(const Object& thing) {
    Rect all = boundsOf(thing);
    return all == Rect{} ? Rect{thing.position(), thing.position()} : all;
}

void heedMask(const Object& coloured, Masked how) {
    for (auto& visual : coloured.allBelow<Visual>(true)) visual->masked = how;
}

/// How far the colour has to go.
float reach(const Rect& box, Vec2 from) {
    // This is the distance to the farthest corner: for a box from (0, 0) to (4, 3) and a finger at
    // (1, 1) it is the length of (3, 2), about 3.6.
    return Vec2{std::max(from.x - box.min.x, box.max.x - from.x), std::max(from.y - box.min.y, box.max.y - from.y)}.length();
}

}  // namespace

void soakIn(Ref<Object> paper, Ref<Object> coloured, Vec2 finger) {
    coloured->show();
    heedMask(*coloured, Masked::inside);
    auto blot = copyAt(objectTemplate("games/colouring/blot"), finger, coloured->parent());
    blot->setLocalScale(0);
    motion::scaleTo(blot, reach(seenOf(*paper), finger), soakingTime).ease(Ease::sineOut).then([=] {
        // The mask is lifted before the blot goes, because a picture still bound to the inside
        // would lose what it shows through.
        heedMask(*coloured, Masked::always);
        blot->destroy();
        paper->hide();
        for (auto& thing : coloured->allBelow<Alive>()) thing->greet();
    });
}

void makeTouchable(Object& thing) {
    Rect seen = seenOf(thing);
    Vec2 half = seen.size() / 2, middle = seen.middle();
    bool isGround = half.x > 7;
    if (isGround && thing.get<Sprite>()) return void(thing.add<Outline>());  // its rim is wavy, and others stand behind it
    // A thing 0.4 wide has a half width of 0.2, which is raised to 0.8 here; larger things keep
    // their own size.
    half = {std::max(half.x, smallHand / 2), std::max(half.y, smallHand / 2)};
    float cut = isGround ? 0.98f : 0.5f;  // what shows beside the corners of a thing belongs to others
    std::vector<Vec2> points;
    // Eight points make a box with cut corners. With halves of 2 and 1 and a cut of 0.5, the first
    // two are (2, 0.5) and (1, 1) from the middle. They are turned into the thing's own space, as
    // the outline moves with it.
    for (Vec2 corner : {Vec2{1, cut}, {cut, 1}, {-cut, 1}, {-1, cut}, {-1, -cut}, {-cut, -1}, {cut, -1}, {1, -cut}})
        points.push_back(thing.world().inverse()(middle + corner * half));
    thing.add<Outline>()->points = points;
}
