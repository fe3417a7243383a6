#pragma once
#include "engine/camera.h"
#include "engine/sprite.h"
#include "engine/window.h"

/// For tests: how much of a picture the child sees. 1 is all of it, 0 means that it is hidden, lies behind something or outside
/// of the screen. `fullness` is the picture's share of its box.
inline float seenShareOf(const Ref<Sprite>& picture, float fullness = 1) {
    constexpr int height = 270;
    int width = static_cast<int>(height * screenWidth() / screenHeight);
    auto with = screenshot(width, height);
    picture->setOn(false);
    auto without = screenshot(width, height);
    picture->setOn(true);
    int seen = 0;
    for (size_t i = 0; i < with.pixels().size(); i++) seen += with.pixels()[i] != without.pixels()[i];
    Vec2 size = picture->bounds().size() * (height / mainCamera()->view().size().y);
    return static_cast<float>(seen) / (size.x * size.y * fullness);
}

/// The same for the hand of a hint.
inline float seenShare(const Ref<Object>& hint) {
    for (auto& sprite : hint->allBelow<Sprite>())
        if (sprite->name() == "Hand") return seenShareOf(sprite, 0.4f);
    return 0;
}
