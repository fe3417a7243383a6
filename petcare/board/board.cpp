#include "petcare/board/board.h"

#include "core/pet/baby.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/background.h"

void BoardCard::tapped() { object().getAbove<ColorActivityController>()->ImgOnClick(index); }

void ColorActivityController::started() {
    constexpr int columns = 3;
    constexpr Vec2 pace{3.9f, 2.75f};
    for (int i = 0; i < static_cast<int>(glowImgList.size()); i++) {
        auto one = copy(card, cards)->get<BoardCard>();
        one->object().setLocalPosition(pace * Vec2{float(i % columns) - 1, 0.5f - float(i / columns)});
        one->index = i;
        one->look->picture = glowImgList[i];
        if (paper) one->paper->picture = paper;
    }
    if (paper) sheet->picture = paper;
    box->pen = brush;
    savePanel->garalyFileName = folder;
    savePanel->onClose.listen(this, &ColorActivityController::finished);
    imagepanel->hide();
    ColorActivitypanel->hide();
    run(showLast());
}

/// The file is read behind the frame's back.
Routine ColorActivityController::showLast() {
    auto files = savedPictures(savePanel->garalyFileName);
    if (files.empty()) co_return;
    newest = files.front();
    auto coming = inBackground([file = files.front()] { return Texture::read(file); });
    co_await seconds(0.2f);
    if (Texture picture = coming.get()) wallInsidePicture->picture = fittedInto(wallSize, picture);
}

bool ColorActivityController::isAnyOpen() {
    auto board = findFirst<ColorActivityController>();
    return board && board->isOpen;
}

void ColorActivityController::Open() {
    SoundManager::instance->PlayButtonSound();
    isOpen = true;
    imagepanel->show();
    silencePets(true);
}

void ColorActivityController::silencePets(bool isSilent) {
    for (auto& voice : findAll<PlayAudio>()) voice->canPlayAudio = !isSilent;
}

/// The finger that has chosen leaves no dot on the sheet.
void ColorActivityController::ImgOnClick(int id) {
    SoundManager::instance->PlayButtonSound();
    colorAreaGlowimg->picture = glowImgList.at(id);
    imagepanel->hide();
    after(0.1f, [this] {
        ColorActivitypanel->show();
        box->SelectMagic();
    });
}

void ColorActivityController::ImagpanelBackBtnClick() {
    SoundManager::instance->PlayButtonSound();
    close();
}

void ColorActivityController::ColorActivityBackBtnClick() {
    SoundManager::instance->PlayButtonSound();
    if (coloringArea->hasPainted) return savePanel->CameraClick();
    close();
}

/// The pet looks at what hangs on the wall now.
Routine ColorActivityController::admire() {
    auto pet = findFirst<Baby>();
    if (!pet) co_return;
    copyAt(objectTemplate("core/effects/hearts"), wallInsidePicture->position());
    pet->get<Figure>()->lookAt(wallInsidePicture->objectPointer());
    co_await seconds(4);
    pet->get<Figure>()->lookAtFinger();
}

/// The new picture is written before the oldest one goes.
void ColorActivityController::finished() {
    constexpr size_t kept = 5;
    auto files = savedPictures(savePanel->garalyFileName);
    std::error_code error;  // what cannot be removed goes next time
    for (size_t i = kept; i < files.size(); i++) std::filesystem::remove(files[i], error);
    bool isNew = !files.empty() && files.front() != std::exchange(newest, files.front());
    close();
    if (!isNew) return;
    run(showLast());
    run(admire());
}

void ColorActivityController::close() {
    coloringArea->ResetBoard();
    coloringArea->hasPainted = false;
    imagepanel->hide();
    ColorActivitypanel->hide();
    isOpen = false;
    silencePets(false);
}
