#include "games/colouring/glow_colouring/glow_colouring.h"

#include "core/player/constant.h"

namespace glow_colouring {

using Type = PaintSurface::BrushKind;

/// One tool at a time: its mark, and the row that belongs to it.
void GlowPad::take(const Ref<Object>& tick, const Ref<Object>& row) {
    for (auto& one : {magicGlowTick, colourButtonTick, magicColourTick, stickerButtonTick, eraserTick})
        one->setShown(one == tick);
    for (auto& one : {neons, chalks, stickerTab}) one->setShown(one == row);
    isMagicBrush = false;
    tickColour(nullptr, 0);
    allowPainting(row != stickerTab);
    onClicked(row == stickerTab);
}

void GlowPad::tickColour(const std::vector<Ref<Object>>* buttons, int id) {
    for (auto row : {&colourButton, &glowColourButton})
        for (int i = 0; i < static_cast<int>(row->size()); i++) (*row)[i]->children().back()->setShown(row == buttons && i == id);
}

void GlowPad::paintWith(Type brush, const std::vector<Ref<Object>>& buttons, int id) {
    sheet->colouringArea->brushKind = brush;
    Constant::PENCOLOR = buttons.at(id)->get<Sprite>()->colour;
}

// ---- Neon

void GlowPad::selectPen() { selectGlowColour(selectedColourId); }

void GlowPad::selectGlowColour(int id) {
    take(colourButtonTick, neons);
    selectedColourId = id;
    paintWith(Type::GlowDraw, glowColourButton, id);
    tickColour(&glowColourButton, id);
}

void GlowPad::selectMagic() {
    take(magicGlowTick, neons);
    isMagicBrush = true;
    selectGlowColourForMagic(0);
}

void GlowPad::selectGlowColourForMagic(int id) { paintWith(Type::GlowDraw, glowColourButton, id); }

void GlowPad::frame() {
    ColouringPad::frame();
    if (isMagicBrush && isPointerPressed()) selectGlowColourForMagic(randomInt(0, static_cast<int>(colourButton.size()) - 2));
}

// ---- The other tools

void GlowPad::selectChalk() { selectColourForMagic(0); }

void GlowPad::selectColourForMagic(int id) {
    take(magicColourTick, chalks);
    paintWith(Type::colourImage, colourButton, id);
    tickColour(&colourButton, id);
}

void GlowPad::selectEraser() {
    take(eraserTick, neons);
    sheet->colouringArea->brushKind = Type::Eraser;
}

void GlowPad::stickerSelection() { take(stickerButtonTick, stickerTab); }

void SlidesIn::started() {
    Vec2 place = object().localPosition();
    object().setLocalPosition(place + Vec2{0, 6});
    moveLocal(this, place, 1);
}

}  // namespace glow_colouring
