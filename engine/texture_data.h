#pragma once
// For the engine's own files: how a texture comes to the screen.
#include "engine/gpu.h"
#include "engine/texture.h"

struct Texture::Data {
    int width = 0, height = 0;
    std::vector<Pixel> pixels;
    gpu::Surface surface;  ///< without a framebuffer as long as no camera draws into it
    /// What code painted and the screen has not seen yet, as columns and rows; `left` to `right` is empty when all is sent.
    int left = 0, low = 0, right = 0, high = 0;
    bool isDrawnInto = false;  ///< by a camera, and not read back yet

    /// Sends what was painted; the image is ready then.
    const gpu::Image& image();
    gpu::Surface& target();
    void readBack();
};
