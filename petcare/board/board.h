#pragma once
#include "core/paint/paint_box.h"
#include "core/pictures/save_panel.h"
#include "engine/interface/tappable.h"

/// A small colouring board that opens over a room of the pets. The child chooses a picture and colours it; if it likes, the
/// picture hangs on the room's wall from then on. Its folder keeps the last five.
class ColouringBoard : public Component {
public:
    COMPONENT(ColouringBoard, Component, glowPictures, paper, brush, card, cards, imagePanel, colourActivityPanel,
              colourAreaGlowImage, sheet, colouringArea, box, savePanel, folder, wallInsidePicture, wallSize, silencesPets)
    OPERATIONS(ColouringBoard, open, leave, finish, showGallery)
    std::vector<Picture> glowPictures;  ///< the lines of all pictures
    Picture paper;                      ///< what they lie on, in place of a white sheet
    PaintSurface::BrushKind brush = PaintSurface::BrushKind::colourImage;
    Ref<Object> card, cards;  ///< one of them to choose, and where they lie
    Ref<Object> imagePanel, colourActivityPanel;
    Ref<Sprite> colourAreaGlowImage, sheet;
    Ref<PaintSurface> colouringArea;
    Ref<PaintBox> box;
    Ref<SavePanel> savePanel;
    std::string folder = "/GalleryNormalImage";
    Ref<Sprite> wallInsidePicture;  ///< shows the last picture that was kept
    Vec2 wallSize{2, 1.125f};
    bool silencesPets = false;  ///< while it is open

    /// Until the child is back in the room.
    static bool isAnyOpen();
    void open();
    void choose(int id);
    void leave();
    /// Asks whether to keep the picture.
    void finish();
    /// Its way back leads to the sheet, also from the choice of pictures.
    void showGallery();
    void started() override;

private:
    bool isOpen = false, hasBrush = false;
    void showSheet();
    void finished();
    void close();
    void setOpen(bool toOpen);
    std::filesystem::path last() const;  ///< of the pictures that were kept; none if there is none
    std::filesystem::path shown;         ///< on the wall
    Picture bareWall;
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
