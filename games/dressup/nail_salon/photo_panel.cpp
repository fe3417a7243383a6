#include "games/dressup/nail_salon/photo_panel.h"

#include "core/grown_ups/grown_up_popup.h"
#include "core/packs/device_full.h"
#include "core/pictures/picture_folder.h"
#include "core/share/share_manager.h"
#include "core/sound_manager/sound_manager.h"
#include "core/toppings/pile.h"
#include "engine/files.h"
#include "engine/touch.h"
#include "games/dressup/nail_salon/design/real_hand.h"

namespace nail_salon {

namespace {
int numberOf(const Picture& one, const std::vector<Picture>& all) {
    return static_cast<int>(std::ranges::find(all, one) - all.begin());
}
}  // namespace

void Sticker::pressed() { offset = position() - touchingFinger().position(); }

void Sticker::dragged() {
    setPosition(touchingFinger().position() + offset);
    Vec2 place = object().localPosition();
    if (std::abs(place.x) < room.x && std::abs(place.y) < room.y) return;
    copyAt(objectTemplate("core/effects/pop"), position());
    destroy();
}

void PhotoPanel::offer(const std::vector<Picture>& walls) {
    grounds = walls;
    groundChoices->offer(grounds, [this](int index) { chooseGround(index); });
    frameChoices->offer(frames, [this](int index) { chooseFrame(index); });
    stickerChoices->offer(stickers, [this](int index) { addSticker(index); });
}

void PhotoPanel::open(const std::vector<Texture>& photos, const Picture& ground) {
    int first = numberOf(ground, grounds);
    show();
    for (; pages.size() > photos.size(); pages.pop_back()) pages.back()->hide();
    chosenGrounds.resize(pages.size());
    for (shownPage = 0; shownPage < static_cast<int>(pages.size()); shownPage++) {
        part("Photo")->picture = Picture::from(photos.at(shownPage), Rect::around({}, {6, 7}));
        for (auto& old : pages[shownPage]->child("Stickers")->children()) old->destroy();
        int next = (first + shownPage) % static_cast<int>(grounds.size());
        part("Ground")->picture = grounds.at(chosenGrounds[shownPage].value_or(next));
        chooseFrame(0);
    }
    turnTo(0);
    bool hasGround = !RealHand::instance->isUsed;  // a photograph of the child's own hand brings its own
    tabs.at(0)->parent()->setShown(hasGround);
    openPalette(hasGround ? 0 : 1);
}

void PhotoPanel::close() {
    hide();
    keptPicture = {};
    for (auto& page : pages)
        for (const char* large : {"Photo", "Ground", "Frame"}) page->child(large)->get<Sprite>()->picture = {};
}

/// A page is seen for a moment before it can be kept or shared.
void PhotoPanel::turnTo(int page) {
    constexpr float moment = 0.35f;
    if (page < 0 || page >= static_cast<int>(pages.size())) return;
    playClick();
    shownPage = page;
    for (int i = 0; i < static_cast<int>(pages.size()); i++) pages[i]->setShown(i == page);
    backward->setShown(page > 0);
    forward->setShown(page + 1 < static_cast<int>(pages.size()));
    for (auto& one : keeping) one->setOn(false);
    after(moment, [this] {
        for (auto& one : keeping) one->setOn(true);
    });
    tick();
}

void PhotoPanel::tick() {
    groundChoices->mark(numberOf(part("Ground")->picture, grounds));
    frameChoices->mark(numberOf(part("Frame")->picture, frames));
}

void PhotoPanel::openPalette(int index) {
    for (int i = 0; i < static_cast<int>(palettes.size()); i++) {
        palettes[i]->setShown(i == index);
        tabs[i]->setShown(i == index);
    }
}

void PhotoPanel::chooseGround(int index) {
    chosenGrounds.at(shownPage) = index;
    part("Ground")->picture = grounds.at(index);
    tick();
}
void PhotoPanel::chooseFrame(int index) {
    part("Frame")->picture = frames.at(index);
    tick();
}

void PhotoPanel::addSticker(int index) {
    auto made = copy(stickerTemplate, pages.at(shownPage)->child("Stickers"));
    made->get<Sprite>()->picture = stickers.at(index);
    made->setLocalPosition({randomFloat(-1.8f, 1.8f), randomFloat(-2.2f, 2.2f)});
    layWherePulled(*made->get<Sticker>(), {5, 6});
    punchScale(made, {0.4f, 0.4f}, 0.4f);
    play(sticking, {.overlaps = true});
    for (auto& hidden : hiddenInPile(made->parent()->allBelow<Sticker>())) hidden->destroy();
}

void PageTurn::released() {
    constexpr float pull = 120;  // pixels
    float way = touchingFinger().screen.x - touchingFinger().start.x;
    if (isTouchLost() || std::abs(way) < pull) return;
    auto panel = object().getAbove<PhotoPanel>();
    way < 0 ? panel->nextPage() : panel->previousPage();
}

/// It only says so once the file is there. Small children tap on as long as something answers: the same picture hangs there once.
void PhotoPanel::keep() {
    auto picture = photograph(*pageCamera, 600, 700);
    bool isKept = keptPicture && std::ranges::equal(picture.pixels(), keptPicture.pixels());
    if (!isKept && !fileExists(savePicture(picture, nailGallery, PictureNames::dayFirst))) return sayDeviceIsFull();
    keptPicture = picture;
    play(kept);
    savedSign->show();
    signGoes.stop();
    signGoes = after(2, [this] { savedSign->hide(); });
}

void PhotoPanel::share() {
    GrownUpPopup::instance->askThen([this] {
        isSharing = true;
        after(2, [this] { isSharing = false; });
        // Among the device's temporary files, where no other user of the computer reads it.
        static std::string folder = std::filesystem::temp_directory_path() / "shared-XXXXXX";
        static bool isThere = mkdtemp(folder.data());
        std::string file = folder + "/sharedimg.png";
        if (!isThere || !photograph(*pageCamera, 600, 700).writePng(file)) return sayDeviceIsFull();
        ShareManager::instance->shareImage(file);
    });
}

}  // namespace nail_salon
