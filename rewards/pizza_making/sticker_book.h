#pragma once
#include <optional>

#include "core/game_manager/input_lock.h"
#include "core/scene_components/taps.h"
#include "rewards/gifts/gift_list.h"

namespace pizza_making {

/// One sheet, in the order in which its stickers are won.
struct StickerSheet {
    std::vector<Picture> stickers;
    RECORD(StickerSheet, stickers)
};

/// All stickers, a sheet on each page. The child wins one for every pizza and sticks them on the next box.
class StickerBook : public Component {
public:
    COMPONENT(StickerBook, Component, sheets, pages, closeButton)
    OPERATIONS(StickerBook, turnPage, close)
    std::vector<StickerSheet> sheets;
    std::vector<Ref<GiftList>> pages;
    Ref<Object> closeButton;
    int openPage = 0;
    bool canUseSticker = false;  ///< opened to take one out

    void fill();
    void turnPage(int id);
    void open(bool toUse);
    void close();
    bool isOpen() const { return object().isShown(); }
    /// One that the child has won, on the open page; none if the book is only looked at.
    Ref<Object> stickerToTake() const;

    /// The sheet of the next sticker to win: any one that has some left; -1 if all are won.
    int nextSheet() const;
    /// Belongs to the child from now on.
    Picture win(int sheet);

private:
    std::optional<InputLock::Hold> still;  ///< while it is open
};

/// Opens the book: in the shop to look at it, beside the box to take a sticker.
class StickerBookOpener : public SceneTap {
public:
    COMPONENT(StickerBookOpener, SceneTap, canUseSticker)
    bool canUseSticker = false;

protected:
    void answer() override;
};

class BookSticker : public Gift {
public:
    COMPONENT(BookSticker, Gift)

protected:
    void chosen() override;
};

}  // namespace pizza_making
