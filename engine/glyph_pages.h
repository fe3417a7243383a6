#pragma once
// For the engine's own files: where drawn letters are on the graphics processor.
#include "engine/gpu.h"
#include "engine/text_layout.h"

struct GlyphSpot {
    const gpu::Image* image = nullptr;  ///< none for a blank
    Rect spots;                         ///< in the image, the upper row last
    Rect box;                           ///< around the pen, as shares of the text's size
};

/// A glyph for a text whose size is about so many pixels on the screen.
const GlyphSpot& glyphSpot(GlyphId glyph, float pixels);
