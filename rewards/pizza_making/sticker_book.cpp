/*
 * Keeps the album: how many stickers of each sheet are won lives in the saved game, where win
 * raises it, and the pages show it. Opened in the shop, the book is for looking; once it was
 * opened to use, a tap on a won sticker hands its picture to the game.
 */
#include "rewards/pizza_making/sticker_book.h"

#include "core/game_manager/game_manager.h"
#include "rewards/pizza_making/pizza_making.h"

namespace pizza_making {

static int& wonOf(int sheet) { return GameManager::instance->gameData.numberOfStickerToShow.at(sheet); }

void StickerBook::fill() {
    for (int sheet = 0; sheet < static_cast<int>(sheets.size()); sheet++)
        pages.at(sheet)->fill(sheets[sheet].stickers, wonOf(sheet));
}

void StickerBook::turnPage(int id) {
    playClick();
    pages.at(openPage)->hide();
    openPage = id;
    pages.at(id)->show();
}

void StickerBook::open(bool toUse) {
    still.emplace(GameManager::instance->worldLock);
    canUseSticker = canUseSticker || toUse;
    show();
    // Turns to the first page with a won sticker, but only if the open page has none;
    // stickerToTake ends the search once it finds one.
    for (int sheet = 0; canUseSticker && !stickerToTake() && sheet < static_cast<int>(pages.size()); sheet++)
        if (pages[sheet]->wonCount() > 0) turnPage(sheet);
}

Ref<Object> StickerBook::stickerToTake() const {
    auto& page = pages.at(openPage);
    return canUseSticker && page->wonCount() > 0 ? Ref<Object>(page->gifts.at(0)) : nullptr;
}

void StickerBook::close() {
    hide();
    still.reset();
    if (game().canChooseSticker) game().boxDone->show();
}

int StickerBook::nextSheet() const {
    int count = static_cast<int>(sheets.size());
    auto isLeft = [&](int sheet) { return wonOf(sheet) < static_cast<int>(sheets[sheet].stickers.size()); };
    // Tries a random sheet first and, if that is full, takes the first with some left; -1 means
    // all are full.
    if (int any = randomInt(0, count); isLeft(any)) return any;
    for (int sheet = 0; sheet < count; sheet++)
        if (isLeft(sheet)) return sheet;
    return -1;
}

Picture StickerBook::win(int sheet) {
    // The old count is the index: with 4 won, sticker 4 is next and the count becomes 5. A full
    // sheet must not come here.
    int index = wonOf(sheet)++;
    GameManager::instance->saveGameData();
    pages.at(sheet)->gifts.at(index)->setWon(true);
    return sheets.at(sheet).stickers.at(index);
}

void StickerBookOpener::answer() {
    playClick();
    get<Animator>()->play("calender");
    game().book->open(canUseSticker);
}

void BookSticker::chosen() {
    auto& book = *game().book;
    playClick();
    if (!book.canUseSticker || !game().canChooseSticker) return void(punchScale(image, image->localScale() * 0.2f, 0.4f));
    book.close();
    game().takeSticker(image->get<Sprite>()->picture);
}

}  // namespace pizza_making
