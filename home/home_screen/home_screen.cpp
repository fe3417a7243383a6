#include "home/home_screen/home_screen.h"

#include <numeric>

#include "core/ads/ad_manager.h"
#include "core/analytics/analytics_manager.h"
#include "core/cross_promotion/ad_in_house.h"
#include "core/game_manager/game_manager.h"
#include "core/grown_ups/grown_up_popup.h"
#include "core/packs/reward_packs.h"
#include "core/scene_components/lifetime.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/log.h"
#include "engine/settings.h"
#include "engine/visual.h"
#include "home/accounts/account.h"
#include "home/accounts/account_area.h"
#include "home/accounts/progress_backup.h"
#include "home/home_screen/doors.h"
#include "home/settings/settings_panel.h"
#include "home/spoken_sign.h"

namespace {

constexpr float moveTime = 0.5f;
constexpr const char* languageIsOpen = "LANGUAGEISOPEN";  // the app was ended before somebody chose one

GameManager& app() { return *GameManager::instance; }
void click() { SoundManager::instance->playButtonSound(0); }

}  // namespace

void HomeScreen::created() {
    if (instance.get() != this) return remove();
    SettingsPanel::onClosed.listen(this, &HomeScreen::settingsClosed);
    SettingsPanel::onRate.listen(this, &HomeScreen::rateButtonClick);
}

void HomeScreen::started() {
    app().worldLock = app().buttonLock = false;
    SoundManager::instance->initialize();
    int earlierStarts = GameManager::gameLoadTimes++;
    if (earlierStarts == 0) {
        app().gameData.timesPlayed++;
        app().saveGameData();
    }
    SoundManager::instance->playMusic(music, true);
    earlierStarts == 0 ? autoSetMenuForEntryTime() : setMenuBackFromSubmenu();
    greetGrownUps(earlierStarts);
    if (earlierStarts == 0) {
        Account::finishSigningOut();
        checkTeacherDocumentStatus();
        getAllData();
    }
    AdManager::instance->hideBanner();
}

// ---- The row of islands

int HomeScreen::island() const { return app().selectedMenuId; }

void HomeScreen::moveBy(int islands) {
    int from = island(), to = from + islands;
    if (app().buttonLock || to < 0 || to >= menuCount) return;
    app().buttonLock = true;
    app().selectedMenuId = to;
    updateArrows();
    showNear(from, to);
    moveLocal(menus, {-menuOffset * to, menus->localPosition().y}, moveTime).ease(Ease::linear).then([this] {
        arrived();
        sayAloud(menus->child(selectedTextId)->child("Title")->get<LocalizedText>()->key);
    });
}

void HomeScreen::showArrow(const std::string& side) {
    auto arrow = side == "left" ? leftArrow : rightArrow;
    if (!arrow->isShown() || app().buttonLock || app().worldLock) return;
    motion::finishAll(arrow);
    punchScale(arrow, {0.35f, 0.35f}, 1);
}

void HomeScreen::autoSetMenuForEntryTime() {
    std::vector<int> islands(std::min(lastRandomNumberOfMenus, menuCount));
    std::iota(islands.begin(), islands.end(), 0);
    do {
        int drawn = randomInt(0, static_cast<int>(islands.size()));
        app().selectedMenuId = islands[drawn];
        islands.erase(islands.begin() + drawn);
    } while (!hasOpenDoor(island()) && !islands.empty());
    if (!std::exchange(app().gameData.loadingMainmenuNotForVeryFirstTime, true)) {
        app().saveGameData();
        app().selectedMenuId = 0;
    }
    log("GameManager.instance.SelectedMenuId  " + std::to_string(island()));
    placeRow();
}

/// An island is made when it is first shown.
bool HomeScreen::hasOpenDoor(int island) const {
    auto one = menus->child(island);
    one->show();
    auto doors = one->allBelow<IslandDoor>();
    bool isOpen = std::ranges::any_of(doors, [](auto& door) { return door->leadsSomewhere(); });
    one->hide();
    return isOpen;
}

void HomeScreen::setMenuBackFromSubmenu() { placeRow(); }

void HomeScreen::placeRow() {
    updateArrows();
    menus->setLocalPosition({-menuOffset * island(), menus->localPosition().y});
    arrived();
}

void HomeScreen::updateArrows() {
    menus->child(selectedTextId)->child("Title")->hide();
    leftArrow->setShown(island() != 0);
    rightArrow->setShown(island() + 1 != menuCount);
}

void HomeScreen::arrived() {
    app().worldLock = app().buttonLock = false;
    showNear(island(), island());
    int from = std::exchange(selectedTextId, island());
    menus->child(selectedTextId)->child("Title")->show();
    onArrived(island());
    for (int i = 0; i < menuCount; i++)
        if (std::abs(i - island()) > 1)
            for (auto& content : menus->child(i)->allBelow<MadeWhenShown>(true)) content->letGo();
    preparing.stop();
    preparing = run(prepareNeighbours(from));
}

/// Islands that nobody can see rest.
void HomeScreen::showNear(int from, int to) {
    auto& islands = menus->children();
    for (int i = 0; i < static_cast<int>(islands.size()); i++) islands[i]->setShown(i == from || i == to);
}

/// So that the child can go on without a pause. The island that it comes from is still there.
Routine HomeScreen::prepareNeighbours(int from) {
    for (int neighbour : {island() + 1, island() - 1}) {
        co_await seconds(0.9f);           // the last island has been let go by then
        if (app().buttonLock) co_return;  // it is on its way already
        if (neighbour == from || neighbour < 0 || neighbour >= menuCount) continue;
        auto next = menus->child(neighbour);
        next->show();
        readAhead(next);
        next->hide();
    }
}

// ---- Doors

void HomeScreen::onPlayButtonClick(const std::string& submenuName) {
    if (app().buttonLock) return;
    click();
    app().worldLock = true;
    app().goToScene(submenuName, false);
}

void HomeScreen::loadRewardGame(const std::string& name) {
    if (!app().gameData.isRewardAssetsDownloaded) return RewardPacks::instance->startRewardAssetsDownload();
    if (!std::exchange(isLoadRewardSceneStarted, true)) run(loadReward(name));
}

Routine HomeScreen::loadReward(std::string name) {
    app().worldLock = app().buttonLock = true;
    co_await seconds(1);
    app().buttonLock = false;
    app().goToScene(name, false);
}

// ---- For grown-ups

void HomeScreen::greetGrownUps(int earlierStarts) {
    auto& data = app().gameData;
    if (earlierStarts == 0) {
        if (data.timesPlayed == 1 || settings.has(languageIsOpen)) welcome();
        return;
    }
    if (data.timesPlayed > 2 && mayAskForStars() && randomInt(1, 3) == 1)
        showRateUs();
    else if (!data.isInHouseAdClicked && AdInHouse::instance->isReady)
        AdInHouse::instance->showInHouseAdCanvas();
}

void HomeScreen::welcome() {
    settings.set(languageIsOpen, 1);
    app().worldLock = app().buttonLock = true;
    welcomeCanvas->show();
}

void HomeScreen::closeWelcomeCanvas() {
    app().buttonLock = false;
    click();
    welcomeCanvas->hide();
    app().worldLock = true;
    languagePopUp->show();
}

void HomeScreen::onLanguageYesButtonClick() {
    settings.remove(languageIsOpen);
    app().gameData.language = getActiveToggleValue();
    languagePopUp->hide();
    app().saveGameData();
    app().setLanguageFile();
    settingsPanel->show();
    settingsPanel->getBelow<SettingsPanel>()->begin();
}

void HomeScreen::enableDisableSettingsCanvas(bool value) {
    if (value) AnalyticsManager::instance->logEvent("User_Setting_BUtton_Click");
    click();
    settingsPanel->setShown(value);
    settingsButton->setShown(!value);
    app().worldLock = value;
}

void HomeScreen::settingsClosed() {
    settingsButton->show();
    app().worldLock = false;
}

void HomeScreen::parentalButtonClick() {
    GrownUpPopup::instance->askThen([this] { enableDisableSettingsCanvas(true); });
}

// ---- With an account, when the app opens

/// A child who is offline is not bothered.
void HomeScreen::checkTeacherDocumentStatus() {
    if (Account::teacher() != Account::Teacher::underReview || !AccountServer::isReachable()) return;
    documentStatus->show();
    documentStatus->getBelow<DocumentStatus>()->checkStatusUploadDocument();
}

void HomeScreen::getAllData() { ProgressBackup::getWhatIsNewer(); }

// ---- The first pages

void LanguageButtons::created() {
    for (auto& language : languages) {
        auto one = copy(button, this);
        one->object().name = language;
        for (auto& text : one->object().allBelow<Text>(true)) text->text = language;
        one->setTicked(language == languages[0]);
    }
    button->hide();
}

void Welcome::started() { run(keepLocked()); }

/// Others that begin with the app may still unlock the world.
Routine Welcome::keepLocked() {
    for (float pause : {0.5f, 1.f, 0.f}) {
        app().worldLock = true;
        co_await seconds(pause);
    }
}
void Welcome::close() { HomeScreen::instance->closeWelcomeCanvas(); }
