#pragma once
#include "core/hint_hand/sliding_hand.h"
#include "core/paint/paint_surface.h"
#include "core/pictures/save_panel.h"
#include "games/colouring/pads/colouring_page.h"
#include "games/colouring/pads/kept_pages.h"
#include "games/colouring/pads/stickers.h"

/// What all colouring pads have in common: a page with the child's paint and stickers on it, which stays as it was left; and
/// pictures of it for the gallery. Each pad brings its own tools.
class ColouringPad : public Manager {
public:
    MANAGER(ColouringPad, Manager, pad, colouringArea, colouringImage, imageSelectMenu, itemButtons, stickerTab, stickers,
            sticker, stickerPlace, dustbin, hintArrow, savePanel, album, flight)
    OPERATIONS(ColouringPad, goToSubGameMenu, resetBoard, takePhoto, showGallery)
    std::string pad;  ///< under which its pages are kept
    Ref<PaintSurface> colouringArea;
    Ref<Sprite> colouringImage;  ///< the page's lines, over the paint
    Ref<Object> imageSelectMenu;
    Ref<Object> itemButtons;        ///< all tools
    Ref<Object> stickerTab;         ///< the row of stickers
    std::vector<Picture> stickers;  ///< of which each gets a button there
    Ref<PageSticker> sticker;
    Ref<Object> stickerPlace;  ///< holds those on the page
    Ref<Object> dustbin;
    Ref<SlidingHand> hintArrow;
    Ref<SavePanel> savePanel;
    Ref<Object> album;  ///< the button that opens the gallery
    AudioClip flight;

    std::vector<Ref<PageSticker>> stickerHolder;
    int stickerLayer = 10;  ///< the order of the next sticker that is put on top
    bool canShowHint = true;
    Event<bool> onClicked;  ///< whether stickers can be moved
    KeptPages keptPages;

    virtual void setBgImage(const ColouringPage& page);
    /// Another page, with the same brush.
    void turnTo(const ColouringPage& page, bool isBack);
    const std::string& openPage() const { return page.name; }
    virtual void goToSubGameMenu();
    void selectSticker(int id);
    /// A new sheet. What was on it goes into the gallery.
    void resetBoard();
    void takePhoto();
    void showGallery();
    /// On with painting, when the panel or the gallery was closed.
    virtual void galleryBackButton() { allowPaintingSoon(); }

    void putOnTop(PageSticker& one);
    void putDown(PageSticker& one);
    void throwAway(PageSticker& one);

    void created() override;
    void started() override;
    void frame() override;
    void appPaused(bool isPaused) override;
    void disabled() override;

protected:
    /// The brush that a page begins with.
    virtual void takeFirstBrush() = 0;
    void allowPainting(bool isAllowed);
    /// Painting begins again when the finger has surely left the button.
    void allowPaintingSoon();

private:
    void lay(const ColouringPage& page);
    Routine turnPage(ColouringPage to, bool isBack);
    Vec2 freePlace() const;
    Ref<PageSticker> stick(const Picture& picture, Vec2 place);
    void putToolsAside();
    void clear();
    void keepPage(bool withCard);
    Routine takeNewSheet();

    ColouringPage page;
    bool isOpen = false, isChanged = false, isBusy = false, isCovered = false;
    int stillFrames = 0;
    Call pendingPaint;
};
