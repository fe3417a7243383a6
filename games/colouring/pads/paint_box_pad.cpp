#include "games/colouring/pads/paint_box_pad.h"

#include "core/ads/ad_manager.h"

void PaintBoxPad::created() {
    PadController::created();
    waking->seen = savePanel->seen.x;
    box->room.x = roomForPaints();
    box->symbols = symbols;
    box->colourSound = box->fillSound = brushSound;
    box->onTool.listen(this, &PaintBoxPad::selectItem);
}

void PaintBoxPad::selectItem() {
    allowPainting(true);
    stickerTab->hide();
    stickerTool->hide();
    onClicked(false);
}

void PaintBoxPad::takeFirstBrush() {
    box->selectColourSection(PaintBox::colour);
    if (!showsBrushes) box->disappearDrawer();
}

void PaintBoxPad::stickerSelection() {
    box->putAway();
    stickerTool->show();
    stickerTab->show();
    allowPainting(false);
    onClicked(true);
}

void PaintBoxPad::setBgImage(const ColouringPage& page) {
    if (hasBanner) AdManager::instance->showBanner();
    laterTools->putAway();
    PadController::setBgImage(page);
}

void PaintBoxPad::laid(const ColouringPage& page) { waking->lay(page); }

void PaintBoxPad::goToSubGameMenu() {
    PadController::goToSubGameMenu();
    if (hasBanner) AdManager::instance->hideBanner();
}

void PaintBoxPad::galleryBackButton() {
    PadController::galleryBackButton();
    stickerTool->hide();
    box->bringBack();
}

/// Nothing lies over the page that has just been played with.
void PaintBoxPad::goOnPainting() {
    box->disappearDrawer();
    if (colouringArea->brushKind == PaintSurface::BrushKind::colourImage && box->openRow == PaintBox::colour)
        laterTools->putAway();
    PadController::goOnPainting();
}
