#include "games/dressup/nail_salon/photo_panel.h"

#include "core/grown_ups/grown_up_popup.h"
#include "core/pictures/picture_folder.h"
#include "core/share/share_manager.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/interface/button.h"
#include "engine/touch.h"
#include "games/dressup/nail_salon/nail.h"

namespace nail_salon {

void Sticker::pressed() { offset = position() - touchingFinger().position(); }

void Sticker::dragged() {
    setPosition(touchingFinger().position() + offset);
    Vec2 place = object().localPosition();
    if (std::abs(place.x) < room.x && std::abs(place.y) < room.y) return;
    copyAt(objectTemplate("core/effects/pop"), position());
    destroy();
}

void ScreenshotPanel::open(const std::vector<Texture>& photos, const Picture& ground) {
    auto first = std::ranges::find(grounds, ground) - grounds.begin();
    show();
    for (; pages.size() > photos.size(); pages.pop_back()) pages.back()->hide();
    for (indexCounter = 0; indexCounter < static_cast<int>(pages.size()); indexCounter++) {
        part("Photo")->picture = Picture::from(photos.at(indexCounter), Rect::around({}, {6, 7}));
        for (auto& old : pages[indexCounter]->child("Stickers")->children()) old->destroy();
        changeBG(static_cast<int>((first + indexCounter) % grounds.size()));
        changeFrame(0);
    }
    turnTo(0);
    activateSpecificItem(0);
}

void ScreenshotPanel::close() {
    hide();
    for (auto& page : pages)
        for (const char* large : {"Photo", "Ground", "Frame"}) page->child(large)->get<Sprite>()->picture = {};
}

void ScreenshotPanel::turnTo(int page) {
    if (page < 0 || page >= static_cast<int>(pages.size())) return;
    SoundManager::instance->playButtonSound(0);
    indexCounter = page;
    for (int i = 0; i < static_cast<int>(pages.size()); i++) pages[i]->setShown(i == page);
    backward->setShown(page > 0);
    forward->setShown(page + 1 < static_cast<int>(pages.size()));
    tick();
}

void ScreenshotPanel::tick() {
    auto mark = [](const Ref<Object>& choices, const std::vector<Picture>& pictures, const Picture& shown) {
        auto buttons = choices->allBelow<Button>(true);
        for (size_t i = 0; i < buttons.size(); i++) buttons[i]->object().child("Chosen")->setShown(pictures.at(i) == shown);
    };
    mark(items.at(0), grounds, part("Ground")->picture);
    mark(items.at(1), frames, part("Frame")->picture);
}

void ScreenshotPanel::activateSpecificItem(int index) {
    for (int i = 0; i < static_cast<int>(items.size()); i++) {
        items[i]->setShown(i == index);
        menuImage[i]->setShown(i == index);
    }
}

void ScreenshotPanel::changeBG(int index) {
    part("Ground")->picture = grounds.at(index);
    tick();
}
void ScreenshotPanel::changeFrame(int index) {
    part("Frame")->picture = frames.at(index);
    tick();
}

void ScreenshotPanel::createSticker(int index) {
    auto made = copy(stickerTemplate, pages.at(indexCounter)->child("Stickers"));
    made->get<Sprite>()->picture = stickerImage.at(index);
    made->setLocalPosition({randomFloat(-1.8f, 1.8f), randomFloat(-2.2f, 2.2f)});
    punchScale(made, {0.4f, 0.4f}, 0.4f);
    play(sticking, {.overlaps = true});
}

/// It only says so once the file is there.
void ScreenshotPanel::storeImage() {
    if (savePicture(photograph(*pageCamera, 600, 700), nailGallery, PictureNames::dayFirst).empty()) return play(failed);
    play(kept);
    savePanel->show();
    after(2, [this] { savePanel->hide(); });
}

void ScreenshotPanel::shareImageBeforeSave() {
    GrownUpPopup::instance->askThen([this] {
        auto file = std::filesystem::temp_directory_path() / "sharedimg.png";
        if (photograph(*pageCamera, 600, 700).writePng(file)) ShareManager::instance->shareImage(file.string());
    });
}

}  // namespace nail_salon
