#pragma once
// For the engine's own files: how a texture comes to the screen.
#include "engine/gpu.h"
#include "engine/texture.h"

struct Texture::Data {
    int width = 0, height = 0;
    std::vector<Pixel> pixels;
    gpu::Surface surface;  ///< without a framebuffer as long as no camera draws into it
    /// Columns and rows, the last ones left out.
    struct Area {
        int left, low, right, high;
        int size() const { return (right - left) * (high - low); }
        Area with(const Area& other) const;
    };
    std::vector<Area> unsent;  ///< what code painted and the screen has not seen yet
    bool isDrawnInto = false;  ///< by a camera, and not read back yet

    void add(Area area);
    /// Sends what was painted; the image is ready then.
    const gpu::Image& image();
    gpu::Surface& target();
    /// Takes its pixels from the graphics processor, which gets them again when they are seen.
    void leaveScreen();
    void readBack();

private:
    void send(const Area& area);
};
