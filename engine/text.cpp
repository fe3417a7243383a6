#include "engine/text.h"

#include "engine/canvas.h"

const TextLayout& Text::layout() const {
    TextStyle style{.font = font ? font : Font("round"), .isBold = isBold, .size = size, .width = width, .fit = fit, .side = side};
    if (!laid.isKnown || laid.text != text || laid.style != style) laid = {text, style, layOut(text, style), true};
    return laid.layout;
}

void Text::draw(Canvas& canvas) const {
    const TextLayout& words = layout();
    for (auto& glyph : words.glyphs) canvas.glyph(glyph.id, glyph.place, words.size, object().world(), colour);
}
