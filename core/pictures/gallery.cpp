#include "core/pictures/gallery.h"

#include "core/analytics/analytics_manager.h"
#include "core/grown_ups/grown_up_popup.h"
#include "core/share/share_manager.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/background.h"
#include "engine/collider.h"
#include "engine/log.h"

namespace {

constexpr Vec2 thumbnailRoom{4.6f, 3.9f}, previewRoom{8.6f, 6.2f};

/// As many pixels as a thumbnail shows.
Texture smallOf(const Texture& picture) {
    float share = std::min({thumbnailRoom.x * 108 / picture.width(), thumbnailRoom.y * 108 / picture.height(), 1.f});
    return picture.scaled(std::max(1, int(picture.width() * share)), std::max(1, int(picture.height() * share)));
}

/// What shines in the dark hangs in a black frame.
Colour frameOf(const std::string& imagePath) {
    return imagePath.find(glowSuffix) == std::string::npos ? Colour{} : Colour{0.08f, 0.06f, 0.12f};
}

}  // namespace

void WallPicture::selectImage() {
    SoundManager::instance->playButtonSound();
    PictureGallery::instance->showSelectedImage(image->picture, imagePath, imageIndex);
}

void PictureGallery::created() {
    if (instance.get() != this) destroy();
}

void PictureGallery::started() { run(loadImages()); }

/// Pictures are large, so another thread reads them, and one comes after the other.
Routine PictureGallery::loadImages() {
    loading->show();
    for (auto& file : savedPictures(galleryFileName)) {
        if (std::ranges::any_of(pictures, [&](auto& one) { return one->imagePath == file.string(); })) continue;
        auto coming = inBackground([file] {
            Texture picture = Texture::read(file);
            return picture ? smallOf(picture) : picture;
        });
        constexpr int framesApart = 6, patience = 60;  // where the clock runs faster than the other thread, it waits in the end
        auto isReady = [&coming] { return coming.wait_for(std::chrono::seconds(0)) == std::future_status::ready; };
        for (int i = 0; i < framesApart || (i < patience && !isReady()); i++) co_await nextFrame();
        if (Texture small = coming.get()) hang(small, file.string());
    }
    loading->hide();
    showWhetherEmpty();
}

Ref<WallPicture> PictureGallery::hang(const Texture& small, const std::string& imagePath) {
    auto one = copy(hasLine ? pegged : thumbnail, screenshotContainer);
    one->image->picture = fittedInto(thumbnailRoom, small);
    one->imagePath = imagePath;
    one->frame->colour = frameOf(imagePath);
    stretchAround(*one->frame, one->image->picture, {0.2f, 0.2f});
    one->get<Box>()->size = one->image->picture.size() + Vec2{0.7f, 0.4f};
    one->imageIndex = static_cast<int>(pictures.size());
    if (one->swing) one->swing->play(one->imageIndex % 2 == 0 ? "right" : "left");
    pictures.push_back(one);
    return one;
}

void PictureGallery::addToGallery(const Texture& picture, const std::string& imagePath) {
    hang(smallOf(picture), imagePath)->object().setIndex(0);
    showWhetherEmpty();
}

void PictureGallery::showWhetherEmpty() {
    emptyText->setShown(std::ranges::none_of(pictures, [](auto& one) { return one->object().isShown(); }));
}

void PictureGallery::show() {
    if (room->children().empty()) copy(objectTemplate(place), room);
    for (auto& one : pictures)
        if (!std::filesystem::exists(one->imagePath)) one->hide();  // its folder keeps only the last ones
    if (!loading->isShown()) showWhetherEmpty();
    previewPanel->hide();
    deleteConfirmation->hide();
    wall->show();
}

void PictureGallery::close() { onClose.isEmpty() ? wall->hide() : onClose(); }

// ---- One picture, large

void PictureGallery::showSelectedImage(const Picture& image, const std::string& path, int index) {
    Texture whole = Texture::read(path);
    preview->picture = whole ? fittedInto(previewRoom, whole) : image;
    boardBackdrop->colour = frameOf(path);
    stretchAround(*boardBackdrop, preview->picture, boardMargin);
    deletedImagePath = path;
    imageIndex = index;
    previewPanel->show();
}

void PictureGallery::closePreview() {
    if (!shareIsInProcess) previewPanel->hide();
}

void PictureGallery::confirmationPop() { deleteConfirmation->show(); }

void PictureGallery::keepSelectedImage() {
    deleteConfirmation->hide();
    previewPanel->hide();
}

void PictureGallery::deleteSelectedImage() {
    std::error_code error;
    std::filesystem::remove(deletedImagePath, error);
    if (error)
        log("a picture could not be deleted: " + error.message());
    else
        pictures.at(imageIndex)->hide();
    deleteConfirmation->hide();
    previewPanel->hide();
    showWhetherEmpty();
}

void PictureGallery::shareImage() {
    GrownUpPopup::instance->askThen([this] {
        shareIsInProcess = true;
        after(2, &PictureGallery::endSharing);
        ShareManager::instance->shareImage(deletedImagePath);
        if (!shareEvent.empty()) AnalyticsManager::instance->logEvent(shareEvent);
    });
}
