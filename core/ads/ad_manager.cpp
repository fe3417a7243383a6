#include "core/ads/ad_manager.h"

void AdManager::created() {
    if (instance.get() != this) destroy();
}

void AdManager::started() {
    if (isTestMood) after(4, [this] { isReady = true; });
}

void AdManager::ShowBanner() {
    if (isReady && bannerView) bannerView->show();
}

void AdManager::HideBanner() {
    if (bannerView) bannerView->hide();
}
