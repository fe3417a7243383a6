#include "games/colouring/glow_colouring/glow_colouring.h"

#include "core/player/constant.h"

namespace glow_colouring {

using Type = PaintSurface::ImageType;

/// One tool at a time: its mark, and the row that belongs to it.
void ColoringActivityController::take(const Ref<Object>& tick, const Ref<Object>& row) {
    for (auto& one : {magicGlowTik, colorButtonTik, magicColorTik, StickerButtonTik, eraserTik}) one->setShown(one == tick);
    for (auto& one : {neons, chalks, stickertab}) one->setShown(one == row);
    isMagicBrush = false;
    tickColour(nullptr, 0);
    allowPainting(row != stickertab);
    OnClicked(row == stickertab);
}

void ColoringActivityController::tickColour(const std::vector<Ref<Object>>* buttons, int id) {
    for (auto row : {&colorBtn, &glowColorBtn})
        for (int i = 0; i < static_cast<int>(row->size()); i++) (*row)[i]->children().back()->setShown(row == buttons && i == id);
}

void ColoringActivityController::paintWith(Type brush, const std::vector<Ref<Object>>& buttons, int id) {
    coloringArea->imageType = brush;
    Constant::PENCOLOR = buttons.at(id)->get<Sprite>()->colour;
}

// ---- Neon

void ColoringActivityController::SelectPen() { SelectGlowColor(selectedColorId); }

void ColoringActivityController::SelectGlowColor(int id) {
    take(colorButtonTik, neons);
    selectedColorId = id;
    paintWith(Type::GlowDraw, glowColorBtn, id);
    tickColour(&glowColorBtn, id);
}

void ColoringActivityController::SelectMagic() {
    take(magicGlowTik, neons);
    isMagicBrush = true;
    SelectGlowColorForMagic(0);
}

void ColoringActivityController::SelectGlowColorForMagic(int id) { paintWith(Type::GlowDraw, glowColorBtn, id); }

void ColoringActivityController::frame() {
    PadController::frame();
    if (isMagicBrush && isPointerPressed()) SelectGlowColorForMagic(randomInt(0, static_cast<int>(colorBtn.size()) - 2));
}

// ---- The other tools

void ColoringActivityController::SelectChalk() { SelectColorForMagic(0); }

void ColoringActivityController::SelectColorForMagic(int id) {
    take(magicColorTik, chalks);
    paintWith(Type::colorImage, colorBtn, id);
    tickColour(&colorBtn, id);
}

void ColoringActivityController::SelectEreser() {
    take(eraserTik, neons);
    coloringArea->imageType = Type::Eraser;
}

void ColoringActivityController::StickerSelection() { take(StickerButtonTik, stickertab); }

void ScrollElement::started() {
    Vec2 place = object().localPosition();
    object().setLocalPosition(place + Vec2{0, 6});
    moveLocal(this, place, 1);
}

}  // namespace glow_colouring
