#include "games/colouring/pads/pad_controller.h"

#include "core/game_manager/game_manager.h"
#include "core/pictures/gallery.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/interface/scroll_view.h"

namespace {

/// So much of the page is seen between the tools.
Vec2 seenOfPage() {
    constexpr float tools = 4.1f;
    return {std::min(ColouringPage::size.x, screenWidth() / screenHeight * 10 - tools), ColouringPage::size.y};
}

}  // namespace

void PadController::created() {
    if (instance.get() != this) return remove();
    keptPages.pad = pad;
    coloringArea->onPress.listen(this, [this] { hintArrow->hide(); });
}

void PadController::started() {
    GameManager::instance->disableClickOnScreen = false;
    allowPainting(false);
}

// ---- A page

void PadController::SetBgImage(const ColouringPage& to) {
    page = to;
    coloringImage->picture = page.outline();
    auto work = keptPages.read(page.name);
    if (work.paint) coloringArea->setPixels(work.paint);
    for (auto& one : work.stickers) stick(Picture(one.picture), one.place);
    coloringArea->hasPainted = false;
    isOpen = true;
    imageSelectMenu->hide();
    itemBtns->show();
    for (auto& row : itemBtns->allBelow<ScrollView>(true)) row->window.x = seenOfPage().x;
    takeFirstBrush();
    if (std::exchange(canShowHint, false)) hintArrow->show();
}

void PadController::GotoSubgameMenu() {
    SoundManager::instance->PlayButtonSound();
    keepPage();
    isOpen = false;
    clear();
    allowPainting(false);
    imageSelectMenu->show();
}

void PadController::clear() {
    coloringArea->ResetBoard();
    coloringArea->hasPainted = false;
    for (auto& one : stickerHolder) one->destroy();
    stickerHolder.clear();
}

void PadController::ResetBoard() {
    bool isEmpty = stickerHolder.empty() && std::ranges::all_of(coloringArea->m_Texture.pixels(), [](Pixel one) { return one.a == 0; });
    if (!isEmpty) {
        Texture picture = photographPage();
        auto file = savePicture(picture);
        if (file.empty()) return SoundManager::instance->PlayButtonSound(2);  // it would be lost
        GalleryNormal::instance->AddCurrentSaveImageToGallery(picture, file);
    }
    clear();
    isChanged = false;
    keptPages.forget(page.name);
}

void PadController::frame() {
    bool wasCovered = std::exchange(isCovered, savePanel->isShown() || GalleryNormal::instance->wall->isShown());
    if (wasCovered && !isCovered && isOpen) GalleryBackBtn();

    // As soon as the fingers rest, so that nothing is lost whatever happens to the device.
    constexpr int rest = 60;
    isChanged |= std::exchange(coloringArea->hasPainted, false);
    stillFrames = isPointerDown() ? 0 : stillFrames + 1;
    if (isChanged && stillFrames >= rest) keepPage();
}

void PadController::appPaused(bool isPaused) {
    if (!isPaused) return;
    keepPage();
    keptPages.finish();
}

void PadController::disabled() {
    if (!coloringArea) return;
    keepPage();
    keptPages.finish();
}

void PadController::keepPage() {
    isChanged |= std::exchange(coloringArea->hasPainted, false);
    if (!isOpen || !std::exchange(isChanged, false)) return;
    KeptPages::Work work{.paint = coloringArea->m_Texture};
    for (auto& one : stickerHolder) work.stickers.push_back({one->get<Sprite>()->picture.name(), one->position()});
    constexpr float pixelsPerUnit = 108;
    Vec2 card = ColouringPage::small * pixelsPerUnit;
    keptPages.keep(page.name, work, photograph(*screensortcam, int(card.x), int(card.y)));
}

// ---- Painting

void PadController::allowPainting(bool isAllowed) {
    pendingPaint.stop();
    hintArrow->hide();
    coloringArea->get<Collider>()->setOn(isAllowed);
}

void PadController::allowPaintingSoon() {
    allowPainting(false);
    pendingPaint = after(1, [this] { allowPainting(true); });
}

// ---- Stickers

void PadController::SelectSticker(int id) {
    auto one = stick(stickerBtn.at(id)->picture, {0, 0});
    motion::punchScale(one, {0.3f, 0.3f}, 0.3f);
    isChanged = true;
}

Ref<MoveStickerNormal> PadController::stick(const Picture& picture, Vec2 place) {
    auto one = copyAt(sticker, place, stickerPlace)->get<MoveStickerNormal>();
    one->show(picture);
    putOnTop(*one);
    stickerHolder.push_back(one);
    return one;
}

void PadController::putOnTop(MoveStickerNormal& one) {
    one.get<Sprite>()->order = stickerLayer++;
    one.object().setDepth(static_cast<float>(stickerLayer) * -0.001f);
}

/// Under the tools nobody would find it again.
void PadController::putDown(MoveStickerNormal& one) {
    Vec2 middle = screensortcam->position(), reach = seenOfPage() / 2 - Vec2{0.5f, 0.5f};
    Vec2 away = one.position() - middle;
    one.setPosition(middle + Vec2{std::clamp(away.x, -reach.x, reach.x), std::clamp(away.y, -reach.y, reach.y)});
    isChanged = true;
}

void PadController::throwAway(MoveStickerNormal& one) {
    std::erase(stickerHolder, &one);
    one.destroy();
    isChanged = true;
}

// ---- Pictures for the gallery

Texture PadController::photographPage() const {
    constexpr float pixelsPerUnit = 108;
    Vec2 size = seenOfPage() * pixelsPerUnit;
    return photograph(*screensortcam, int(size.x), int(size.y));
}

void PadController::putToolsAside() {
    OnClicked(false);
    stickertab->hide();
    allowPainting(false);
}

void PadController::CameraClick() {
    SoundManager::instance->PlaySfxSound(shutter);
    putToolsAside();
    snapshot = photographPage();
    saveImage->picture = fittedInto({8.6f, 6.2f}, snapshot);
    savePanel->show();
}

void PadController::SaveImageYes() {
    if (!std::exchange(isSaving, true)) run(SaveImage());
}

Routine PadController::SaveImage() {
    auto file = savePicture(snapshot);
    if (file.empty()) {
        SoundManager::instance->PlayButtonSound(2);
        isSaving = false;
        co_return;
    }
    GalleryNormal::instance->AddCurrentSaveImageToGallery(snapshot, file);
    SoundManager::instance->PlaySfxSound(complete);
    copyAt(confetti, {0, 5.4f});
    co_await seconds(0.3f);
    isSaving = false;
    savePanel->hide();
}

void PadController::ShowGallery() {
    putToolsAside();
    GalleryNormal::instance->Show();
}
