#pragma once
#include "engine/event.h"
#include "engine/object.h"

/// The banner at the lower edge and the page between two games. No ads are shown: nobody is asked for consent, and without it
/// there are none. In test mode a strip takes the banner's place, to see that no scene needs it.
class AdManager : public Manager {
public:
    MANAGER(AdManager, Manager, isTestMode, bannerView)
    bool isTestMode = false;
    Ref<Object> bannerView;
    static inline Event<> onAdAvailable;

    void showBanner();
    void hideBanner();
    void showInterstitial() {}

    void created() override;
    void started() override;

private:
    bool isReady = false;
};
