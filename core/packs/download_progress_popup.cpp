#include "core/packs/download_progress_popup.h"

#include "core/game_manager/game_manager.h"
#include "core/localization/localization_manager.h"
#include "core/packs/device_full.h"
#include "engine/web.h"

void DownloadProgressPopup::show(float share) {
    progressBar->fill = share;
    auto& words = *LocalizationManager::instance;
    int percent = static_cast<int>(share * 100);
    progressText->text =
        words.getLocalizedValue("Downloading", progressText) + GameManager::instance->getLocalizedNumber(percent) + "%";
}

void DownloadProgressPopup::destroyThis() { destroy(); }

bool PackDownloader::checkOnline() {
    bool is = isNetworkReachable();
    if (!is) noInternetPopup->show();
    return is;
}

void PackDownloader::openPopUp() {
    if (!downloadProgressPopUp) downloadProgressPopUp = copy(progressTemplate)->getBelow<DownloadProgressPopup>();
}

void PackDownloader::closePopUp() {
    if (downloadProgressPopUp) downloadProgressPopUp->destroyThis();
}

void PackDownloader::hasFailed(const PackFetch& fetch) {
    if (!downloadProgressPopUp) return;
    closePopUp();
    fetch.isDeviceFull() ? sayDeviceIsFull() : noInternetPopup->show();
}

void PackDownloader::showProgress(float share) {
    if (downloadProgressPopUp) downloadProgressPopUp->show(share);
}
