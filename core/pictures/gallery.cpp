#include "core/pictures/gallery.h"

#include "core/analytics/analytics_manager.h"
#include "core/grown_ups/grown_up_popup.h"
#include "core/share/share_manager.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/background.h"
#include "engine/collider.h"
#include "engine/files.h"
#include "engine/picture_file.h"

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

/// Where the clock runs faster than the other thread, its result is waited for in the end.
template <class Result>
Routine arrival(const std::future<Result>& coming) {
    constexpr int patience = 120;
    for (int i = 0; i < patience && coming.wait_for(std::chrono::seconds(0)) != std::future_status::ready; i++)
        co_await nextFrame();
}

}  // namespace

void WallPicture::tapped() {
    playClick();
    PictureGallery::instance->showLarge(this);
}

void PictureGallery::created() {
    if (instance.get() != this) destroy();
}

void PictureGallery::started() { run(loadImages()); }

/// All frames hang at once: how large a picture is stands at the beginning of its file.
Routine PictureGallery::loadImages() {
    loading->show();
    auto files = savedPictures(galleryFileName);
    auto coming = inBackground([files] {
        std::vector<Vec2> sizes;
        for (auto& file : files) sizes.push_back(sizeOfPictureFile(file));
        return sizes;
    });
    co_await arrival(coming);
    auto sizes = coming.get();
    for (size_t i = 0; i < files.size(); i++) {
        std::string path = files[i].string();
        bool isKnown = std::ranges::any_of(pictures, [&](auto& one) { return one->imagePath == path; });
        if (sizes[i] != Vec2{} && !isKnown) hang(fittedInto(thumbnailRoom, sizes[i]), path);
    }
    loading->hide();
    showWhetherEmpty();
    run(readNear());
}

/// The pixels of some hundred pictures would fill the memory, so only those near the view have theirs.
Routine PictureGallery::readNear() {
    constexpr size_t near = 9, kept = 12;  // up to six are in view
    while (true) {
        auto all = fromTheMiddle();
        for (size_t i = kept; i < all.size(); i++) all[i]->image->picture = {};
        all.resize(std::min(all.size(), near));
        auto next = std::ranges::find_if(all, [](auto& one) { return !one->image->picture; });
        if (next == all.end())
            co_await seconds(0.1f);
        else
            co_await read(*next);
    }
}

/// As they hang on the wall; as long as nobody has seen that, the latest one is in its middle.
std::vector<Ref<WallPicture>> PictureGallery::fromTheMiddle() const {
    std::vector<Ref<WallPicture>> all;
    for (Object* one : screenshotContainer->children())
        if (one->isShown()) all.push_back(one->get<WallPicture>());
    float middle = -screenshotContainer->localPosition().x;
    std::ranges::stable_sort(all, {}, [&](auto& one) { return std::abs(one->object().localPosition().x - middle); });
    return all;
}

/// Another thread does, one after the other: unpacked they are large.
Routine PictureGallery::read(Ref<WallPicture> one) {
    auto coming = inBackground([file = one->imagePath] {
        Texture picture = Texture::read(file);
        return picture ? smallOf(picture) : picture;
    });
    co_await arrival(coming);
    Texture small = coming.get();
    if (!one) co_return;
    one->image->picture = fittedInto(thumbnailRoom, small);
    if (small) co_return;
    one->hide();  // its file is damaged, or gone
    showWhetherEmpty();
}

Ref<WallPicture> PictureGallery::hang(Vec2 size, const std::string& imagePath) {
    auto one = copy(hasLine ? pegged : thumbnail, screenshotContainer);
    one->imagePath = imagePath;
    one->frame->colour = frameOf(imagePath);
    stretchAround(*one->frame, size, {0.2f, 0.2f});
    one->get<Box>()->size = size + Vec2{0.7f, 0.4f};
    if (one->swing) one->swing->play(pictures.size() % 2 == 0 ? "right" : "left");
    pictures.push_back(one);
    return one;
}

void PictureGallery::addToGallery(const Texture& picture, const std::string& imagePath) {
    Picture small = fittedInto(thumbnailRoom, smallOf(picture));
    auto one = hang(small.size(), imagePath);
    one->image->picture = small;
    one->object().setIndex(0);
    showWhetherEmpty();
}

void PictureGallery::showWhetherEmpty() {
    emptyText->setShown(std::ranges::none_of(pictures, [](auto& one) { return one->object().isShown(); }));
}

void PictureGallery::show() {
    if (room->children().empty()) copy(objectTemplate(place), room);
    for (auto& one : pictures)
        if (!fileExists(one->imagePath)) one->hide();  // its folder keeps only the last ones
    if (!loading->isShown()) showWhetherEmpty();
    previewPanel->hide();
    deleteConfirmation->hide();
    wall->show();
}

void PictureGallery::close() { onClose.isEmpty() ? wall->hide() : onClose(); }

// ---- One picture, large

void PictureGallery::showLarge(Ref<WallPicture> one) {
    selected = one;
    Texture whole = Texture::read(one->imagePath);
    preview->picture = whole ? fittedInto(previewRoom, whole) : one->image->picture;
    boardBackdrop->colour = frameOf(one->imagePath);
    stretchAround(*boardBackdrop, preview->picture.size(), boardMargin);
    boardBackdrop->get<Box>()->size = boardBackdrop->box().size();  // a tap beside it puts the picture back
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
    if (removeFile(selected->imagePath)) selected->hide();
    deleteConfirmation->hide();
    previewPanel->hide();
    showWhetherEmpty();
}

void PictureGallery::shareImage() {
    GrownUpPopup::instance->askThen([this] {
        shareIsInProcess = true;
        after(2, &PictureGallery::endSharing);
        ShareManager::instance->shareImage(selected->imagePath);
        if (!shareEvent.empty()) AnalyticsManager::instance->logEvent(shareEvent);
    });
}
