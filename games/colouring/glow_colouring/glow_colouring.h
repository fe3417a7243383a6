#pragma once
#include "games/colouring/pads/colouring_pad.h"

namespace glow_colouring {

/// Neon pens on night paper. The magic one, with which every visit begins, shines in another colour at every touch.
class GlowPad : public ColouringPad {
public:
    MANAGER(GlowPad, ColouringPad, chalkPans, neonPans, neons, chalks, magicMark, neonMark, chalkMark, stickerMark, eraserMark)
    OPERATIONS(GlowPad, takeNeon, takeNeonColour, takeMagic, takeChalk, takeChalkColour, takeEraser, openStickers)
    std::vector<Ref<Object>> chalkPans, neonPans;  ///< chalks and neon colours; they paint in their own colour
    Ref<Object> neons, chalks;                     ///< the rows that hold them
    Ref<Object> magicMark, neonMark, chalkMark, stickerMark, eraserMark;  ///< marks on the tools
    bool isMagic = false;
    int neonColour = 0;  ///< that was chosen last

    void takeNeon();
    void takeNeonColour(int id);
    void takeMagic();
    void takeChalk();
    void takeChalkColour(int id);
    void takeEraser();
    void openStickers();
    void paintOn() override { takeNeon(); }
    void frame() override;

protected:
    void takeFirstBrush() override { takeMagic(); }

private:
    void take(const Ref<Object>& mark, const Ref<Object>& row);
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
