/*
 * Keeps a car at the camera's x and lets scenery follow by a share of the way.
 */
#include "core/motion/car_scenery.h"

#include "engine/sprite.h"

void CentredCar::frame() { myCar->setPosition({cam->position().x, myCar->position().y}); }

void CameraParallax::started() {
    startX = position().x;
    length = get<Sprite>()->bounds().size().x;
}

void CameraParallax::frame() {
    float seen = cam->position().x, passed = seen * (1 - parallaxEffect);
    setPosition({startX + seen * parallaxEffect, position().y});
    // With parallaxEffect 0.5, length 20 and startX 0, a camera at 42 has passed 21, so startX
    // becomes 20.
    if (passed > startX + length) startX += length;
    if (passed < startX - length) startX -= length;
}
