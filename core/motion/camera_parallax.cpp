#include "core/motion/camera_parallax.h"

#include <cmath>

#include "engine/sprite.h"

void CameraParallax::started() {
    constexpr float overlap = 0.05f;  // so that no gap is seen
    startX = position().x;
    length = std::round(get<Sprite>()->bounds().size().x) - overlap;  // it was drawn whole units wide
    Ref<Object> besides[]{copy(objectPointer()), copy(objectPointer())};
    for (float side = length; auto& one : besides) {
        one->get<CameraParallax>()->remove();
        one->setParent(this, false);
        one->setIndex(0);  // behind all that stands here
        one->setLocalPosition({side, 0});
        one->setLocalScale(1);
        side = -side;
    }
}

void CameraParallax::frame() {
    float seen = cam->position().x, passed = seen * (1 - parallaxEffect);
    setPosition({startX + seen * parallaxEffect, position().y});
    if (passed > startX + length) startX += length;
    if (passed < startX - length) startX -= length;
}
