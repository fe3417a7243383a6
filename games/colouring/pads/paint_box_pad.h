#pragma once
#include "core/paint/paint_box.h"
#include "games/colouring/pads/colouring_pad.h"

/// A pad with a paint box.
class PaintBoxPad : public ColouringPad {
public:
    MANAGER(PaintBoxPad, ColouringPad, box, symbols, glitters, patterns, brushSound, stickerTool, showsBrushes)
    OPERATIONS(PaintBoxPad, openStickers)
    Ref<PaintBox> box;
    std::vector<Picture> symbols;             ///< on its colours, if it has any
    std::vector<Picture> glitters, patterns;  ///< where it has others than most boxes
    AudioClip brushSound;
    Ref<Object> stickerTool;    ///< the mark on the button for the stickers
    bool showsBrushes = false;  ///< as soon as a sheet lies there

    void openStickers();
    void paintOn() override;

    void created() override;

protected:
    void takeFirstBrush() override;
    void putToolsAside() override;

private:
    void takeTool();
};
