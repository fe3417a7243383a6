#include "games/colouring/pads/page_show.h"

#include "core/hint_hand/standstill.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/camera.h"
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

void PageShow::changePlaces() const {
    constexpr float leaping = 0.9f, low = 0.7f, perStep = 0.22f, deep = 1.2f;
    if (isFingerAtWork()) return;
    std::vector<Ref<Object>> row;
    for (auto& one : page->things())
        if (one->get<Animator>()->state() == "dance" && mainCamera()->view().holds(one->position())) row.push_back(one);
    if (row.size() < 2) return;
    auto foot = [](auto& one) { return boundsOf(*one).min.y; };
    float lowest = foot(*std::ranges::min_element(row, {}, foot));
    std::erase_if(row, [&](auto& one) { return foot(one) > lowest + deep; });  // who floats has a place of its own
    std::ranges::sort(row, {}, [](auto& one) { return one->position().x; });
    std::vector<Vec2> feet;
    for (auto& one : row) feet.push_back({one->position().x, foot(one)});
    for (size_t i = 0; i < row.size(); i++) {
        Vec2 way = feet[(i + 1) % row.size()] - feet[i];
        motion::jump(row[i], row[i]->position() + way, low + perStep * way.length(), 1, leaping);
    }
    ::play(AudioClip("whoosh"));
}

std::vector<Ref<Object>> PageShow::copyStickers(Ref<Object> sheet) const {
    std::vector<Ref<Object>> all;
    for (auto& one : PadController::instance->stickerHolder) {
        auto& picture = one->get<Sprite>()->picture;
        auto sticker = createObject(picture.name(), sheet);
        sticker->setLocalPosition(one->position() - pagePlace);
        sticker->setLocalScale(one->object().localScale());
        createObject("Motif", sticker)->add<Sprite>()->picture = picture;
        all.push_back(sticker);
    }
    return all;
}
