#include "games/colouring/pads/paint_box_pad.h"

#include "core/ads/ad_manager.h"

void PaintBoxPad::created() {
    ColouringPad::created();
    box->symbols = symbols;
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

void PaintBoxPad::openPage(const ColouringPage& page) {
    if (hasBanner) AdManager::instance->showBanner();
    ColouringPad::openPage(page);
}

void PaintBoxPad::goToMenu() {
    ColouringPad::goToMenu();
    if (hasBanner) AdManager::instance->hideBanner();
}

void PaintBoxPad::paintOn() {
    ColouringPad::paintOn();
    stickerTool->hide();
    box->bringBack();
}
