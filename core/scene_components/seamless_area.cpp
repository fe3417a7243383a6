#include "core/scene_components/seamless_area.h"

#include "engine/canvas.h"

void SeamlessArea::draw(Canvas& canvas) const {
    if (!picture) return;
    Vec2 size = picture.size(), rim = (size - step) / 2;
    Affine place = object().world();
    auto share = [&](Vec2 at) { return Vec2{(rim.x + at.x) / size.x, (rim.y + at.y) / size.y}; };
    for (float y = 0; y < tiles.y; y += step.y)
        for (float x = 0; x < tiles.x; x += step.x) {
            Vec2 piece{std::min(step.x, tiles.x - x), std::min(step.y, tiles.y - y)}, low = Vec2{x, y} - tiles / 2;
            canvas.part(picture, {share({}), share(piece)}, {low, low + piece}, place, colour);
        }
}

std::string SeamlessArea::mistakeInScene() const {
    if (step.x <= 0 || step.y <= 0) return "an area needs a step";
    return picture.size().x < step.x || picture.size().y < step.y ? "its picture is smaller than a step" : "";
}
