#pragma once
#include "core/paint/paint_box.h"
#include "core/pictures/save_panel.h"
#include "engine/interface/tappable.h"

/// A small colouring board that opens over a room of the pets. The child chooses a picture and colours it; if it likes, the
/// picture hangs on the room's wall from then on. Its folder keeps the last five.
class ColorActivityController : public Component {
public:
    COMPONENT(ColorActivityController, Component, glowImgList, paper, brush, card, cards, imagepanel, ColorActivitypanel,
              colorAreaGlowimg, sheet, coloringArea, box, savePanel, folder, wallInsidePicture, wallSize)
    OPERATIONS(ColorActivityController, Open, ImagpanelBackBtnClick, ColorActivityBackBtnClick)
    std::vector<Picture> glowImgList;  ///< the lines of all pictures
    Picture paper;                     ///< what they lie on, in place of a white sheet
    PaintSurface::ImageType brush = PaintSurface::ImageType::colorImage;
    Ref<Object> card, cards;  ///< one of them to choose, and where they lie
    Ref<Object> imagepanel, ColorActivitypanel;
    Ref<Sprite> colorAreaGlowimg, sheet;
    Ref<PaintSurface> coloringArea;
    Ref<PaintBox> box;
    Ref<SavePanel> savePanel;
    std::string folder = "/GalleryNormalImage";
    Ref<Sprite> wallInsidePicture;  ///< shows the last picture that was kept
    Vec2 wallSize{2, 1.125f};

    /// Until the child is back in the room.
    static bool isAnyOpen();
    void Open();
    void ImgOnClick(int id);
    void ImagpanelBackBtnClick();
    /// Asks whether to keep the picture.
    void ColorActivityBackBtnClick();
    void started() override;

private:
    bool isOpen = false;
    void finished();
    void close();
    void silencePets(bool isSilent);
    std::filesystem::path newest;  ///< of the pictures that were kept
    Routine showLast();
    Routine admire();
};

/// A picture to choose.
class BoardCard : public Tappable {
public:
    COMPONENT(BoardCard, Tappable, look, paper)
    Ref<Sprite> look, paper;
    int index = 0;

protected:
    void tapped() override;
};
