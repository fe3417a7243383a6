#include "games/colouring/pads/coloring_activity_controller_normal.h"

#include "core/ads/ad_manager.h"

void ColoringActivityControllerNormal::created() {
    PadController::created();
    box->symbols = symbols;
    box->colourSound = box->fillSound = brushSound;
    box->onTool.listen(this, &ColoringActivityControllerNormal::SelectItem);
}

void ColoringActivityControllerNormal::SelectItem() {
    allowPainting(true);
    stickertab->hide();
    stickerTool->hide();
    OnClicked(false);
}

void ColoringActivityControllerNormal::takeFirstBrush() {
    box->SelectColorSection(PaintBox::colour);
    if (!showsBrushes) box->DisapearDrawer();
}

void ColoringActivityControllerNormal::StickerSelection() {
    box->putAway();
    stickerTool->show();
    stickertab->show();
    allowPainting(false);
    OnClicked(true);
}

void ColoringActivityControllerNormal::SetBgImage(const ColouringPage& page) {
    if (hasBanner) AdManager::instance->ShowBanner();
    PadController::SetBgImage(page);
}

void ColoringActivityControllerNormal::GotoSubgameMenu() {
    PadController::GotoSubgameMenu();
    if (hasBanner) AdManager::instance->HideBanner();
}

void ColoringActivityControllerNormal::GalleryBackBtn() {
    PadController::GalleryBackBtn();
    stickerTool->hide();
    box->bringBack();
}
