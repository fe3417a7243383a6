#pragma once
#include "engine/sprite.h"

/// Wallpaper, floors, lawns, as in `content/pieces/rooms.svg`: a picture again and again over an area of the size `tiles`. It is
/// drawn a little over its edge, and `step` says how far apart the pictures lie; so no gap between them shines through.
class SeamlessArea : public Sprite {
public:
    COMPONENT(SeamlessArea, Sprite, step)
    Vec2 step;
    void draw(Canvas& canvas) const override;
    std::string mistakeInScene() const override;
};
