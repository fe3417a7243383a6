#pragma once
#include "engine/sprite.h"

/// Shows a picture so that its middle lies on the parent, wherever the drawing itself has its foot.
inline void showCentred(const Ref<Sprite>& sprite, const Picture& picture) {
    sprite->picture = picture;
    sprite->object().setLocalPosition(-picture.box().middle());
}

/// The scale at which a picture's longer side is that long.
inline float scaleFor(const Picture& picture, float length) {
    Vec2 size = picture.size();
    return length / std::max({size.x, size.y, 0.01f});
}

/// Shows a picture around a place on the parent, its longer side that long.
inline void showWhole(const Ref<Sprite>& sprite, const Picture& picture, float length, Vec2 middle = {}) {
    float scale = scaleFor(picture, length);
    sprite->picture = picture;
    sprite->object().setLocalScale(scale);
    sprite->object().setLocalPosition(middle - picture.box().middle() * scale);
}

/// Makes a thing, with all that is seen of it, as large as a room allows, and puts the middle of that there.
inline void fitInto(Vec2 room, const Ref<Object>& thing, Vec2 middle) {
    Rect all = boundsOf(*thing);
    if (all == Rect{}) return;
    float size = std::min(room.x / all.size().x, room.y / all.size().y);
    thing->setLocalScale(thing->localScale() * size);
    thing->setPosition(middle + (thing->position() - all.middle()) * size);
}
