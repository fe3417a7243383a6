/*
 * Logs the texture's pixel count at the start, then the pressed pixel in each frame while the
 * pointer is down on this object.
 */
#include "core/unused/pixel_logger.h"

#include "engine/collider.h"
#include "engine/log.h"
#include "engine/touch.h"

void PixelLogger::started() {
    texture = get<Sprite>()->picture.texture();
    log(std::to_string(texture.pixels().size()));
}

void PixelLogger::frame() {
    auto hit = isPointerPressed() ? collidersAt(pointer().position()) : std::vector<Ref<Collider>>();
    // Only the first collider found counts, and it is matched by name, not by identity.
    if (hit.empty() || hit[0]->name() != name()) return;
    Rect area = hit[0]->bounds();
    Vec2 place = pointer().position() - area.min, start = pointer().screen;
    // World units become pixels by proportion: a quarter of the way across a texture 200 wide
    // gives 50.
    int x = static_cast<int>(place.x * static_cast<float>(texture.width()) / area.size().x);
    int y = static_cast<int>(place.y * static_cast<float>(texture.height()) / area.size().y);
    log(std::to_string(x) + ", " + std::to_string(y));
    log(std::to_string(static_cast<int>(start.x) + texture.width() * static_cast<int>(start.y)));
}
