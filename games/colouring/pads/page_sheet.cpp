/*
 * Keeps one sheet on the pad and swaps what lies on it, with paint and stickers stored by page
 * name. turnPage folds the sheet, calls putAway for the old page and lay for the new one, then
 * unfolds it. putAway looks up the entry that lay made, so lay has to come first.
 */
#include "games/colouring/pads/page_sheet.h"

#include "core/scene_components/screen.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/background.h"
#include "engine/camera.h"
#include "engine/picture_store.h"

Vec2 PageSheet::seen() {
    constexpr float tools = 4.1f;
    return {std::min(ColouringPage::size.x, viewWidth() - tools), ColouringPage::size.y};
}

/// Whoever stands at its sides comes and goes with the room there.
void PageSheet::created() {
    onNewShape.listen(this, [this] {
        if (lines->picture) lines->picture = page.outline(seen().x);
    });
}

void PageSheet::lay(const ColouringPage& to) {
    page = to;
    lines->picture = page.outline(seen().x);
    pictures::makeRoom();  // the page before was large, and all those of the menu were in view
    auto& work = works[page.name];
    if (!work.stickers) work.stickers = createObject(page.name, stickerPlace);
    work.stickers->show();
    // get waits here if the packing that putAway began is not done yet.
    if (work.paint.valid())
        canvas->setPixels(Texture::decode(work.paint.get()));
    else
        canvas->resetBoard();
    canvas->hasPainted = false;
    canvas->ignoreFingers();
}

void PageSheet::putAway() {
    auto& work = works.at(page.name);
    if (!keepsPages) {
        work.stickers->destroy();
        works.clear();
        return;
    }
    work.stickers->hide();
    // The copy is taken at once, before lay overwrites the canvas; a page without new paint keeps
    // what was packed earlier.
    if (std::exchange(canvas->hasPainted, false))
        work.paint = inBackground([paint = canvas->seenTexture.copy()] { return paint.png(); });
}

// The page comes by value because the routine runs on when the caller's argument may be gone.
Routine PageSheet::turnPage(ColouringPage to, bool isBack) {
    constexpr float time = 0.25f, folded = 0.02f;
    Vec2 place = position(), spine = place + Vec2{isBack ? seen().x / 2 : -seen().x / 2, 0};
    play(flight);
    move(this, spine, time).ease(Ease::sineIn);
    co_await scaleTo(this, {folded, 1}, time).ease(Ease::sineIn);
    putAway();
    lay(to);
    move(this, place, time).ease(Ease::sineOut);
    co_await scaleTo(this, 1, time).ease(Ease::sineOut);
}

const ColouringPage& PageSheet::beside(const std::vector<ColouringPage>& pages, bool isBack) const {
    // Going back adds count - 1, so the unsigned index does not drop below zero: from 0 of 5, (0 +
    // 4) % 5 = 4. The list must not be empty.
    size_t count = pages.size(), here = std::ranges::find(pages, page.name, &ColouringPage::name) - pages.begin();
    return pages.at((here + (isBack ? count - 1 : 1)) % count);
}
