/*
 * Photographs what one camera sees, shows the picture in a framed panel, and writes it to a file
 * if the child agrees. The photo waits in `snapshot` between these steps, so `takePhoto` has to
 * come before `saveImageYes`. While `storeImage` runs, `isSaving` keeps a second save or a new
 * photo from starting.
 */
#include "core/pictures/save_panel.h"

#include "core/packs/device_full.h"
#include "core/pictures/gallery.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/files.h"
#include "engine/panel.h"
#include "engine/while.h"

Texture SavePanel::photographNow() const {
    constexpr float pixelsPerUnit = 108;
    float height = screenshotCamera->size * 2;
    // Without a given size the screen's shape decides: a camera of size 5 on a screen twice as
    // wide as high gives 20 by 10 units, so 2160 by 1080 pixels.
    Vec2 size = seen == Vec2{} ? Vec2{height * screenWidth() / screenHeight, height} : seen;
    Object& camera = screenshotCamera->object();
    bool wasShown = camera.isShown();
    camera.show();  // only then does it follow the shape of the screen
    followView();
    auto picture = photograph(*screenshotCamera, int(size.x * pixelsPerUnit), int(size.y * pixelsPerUnit));
    camera.setShown(wasShown);
    return picture;
}

void SavePanel::takePhoto() {
    if (isSaving) return;
    play(shutter);
    snapshot = photographNow();
    saveImage->picture = fittedInto({8.6f, 6.2f}, snapshot);
    stretchAround(*board, saveImage->picture.size(), boardMargin);
    panel->show();
}

void SavePanel::saveImageYes() {
    if (!isSaving) run(storeImage());
}

Routine SavePanel::storeImage() {
    While saving(isSaving);
    auto file = savePicture(snapshot, galleryFileName, PictureNames::yearFirst, suffix);
    co_await seconds(0.4f);
    if (fileExists(file)) {
        if (PictureGallery::instance) PictureGallery::instance->addToGallery(snapshot, file);
        play(complete);
        copyAt(confetti, {0, 5.4f});
        panel->hide();
        if (guest && !guest->isShown()) run(admire());
    } else
        sayDeviceIsFull();
}

Routine SavePanel::admire() {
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

/// The back key closes it, too.
void SavePanel::frame() {
    // The right side already reads the new state, so `onClose` is called once, in the first frame
    // that finds the panel closed.
    if (std::exchange(wasOpen, isOpen()) && !wasOpen) onClose();
}
