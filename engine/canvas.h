#pragma once
#include <array>
#include <vector>

#include "engine/gpu.h"
#include "engine/picture.h"

/// What visuals draw on. Places are in the world; what comes later lies in front.
class Canvas {
public:
    /// A picture in the space of an object: `canvas.picture(picture, object().world(), colour)`.
    void picture(const Picture& picture, const Affine& place, const Colour& colour = {});
    /// The part of a picture between two corners, given as shares of its width and height, moved to `box`.
    void part(const Picture& picture, const Rect& shares, const Rect& box, const Affine& place, const Colour& colour);
    /// A piece of a picture with four corners, `spots` being its corners as shares of the picture. Two corners may be one.
    void piece(const Picture& picture, const std::array<Vec2, 4>& corners, const std::array<Vec2, 4>& spots,
               const Colour& colour);
    /// A plain area of four corners, each with its own colour.
    void area(const std::array<Vec2, 4>& corners, const std::array<Colour, 4>& colours);
    void area(const std::array<Vec2, 4>& corners, const Colour& colour) { area(corners, {colour, colour, colour, colour}); }
    /// Something drawn in one colour out of an image that says how much it covers.
    void cover(const gpu::Image& image, const Rect& spots, const Rect& box, const Affine& place, const Colour& colour);

    /// Things that lie over each other fade as if they were one picture: `canvas.asOne(colour.a, [&] { ... })`.
    template <class Draw>
    void asOne(float alpha, Draw&& draw) {
        if (alpha >= 1) return draw();
        openLayer();
        draw();
        closeLayer(alpha);
    }

    /// What is seen, in the world.
    const Rect& view() const { return seen; }
    /// How large a pixel of the screen is in the world.
    float pixel() const { return pixelSize; }
    /// Whether the same frame was begun before, when pictures were missing.
    bool isSecondLook() const { return waits; }

private:
    friend class Painter;
    friend class Mask;
    struct Quad {
        std::array<Vec2, 4> corners, spots;
        std::array<uint32_t, 4> colours;
    };
    bool isSeen(const std::array<Vec2, 4>& corners) const;
    /// Whether the picture can be drawn now. One that lies out of view, but not far, is read ahead. Of a large one, only a
    /// part is needed where its place is known.
    bool isReady(PictureEntry& entry, const std::array<Vec2, 4>& corners, const Affine* place = nullptr);
    void add(const Quad& quad, uint32_t image);
    uint32_t packed(const Colour& colour) const;

    void aimAt(const gpu::Aim& next);
    void openLayer();
    void closeLayer(float alpha);

    /// What is drawn on an image of its own first.
    struct Layer {
        size_t aim, outerAim;
        gpu::Clip outerClip;
        Rect outerTouched;
    };

    gpu::Frame frame;
    size_t aim = 0;
    std::vector<Layer> layers;
    std::vector<gpu::Surface> surfaces, outgrown;  ///< of the layers; the latter are still needed in this frame
    Rect seen;
    bool waits = true;          ///< for pictures that are not there yet; else they are only asked for
    bool onlyAsks = false;      ///< for pictures, wherever they lie, and draws none
    bool isIncomplete = false;  ///< some were left out
    float pixelSize = 0.01f;
    gpu::Clip clip;
    Colour tint;  ///< of the groups around
    bool isOnPage = false;
    uint8_t maskBit = 0;  ///< while the shapes of masks are drawn
    Rect touched;         ///< by all that was drawn on the present layer
};
