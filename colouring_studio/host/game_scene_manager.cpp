#include "colouring_studio/host/game_scene_manager.h"

#include "colouring_studio/host/painting.h"
#include "core/game_manager/game_manager.h"
#include "engine/picture_store.h"
#include "engine/while.h"

namespace colouring_studio {

/// Nobody is seen in white who has been coloured.
static bool isEverybodyDressed() {
    return std::ranges::all_of(findAll<CharacterModel>(), [](auto& model) { return model->isDressed(); });
}

void GameSceneManager::created() {
    StudioEvents::onGameModeChangeRequested.listen(this, &GameSceneManager::changeMode);
    StudioEvents::onForceCloseDrawingModeRequested.listen(this, [this] { changeMode(GameMode::menu); });
    StudioEvents::onQuickDrawRequested.listen(this, [this](Ref<StudioCharacter> character) {
        ChosenCharacter::small = character;
        changeMode(GameMode::quickDraw);
    });
}

const CategoryGame& GameSceneManager::dataOf(GameCategory category) const {
    auto found = std::ranges::find(games, category, &CategoryGame::gameCategory);
    static const CategoryGame none;
    return found == games.end() ? none : *found;
}

/// Who lacks a scene lands in the menu.
std::string GameSceneManager::sceneOf(GameMode mode) const {
    std::string scene = mode == GameMode::gameplay ? game().sceneName : drawingScene;
    return mode == GameMode::menu || !sceneExists(scene) ? menuScene : scene;
}

void GameSceneManager::changeMode(GameMode gameMode) {
    if (!isOnItsWay) run(currentMode == GameMode::quickDraw ? endQuickDraw() : change(gameMode));
}

Routine GameSceneManager::change(GameMode to) {
    While changing(isOnItsWay);
    std::string next = sceneOf(to);
    currentMode = next == menuScene ? GameMode::menu : to;
    co_await drawCurtain(true);
    std::string before = std::exchange(shown, next);
    if (to == GameMode::quickDraw)
        putAside(game().sceneName);
    else if (!before.empty())
        co_await close(before);
    pictures::makeRoom();  // nothing of the scene before is seen in the next one
    co_await open(next);
    changing.end();
    StudioEvents::onGameModeChanged(currentMode);
    co_await until(isEverybodyDressed);
    co_await drawCurtain(false);
}

/// Back into the game that waits below, whatever was asked for.
Routine GameSceneManager::endQuickDraw() {
    While changing(isOnItsWay);
    co_await drawCurtain(true);
    co_await close(shown);
    shown = game().sceneName;
    takeBack(shown);
    makeActive(shown);
    currentMode = GameMode::gameplay;
    changing.end();
    StudioEvents::onResumeGameplayRequested();
    co_await drawCurtain(false);
}

Routine GameSceneManager::close(std::string scene) {
    auto isClosed = std::make_shared<bool>(false);  // the child may leave the studio meanwhile
    std::function<void()> whenClosed = [isClosed] { *isClosed = true; };
    GameManager::instance->unloadScene(scene, whenClosed);
    co_await until([&isClosed] { return *isClosed; });
}

/// The loading screen comes only where it would be seen for longer than a blink.
Routine GameSceneManager::open(std::string scene) {
    auto isOpen = std::make_shared<bool>(false);
    std::function<void()> whenOpen = [isOpen] { *isOpen = true; };
    auto loading = after(0.3f, [] { GameManager::instance->enableLoadingScreen(); });
    GameManager::instance->openQuietly(scene, whenOpen);
    co_await until([&isOpen] { return *isOpen; });
    loading.stop();
    GameManager::instance->disableLoadingScreen();
}

Routine GameSceneManager::drawCurtain(bool isClosing) {
    constexpr float open = 13;
    curtain->show();
    motion::stopAll(curtain);
    co_await scaleTo(curtain, isClosing ? 0 : open, 0.3f);
    if (!isClosing && curtain->localScale().x == open) curtain->hide();  // it may close again by now
}

}  // namespace colouring_studio
