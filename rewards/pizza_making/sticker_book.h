#pragma once
#include "core/scene_components/taps.h"
#include "rewards/gifts/gift_list.h"

namespace pizza_making {

/// One sheet, in the order in which its stickers are won.
struct AllStickers {
    std::vector<Picture> stickers;
    RECORD(AllStickers, stickers)
};

/// All stickers, a sheet on each page. The child wins one for every pizza and sticks them on the next box.
class StickerBook : public Component {
public:
    COMPONENT(StickerBook, Component, allStickers, allStickerPanels)
    OPERATIONS(StickerBook, SelectStickerPanel, CloseStickerPanel)
    std::vector<AllStickers> allStickers;
    std::vector<Ref<GiftList>> allStickerPanels;
    int selectedStickerPanelId = 0;
    bool canUseSticker = false;  ///< opened to take one out

    void ReadyStickerPanel();
    void SelectStickerPanel(int id);
    void open(bool toUse);
    void CloseStickerPanel();
    bool isOpen() const { return object().isShown(); }

    /// The sheet of the next sticker to win: any one that has some left; -1 if all are won.
    int CheckAvailableSticker() const;
    /// Belongs to the child from now on.
    Picture win(int sheet);
};

/// Opens the book: in the shop to look at it, beside the box to take a sticker.
class StickerCalanderTap : public SceneTap {
public:
    COMPONENT(StickerCalanderTap, SceneTap, canUseSticker)
    bool canUseSticker = false;

protected:
    void answer() override;
};

class Stickers : public Gift {
public:
    COMPONENT(Stickers, Gift)

protected:
    void chosen() override;
};

}  // namespace pizza_making
