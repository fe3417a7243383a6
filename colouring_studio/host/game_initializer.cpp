#include "colouring_studio/host/game_initializer.h"

#include "colouring_studio/host/paint_store.h"
#include "colouring_studio/host/painting.h"
#include "core/ads/ad_manager.h"
#include "core/game_manager/game_manager.h"
#include "core/permissions/permissions.h"
#include "core/sound_manager/sound_manager.h"

namespace colouring_studio {

bool GameInitializer::isHosting(GameMode mode, GameCategory category) {
    if (instance) return true;
    firstMode = mode;
    firstCategory = category;
    openScene("ColouringStudio");
    return false;
}

void GameInitializer::created() {
    PaintStore::instance().fetch();
    SoundManager::instance->setAudioLibrary(sounds->get<AudioLibrary>());
    StudioEvents::onGameModeChanged.listen(this, [this](GameMode mode) {
        splashScreen->object().parent()->hide();  // else it lies behind all scenes
        changeMusic(mode);
        showBanner(mode);
    });
}

/// A scene of the studio that still opened while it was being left has turned the music down.
void GameInitializer::destroyed() {
    PaintStore::instance().clear();
    if (SoundManager::instance) SoundManager::instance->setMusicVolume(1);
}

void GameInitializer::started() {
    version->text = "v- " APP_VERSION;
    AdManager::instance->hideBanner();
    requestPermission("android.permission.POST_NOTIFICATIONS", [](Permission) {});
    auto wanted = std::exchange(*firstMode, {});
    auto mode = wanted.value_or(GameMode::Menu);
    if (!wanted) {
        run(openBox());
    } else {
        PaintStore::instance().hasFetched(true);
        if (mode != GameMode::Menu) chooseFirstFigure();
        GameSceneManager::instance->changeMode(mode);
    }
}

/// The menu comes when all colours are there, else a hasty child would find its figures white and paint them anew.
Routine GameInitializer::openBox() {
    constexpr int patience = 120;  // frames; where the clock runs faster than the other thread, it waits in the end
    play(opening);
    splashScreen->play("open");
    co_await seconds(1.2f);
    int waited = 0;
    co_await until([&waited] { return PaintStore::instance().hasFetched(waited++ > patience); });
    GameSceneManager::instance->changeMode(GameMode::Menu);
}

/// For a scene that was opened without the menu.
void GameInitializer::chooseFirstFigure() const {
    GameSceneManager::instance->chooseGame(firstCategory);
    auto all = StudioCharacter::all();
    std::erase_if(all, [](auto& one) { return one->category != firstCategory || !one->playerCharacter.empty(); });
    auto found = std::ranges::find_if(all, [](auto& one) { return one->isColoured(); });
    auto first = found == all.end() ? all.at(0) : *found;
    if (found == all.end()) scribbleOn(first);
    ChosenCharacter::value = first;
}

void GameInitializer::changeMusic(GameMode mode) const {
    if (mode == GameMode::QuickDraw) return;  // the game's goes on
    SoundManager::instance->setMusicVolume(mode == GameMode::Menu ? 1 : 0.3f);
    SoundManager::instance->playMusic(mode == GameMode::Menu ? menuMusic : drawMusic, true);
}

void GameInitializer::showBanner(GameMode mode) const {
    mode == GameMode::Menu ? AdManager::instance->hideBanner() : AdManager::instance->showBanner();
}

}  // namespace colouring_studio
