/*
 * Runs the part that mini games share: it brings the player's figure into the scene and calls
 * UpdateGame in each frame while isPaused is false. Quick drawing and a win set that flag and call
 * OnPause; resuming clears it and calls OnResume.
 */
#include "colouring_studio/host/mini_game_manager.h"

#include "colouring_studio/host/game_initializer.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/camera.h"

namespace colouring_studio {

void MiniGameManager::created() {
    // Where the scene was opened alone, isHosting calls for the host and returns false. The scene
    // then stays paused, and started makes no player.
    isPaused = !GameInitializer::isHosting(GameMode::Gameplay, GameCategory());
    CommonCallbacks::OnResumeGameplayRequested.listen(this, &MiniGameManager::ResumeGameplay);
    CommonCallbacks::OnQuickDrawRequested.listen(this, [this](Ref<CharacterSO>) { PauseGameplay(); });
}

void MiniGameManager::started() {
    if (isPaused) return;
    auto player = copyAt(playerTemplate, playerHolder->position(), playerHolder);
    playerCharacter = player->get<PlayerCharacter>();
    Initialize();
}

void MiniGameManager::frame() {
    if (!isPaused) UpdateGame();
}

void MiniGameManager::OnGameWin() {
    isPaused = true;
    OnPause();
    play(gameWinSound);
    if (gameWinParticleEffect) copyAt(gameWinParticleEffect, mainCamera()->position() + Vec2{0, 6}, sceneElement);
    OnMinigameComplete(GameCategory());
}

/// The host puts the whole scene aside, with all that moves in it.
void MiniGameManager::PauseGameplay() {
    isPaused = true;
    OnPause();
}

void MiniGameManager::ResumeGameplay() {
    isPaused = false;
    OnResume();
}

void MiniGameManager::RemovePlayerTypeFromQuickDrawCollection(std::vector<Ref<QuickDrawItem>>& items) {
    // Goes by name: an item is dropped if its character's playerCharacter is the name of the
    // present player.
    std::erase_if(items, [](auto& item) {
        auto character = item->characterToDraw();
        return character->playerCharacter == PlayerVariableSO::value->characterName();
    });
}

}  // namespace colouring_studio
