#pragma once
#include "core/hint_hand/sliding_hand.h"
#include "core/pictures/save_panel.h"
#include "games/colouring/pads/colouring_page.h"
#include "games/colouring/pads/kept_pages.h"
#include "games/colouring/pads/page_paint.h"
#include "games/colouring/pads/page_show.h"
#include "games/colouring/pads/stickers.h"

/// What all colouring pads have in common: a page with the child's paint and stickers on it, which stays as it was left; and
/// pictures of it for the gallery. Each pad brings its own tools.
class PadController : public Manager {
public:
    MANAGER(PadController, Manager, pad, colouringArea, colouringImage, imageSelectMenu, itemButtons, stickerTab, stickers,
            sticker, stickerPlace, dustbin, hintArrow, savePanel, album, flight, show, showButton)
    OPERATIONS(PadController, goToSubGameMenu, resetBoard, cameraClick, showGallery, beginShow, endShow)
    std::string pad;  ///< under which its pages are kept
    Ref<PagePaint> colouringArea;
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
    Ref<PageShow> show;      ///< for pages that have been coloured
    Ref<Object> showButton;  ///< there as soon as a page is worth it

    std::vector<Ref<PageSticker>> stickerHolder;
    int stickerLayer = 10;  ///< the order of the next sticker that is put on top
    bool canShowHint = true;
    bool isShowKnown = false;  ///< the child has found out what becomes of its pages
    Event<bool> onClicked;     ///< whether stickers can be moved
    KeptPages keptPages;

    virtual void setBgImage(const ColouringPage& page);
    /// Another page, with the same brush.
    void turnTo(const ColouringPage& page, bool isBack);
    const std::string& openPage() const { return page.name; }
    /// What lies there now.
    const ColouringPage& sheet() const { return page; }
    /// The paint on it, for a show that begins: a copy that nobody changes any more.
    Texture finishedPaint() const { return finished ? finished : colouringArea->seenTexture.copy(); }
    /// By the gallery, or a picture that is to be kept.
    bool isPageCovered() const { return isCovered; }
    virtual void goToSubGameMenu();
    void selectSticker(int id);
    /// A new sheet. What was on it goes into the gallery.
    void resetBoard();
    void cameraClick();
    void showGallery();
    void beginShow();
    /// The page is not seen, and takes less memory, while a show has one of its own.
    void layAside(bool isAside);
    /// On with painting.
    void endShow();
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
    /// After a show, with what the child had in its hand.
    virtual void goOnPainting() { galleryBackButton(); }
    /// Another page lies there.
    virtual void laid(const ColouringPage&) {}
    /// The page is about to be photographed.
    virtual void settle() {}
    /// Nobody on the page is away from its place.
    virtual bool isStill() const { return true; }
    /// The brush that a page begins with.
    virtual void takeFirstBrush() = 0;
    /// The width of a row of paints, which leaves the corners to a friend and the show's button; 0 where there is enough of it.
    static float roomForPaints();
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
    bool isWorthShowing() const;
    void offerShow();
    /// Returns the paint that it keeps, if anything has changed.
    Texture keepPage(bool withCard);
    Routine takeNewSheet();

    ColouringPage page;
    bool isOpen = false, isChanged = false, isBusy = false, isCovered = false;
    int stillFrames = 0;
    Texture finished;
    Call pendingPaint;
};
