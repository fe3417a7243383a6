#include "colouring_studio/host/studio_game_manager.h"

#include "colouring_studio/host/game_initializer.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/camera.h"

namespace colouring_studio {

void StudioGameManager::created() {
    isPaused = !GameInitializer::isHosting(GameMode::gameplay, gameCategory());
    StudioEvents::onResumeGameplayRequested.listen(this, &StudioGameManager::resumeGameplay);
    StudioEvents::onQuickDrawRequested.listen(this, [this](Ref<StudioCharacter>) { pauseGameplay(); });
}

void StudioGameManager::started() {
    if (isPaused) return;
    auto player = copyAt(playerTemplate, playerHolder->position(), playerHolder);
    playerCharacter = player->get<PlayerCharacter>();
    initialize();
}

void StudioGameManager::frame() {
    if (!isPaused) updateGame();
}

void StudioGameManager::onGameWin() {
    isPaused = true;
    onPause();
    play(gameWinSound);
    if (winEffect) copyAt(winEffect, mainCamera()->position() + Vec2{0, 6}, sceneElement);
    onMiniGameComplete(gameCategory());
}

/// The host puts the whole scene aside, with all that moves in it.
void StudioGameManager::pauseGameplay() {
    isPaused = true;
    onPause();
}

void StudioGameManager::resumeGameplay() {
    isPaused = false;
    onResume();
}

void StudioGameManager::removePlayersTwins(std::vector<Ref<QuickDrawItem>>& items) {
    std::erase_if(items, [](auto& item) {
        auto character = item->characterToDraw();
        return character->playerCharacter == ChosenCharacter::value->characterName();
    });
}

}  // namespace colouring_studio
