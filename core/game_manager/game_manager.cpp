#include "core/game_manager/game_manager.h"

#include <optional>

#include "core/analytics/analytics_manager.h"
#include "core/links/content_server.h"
#include "core/links/links.h"
#include "core/localization/localization_manager.h"
#include "core/player/constant.h"
#include "core/player/first_rewards.h"
#include "core/player/saved_game.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/files.h"
#include "engine/game.h"
#include "engine/lines.h"
#include "engine/log.h"
#include "engine/settings.h"
#include "engine/touch.h"
#include "engine/web.h"

namespace {

const bool comesFirst = (game::beginWith("core/managers"), true);

/// While a scene is on its way behind the loading screen.
struct Change {
    InputLock::Hold world{GameManager::instance->worldLock}, buttons{GameManager::instance->buttonLock};
};
std::optional<Change> change;
bool isAnotherOpening = false;
/// When the old scene is gone and the new one has not begun, so that this finds nothing locked.
const bool endsBetweenScenes = [] {
    game::at(game::Phase::closed, [] {
        change.reset();
        isAnotherOpening = true;
    });
    return true;
}();
}  // namespace

void GameManager::created() {
    if (instance.get() != this) return destroy();
    object().makeLasting();
    isWorldLocked = [] { return instance && instance->worldLock; };
    setLogging(!disableAllLogInGame);
    gameData = SavedGame::load();
    moreApps = settings.get("MOREAPPS", "");
    if (gameData.timesPlayed == 0) {
        gameData.isMusicOn = gameData.isSoundOn = true;
        gameData.language = languageOfDevice();
    }
    if (!gameData.dataIsSavedForPhase4) giveFirstRewards();
    giveFirstSmileys();
    keepMessagesBack();
}

void GameManager::started() { run(begin()); }

Routine GameManager::begin() {
    setLanguageFile();
    co_await seconds(2);
    fetchMoreApps();
}

void GameManager::giveFirstRewards() {
    ::giveFirstRewards(gameData);
    settings.set("coinforpetcare", 0);
    saveGameData();
}

/// Record and setting are two files: where one of them got lost, the child's savings stay.
void GameManager::giveFirstSmileys() {
    if (settings.get("coinforpetcare", 0) != 0) return;
    settings.set("coinforpetcare", 1);
    gameData.TotalSmiley = std::max(gameData.TotalSmiley, firstSmileys);
    saveGameData();
}

/// Reports each scene that opens, in place of others or on top of them.
void GameManager::frame() {
    const std::string& now = activeScene();
    bool liesOnTop = now != seenScene && isOpen(seenScene);
    bool isNew = std::exchange(isAnotherOpening, false) || liesOnTop;
    if (isNew && AnalyticsManager::instance) AnalyticsManager::instance->logEventSceneName();
    seenScene = now;
}

void GameManager::appPaused(bool isPaused) {
    if (isPaused) saveGameData();
}

void GameManager::saveGameData() { SavedGame::save(gameData); }

void GameManager::setLanguageFile() {
    std::string language(languageNames[std::clamp(gameData.language, 0, static_cast<int>(languageNames.size()) - 1)]);
    setSpokenLanguage(language);
    LocalizationManager::instance->loadLocalizedText(language + ".json");
}

std::string GameManager::getLocalizedNumber(int number) const {
    std::string digits;
    for (char digit : std::to_string(number)) digits += LocalizationManager::instance->getLocalizedValue({digit});
    return digits;
}

// ---- From scene to scene

void GameManager::goToScene(const std::string& sceneName) { load(sceneName, false); }
void GameManager::openOnTop(const std::string& sceneName) { load(sceneName, true); }

/// The first way out counts: a second hand may find another one, and a back key is hit over and over.
void GameManager::load(const std::string& sceneName, bool isAdditive) {
    if (!change && canLoad(sceneName)) run(loadBehindScreen(sceneName, isAdditive));
}

void GameManager::openAtOnce(const std::string& sceneName) {
    if (!change) openScene(sceneName);
}

void GameManager::openQuietly(const std::string& sceneName, std::function<void()> whenOpen) {
    if (canLoad(sceneName)) run(loadLightly(sceneName, std::move(whenOpen)));
}

bool GameManager::canLoad(const std::string& sceneName) {
    if (sceneExists(sceneName)) return true;
    logMistake("there is no scene called " + sceneName);
    return false;
}

Routine GameManager::loadBehindScreen(std::string sceneName, bool isAdditive) {
    change.emplace();
    co_await realSeconds(0.1f);
    SoundManager::instance->beginSilence();
    enableLoadingScreen();
    co_await realSeconds(0.5f);
    auto load = isAdditive ? addScene(sceneName) : loadScene(sceneName);
    co_await until([&load] { return load.isDone(); });
    disableLoadingScreen();
    if (!isAdditive) co_return;
    SoundManager::instance->endSilence();
    change.reset();
}

Routine GameManager::loadLightly(std::string sceneName, std::function<void()> whenDone) {
    InputLock::Hold still(worldLock);
    co_await realSeconds(0.1f);
    auto load = addScene(sceneName);
    co_await until([&load] { return load.isDone(); });
    makeActive(sceneName);
    if (whenDone) events::guarded(this, whenDone);
}

void GameManager::unloadScene(const std::string& sceneName, std::function<void()> onUnloadComplete) {
    if (sceneName != mainSceneName)
        closeScene(sceneName, std::move(onUnloadComplete));
    else if (onUnloadComplete)
        onUnloadComplete();
}

void GameManager::enableLoadingScreen() {
    if (loadingCamera) loadingCamera->show();
    if (loadingScreen) loadingScreen->show();
}

void GameManager::disableLoadingScreen() {
    if (loadingScreen) loadingScreen->hide();
    if (loadingCamera) loadingCamera->hide();
}

// ---- Messages and links

/// Nothing is said while the app opens.
void GameManager::keepMessagesBack() {
    auto messages = notificationPanel ? notificationPanel->parent() : nullptr;
    if (!messages) return;
    messages->hide();
    after(4, [messages] { messages->show(); });
}

void GameManager::showMessage(const std::string& message, float seconds) {
    if (!notificationPanel) return;
    notificationText->text = message;
    notificationPanel->show();
    messageEnd.stop();  // a message that has taken the place of another one has its full time, too
    messageEnd = after(seconds, [this] { notificationPanel->hide(); });
}

void GameManager::openLink(const std::string& link) {
    if (!buttonLock) run(openAfterSound(link));
}

Routine GameManager::openAfterSound(std::string link) {
    {
        InputLock::Hold still(buttonLock);
        playClick();
        co_await seconds(0.6f);
    }
    openOrExplain(link);
}

void GameManager::fetchMoreApps() {
    auto address = onContentServer("/wp-content/uploads/MoreAppsLink/MoreApps.txt");
    if (address.empty() || !isNetworkReachable()) return;
    web.get(address, [manager = Ref<GameManager>(this)](auto& answer) {
        std::string link = split(answer.body, '\n').front();
        if (manager && answer.isGood() && isLink(link)) manager->moreApps = link;
    });
}

void GameManager::openFacebook() { openLink(Constant::FACEBOOK()); }
void GameManager::moreAppsButtonClick() { openLink(moreApps); }

/// One of two pages, or the only one that is known.
void GameManager::openYoutube() {
    std::string video = settings.get("YOUTUBE_VIDEO", ""), channel = settings.get("YOUTUBE_SUBSCRIBE", "");
    openOrExplain(channel.empty() || (!video.empty() && randomInt(0, 2) == 1) ? video : channel);
}

void GameManager::exit() {
    playClick();
    quitApp();
}
