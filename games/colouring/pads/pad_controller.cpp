#include "games/colouring/pads/pad_controller.h"

#include "core/back/back_button.h"
#include "core/game_manager/game_manager.h"
#include "core/pictures/gallery.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/background.h"
#include "engine/interface/scroll_view.h"

namespace {

constexpr float pixelsPerUnit = 108, storingTime = 0.4f;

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
    for (auto leaving : {&DoubleTapToBack::onButtonClick, &onBackKey}) leaving->listen(this, [this] { keepPage(true); });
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
    for (auto& one : work.stickers)
        for (auto& known : stickerBtn)
            if (known->picture.name() == one.picture) stick(known->picture, one.place);
    coloringArea->hasPainted = false;
    isOpen = true;
    imageSelectMenu->hide();
    itemBtns->show();
    for (auto& row : itemBtns->allBelow<ScrollView>(true)) row->window.x = seenOfPage().x;
    takeFirstBrush();
    if (std::exchange(canShowHint, false)) hintArrow->show();
}

void PadController::GotoSubgameMenu() {
    if (isBusy) return;
    SoundManager::instance->PlayButtonSound();
    keepPage(true);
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
    if (isBusy) return;
    bool isEmpty =
        stickerHolder.empty() && std::ranges::all_of(coloringArea->m_Texture.pixels(), [](Pixel one) { return one.a == 0; });
    isEmpty ? takeFirstBrush() : void(run(takeNewSheet()));
}

/// The old one flies into the gallery. Where it cannot be stored it comes back.
Routine PadController::takeNewSheet() {
    isBusy = true;
    putToolsAside();
    auto storing = storeSoon(photographPage());
    Ref<Object> sheet = coloringArea->object().parent();
    Vec2 place = sheet->position();
    play(flight);
    move(sheet, album->position(), storingTime).ease(Ease::sineIn);
    co_await scaleTo(sheet, 0.1f, storingTime);
    if (hangUp(storing)) {
        clear();
        isChanged = false;
        keptPages.forget(page.name);
    }
    sheet->setPosition(place);
    sheet->setLocalScale(1);
    takeFirstBrush();
    isBusy = false;
}

void PadController::frame() {
    bool wasCovered = std::exchange(isCovered, savePanel->isShown() || GalleryNormal::instance->wall->isShown());
    if (wasCovered && !isCovered && isOpen) GalleryBackBtn();

    // As soon as the fingers rest, so that nothing is lost whatever happens to the device.
    constexpr int rest = 60;
    isChanged |= std::exchange(coloringArea->hasPainted, false);
    stillFrames = isPointerDown() ? 0 : stillFrames + 1;
    if (isChanged && stillFrames >= rest) keepPage(true);
}

void PadController::appPaused(bool isPaused) {
    if (!isPaused) return;
    keepPage(false);
    keptPages.finish();
}

void PadController::disabled() {
    for (auto leaving : {&DoubleTapToBack::onButtonClick, &onBackKey}) leaving->forget(this);
    if (!coloringArea) return;
    keepPage(false);  // nothing is drawn any more
    keptPages.finish();
}

void PadController::keepPage(bool withCard) {
    isChanged |= std::exchange(coloringArea->hasPainted, false);
    if (!isOpen || !std::exchange(isChanged, false)) return;
    KeptPages::Work work{.paint = coloringArea->m_Texture};
    for (auto& one : stickerHolder) work.stickers.push_back({one->get<Sprite>()->picture.name(), one->position()});
    keptPages.keep(page.name, work);
    if (!withCard) return;
    Vec2 card = ColouringPage::small * pixelsPerUnit;
    keptPages.keepCard(page.name, photograph(*screensortcam, int(card.x), int(card.y)));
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
    Vec2 size = seenOfPage() * pixelsPerUnit;
    return photograph(*screensortcam, int(size.x), int(size.y));
}

void PadController::putToolsAside() {
    OnClicked(false);
    stickertab->hide();
    allowPainting(false);
}

void PadController::CameraClick() {
    if (isBusy) return;
    play(shutter);
    putToolsAside();
    snapshot = photographPage();
    saveImage->picture = fittedInto({8.6f, 6.2f}, snapshot);
    savePanel->show();
}

void PadController::SaveImageYes() {
    if (!isBusy) run(SaveImage());
}

Routine PadController::SaveImage() {
    isBusy = true;
    auto storing = storeSoon(snapshot);
    co_await seconds(storingTime);
    if (hangUp(storing)) {
        play(complete);
        copyAt(confetti, {0, 5.4f});
        savePanel->hide();
        if (!guest->isShown()) run(admire());
    }
    isBusy = false;
}

Routine PadController::admire() {
    constexpr Vec2 deep{0, 7};
    Vec2 place = guest->position();
    guest->setPosition(place - deep);
    guest->show();
    play(praise);
    co_await move(guest, place, 0.5f).ease(Ease::backOut);
    co_await seconds(1.3f);
    co_await move(guest, place - deep, 0.5f).ease(Ease::sineIn);
    guest->hide();
    guest->setPosition(place);
}

/// Packing a picture takes longer than a frame, so another thread does it.
PadController::Storing PadController::storeSoon(const Texture& picture) {
    picture.pixels();  // fetched from the screen, which no other thread can do
    return {picture, inBackground([picture] { return savePicture(picture); })};
}

/// False, and the child hears it, where the picture could not be stored.
bool PadController::hangUp(Storing& storing) {
    auto file = storing.file.get();
    if (file.empty())
        SoundManager::instance->PlayButtonSound(2);
    else
        GalleryNormal::instance->AddCurrentSaveImageToGallery(storing.picture, file);
    return !file.empty();
}

void PadController::ShowGallery() {
    if (isBusy) return;
    putToolsAside();
    GalleryNormal::instance->Show();
}
