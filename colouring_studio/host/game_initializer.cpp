#include "colouring_studio/host/game_initializer.h"

#include "colouring_studio/host/painting.h"
#include "colouring_studio/host/sprite_database.h"
#include "core/ads/ad_manager.h"
#include "core/analytics/firebase_manager.h"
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
    SpriteDatabase::Instance().FetchTextureDataFromStorage();
    SoundManager::instance->SetAudioLibrary(coloringGameAudioSet->get<AudioLibrarySO>());
    CommonCallbacks::OnGameModeChanged.listen(this, [this](GameMode mode) {
        splashScreen->object().parent()->hide();  // else it lies behind all scenes
        ChangeMusic(mode);
        CallAPIMethods(mode);
    });
}

void GameInitializer::destroyed() {
    SpriteDatabase::finishPacking();
    SpriteDatabase::Instance().ClearCachedTextureLibrary();
}

void GameInitializer::started() {
    AdManager::instance->HideBanner();
    requestPermission("android.permission.POST_NOTIFICATIONS", [](Permission) {});
    auto wanted = std::exchange(firstMode, {});
    auto mode = wanted.value_or(GameMode::Menu);
    if (!wanted) {
        run(openBox());
    } else {
        SpriteDatabase::Instance().hasFetched(true);
        if (mode != GameMode::Menu) chooseFirstFigure();
        GameSceneManager::instance->ChangeMode(mode);
    }
}

/// The menu comes when all colours are there, else a hasty child would find its figures white and paint them anew.
Routine GameInitializer::openBox() {
    constexpr int patience = 120;  // frames; where the clock runs faster than the other thread, it waits in the end
    play(opening);
    splashScreen->play("open");
    co_await seconds(1.2f);
    int waited = 0;
    co_await until([&waited] { return SpriteDatabase::Instance().hasFetched(waited++ > patience); });
    GameSceneManager::instance->ChangeMode(GameMode::Menu);
}

/// For a scene that was opened without the menu.
void GameInitializer::chooseFirstFigure() const {
    GameSceneManager::instance->SetCurrentGameplaySceneAsPerCategory(firstCategory);
    auto all = CharacterSO::all();
    std::erase_if(all, [](auto& one) { return one->category != firstCategory || !one->playerCharacter.empty(); });
    auto found = std::ranges::find_if(all, [](auto& one) { return one->isColored(); });
    auto first = found == all.end() ? all.at(0) : *found;
    if (found == all.end()) scribbleOn(first);
    PlayerVariableSO::value = CharacterSelectionController::selectedCharacter = first;
}

void GameInitializer::ChangeMusic(GameMode mode) const {
    if (mode == GameMode::QuickDraw) return;  // the game's goes on
    SoundManager::instance->SetMusicVolume(mode == GameMode::Menu ? 1 : 0.3f);
    SoundManager::instance->PlayBackgroundMusic(mode == GameMode::Menu ? menuBackGroundMusic : drawBackGroundMusic, true);
}

void GameInitializer::CallAPIMethods(GameMode mode) const {
    if (mode == GameMode::Menu) return AdManager::instance->HideBanner();
    FirebaseManager::instance->LogEventSceneName();
    AdManager::instance->ShowBanner();
}

}  // namespace colouring_studio
