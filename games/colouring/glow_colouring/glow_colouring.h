#pragma once
#include <map>
#include <set>

#include "games/colouring/glow_colouring/panes.h"
#include "games/colouring/pads/later_tools.h"
#include "games/colouring/pads/pad_controller.h"

namespace glow_colouring {

/// Neon pens on night paper. The magic one, with which every visit begins, shines in another colour at every touch. The light
/// stays between the lines where a finger has begun, and soon fills all of it. From then on such a pane beats like a wing, or
/// opens like a flower.
class GlowPad : public PadController {
public:
    MANAGER(GlowPad, PadController, colourButton, glowColourButton, neons, chalks, magicGlowTick, colourButtonTick,
            magicColourTick, stickerButtonTick, eraserTick, laterTools, living)
    OPERATIONS(GlowPad, selectPen, selectGlowColour, selectMagic, selectChalk, selectColourForMagic, selectEraser,
               stickerSelection)
    std::vector<Ref<Object>> colourButton, glowColourButton;  ///< chalks and neon colours; they paint in their own colour
    Ref<Object> neons, chalks;                                ///< the rows that hold them
    Ref<Object> magicGlowTick, colourButtonTick, magicColourTick, stickerButtonTick, eraserTick;  ///< marks on the tools
    Ref<LaterTools> laterTools;
    Ref<Object> living;  ///< holds panes that are full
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
    void setBgImage(const ColouringPage& page) override;
    void created() override;
    void frame() override;

protected:
    void laid(const ColouringPage& page) override;
    void takeFirstBrush() override { selectMagic(); }
    void goOnPainting() override { isMagicBrush ? selectMagic() : selectPen(); }

private:
    void take(const Ref<Object>& tick, const Ref<Object>& row);
    void paintWith(PaintSurface::BrushKind brush, const std::vector<Ref<Object>>& buttons, int id);
    void tickColour(const std::vector<Ref<Object>>* buttons, int id);
    void meetFingers();
    void lightUp();
    void endStroke();
    void beat(int pane);
    void putOut(int pane);
    Picture glassOf(int pane, Vec2 hinge) const;
    Colour colourOf(int pane) const;
    Vec2 inPixels(Vec2 place) const;

    Panes panes;
    std::set<int> inWork;                ///< panes that fingers are painting
    std::set<int> justFilled;            ///< those of them that have become full meanwhile
    std::map<int, Ref<Object>> glasses;  ///< that beat
    int moves = 0;
};

/// Slides in from above when the scene begins.
class SlidesIn : public Component {
public:
    COMPONENT(SlidesIn, Component)
    void started() override;
};

}  // namespace glow_colouring
