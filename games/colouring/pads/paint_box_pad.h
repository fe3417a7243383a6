#pragma once
#include "core/paint/paint_box.h"
#include "games/colouring/pads/later_tools.h"
#include "games/colouring/pads/pad_controller.h"
#include "games/colouring/pads/page_parts.h"

/// A pad with a paint box.
class PaintBoxPad : public PadController {
public:
    MANAGER(PaintBoxPad, PadController, box, symbols, brushSound, stickerTool, hasBanner, showsBrushes, staysOnPart, laterTools)
    OPERATIONS(PaintBoxPad, stickerSelection)
    Ref<PaintBox> box;
    std::vector<Picture> symbols;  ///< on its colours, if it has any
    AudioClip brushSound;
    Ref<Object> stickerTool;    ///< the mark on the button for the stickers
    bool hasBanner = true;      ///< while a page is open
    bool showsBrushes = false;  ///< as soon as a sheet lies there
    bool staysOnPart = false;   ///< paint does not leave the figure or the land on which a finger has begun
    Ref<LaterTools> laterTools;

    void stickerSelection();
    void setBgImage(const ColouringPage& page) override;
    void goToSubGameMenu() override;
    void galleryBackButton() override;

    void created() override;
    void frame() override;

protected:
    void takeFirstBrush() override;
    void laid(const ColouringPage& page) override;

private:
    void selectItem();
    PageParts parts;
};
