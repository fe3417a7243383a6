#include "games/colouring/pads/colouring_pad.h"

#include "core/button/pull_out.h"
#include "core/drag/beside_buttons.h"
#include "core/pictures/gallery.h"
#include "core/scene_components/screen.h"
#include "core/sound_manager/sound_manager.h"
#include "core/toppings/pile.h"
#include "engine/animator.h"
#include "engine/interface/button.h"
#include "engine/while.h"

void ColouringPad::created() {
    if (instance.get() != this) return remove();
    savePanel->seen = PageSheet::seen();
    onNewShape.listen(this, [this] { savePanel->seen = PageSheet::seen(); });
    for (int i = 0; i < static_cast<int>(stickers.size()); i++) {
        auto button = copy(objectTemplate("games/colouring/pads/sticker_button"), stickerRow->child("Row"));
        button->name = "Sticker" + std::to_string(i);
        createObject("Motif", button)->add<Sprite>()->picture = stickers[i];
        button->get<Button>()->onTap.add(this, [this, i] { selectSticker(i); });
    }
    sheet->canvas->onPress.listen(this, [this] { paintingHand->hide(); });
}

void ColouringPad::started() { allowPainting(false); }

// ---- A page

void ColouringPad::openPage(const ColouringPage& to) {
    sheet->lay(to);
    isOpen = true;
    menu->hide();
    tools->show();
    takeFirstBrush();
    if (std::exchange(canShowHint, false)) paintingHand->show();
}

void ColouringPad::goToMenu() {
    if (isTurning) return;
    playClick();
    sheet->putAway();
    isOpen = false;
    allowPainting(false);
    menu->show();
}

void ColouringPad::turnPage(const ColouringPage& to, bool isBack) {
    if (!isTurning) run(turn(to, isBack));
}

Routine ColouringPad::turn(ColouringPage to, bool isBack) {
    While turning(isTurning);
    allowPainting(false);
    co_await sheet->turnPage(to, isBack);
    turning.end();
    allowPainting(!stickerRow->isShown());
    letStickersMove(stickerRow->isShown());
}

void ColouringPad::takeNewSheet() {
    if (isTurning) return;
    takeFirstBrush();
    turnPage(sheet->page, false);
}

void ColouringPad::frame() {
    bool wasCovered = std::exchange(isCovered, savePanel->isOpen() || PictureGallery::instance->wall->isShown());
    if (wasCovered && !isCovered && isOpen) paintOn();
}

// ---- Painting

void ColouringPad::allowPainting(bool isAllowed) {
    pendingPaint.stop();
    paintingHand->hide();
    sheet->canvas->get<Collider>()->setOn(isAllowed && !isTurning);
}

void ColouringPad::allowPaintingSoon() {
    allowPainting(false);
    pendingPaint = after(1, [this] { allowPainting(true); });
}

// ---- Stickers

void ColouringPad::selectSticker(int id) {
    if (isTurning) return;
    auto one = copyAt(sticker, PullOut::place.value_or(freePlace()), sheet->stickers())->get<PageSticker>();
    one->show(stickers.at(id));
    putOnTop(*one);
    motion::punchScale(one, {0.3f, 0.3f}, 0.3f);
    putDown(*one);
    for (auto& hidden : hiddenInPile(stickersOnPage())) hidden->destroy();
}

/// Around the middle, where the drawing has its face; once there is no room left, where the others are farthest.
Vec2 ColouringPad::freePlace() const {
    constexpr float apart = 1.8f, step = 0.54f, golden = 137.5f;
    constexpr int inMiddle = 16, most = 240;
    Vec2 middle = savePanel->screenshotCamera->position(), reach = PageSheet::seen() / 2 - Vec2{1, 1}, best = middle;
    float room = 0;
    for (int i = inMiddle; i < most && room < apart; i++) {
        Vec2 away = turned({0, step * std::sqrt(static_cast<float>(i))}, golden * static_cast<float>(i));
        if (std::abs(away.x) > reach.x || std::abs(away.y) > reach.y) continue;
        float nearest = apart;
        for (auto& one : stickersOnPage()) nearest = std::min(nearest, distance(one->position(), middle + away));
        if (nearest <= room) continue;
        room = nearest;
        best = middle + away;
    }
    return best;
}

void ColouringPad::putOnTop(PageSticker& one) {
    one.get<Sprite>()->order = stickerLayer++;
    one.object().setDepth(static_cast<float>(stickerLayer) * -0.001f);
    letTopmostSwing();
}

/// Below them the others keep still, or the pad would draw a full page anew in each frame.
void ColouringPad::letTopmostSwing() {
    constexpr size_t swinging = 20;
    auto all = stickersOnPage();
    if (all.size() <= swinging) return;
    std::ranges::sort(all, std::greater(), [](auto& sticker) { return sticker->template get<Sprite>()->order; });
    for (size_t i = 0; i < all.size(); i++) all[i]->get<Animator>()->setOn(i < swinging);
}

/// Under the tools or a page's arrow nobody would find it again.
void ColouringPad::putDown(PageSticker& one) {
    Vec2 middle = savePanel->screenshotCamera->position(), reach = PageSheet::seen() / 2 - Vec2{0.5f, 0.5f};
    Vec2 away = one.position() - middle;
    one.setPosition(middle + Vec2{std::clamp(away.x, -reach.x, reach.x), std::clamp(away.y, -reach.y, reach.y)});
    one.setPosition(one.position() + wayFromButtons(*one.get<Collider>()));
}

// ---- Pictures for the gallery

void ColouringPad::putToolsAside() {
    letStickersMove(false);
    stickerRow->hide();
    allowPainting(false);
}

void ColouringPad::takePhoto() {
    if (isTurning) return;
    putToolsAside();
    savePanel->takePhoto();
}

void ColouringPad::showGallery() {
    if (isTurning) return;
    putToolsAside();
    PictureGallery::instance->show();
}
