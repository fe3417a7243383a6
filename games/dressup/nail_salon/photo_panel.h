#pragma once
#include "engine/audio.h"
#include "engine/camera.h"
#include "engine/collider.h"
#include "engine/event.h"
#include "engine/sprite.h"
#include "games/dressup/nail_salon/choices.h"

namespace nail_salon {

/// Something that the finger moves about on a photograph; beside it, it is gone.
class Sticker : public Component {
public:
    COMPONENT(Sticker, Component, room)
    Vec2 room{3.2f, 3.7f};  ///< from the middle of the page
    void pressed() override;
    void dragged() override;

private:
    Vec2 offset;
};

/// The photographs of a hand, one a page. Each gets a background, a frame and stickers, and can be kept.
class PhotoPanel : public Component {
public:
    COMPONENT(PhotoPanel, Component, handCamera, pageCamera, pages, frames, stickers, stickerTemplate, groundChoices,
              frameChoices, stickerChoices, palettes, tabs, forward, backward, keeping, savedSign, sticking, kept)
    OPERATIONS(PhotoPanel, openPalette, nextPage, previousPage, keep, share)
    Ref<Camera> handCamera, pageCamera;  ///< see nothing but the hand, and a page
    std::vector<Ref<Object>> pages;      ///< with `Ground`, `Photo`, `Stickers` and `Frame` in each
    std::vector<Picture> frames, stickers;
    Ref<Object> stickerTemplate;
    Ref<Choices> groundChoices, frameChoices, stickerChoices;
    std::vector<Ref<Object>> palettes, tabs;  ///< what can be chosen, and marks on the buttons that open it
    Ref<Object> forward, backward;
    std::vector<Ref<Collider>> keeping;  ///< buttons that keep or share a page
    Ref<Object> savedSign;               ///< says that it is kept
    AudioClip sticking, kept;
    bool isSharing = false;  ///< for a moment it stays open

    /// What lies behind the hand, beside frames and stickers.
    void offer(const std::vector<Picture>& grounds);
    Texture photographHand() const { return photograph(*handCamera, 540, 630); }
    /// The first page gets the ground that the hand had, each other one the next, unless the child has chosen one for it before.
    void open(const std::vector<Texture>& photos, const Picture& ground);
    /// Its pictures take no memory any more.
    void close();
    void openPalette(int index);
    void chooseGround(int index);
    void chooseFrame(int index);
    void addSticker(int index);
    void nextPage() { turnTo(shownPage + 1); }
    void previousPage() { turnTo(shownPage - 1); }
    void keep();
    void share();

private:
    using Component::turnTo;
    void turnTo(int page);
    /// Marks what the page shows.
    void tick();
    Ref<Sprite> part(const char* name) const { return pages.at(shownPage)->child(name)->get<Sprite>(); }
    int shownPage = 0;
    Texture keptPicture;  ///< the last one
    Call signGoes;
    std::vector<Picture> grounds;
    std::vector<std::optional<int>> chosenGrounds;  ///< by page
};

/// A hand turns the page by pulling at it.
class PageTurn : public Component {
public:
    COMPONENT(PageTurn, Component)
    void released() override;
};

}  // namespace nail_salon
