#include "home/settings/profile_page.h"

#include "core/analytics/analytics_manager.h"
#include "core/game_manager/game_manager.h"
#include "core/packs/device_full.h"
#include "core/player/arrivals.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/device/photos.h"
#include "engine/files.h"
#include "home/settings/settings_panel.h"

namespace {

std::filesystem::path photoFile() { return dataFolder() / "ProfilePic.png"; }
GameData& player() { return GameManager::instance->gameData; }

}  // namespace

void ProfilePage::created() {
    for (int id = 0; id < static_cast<int>(heads.size()); id++) {
        auto one = copy(headButton, headButton->object().parent());
        one->object().children().at(0)->get<Sprite>()->picture = heads[id];
        one->onTap.add(this, [this, id] { chooseHead(id); });
    }
    headButton->hide();
}

void ProfilePage::enabled() {
    arrivals::onRecord.listen(this, &ProfilePage::showWords);
    arrivals::onPicture.listen(this, &ProfilePage::showPicture);
    showWords();
    showPicture();
}

void ProfilePage::disabled() {
    arrivals::onRecord.forget(this);
    arrivals::onPicture.forget(this);
}

void ProfilePage::showWords() {
    nameText->setValue(player().playerName);
    dateOfBirthText->setValue(player().playerNameDateOfBirth);
}

void ProfilePage::saveName() {
    if (SettingsPanel::isLocked()) return;
    player().playerName = nameText->value();
    GameManager::instance->saveGameData();
}

void ProfilePage::openCalendar() {
    dateOfBirthText->endTyping();  // the keyboard would cover the days
    calendar->open(player().playerNameDateOfBirth);
}

void ProfilePage::pickDateOfBirth() {
    dateOfBirthText->setValue(calendar->text());
    saveDateOfBirth();
}

void ProfilePage::saveDateOfBirth() {
    if (SettingsPanel::isLocked()) return;
    player().playerNameDateOfBirth = dateOfBirthText->value();
    GameManager::instance->saveGameData();
}

// ---- The picture

void ProfilePage::showPicture() {
    size_t icon = std::clamp(player().playerChosenIconId, 0, static_cast<int>(heads.size()) - 1);
    head->picture = heads.at(icon);
    Texture photo = Texture::read(photoFile());
    photoFrame->setShown(bool(photo));
    head->object().setShown(!photo);
    if (!photo) return;
    constexpr float frameSize = 3;
    taken->picture = Picture::from(photo);
    taken->object().setLocalScale(frameSize / std::min(taken->picture.size().x, taken->picture.size().y));
}

void ProfilePage::chooseHead(int id) {
    if (SettingsPanel::isLocked()) return;
    removeFile(photoFile());
    player().playerChosenIconId = id;
    GameManager::instance->saveGameData();
    showPicture();
}

void ProfilePage::askForCamera() {
    if (SettingsPanel::isLocked()) return;
    AnalyticsManager::instance->logEvent("User_ProfilePicture_Click");
    playClick();
    permissions->ask(
        {"android.permission.CAMERA", "Camera Permission required", "enable camera permission", [this] { takePhoto(); }});
}

/// A device without a camera still has pictures.
void ProfilePage::takePhoto() {
    auto keep = [page = Ref<ProfilePage>(this)](const Texture& photo) {
        if (!page) return;
        if (photo) return page->keepPhoto(photo);
        page->permissions->say("This picture cannot be used. Please choose another one.");
    };
    if (!takePhotoFromCamera->open(keep) && !choosePhoto(keep)) permissions->say("No camera found");
}

void ProfilePage::keepPhoto(const Texture& photo) {
    constexpr int side = 400;
    if (!squareOf(photo, side).writePng(photoFile())) sayDeviceIsFull();
    showPicture();
}
