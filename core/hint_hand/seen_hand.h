#pragma once
#include "engine/camera.h"
#include "engine/sprite.h"
#include "engine/window.h"

/// For tests: how much of a hint's hand the child sees. 1 is all of it, 0 means that it is hidden, lies behind something or
/// outside of the screen.
inline float seenShare(const Ref<Object>& hint) {
    Ref<Sprite> hand;
    for (auto& sprite : hint->allBelow<Sprite>())
        if (sprite->name() == "Hand") hand = sprite;
    if (!hand) return 0;
    constexpr int height = 270;
    constexpr float fullness = 0.4f;  // of the hand's box
    int width = static_cast<int>(height * screenWidth() / screenHeight);
    auto with = screenshot(width, height);
    hand->setOn(false);
    auto without = screenshot(width, height);
    hand->setOn(true);
    int seen = 0;
    for (size_t i = 0; i < with.pixels().size(); i++) seen += with.pixels()[i] != without.pixels()[i];
    Vec2 size = hand->bounds().size() * (height / mainCamera()->view().size().y);
    return static_cast<float>(seen) / (size.x * size.y * fullness);
}
