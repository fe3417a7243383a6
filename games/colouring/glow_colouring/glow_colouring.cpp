/*
 * Switches the tools of the glowing pad. Every tool goes through take, which shows one mark and
 * one row and clears the magic and the colour ticks, so what belongs to the new tool has to be set
 * after that call. Brush and colour then go to the canvas and to the colour shared by all paint
 * surfaces.
 */
#include "games/colouring/glow_colouring/glow_colouring.h"

#include "core/paint/paint_box.h"

namespace glow_colouring {

using Brush = PaintSurface::BrushKind;

/// One tool at a time: its mark, and the row that belongs to it.
void GlowPad::take(const Ref<Object>& mark, const Ref<Object>& row) {
    for (auto& one : {magicMark, neonMark, chalkMark, stickerMark, eraserMark}) one->setShown(one == mark);
    for (auto& one : {neons, chalks, stickerRow}) one->setShown(one == row);
    isMagic = false;
    // No row equals null, so this takes the tick off every pan.
    tickColour(nullptr, 0);
    // Painting and moving stickers exclude each other, so a finger never does both.
    allowPainting(row != stickerRow);
    letStickersMove(row == stickerRow);
}

void GlowPad::tickColour(const std::vector<Ref<Object>>* buttons, int id) {
    // The tick is the last child of each pan, so nothing may be added behind it.
    for (auto row : {&chalkPans, &neonPans})
        for (int i = 0; i < static_cast<int>(row->size()); i++) (*row)[i]->children().back()->setShown(row == buttons && i == id);
}

void GlowPad::paintWith(Brush brush, const std::vector<Ref<Object>>& buttons, int id) {
    sheet->canvas->brushKind = brush;
    PaintSurface::takenColour = buttons.at(id)->get<Sprite>()->colour;
}

// ---- Neon

void GlowPad::takeNeon() { takeNeonColour(neonColour); }

void GlowPad::takeNeonColour(int id) {
    take(neonMark, neons);
    // Kept, so that coming back to the neon tool brings the last colour again.
    neonColour = id;
    paintWith(Brush::glowDraw, neonPans, id);
    tickColour(&neonPans, id);
}

void GlowPad::takeMagic() {
    take(magicMark, neons);
    // Set after take, which has just switched it off. The first pan is only a start until frame
    // picks another at random, and none is ticked.
    isMagic = true;
    paintWith(Brush::glowDraw, neonPans, 0);
}

void GlowPad::frame() {
    constexpr int palest = 2;  // they stand last
    ColouringPad::frame();
    if (stickerRow->isShown()) hopForPainter(neonMark->parent());
    if (isMagic && isPointerPressed())
        paintWith(Brush::glowDraw, neonPans, randomInt(0, static_cast<int>(neonPans.size()) - palest));
}

// ---- The other tools

void GlowPad::takeChalk() { takeChalkColour(0); }

void GlowPad::takeChalkColour(int id) {
    take(chalkMark, chalks);
    paintWith(Brush::colourImage, chalkPans, id);
    tickColour(&chalkPans, id);
}

void GlowPad::takeEraser() {
    take(eraserMark, neons);
    sheet->canvas->brushKind = Brush::eraser;
}

void GlowPad::openStickers() { take(stickerMark, stickerRow); }

void SlidesIn::started() {
    // The place set in the scene is the goal: it is remembered, the object is put 6 higher, and it
    // comes down within a second.
    Vec2 place = object().localPosition();
    object().setLocalPosition(place + Vec2{0, 6});
    moveLocal(this, place, 1);
}

}  // namespace glow_colouring
