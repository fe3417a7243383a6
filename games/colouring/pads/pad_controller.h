#pragma once
#include "core/hint_hand/hand_drag.h"
#include "core/paint/paint_surface.h"
#include "engine/camera.h"
#include "games/colouring/pads/colouring_page.h"
#include "games/colouring/pads/kept_pages.h"
#include "games/colouring/pads/stickers.h"

/// What all colouring pads have in common: a page with the child's paint and stickers on it, which stays as it was left; and
/// pictures of it for the gallery. Each pad brings its own tools.
class PadController : public Manager {
public:
    MANAGER(PadController, Manager, pad, coloringArea, coloringImage, imageSelectMenu, itemBtns, stickertab, stickerBtn, sticker,
            stickerPlace, dustbin, hintArrow, savePanel, saveImage, screensortcam, album, guest, shutter, flight, complete,
            praise, confetti)
    OPERATIONS(PadController, GotoSubgameMenu, SelectSticker, ResetBoard, CameraClick, SaveImageYes, DonotSaveImage, ShowGallery)
    std::string pad;  ///< under which its pages are kept
    Ref<PaintSurface> coloringArea;
    Ref<Sprite> coloringImage;  ///< the page's lines, over the paint
    Ref<Object> imageSelectMenu;
    Ref<Object> itemBtns;  ///< all tools
    Ref<Object> stickertab;
    std::vector<Ref<Sprite>> stickerBtn;
    Ref<MoveStickerNormal> sticker;
    Ref<Object> stickerPlace;  ///< holds those on the page
    Ref<Object> dustbin;
    Ref<HandDrag> hintArrow;
    Ref<Object> savePanel;
    Ref<Sprite> saveImage;
    Ref<Camera> screensortcam;  ///< sees nothing but the page
    Ref<Object> album;          ///< the button that opens the gallery
    Ref<Object> guest;          ///< a friend who comes to admire what was saved
    AudioClip shutter, flight, complete, praise;
    Ref<Object> confetti;

    std::vector<Ref<MoveStickerNormal>> stickerHolder;
    int stickerLayer = 10;  ///< the order of the next sticker that is put on top
    bool canShowHint = true;
    Event<bool> OnClicked;  ///< whether stickers can be moved
    KeptPages keptPages;

    virtual void SetBgImage(const ColouringPage& page);
    virtual void GotoSubgameMenu();
    void SelectSticker(int id);
    /// A new sheet. What was on it goes into the gallery.
    void ResetBoard();
    void CameraClick();
    void SaveImageYes();
    void DonotSaveImage() { savePanel->hide(); }
    void ShowGallery();
    /// On with painting, when the panel or the gallery was closed.
    virtual void GalleryBackBtn() { allowPaintingSoon(); }

    void putOnTop(MoveStickerNormal& one);
    void putDown(MoveStickerNormal& one);
    void throwAway(MoveStickerNormal& one);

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
    Ref<MoveStickerNormal> stick(const Picture& picture, Vec2 place);
    void putToolsAside();
    void clear();
    void keepPage(bool withCard);
    Texture photographPage() const;
    Routine takeNewSheet();
    Routine SaveImage();
    Routine admire();

    struct Storing {
        Texture picture;
        std::future<std::filesystem::path> file;
    };
    static Storing storeSoon(const Texture& picture);
    static bool hangUp(Storing& storing);

    ColouringPage page;
    bool isOpen = false, isChanged = false, isBusy = false, isCovered = false;
    int stillFrames = 0;
    Texture snapshot;
    Call pendingPaint;
};
