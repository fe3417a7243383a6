#pragma once
#include "engine/sprite.h"

/// Shows a picture so that its middle lies on the parent, wherever the drawing itself has its foot.
inline void showCentred(const Ref<Sprite>& sprite, const Picture& picture) {
    sprite->picture = picture;
    sprite->object().setLocalPosition(-picture.box().middle());
}
