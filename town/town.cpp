#include "town/town.h"

#include "core/analytics/analytics_manager.h"
#include "core/game_manager/game_manager.h"
#include "core/sound_manager/sound_manager.h"

namespace town {

/// The menu's music ends before anything here begins to play.
void CityGameManager::created() {
    World::created();
    SoundManager::instance->stopBgMusic();
}

void CityGameManager::started() {
    World::started();
    AnalyticsManager::instance->logEventSceneName();
    GameManager::instance->selectedSubmenuName = "0_SubMenuCityGame";
}

}  // namespace town
