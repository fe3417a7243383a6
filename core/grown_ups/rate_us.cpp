#include "core/grown_ups/rate_us.h"

#include "core/game_manager/game_manager.h"
#include "core/grown_ups/grown_up_popup.h"
#include "core/links/links.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/settings.h"

namespace {
GameManager& app() { return *GameManager::instance; }
std::string starsPage() { return pageAddress("STOREPAGE"); }
}  // namespace

void openStarsPage() {
    if (!openOrExplain(starsPage())) return;
    app().gameData.isRateUs = true;
    app().saveGameData();
}

bool RateUsManager::mayAskForStars() { return !app().gameData.isRateUs && !app().gameData.isRateUsNever && !starsPage().empty(); }

void RateUsManager::showRateUs() {
    if (app().gameData.isRateUs || app().worldLock || starsPage().empty()) return;
    play(please);
    rateUs->show();
}

void RateUsManager::hideRateUs() {
    if (app().buttonLock) return;
    playClick();
    rateUs->hide();
}

void RateUsManager::rateButtonClick() {
    playClick();
    GrownUpPopup::instance->askThen([this] {
        if (rateUs && rateUs->isShown() && !staysAfterRating) hideRateUs();
        run(rate());
    });
}

Routine RateUsManager::rate() {
    if (app().buttonLock) co_return;
    {
        InputLock::Hold still(app().buttonLock);
        playClick();
        co_await seconds(0.6f);
    }
    openStarsPage();
}

void RateUsManager::neverRate() {
    if (app().buttonLock) return;
    app().gameData.isRateUs = true;
    app().saveGameData();
    hideRateUs();
}
