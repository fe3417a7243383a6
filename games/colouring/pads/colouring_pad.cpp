#include "core/back/back_button.h"
#include "core/button/pull_out.h"
#include "core/game_manager/game_manager.h"
#include "core/hint_hand/standstill.h"
#include "core/pictures/gallery.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/interface/button.h"
#include "games/colouring/pads/colouring_pad.h"

namespace {

constexpr float pixelsPerUnit = 108;

/// What a kept page calls a sticker, whatever size it has by now.
std::string drawingOf(const std::string& picture) { return picture.substr(0, picture.find(' ')); }

/// So much of the page is seen between the tools.
Vec2 seenOfPage() {
    constexpr float tools = 4.1f;
    return {std::min(ColouringPage::size.x, screenWidth() / screenHeight * 10 - tools), ColouringPage::size.y};
}

}  // namespace

void ColouringPad::created() {
    if (instance.get() != this) return remove();
    keptPages.pad = pad;
    savePanel->seen = seenOfPage();
    for (int i = 0; i < static_cast<int>(stickers.size()); i++) {
        auto button = copy(objectTemplate("games/colouring/pads/sticker_button"), stickerTab->child("Row"));
        button->name = "Sticker" + std::to_string(i);
        createObject("Motif", button)->add<Sprite>()->picture = stickers[i];
        button->get<Button>()->onTap.add(this, [this, i] { selectSticker(i); });
    }
    colouringArea->onPress.listen(this, [this] { hintArrow->hide(); });
    for (auto leaving : {&DoubleTapToBack::onButtonClick, &onBackKey}) leaving->listen(this, [this] { keepPage(true); });
}

void ColouringPad::started() {
    GameManager::instance->worldLock = false;
    allowPainting(false);
}

// ---- A page

void ColouringPad::lay(const ColouringPage& to) {
    page = to;
    colouringImage->picture = page.outline();
    auto work = keptPages.read(page.name);
    if (work.paint) colouringArea->setPixels(work.paint);
    for (auto& one : work.stickers)
        for (auto& known : stickers)
            if (drawingOf(known.name()) == drawingOf(one.picture)) stick(known, one.place);
    colouringArea->hasPainted = false;
    isOpen = true;
}

void ColouringPad::setBgImage(const ColouringPage& to) {
    lay(to);
    imageSelectMenu->hide();
    itemButtons->show();
    takeFirstBrush();
    if (std::exchange(canShowHint, false)) hintArrow->show();
}

void ColouringPad::goToSubGameMenu() {
    if (isBusy) return;
    SoundManager::instance->playButtonSound();
    keepPage(true);
    isOpen = false;
    clear();
    allowPainting(false);
    imageSelectMenu->show();
}

void ColouringPad::turnTo(const ColouringPage& to, bool isBack) {
    if (!isBusy) run(turnPage(to, isBack));
}

/// It folds towards one side, and the next one unfolds from there.
Routine ColouringPad::turnPage(ColouringPage to, bool isBack) {
    constexpr float time = 0.25f, folded = 0.02f;
    keepPage(true);
    isBusy = true;
    allowPainting(false);
    Ref<Object> sheet = colouringArea->object().parent();
    Vec2 place = sheet->position(), spine = place + Vec2{isBack ? seenOfPage().x / 2 : -seenOfPage().x / 2, 0};
    play(flight);
    move(sheet, spine, time).ease(Ease::sineIn);
    co_await scaleTo(sheet, {folded, 1}, time).ease(Ease::sineIn);
    clear();
    sheet->setPosition(place);  // where its stickers belong
    sheet->setLocalScale(1);
    lay(to);
    sheet->setPosition(spine);
    sheet->setLocalScale({folded, 1});
    move(sheet, place, time).ease(Ease::sineOut);
    co_await scaleTo(sheet, 1, time).ease(Ease::sineOut);
    isBusy = false;
    allowPainting(!stickerTab->isShown());
    onClicked(stickerTab->isShown());
}

void ColouringPad::clear() {
    colouringArea->resetBoard();
    colouringArea->hasPainted = false;
    for (auto& one : stickerHolder) one->destroy();
    stickerHolder.clear();
}

void ColouringPad::resetBoard() {
    if (isBusy) return;
    bool isEmpty =
        stickerHolder.empty() && std::ranges::all_of(colouringArea->seenTexture.pixels(), [](Pixel one) { return one.a == 0; });
    isEmpty ? takeFirstBrush() : void(run(takeNewSheet()));
}

/// The old one flies into the gallery. Where it cannot be stored it comes back.
Routine ColouringPad::takeNewSheet() {
    constexpr float storingTime = 0.4f;
    isBusy = true;
    putToolsAside();
    StoredPicture stored(savePanel->photographNow());
    Ref<Object> sheet = colouringArea->object().parent();
    Vec2 place = sheet->position();
    play(flight);
    move(sheet, album->position(), storingTime).ease(Ease::sineIn);
    co_await scaleTo(sheet, 0.1f, storingTime);
    if (stored.hangUp()) {
        clear();
        isChanged = false;
        keptPages.forget(page.name);
    }
    sheet->setPosition(place);
    sheet->setLocalScale(1);
    isBusy = false;
    takeFirstBrush();
}

void ColouringPad::frame() {
    bool wasCovered = std::exchange(isCovered, savePanel->isOpen() || PictureGallery::instance->wall->isShown());
    if (wasCovered && !isCovered && isOpen) galleryBackButton();

    // As soon as the fingers rest, so that nothing is lost whatever happens to the device.
    constexpr int rest = 60;
    isChanged |= std::exchange(colouringArea->hasPainted, false);
    stillFrames = isFingerAtWork() ? 0 : stillFrames + 1;
    if (isChanged && stillFrames >= rest) keepPage(true);
}

void ColouringPad::appPaused(bool isPaused) {
    if (!isPaused) return;
    keepPage(false);
    keptPages.finish();
}

void ColouringPad::disabled() {
    for (auto leaving : {&DoubleTapToBack::onButtonClick, &onBackKey}) leaving->forget(this);
    if (!colouringArea) return;
    keepPage(false);  // nothing is drawn any more
    keptPages.finish();
}

void ColouringPad::keepPage(bool withCard) {
    isChanged |= std::exchange(colouringArea->hasPainted, false);
    if (!isOpen || isBusy || !std::exchange(isChanged, false)) return;  // on a sheet that flies, nothing is in its place
    KeptPages::Work work{.paint = colouringArea->seenTexture};
    for (auto& one : stickerHolder) work.stickers.push_back({drawingOf(one->get<Sprite>()->picture.name()), one->position()});
    keptPages.keep(page.name, work);
    if (!withCard) return;
    Vec2 card = ColouringPage::small * pixelsPerUnit;
    keptPages.keepCard(page.name, photograph(*savePanel->screenshotCamera, int(card.x), int(card.y)));
}

// ---- Painting

void ColouringPad::allowPainting(bool isAllowed) {
    pendingPaint.stop();
    hintArrow->hide();
    colouringArea->get<Collider>()->setOn(isAllowed && !isBusy);
}

void ColouringPad::allowPaintingSoon() {
    allowPainting(false);
    pendingPaint = after(1, [this] { allowPainting(true); });
}

// ---- Stickers

void ColouringPad::selectSticker(int id) {
    auto one = stick(stickers.at(id), PullOut::place.value_or(freePlace()));
    motion::punchScale(one, {0.3f, 0.3f}, 0.3f);
    putDown(*one);
    isChanged = true;
}

/// Around the middle, where the drawing has its face; once there is no room left, where the others are farthest.
Vec2 ColouringPad::freePlace() const {
    constexpr float apart = 1.8f, golden = 137.5f;
    constexpr int inMiddle = 4, most = 60;
    Vec2 middle = savePanel->screenshotCamera->position(), reach = seenOfPage() / 2 - Vec2{1, 1}, best = middle;
    float room = 0;
    for (int i = inMiddle; i < most && room < apart; i++) {
        Vec2 away = turned({0, 0.6f * apart * std::sqrt(static_cast<float>(i))}, golden * static_cast<float>(i));
        if (std::abs(away.x) > reach.x || std::abs(away.y) > reach.y) continue;
        float nearest = apart;
        for (auto& one : stickerHolder) nearest = std::min(nearest, distance(one->position(), middle + away));
        if (nearest <= room) continue;
        room = nearest;
        best = middle + away;
    }
    return best;
}

Ref<PageSticker> ColouringPad::stick(const Picture& picture, Vec2 place) {
    auto one = copyAt(sticker, place, stickerPlace)->get<PageSticker>();
    one->show(picture);
    putOnTop(*one);
    stickerHolder.push_back(one);
    return one;
}

void ColouringPad::putOnTop(PageSticker& one) {
    one.get<Sprite>()->order = stickerLayer++;
    one.object().setDepth(static_cast<float>(stickerLayer) * -0.001f);
}

/// Under the tools nobody would find it again.
void ColouringPad::putDown(PageSticker& one) {
    Vec2 middle = savePanel->screenshotCamera->position(), reach = seenOfPage() / 2 - Vec2{0.5f, 0.5f};
    Vec2 away = one.position() - middle;
    one.setPosition(middle + Vec2{std::clamp(away.x, -reach.x, reach.x), std::clamp(away.y, -reach.y, reach.y)});
    isChanged = true;
}

void ColouringPad::throwAway(PageSticker& one) {
    std::erase(stickerHolder, &one);
    one.destroy();
    isChanged = true;
}

// ---- Pictures for the gallery

void ColouringPad::putToolsAside() {
    onClicked(false);
    stickerTab->hide();
    allowPainting(false);
}

void ColouringPad::takePhoto() {
    if (isBusy) return;
    putToolsAside();
    savePanel->takePhoto();
}

void ColouringPad::showGallery() {
    if (isBusy) return;
    putToolsAside();
    PictureGallery::instance->show();
}
