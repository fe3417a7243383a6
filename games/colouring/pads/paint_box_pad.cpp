/*
 * Joins the pad to a paint box so that a finger either paints or moves stickers. takeTool, called
 * when the box reports a tool, and openStickers switch the two permissions in opposite directions.
 */
#include "games/colouring/pads/paint_box_pad.h"

void PaintBoxPad::created() {
    ColouringPad::created();
    box->symbols = symbols;
    // An empty list leaves the box with the ones it came with.
    if (!glitters.empty()) box->glitters = glitters;
    if (!patterns.empty()) box->patterns = patterns;
    box->colourSound = box->fillSound = brushSound;
    box->onTool.listen(this, &PaintBoxPad::takeTool);
}

void PaintBoxPad::takeTool() {
    allowPainting(true);
    stickerRow->hide();
    stickerTool->hide();
    letStickersMove(false);
}

void PaintBoxPad::takeFirstBrush() {
    box->selectColourSection(PaintBox::colour);
    if (!showsBrushes) box->disappearDrawer();
}

void PaintBoxPad::putToolsAside() {
    ColouringPad::putToolsAside();
    box->disappearDrawer();
    box->layWandDown();
}

void PaintBoxPad::openStickers() {
    box->putAway();
    stickerTool->show();
    stickerRow->show();
    allowPainting(false);
    letStickersMove(true);
}

void PaintBoxPad::paintOn() {
    ColouringPad::paintOn();
    stickerTool->hide();
    box->bringBack();
}
