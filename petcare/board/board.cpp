#include "petcare/board/board.h"

#include "core/pet/pet.h"
#include "core/pictures/gallery.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/background.h"

void BoardCard::tapped() { object().getAbove<ColouringBoard>()->choose(index); }

void ColouringBoard::started() {
    constexpr int columns = 3;
    constexpr Vec2 pace{3.9f, 2.75f};
    for (int i = 0; i < static_cast<int>(glowPictures.size()); i++) {
        auto one = copy(card, cards)->get<BoardCard>();
        one->object().setLocalPosition(pace * Vec2{float(i % columns) - 1, 0.5f - float(i / columns)});
        one->index = i;
        one->look->picture = glowPictures[i];
        if (paper) one->paper->picture = paper;
    }
    if (paper) sheet->picture = paper;
    colourAreaGlowImage->picture = glowPictures.at(0);
    box->pen = brush;
    savePanel->galleryFileName = folder;
    savePanel->onClose.listen(this, &ColouringBoard::finished);
    bareWall = wallInsidePicture->picture;
    imagePanel->hide();
    run(showLast());
}

std::filesystem::path ColouringBoard::last() const {
    auto files = savedPictures(savePanel->galleryFileName);
    return files.empty() ? std::filesystem::path() : files.front();
}

/// The file is read behind the frame's back.
Routine ColouringBoard::showLast() {
    shown = last();
    if (shown.empty()) co_return void(wallInsidePicture->picture = bareWall);
    auto coming = inBackground([file = shown] { return Texture::read(file); });
    co_await seconds(0.2f);
    if (Texture picture = coming.get()) wallInsidePicture->picture = fittedInto(wallSize, picture);
}

bool ColouringBoard::isAnyOpen() {
    auto board = findFirst<ColouringBoard>();
    return board && board->isOpen;
}

void ColouringBoard::open() {
    playClick();
    setOpen(true);
    imagePanel->show();
}

void ColouringBoard::setOpen(bool toOpen) {
    isOpen = toOpen;
    if (silencesPets)
        for (auto& voice : findAll<PetVoice>()) voice->canPlayAudio = !isOpen;
}

void ColouringBoard::choose(int id) {
    playClick();
    colourAreaGlowImage->picture = glowPictures.at(id);
    showSheet();
}

/// It comes after the sheet that it lies over, so that the back key closes it first.
void ColouringBoard::showGallery() {
    if (imagePanel->isShown()) showSheet();
    PictureGallery::instance->show();
}

/// The child begins with the wand, and goes on with what it has taken.
void ColouringBoard::showSheet() {
    imagePanel->hide();
    colourActivityPanel->show();
    colouringArea->ignoreFingers();  // the one that has chosen leaves no dot
    if (!std::exchange(hasBrush, true)) box->selectMagic();
}

void ColouringBoard::leave() {
    playClick();
    close();
}

void ColouringBoard::finish() {
    playClick();
    savePanel->takePhoto();
}

/// The pet looks at what hangs on the wall now.
Routine ColouringBoard::admire() {
    auto pets = findAll<Pet>();
    if (pets.empty()) co_return;
    Vec2 wall = wallInsidePicture->position();
    auto pet = *std::ranges::min_element(pets, {}, [&](auto& one) { return distance(one->position(), wall); });
    copyAt(objectTemplate("core/effects/hearts"), wall);
    pet->get<Figure>()->lookAt(wallInsidePicture->objectPointer());
    co_await seconds(4);
    pet->get<Figure>()->lookAtFinger();
}

/// The new picture is written before the oldest one goes.
void ColouringBoard::finished() {
    constexpr size_t kept = 5;
    auto files = savedPictures(savePanel->galleryFileName);
    std::error_code error;  // what cannot be removed goes next time
    for (size_t i = kept; i < files.size(); i++) std::filesystem::remove(files[i], error);
    bool isNew = !files.empty() && files.front() != shown;
    close();
    if (isNew) run(admire());
}

void ColouringBoard::close() {
    if (std::exchange(colouringArea->hasPainted, false)) colouringArea->resetBoard();
    imagePanel->hide();
    colourActivityPanel->hide();
    setOpen(false);
    if (last() != shown) run(showLast());  // a new one, or the old one was thrown away
}
