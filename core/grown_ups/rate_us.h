#pragma once
#include "engine/audio.h"
#include "engine/object.h"

/// A menu that now and then asks grown-ups for stars in the store. Who has rated or refused is not asked again; an app without a
/// page in the store asks nobody.
class RateUsManager : public Manager {
public:
    COMPONENT(RateUsManager, Manager, rateUs, please, staysAfterRating)
    OPERATIONS(RateUsManager, rateButtonClick, neverRate, hideRateUs)
    Ref<Object> rateUs;  ///< the page, `core/grown_ups/rate_us`; none where only the settings offer it
    AudioClip please;
    bool staysAfterRating = false;  ///< the page, until somebody closes it

    void showRateUs();
    void hideRateUs();
    void rateButtonClick();
    void neverRate();

protected:
    /// Nobody has answered yet, and there is a page to go to.
    static bool mayAskForStars();

private:
    Routine rate();
};

/// Opens the app's page in the store, and remembers that somebody was there.
void openStarsPage();
