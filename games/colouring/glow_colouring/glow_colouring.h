#pragma once
#include "games/colouring/pads/pad_controller.h"

namespace glow_colouring {

/// Neon pens on night paper. The magic one, with which every visit begins, shines in another colour at every touch.
class ColoringActivityController : public PadController {
public:
    MANAGER(ColoringActivityController, PadController, colorBtn, glowColorBtn, neons, chalks, magicGlowTik, colorButtonTik,
            magicColorTik, StickerButtonTik, eraserTik)
    OPERATIONS(ColoringActivityController, SelectPen, SelectGlowColor, SelectMagic, SelectChalk, SelectColorForMagic,
               SelectEreser, StickerSelection)
    std::vector<Ref<Object>> colorBtn, glowColorBtn;  ///< chalks and neon colours; they paint in their own colour
    Ref<Object> neons, chalks;                        ///< the rows that hold them
    Ref<Object> magicGlowTik, colorButtonTik, magicColorTik, StickerButtonTik, eraserTik;  ///< marks on the tools
    bool isMagicBrush = false;
    int selectedColorId = 0;  ///< the neon colour that was chosen last

    void SelectPen();
    void SelectGlowColor(int id);
    void SelectMagic();
    void SelectGlowColorForMagic(int id);
    void SelectChalk();
    void SelectColorForMagic(int id);
    void SelectEreser();
    void StickerSelection();
    void GalleryBackBtn() override { SelectPen(); }
    void frame() override;

protected:
    void takeFirstBrush() override { SelectMagic(); }

private:
    void take(const Ref<Object>& tick, const Ref<Object>& row);
    void paintWith(PaintSurface::ImageType brush, const std::vector<Ref<Object>>& buttons, int id);
    void tickColour(const std::vector<Ref<Object>>* buttons, int id);
};

/// Slides in from above when the scene begins.
class ScrollElement : public Component {
public:
    COMPONENT(ScrollElement, Component)
    void started() override;
};

}  // namespace glow_colouring
