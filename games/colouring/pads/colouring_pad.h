#pragma once
#include "core/hint_hand/sliding_hand.h"
#include "core/pictures/save_panel.h"
#include "games/colouring/pads/page_sheet.h"
#include "games/colouring/pads/stickers.h"

/// What all colouring pads have in common: a page with the child's paint and stickers on it, and pictures of it for the gallery.
/// Each pad brings its own tools.
class ColouringPad : public Manager {
public:
    MANAGER(ColouringPad, Manager, sheet, menu, tools, stickerRow, stickers, sticker, dustbin, paintingHand, savePanel)
    OPERATIONS(ColouringPad, goToMenu, takeNewSheet, takePhoto, showGallery)
    Ref<PageSheet> sheet;
    Ref<Object> menu;
    Ref<Object> tools;
    Ref<Object> stickerRow;         ///< one of them
    std::vector<Picture> stickers;  ///< of which each gets a button there
    Ref<PageSticker> sticker;
    Ref<Object> dustbin;
    Ref<SlidingHand> paintingHand;
    Ref<SavePanel> savePanel;

    int stickerLayer = 10;  ///< the order of the next sticker that is put on top
    bool canShowHint = true;
    Event<bool> letStickersMove;  ///< whether stickers can be moved

    void openPage(const ColouringPage& page);
    /// To another page, or to a new sheet of the same. The brush stays.
    void turnPage(const ColouringPage& to, bool isBack);
    std::vector<Ref<PageSticker>> stickersOnPage() const { return sheet->stickers()->allBelow<PageSticker>(); }
    void goToMenu();
    void selectSticker(int id);
    void takeNewSheet();
    void takePhoto();
    void showGallery();
    /// On with painting, when the panel or the gallery was closed.
    virtual void paintOn() { allowPaintingSoon(); }

    void putOnTop(PageSticker& one);
    void putDown(PageSticker& one);

    void created() override;
    void started() override;
    void frame() override;

protected:
    /// The brush that a page begins with.
    virtual void takeFirstBrush() = 0;
    /// For a picture that comes to lie over the page.
    virtual void putToolsAside();
    void allowPainting(bool isAllowed);
    /// Painting begins again when the finger has surely left the button.
    void allowPaintingSoon();

private:
    Routine turn(ColouringPage to, bool isBack);
    Vec2 freePlace() const;
    void letTopmostSwing();

    bool isOpen = false, isTurning = false, isCovered = false;
    Call pendingPaint;
};
