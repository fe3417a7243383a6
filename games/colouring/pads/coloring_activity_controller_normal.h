#pragma once
#include "core/paint/paint_box.h"
#include "games/colouring/pads/pad_controller.h"

/// A pad with a paint box.
class ColoringActivityControllerNormal : public PadController {
public:
    MANAGER(ColoringActivityControllerNormal, PadController, box, symbols, brushSound, stickerTool, hasBanner, showsBrushes)
    OPERATIONS(ColoringActivityControllerNormal, StickerSelection)
    Ref<PaintBox> box;
    std::vector<Picture> symbols;  ///< on its colours, if it has any
    AudioClip brushSound;
    Ref<Object> stickerTool;    ///< the mark on the button for the stickers
    bool hasBanner = true;      ///< while a page is open
    bool showsBrushes = false;  ///< as soon as a sheet lies there

    void StickerSelection();
    void SetBgImage(const ColouringPage& page) override;
    void GotoSubgameMenu() override;
    void GalleryBackBtn() override;

    void created() override;

protected:
    void takeFirstBrush() override;

private:
    void SelectItem();
};
