#pragma once
#include "games/colouring/pads/colouring_pad.h"

namespace glow_colouring {

/// Neon pens on night paper. The magic one, with which every visit begins, shines in another colour at every touch.
class GlowPad : public ColouringPad {
public:
    MANAGER(GlowPad, ColouringPad, colourButton, glowColourButton, neons, chalks, magicGlowTick, colourButtonTick,
            magicColourTick, stickerButtonTick, eraserTick)
    OPERATIONS(GlowPad, selectPen, selectGlowColour, selectMagic, selectChalk, selectColourForMagic, selectEraser,
               stickerSelection)
    std::vector<Ref<Object>> colourButton, glowColourButton;  ///< chalks and neon colours; they paint in their own colour
    Ref<Object> neons, chalks;                                ///< the rows that hold them
    Ref<Object> magicGlowTick, colourButtonTick, magicColourTick, stickerButtonTick, eraserTick;  ///< marks on the tools
    bool isMagicBrush = false;
    int selectedColourId = 0;  ///< the neon colour that was chosen last

    void selectPen();
    void selectGlowColour(int id);
    void selectMagic();
    void selectGlowColourForMagic(int id);
    void selectChalk();
    void selectColourForMagic(int id);
    void selectEraser();
    void stickerSelection();
    void galleryBackButton() override { selectPen(); }
    void frame() override;

protected:
    void takeFirstBrush() override { selectMagic(); }

private:
    void take(const Ref<Object>& tick, const Ref<Object>& row);
    void paintWith(PaintSurface::BrushKind brush, const std::vector<Ref<Object>>& buttons, int id);
    void tickColour(const std::vector<Ref<Object>>* buttons, int id);
};

/// Slides in from above when the scene begins.
class SlidesIn : public Component {
public:
    COMPONENT(SlidesIn, Component)
    void started() override;
};

}  // namespace glow_colouring
