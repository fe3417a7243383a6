#include "rewards/play_world/play_world.h"

#include "core/analytics/analytics_manager.h"
#include "core/game_manager/game_manager.h"
#include "core/sound_manager/sound_manager.h"

namespace play_world {

void DaraRewardManager::started() {
    World::started();
    GameManager::instance->disableClickOnScreen = false;
    SoundManager::instance->playBackgroundMusic(bgMusic, true);
    AnalyticsManager::instance->logEventSceneName();
}

}  // namespace play_world
