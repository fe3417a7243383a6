#pragma once
#include "engine/particles.h"
#include "games/colouring/pads/pad_controller.h"

/// The tools of a pad for colours, glitter and patterns: three rows of paint, of which the child sees one, a wand that takes
/// another paint at every touch, an eraser, and a drawer with brushes that comes out when a tool is taken.
class ColoringActivityControllerNormal : public PadController {
public:
    MANAGER(ColoringActivityControllerNormal, PadController, drower, drawerWay, allColorsSections, colorBtn, gliterBtn,
            patternBtn, sizeBtn, tools, eraserTik, magicTik, allColorSound, colorParticle)
    OPERATIONS(ColoringActivityControllerNormal, SelectColorSection, SelectColor, SelectGliter, SelectPattern, SelectEraser,
               SelectMagic, ChangePaintBrusSize, StickerSelection, PlayColorSoundIndexWise)
    enum Section { colours, glitters, patterns };

    Ref<Object> drower;
    float drawerWay = 1;                                       ///< how far it comes out, to the left
    std::vector<Ref<Object>> allColorsSections;                ///< the rows, by `Section`
    std::vector<Ref<Object>> colorBtn, gliterBtn, patternBtn;  ///< what is painted with is what they show
    std::vector<Ref<Object>> sizeBtn;                          ///< named by the size of their brushes
    std::vector<Ref<Object>> tools;                            ///< marks on the buttons of the three rows and of the stickers
    Ref<Object> eraserTik;
    std::vector<Ref<Object>> magicTik;
    std::vector<AudioClip> allColorSound;  ///< what the colours are called
    Ref<Particles> colorParticle;          ///< flies from the finger, in its colour

    int penId = colours;
    bool isMagic = false;

    void SelectColorSection(int id);
    void SelectColor(int id);
    void SelectGliter(int id);
    void SelectPattern(int id);
    void SelectEraser();
    void SelectMagic();
    void ChangePaintBrusSize(int size);
    void AppearDrower() { slideDrawer(drowerDefaultPos - drawerWay); }
    void DisapearDrawer() { slideDrawer(drowerDefaultPos); }
    void StickerSelection();
    void PlayColorSoundIndexWise(int id);
    void SetBgImage(const ColouringPage& page) override;
    void GotoSubgameMenu() override;
    void GalleryBackBtn() override;

    void created() override;
    void frame() override;

protected:
    void takeFirstBrush() override;

private:
    void SelectItem();
    void take(int section, int id);
    void slideDrawer(float x);
    void sprinkle(Vec2 place);

    float drowerDefaultPos = 0;
    Call particlesEnd;
};
