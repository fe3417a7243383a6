/*
 * Runs a show over the pad from begin to end, with play and leave supplied by each kind of show.
 * begin starts play as a routine; end refuses until the show may stop, then starts finish, which
 * stops play, awaits leave and clears the stage. Being shown is what counts as on, so begin does
 * nothing until finish has hidden the object.
 */
#include "games/colouring/pads/page_show.h"

#include "core/sound_manager/sound_manager.h"
#include "games/colouring/pads/pad_controller.h"
#include "games/colouring/pads/page_menu.h"

void PageShow::begin() {
    if (isOn()) return;
    began = gameSeconds();
    object().show();
    if (music.exists()) SoundManager::instance->playBackgroundMusic(music, true);
    playing = run(play());
}

bool PageShow::end() {
    constexpr float doubleTap = 0.4f;  // its second half lands on the way back
    if (!isOn() || isLeaving || gameSeconds() < began + doubleTap) return false;
    // Set before finish runs, so another tap during leave cannot start it twice.
    isLeaving = true;
    run(finish());
    return true;
}

Routine PageShow::finish() {
    playing.stop();
    co_await leave();
    PadController::instance->layAside(false);
    for (auto thing : stage->children()) thing->destroy();
    if (music.exists()) SoundManager::instance->playBackgroundMusic(SceneManagerColouringPad::instance->bgSound, true);
    isLeaving = false;
    object().hide();
}

Routine PageShow::makePage(Ref<Object> sheet) {
    auto& pad = *PadController::instance;
    sheet->hide();
    page = LivingPage::of(pad.sheet(), pad.finishedPaint(), sheet);
    co_await until([this] { return page->isReady(); });
    for (auto& sticker : copyStickers(sheet)) page->enliven(sticker, sticker->name);
    sheet->show();
    pad.layAside(true);
}

std::vector<Ref<Object>> PageShow::copyStickers(Ref<Object> sheet) const {
    std::vector<Ref<Object>> all;
    for (auto& one : PadController::instance->stickerHolder) {
        auto& picture = one->get<Sprite>()->picture;
        auto sticker = createObject(picture.name(), sheet);
        // The sheet's middle lies at (0, 0.95) on the pad, so a sticker at (1, 1.95) gets (1, 1).
        sticker->setLocalPosition(one->position() - pagePlace);
        sticker->setLocalScale(one->object().localScale());
        createObject("Motif", sticker)->add<Sprite>()->picture = picture;
        all.push_back(sticker);
    }
    return all;
}
