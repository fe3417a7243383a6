#include "rewards/pizza_making/sticker_book.h"

#include "core/game_manager/game_manager.h"
#include "rewards/pizza_making/pizza_making.h"

namespace pizza_making {

static int& wonOf(int sheet) { return GameManager::instance->gameData.numberOfStickerToShow.at(sheet); }

void StickerBook::readyStickerPanel() {
    for (int sheet = 0; sheet < static_cast<int>(allStickers.size()); sheet++)
        stickerPanels.at(sheet)->fill(allStickers[sheet].stickers, wonOf(sheet));
}

void StickerBook::selectStickerPanel(int id) {
    SoundManager::instance->playButtonSound();
    stickerPanels.at(selectedStickerPanelId)->hide();
    selectedStickerPanelId = id;
    stickerPanels.at(id)->show();
}

void StickerBook::open(bool toUse) {
    auto& app = *GameManager::instance;
    app.worldLock = app.buttonLock = true;
    canUseSticker = canUseSticker || toUse;
    show();
    for (int sheet = 0; canUseSticker && !stickerToTake() && sheet < static_cast<int>(stickerPanels.size()); sheet++)
        if (stickerPanels[sheet]->wonCount() > 0) selectStickerPanel(sheet);
}

Ref<Object> StickerBook::stickerToTake() const {
    auto& page = stickerPanels.at(selectedStickerPanelId);
    return canUseSticker && page->wonCount() > 0 ? Ref<Object>(page->gifts.at(0)) : nullptr;
}

void StickerBook::closeStickerPanel() {
    auto& app = *GameManager::instance;
    hide();
    app.worldLock = app.buttonLock = false;
    if (game().canSelectSticker) game().nextButtonPhase6->show();
}

int StickerBook::checkAvailableSticker() const {
    int count = static_cast<int>(allStickers.size());
    auto isLeft = [&](int sheet) { return wonOf(sheet) < static_cast<int>(allStickers[sheet].stickers.size()); };
    if (int any = randomInt(0, count); isLeft(any)) return any;
    for (int sheet = 0; sheet < count; sheet++)
        if (isLeft(sheet)) return sheet;
    return -1;
}

Picture StickerBook::win(int sheet) {
    int index = wonOf(sheet)++;
    GameManager::instance->saveGameData();
    stickerPanels.at(sheet)->gifts.at(index)->setWon(true);
    return allStickers.at(sheet).stickers.at(index);
}

void StickerBookOpener::answer() {
    SoundManager::instance->playButtonSound();
    get<Animator>()->play("calender");
    game().book->open(canUseSticker);
}

void Stickers::chosen() {
    auto& book = *game().book;
    if (!book.canUseSticker) return;
    book.closeStickerPanel();
    game().onStickerButtonTap(image->get<Sprite>()->picture);
}

}  // namespace pizza_making
