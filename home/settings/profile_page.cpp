#include "home/settings/profile_page.h"

#include "core/analytics/firebase_manager.h"
#include "core/game_manager/game_manager.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/device/photos.h"
#include "engine/files.h"
#include "home/accounts/store_and_get_data.h"

namespace {

std::filesystem::path photoFile() { return dataFolder() / "ProfilePic.png"; }
bool isLocked() { return GameManager::instance->disableClickOnUI; }
GameData& record() { return GameManager::instance->gameData; }

}  // namespace

void ProfilePage::enabled() {
    StoreAndGetData::getAndsetName.listen(this, &ProfilePage::showWords);
    StoreAndGetData::getAndsetImg.listen(this, &ProfilePage::showPicture);
    showWords();
    showPicture();
}
void ProfilePage::disabled() {
    StoreAndGetData::getAndsetName.forget(this);
    StoreAndGetData::getAndsetImg.forget(this);
    calendar->hide();
}

void ProfilePage::showWords() {
    nameText->setValue(record().playerName);
    dateOfBirthText->text = record().playerNameDateOfBirth;
}

void ProfilePage::SaveName() {
    if (isLocked()) return;
    record().playerName = nameText->value();
    GameManager::instance->SaveGameData();
}

void ProfilePage::OpenCalendar() { calendar->open(record().playerNameDateOfBirth); }

void ProfilePage::SaveDateOfBirth() {
    if (isLocked()) return;
    record().playerNameDateOfBirth = dateOfBirthText->text = calendar->text();
    GameManager::instance->SaveGameData();
}

// ---- The picture

void ProfilePage::showPicture() {
    size_t icon = std::clamp(record().playerChosenIconId, 0, static_cast<int>(allIconImage.size()) - 1);
    plusimage->picture = allIconImage.at(icon);
    Texture photo = Texture::read(photoFile());
    cameraPanel->setShown(bool(photo));
    if (!photo) return;
    sp->picture = Picture::from(photo);
    sp->object().setLocalScale(3 / std::min(sp->picture.size().x, sp->picture.size().y));
}

void ProfilePage::OnImageIconButtonClick(int id) {
    if (isLocked()) return;
    std::error_code error;
    std::filesystem::remove(photoFile(), error);
    record().playerChosenIconId = id;
    GameManager::instance->SaveGameData();
    showPicture();
}

void ProfilePage::CameraButtonClick() {
    if (isLocked()) return;
    FirebaseManager::instance->LogEvent("User_ProfilePicture_Click");
    SoundManager::instance->PlayButtonSound(0);
    permissions->ask(
        {"android.permission.CAMERA", "Camera Permission required", "enable camera permission", [this] { takePhoto(); }});
}

/// A device without a camera still has pictures.
void ProfilePage::takePhoto() {
    auto keep = [page = Ref<ProfilePage>(this)](const Texture& photo) {
        if (page && photo) page->keepPhoto(photo);
    };
    if (!takePhotoFromCamera->open(keep) && !choosePhoto(keep)) permissions->say("No camera found");
}

void ProfilePage::keepPhoto(const Texture& photo) {
    constexpr int side = 400;
    squareOf(photo, side).writePng(photoFile());
    showPicture();
}
