/*
 * Shows one island of a long row at a time and leads from there to games, menus and the pages for
 * grown-ups. The number of the chosen island lives in the GameManager, so it outlasts a visit to
 * another scene. A jump with showIsland and a slide with moveTo both end in arrived, which shows
 * the title, lets go of distant islands and prepares the neighbours. The GameManager's buttonLock
 * keeps slides and the opening of doors from overlapping. The start of the app and a return from a
 * game take different ways through started.
 */
#include "home/home_screen/home_screen.h"

#include "core/ads/ad_manager.h"
#include "core/analytics/analytics_manager.h"
#include "core/cross_promotion/ad_in_house.h"
#include "core/game_manager/game_manager.h"
#include "core/grown_ups/grown_up_popup.h"
#include "core/helpers/draw.h"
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

constexpr const char* languageIsOpen = "LANGUAGEISOPEN";  // the app was ended before somebody chose one

GameManager& app() { return *GameManager::instance; }

}  // namespace

void HomeScreen::created() {
    // A second HomeScreen takes itself away before it listens, so closing the settings is not
    // answered twice.
    if (instance.get() != this) return remove();
    SettingsPanel::onClosed.listen(this, [this] { settingsButton->show(); });
    SettingsPanel::onRate.listen(this, &HomeScreen::rateButtonClick);
}

void HomeScreen::started() {
    SoundManager::instance->playMusic(music, true);
    SoundManager::instance->welcome();
    // The counter is compared before it grows: the first pass sees 0 and is the start of the app,
    // later ones are returns.
    bool isAppStart = GameManager::gameLoadTimes++ == 0;
    if (isAppStart) {
        app().gameData.timesPlayed++;
        chooseFirstIsland();
        // Saved after the choice of island, because that also sets the mark for the very first
        // time.
        app().saveGameData();
    }
    showIsland();
    if (isAppStart) {
        welcome();
        Account::finishSigningOut();
        checkTeacherDocumentStatus();
        ProgressBackup::getAllData();
    } else
        askForStars();
    AdManager::instance->hideBanner();
}

// ---- The row of islands

int HomeScreen::island() { return app().selectedMenuId; }

/// Any one, but the very first time the first.
void HomeScreen::chooseFirstIsland() {
    // The exchange returns the old mark and sets the new one, so this is true once for a saved
    // game. It then forces island 0, whatever was drawn.
    bool isVeryFirstTime = !std::exchange(app().gameData.loadingMainmenuNotForVeryFirstTime, true);
    auto islands = draw(islandCount(), islandCount());
    auto open = std::ranges::find_if(islands, [this](int one) { return hasOpenDoor(one); });
    app().selectedMenuId = isVeryFirstTime || open == islands.end() ? 0 : *open;
    log("GameManager.instance.SelectedMenuId  " + std::to_string(island()));
}

/// An island is made when it is first shown.
bool HomeScreen::hasOpenDoor(int island) const {
    // Doors can be looked for only after this. The island is hidden again below, and showIsland
    // later shows the chosen one.
    auto one = menus->child(island);
    one->show();
    auto doors = one->allBelow<IslandDoor>();
    bool isOpen = std::ranges::any_of(doors, [](auto& door) { return door->leadsSomewhere(); });
    one->hide();
    return isOpen;
}

void HomeScreen::showIsland() {
    updateArrows();
    // Island 3 at an offset of 24.5 puts the row at x = -73.5; its height stays.
    menus->setLocalPosition({-menuOffset * island(), menus->localPosition().y});
    arrived();
}

void HomeScreen::moveBy(int islands) {
    int next = island() + islands;
    if (!app().buttonLock && next >= 0 && next < islandCount()) run(moveTo(next));
}

Routine HomeScreen::moveTo(int next) {
    // The new number counts from the start of the slide, so the arrows already fit the goal. The
    // old title can still be found, since titled changes only in arrived.
    int from = std::exchange(app().selectedMenuId, next);
    updateArrows();
    showNear(from, next);
    {
        // Held for this block alone: for half a second neither arrows nor doors answer, and the
        // lock is gone before arrived runs.
        InputLock::Hold still(app().buttonLock);
        co_await moveLocal(menus, {-menuOffset * next, menus->localPosition().y}, 0.5f).ease(Ease::linear);
    }
    arrived();
    // Must follow arrived, or title() would still give the name of the island left behind.
    sayAloud(title()->get<LocalizedText>()->key);
}

void HomeScreen::showArrow(const std::string& side) {
    auto arrow = side == "left" ? leftArrow : rightArrow;
    if (!arrow->isShown() || app().buttonLock || app().worldLock) return;
    // Ends a wave that is still running, so that repeated pushes do not add up to a bigger arrow.
    motion::finishAll(arrow);
    punchScale(arrow, {0.35f, 0.35f}, 1);
}

Ref<Object> HomeScreen::title() const { return menus->child(titled)->child("Title"); }

void HomeScreen::updateArrows() {
    title()->hide();
    leftArrow->setShown(island() != 0);
    rightArrow->setShown(island() + 1 != islandCount());
}

void HomeScreen::arrived() {
    showNear(island(), island());
    titled = island();
    title()->show();
    onArrived();
    // At island 5, islands 4 and 6 keep their content for the next move, while 3 and 7 give theirs
    // back.
    for (int i = 0; i < islandCount(); i++)
        if (std::abs(i - island()) > 1)
            for (auto& content : menus->child(i)->allBelow<MadeWhenShown>(true)) content->letGo();
    // A preparation from before still has the neighbours of an earlier island in its list.
    preparing.stop();
    preparing = run(prepareNeighbours());
}

/// Islands that nobody can see rest.
void HomeScreen::showNear(int from, int to) {
    auto& islands = menus->children();
    for (int i = 0; i < static_cast<int>(islands.size()); i++) islands[i]->setShown(i == from || i == to);
}

/// So that the child can go on without a pause.
Routine HomeScreen::prepareNeighbours() {
    for (int neighbour : {island() + 1, island() - 1}) {
        co_await seconds(0.9f);           // the last island has been let go by then
        if (app().buttonLock) co_return;  // it is on its way already
        if (neighbour < 0 || neighbour >= islandCount()) continue;
        auto next = menus->child(neighbour);
        // There is no co_await between show and hide, so no frame is drawn with the neighbour in
        // it.
        next->show();
        readAhead(next);
        next->hide();
    }
}

// ---- Doors

void HomeScreen::enter(const std::string& submenuName) {
    if (app().buttonLock) return;
    playClick();
    app().goToScene(submenuName);
}

void HomeScreen::loadRewardGame(const std::string& name) {
    playClick();
    if (!app().gameData.isRewardAssetsDownloaded) return RewardPacks::instance->startRewardAssetsDownload();
    run(loadReward(name));
}

// The name is taken by value: the routine sleeps for a second, and a reference might not last that
// long.
Routine HomeScreen::loadReward(std::string name) {
    InputLock::Hold world(app().worldLock), buttons(app().buttonLock);
    co_await seconds(1);
    app().goToScene(name);
}

// ---- For grown-ups

/// The first time that the app is opened, and until somebody has chosen a language.
void HomeScreen::welcome() {
    // timesPlayed has already been raised, so the first opening has 1. If the app ends before a
    // language is chosen, the setting remains and the page returns at the next opening.
    if (app().gameData.timesPlayed != 1 && !settings.has(languageIsOpen)) return;
    settings.set(languageIsOpen, 1);
    welcomePage->show();
}

void HomeScreen::chooseLanguage() {
    playClick();
    welcomePage->hide();
    languagePage->show();
}

void HomeScreen::languageChosen() {
    settings.remove(languageIsOpen);
    // If nothing is ticked and the answer is negative, language 0 is taken.
    app().gameData.language = std::max(0, languagePage->getBelow<ToggleGroup>()->ticked());
    languagePage->hide();
    app().saveGameData();
    app().setLanguageFile();
    settingsPanel->show();
    settingsPanel->getBelow<SettingsPanel>()->begin();
}

/// Now and then on a return. Else the maker's other app is shown.
void HomeScreen::askForStars() {
    auto& data = app().gameData;
    // When the draw fails, the other app gets its turn, provided that it was not clicked before
    // and is ready.
    if (data.timesPlayed > 2 && mayAskForStars() && randomInt(1, 3) == 1)
        showRateUs();
    else if (!data.isInHouseAdClicked && AdInHouse::instance->isReady)
        AdInHouse::instance->showInHouseAdCanvas();
}

void HomeScreen::askGrownUp() {
    GrownUpPopup::instance->askThen([this] { openSettings(); });
}

void HomeScreen::openSettings() {
    AnalyticsManager::instance->logEvent("User_Setting_BUtton_Click");
    playClick();
    settingsPanel->show();
    settingsButton->hide();
}

/// A child who is offline is not bothered.
void HomeScreen::checkTeacherDocumentStatus() {
    // The server is asked last, so nobody but a teacher under review waits for it.
    if (Account::teacher() != Account::Teacher::underReview || !AccountServer::isReachable()) return;
    documentStatus->show();
    documentStatus->getBelow<DocumentStatus>()->checkStatusUploadDocument();
}

void LanguageButtons::created() {
    for (auto& language : languages) {
        auto one = copy(button, this);
        one->object().name = language;
        for (auto& text : one->object().allBelow<Text>(true)) text->text = language;
        // The saved language is an index into this list, so its order must stay as it is; at()
        // throws for a number beyond its end.
        one->setTicked(language == languages.at(GameManager::instance->gameData.language));
    }
    // The pattern is hidden last, so that the copies are not taken from a hidden button.
    button->hide();
}
