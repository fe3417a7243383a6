#pragma once
#include "engine/sprite.h"

/// Shows a picture so that its middle lies on the parent, wherever the drawing itself has its foot.
inline void showCentred(const Ref<Sprite>& sprite, const Picture& picture) {
    sprite->picture = picture;
    sprite->object().setLocalPosition(-picture.box().middle());
}

/// Makes a thing, with all that is seen of it, as large as a room allows, and puts the middle of that there.
inline void fitInto(Vec2 room, const Ref<Object>& thing, Vec2 middle) {
    Rect all = boundsOf(*thing);
    if (all == Rect{}) return;
    float size = std::min(room.x / all.size().x, room.y / all.size().y);
    thing->setLocalScale(thing->localScale() * size);
    thing->setPosition(middle + (thing->position() - all.middle()) * size);
}
