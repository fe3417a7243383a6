/*
 * Runs the home screen: slides the row of islands, opens their doors and puts questions to
 * grown-ups. A slide goes from moveBy() through showNear() to arrived(), which settles what
 * depends on the current island; placeRow() ends the same way without the motion. SelectedMenuId
 * in the GameManager is the current island, while selectedtextId stays at the last one reached
 * until arrived() catches up. Two shared flags, disableClickOnUI and disableClickOnScreen, lock
 * the world, and code that sets them relies on a later step to lift them.
 */
#include "home/home_screen/scene_manager_nibbleton.h"

#include <numeric>

#include "core/ads/ad_manager.h"
#include "core/analytics/firebase_manager.h"
#include "core/cross_promotion/ad_in_house.h"
#include "core/game_manager/game_manager.h"
#include "core/grown_ups/grown_up_popup.h"
#include "core/packs/download_reward_assets.h"
#include "core/player/constant.h"
#include "core/scene_components/lifetime.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/log.h"
#include "engine/settings.h"
#include "engine/visual.h"
#include "home/accounts/account.h"
#include "home/accounts/account_area.h"
#include "home/accounts/store_and_get_data.h"
#include "home/home_screen/doors.h"
#include "home/settings/settings_panel.h"
#include "home/spoken_sign.h"

namespace {

constexpr float moveTime = 0.5f;

GameManager& app() { return *GameManager::instance; }
void click() { SoundManager::instance->PlayButtonSound(0); }

void askGrownUp(std::function<void()> then) { GrownUpPopup::instance->AddOnParentAccessListener(std::move(then)); }

}  // namespace

void SceneManagerNibbleton::created() {
    // A second manager removes itself before it listens to anything, so that it does not handle
    // the events as well.
    if (instance.get() != this) return remove();
    SettingsPanel::onClosed.listen(this, &SceneManagerNibbleton::settingsClosed);
    SettingsPanel::onRate.listen(this, &SceneManagerNibbleton::RateButtonClick);
}

void SceneManagerNibbleton::started() {
    app().disableClickOnScreen = app().disableClickOnUI = false;
    SoundManager::instance->Initialize();
    int earlierStarts = GameManager::gameLoadTimes++;
    if (earlierStarts == 0) {
        app().gameData.timesPlayed++;
        app().SaveGameData();
    }
    SoundManager::instance->PlayBackgroundMusic(bgSound, true);
    earlierStarts == 0 ? AutoSetMenuForEntryTime() : SetMenuBackFromSubmenu();
    // Has to follow the placing of the row: arrived() lifts both locks and would undo those that
    // welcome() sets.
    greetGrownUps(earlierStarts);
    if (earlierStarts == 0) {
        Account::finishSigningOut();
        CheckTeacherDOcumentStatus();
        GetAllData();
    }
    AdManager::instance->HideBanner();
}

// ---- The row of islands

int SceneManagerNibbleton::island() const { return app().SelectedMenuId; }

void SceneManagerNibbleton::moveBy(int islands) {
    int from = island(), to = from + islands;
    if (app().disableClickOnUI || to < 0 || to >= TotalNumberOfMenus) return;
    // Drops further swipes until arrived() lifts it, so that two slides never pull at the row at
    // once.
    app().disableClickOnUI = true;
    app().SelectedMenuId = to;
    updateArrows();
    showNear(from, to);
    // With an offset of 24.5, the row stands at x = -73.5 for island 3. The title is read after
    // arrived(), when selectedtextId already means the new island.
    moveLocal(Menus, {-menuOffset * to, Menus->localPosition().y}, moveTime).ease(Ease::linear).then([this] {
        arrived();
        sayAloud(Menus->child(selectedtextId)->child("Title")->get<LocalizedUIText>()->key);
    });
}

void SceneManagerNibbleton::showArrow(const std::string& side) {
    auto arrow = side == "left" ? leftArrow : rightArrow;
    if (!arrow->isShown() || app().disableClickOnUI || app().disableClickOnScreen) return;
    // Brings a punch that is still running to its end, so that the new one starts from the arrow's
    // resting size.
    motion::finishAll(arrow);
    punchScale(arrow, {0.35f, 0.35f}, 1);
}

void SceneManagerNibbleton::AutoSetMenuForEntryTime() {
    std::vector<int> islands(std::min(LastRandomNumberOfMenus, TotalNumberOfMenus));
    std::iota(islands.begin(), islands.end(), 0);
    // Draws without putting back, so there are at most as many rounds as islands. If none has an
    // open door, the last one drawn stays.
    do {
        int drawn = randomInt(0, static_cast<int>(islands.size()));
        app().SelectedMenuId = islands[drawn];
        islands.erase(islands.begin() + drawn);
    } while (!hasOpenDoor(island()) && !islands.empty());
    if (!std::exchange(app().gameData.loadingMainmenuNotForVeryFirstTime, true)) {
        app().SaveGameData();
        app().SelectedMenuId = 0;
    }
    log("GameManager.instance.SelectedMenuId  " + std::to_string(island()));
    placeRow();
}

/// An island is made when it is first shown.
bool SceneManagerNibbleton::hasOpenDoor(int island) const {
    // Shown for a moment so that its doors exist when they are asked for. The island chosen in the
    // end is shown again by arrived().
    auto one = Menus->child(island);
    one->show();
    auto doors = one->allBelow<IslandDoor>();
    bool isOpen = std::ranges::any_of(doors, [](auto& door) { return door->leadsSomewhere(); });
    one->hide();
    return isOpen;
}

// No draw here: SelectedMenuId still holds the island that the child left.
void SceneManagerNibbleton::SetMenuBackFromSubmenu() { placeRow(); }

void SceneManagerNibbleton::placeRow() {
    updateArrows();
    Menus->setLocalPosition({-menuOffset * island(), Menus->localPosition().y});
    arrived();
}

void SceneManagerNibbleton::updateArrows() {
    // During a slide selectedtextId still means the island being left, so it is the old title that
    // goes; arrived() shows the new one.
    Menus->child(selectedtextId)->child("Title")->hide();
    leftArrow->setShown(island() != 0);
    rightArrow->setShown(island() + 1 != TotalNumberOfMenus);
}

void SceneManagerNibbleton::arrived() {
    app().disableClickOnScreen = app().disableClickOnUI = false;
    showNear(island(), island());
    // The island reached before this one. Going from 4 to 5, islands 4 and 6 keep their contents,
    // those farther away let go of theirs, and only 6 is left to prepare.
    int from = std::exchange(selectedtextId, island());
    Menus->child(selectedtextId)->child("Title")->show();
    // Sent once the island is shown, so that components which start listening when they are
    // enabled hear of it.
    onArrived(island());
    for (int i = 0; i < TotalNumberOfMenus; i++)
        if (std::abs(i - island()) > 1)
            for (auto& content : Menus->child(i)->allBelow<MadeWhenShown>(true)) content->letGo();
    // A preparation begun on the last island would otherwise go on with the neighbours of that
    // one.
    preparing.stop();
    preparing = run(prepareNeighbours(from));
}

/// Islands that nobody can see rest.
void SceneManagerNibbleton::showNear(int from, int to) {
    auto& islands = Menus->children();
    for (int i = 0; i < static_cast<int>(islands.size()); i++) islands[i]->setShown(i == from || i == to);
}

/// So that the child can go on without a pause. The island that it comes from is still there.
Routine SceneManagerNibbleton::prepareNeighbours(int from) {
    // The wait comes before the test, so the left neighbour has its turn 1.8 s after the arrival
    // even if the right one is skipped.
    for (int neighbour : {island() + 1, island() - 1}) {
        co_await seconds(0.9f);                 // the last island has been let go by then
        if (app().disableClickOnUI) co_return;  // it is on its way already
        if (neighbour == from || neighbour < 0 || neighbour >= TotalNumberOfMenus) continue;
        auto next = Menus->child(neighbour);
        next->show();
        readAhead(next);
        next->hide();
    }
}

// ---- Doors

void SceneManagerNibbleton::OnPlayButtonClick(const std::string& submenuName) {
    if (app().disableClickOnUI) return;
    click();
    app().disableClickOnScreen = true;
    app().LoadScene(submenuName, false);
}

void SceneManagerNibbleton::LoadRewardGame(const std::string& name) {
    if (!app().gameData.isRewardAssetsDownloaded) return DownloadRewardAssetsAndScene::instance->StartRewardAssetsDownload();
    // A second tap during the wait of one second finds the flag set and does not load the scene
    // again.
    if (!std::exchange(isLoadRewardSceneStarted, true)) run(loadReward(name));
}

// The name is taken by value, because it is used after the wait, when the caller's string may be
// gone.
Routine SceneManagerNibbleton::loadReward(std::string name) {
    app().disableClickOnScreen = app().disableClickOnUI = true;
    co_await seconds(1);
    app().disableClickOnUI = false;
    app().LoadScene(name, false);
}

// ---- For grown-ups

void SceneManagerNibbleton::greetGrownUps(int earlierStarts) {
    auto& data = app().gameData;
    if (earlierStarts == 0) {
        // started() has already counted this opening, so 1 means the first ever. Stars and the
        // in-house ad are kept for later starts of the home screen.
        if (data.timesPlayed == 1) welcome();
        return;
    }
    if (data.timesPlayed > 2 && mayAskForStars() && randomInt(1, 3) == 1)
        ShowRateUsCanvas();
    else if (!data.isInHouseAdClicked && app().isInHouseAdReady)
        app().inhouseAds->ShowInHouseAdCanvas();
}

void SceneManagerNibbleton::welcome() {
    app().disableClickOnScreen = app().disableClickOnUI = true;
    welcomeCanvas->show();
}

void SceneManagerNibbleton::CloseWelcomeCanvas() {
    app().disableClickOnUI = false;
    click();
    welcomeCanvas->hide();
    // The islands stay locked through the language pop-up and the settings, until settingsClosed()
    // frees them.
    app().disableClickOnScreen = true;
    languagePopUp->show();
}

void SceneManagerNibbleton::OnLanguageYesButtonClick() {
    // The number of the ticked toggle is stored as it is, or 0 without one. TalesOrCars compares
    // it with the values of Language, so the toggles must stand in the same order.
    app().gameData.language = GetActiveToggleValue();
    languagePopUp->hide();
    app().SaveGameData();
    app().SetLanguageFile();
    settingsCanvas->show();
    settingsCanvas->getBelow<SettingsPanel>()->begin();
}

void SceneManagerNibbleton::EnableDisableSettingsCanvas(bool value) {
    if (value) FirebaseManager::instance->LogEvent("User_Setting_BUtton_Click");
    click();
    settingsCanvas->setShown(value);
    settingsButton->setShown(!value);
    // The world is locked exactly as long as the settings are open. When the panel closes by
    // itself, settingsClosed() does this part.
    app().disableClickOnScreen = value;
}

void SceneManagerNibbleton::settingsClosed() {
    settingsButton->show();
    app().disableClickOnScreen = false;
}

void SceneManagerNibbleton::ParentalBtnClick() {
    askGrownUp([this] { EnableDisableSettingsCanvas(true); });
}

void SceneManagerNibbleton::AppAdClick(int appId) {
    constexpr int allApps = 17;
    if (appId == allApps) return askGrownUp([] { app().MoreAppsButtonClick(); });
    std::string page = settings.get("APPAD" + std::to_string(appId), "");
    // Id 3 looks up APPAD3; without a page nobody is asked. The page is copied into the callback,
    // since the answer may come after this call has returned.
    if (!page.empty()) askGrownUp([page] { app().OpenLink(page + std::string(Constant::UTM_SOURCE_MOREAPPS)); });
}

// ---- With an account, when the app opens

/// A child who is offline is not bothered.
void SceneManagerNibbleton::CheckTeacherDOcumentStatus() {
    if (Account::teacher() != Account::Teacher::underReview || !APIManager::isReachable()) return;
    documentStatus->show();
    documentStatus->getBelow<DocumentStatus>()->CheckStatusUploadDocument();
}

void SceneManagerNibbleton::GetAllData() { StoreAndGetData::GetWhatIsNewer(); }

// ---- The first pages

void LanguageButtons::created() {
    for (auto& language : languages) {
        auto one = copy(button, this);
        one->object().name = language;
        for (auto& text : one->object().allBelow<Text>(true)) text->text = language;
        one->setTicked(language == languages[0]);
    }
    // It is only the pattern for the copies, and is hidden once they have been taken from it.
    button->hide();
}

void Welcome::started() { run(keepLocked()); }

/// Others that begin with the app may still unlock the world.
Routine Welcome::keepLocked() {
    // Locks at once, after 0.5 s and after 1.5 s. The last pause is 0, as no further lock follows
    // it.
    for (float pause : {0.5f, 1.f, 0.f}) {
        app().disableClickOnScreen = true;
        co_await seconds(pause);
    }
}
void Welcome::Close() { SceneManagerNibbleton::instance->CloseWelcomeCanvas(); }
