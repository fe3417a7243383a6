#include "games/colouring/pads/paint_box_pad.h"

#include "core/ads/ad_manager.h"

void PaintBoxPad::created() {
    ColouringPad::created();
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

void PaintBoxPad::putToolsAside() {
    ColouringPad::putToolsAside();
    box->disappearDrawer();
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
    ColouringPad::setBgImage(page);
}

void PaintBoxPad::goToSubGameMenu() {
    ColouringPad::goToSubGameMenu();
    if (hasBanner) AdManager::instance->hideBanner();
}

void PaintBoxPad::galleryBackButton() {
    ColouringPad::galleryBackButton();
    stickerTool->hide();
    box->bringBack();
}
