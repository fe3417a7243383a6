/*
 * Shows the strip only after the delay that test mode begins in started; an earlier request is
 * dropped, not kept.
 */
#include "core/ads/ad_manager.h"

void AdManager::created() {
    if (instance.get() != this) destroy();
}

void AdManager::started() {
    if (isTestMode) after(4, [this] { isReady = true; });
}

void AdManager::showBanner() {
    if (isReady && bannerView) bannerView->show();
}

void AdManager::hideBanner() {
    if (bannerView) bannerView->hide();
}
